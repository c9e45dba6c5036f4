/*
 * Loads the windows of the phone's dialogs, builds the objects that run them and opens them by
 * name. Init has to come first, because it loads and wraps the windows whose parts the dialogs
 * look up; JustInit then builds the dialogs once, at the latest on the first Show. Rows of the
 * system dialog pass through a queue guarded by system_is_show, and ShowNextMessage moves it on
 * when one has been closed. Other dialogs open without waiting.
 */
#include <algorithm>
#include <cmath>

#include "game/levels/common/port/common/layout.h"
#include "game/levels/common/port/common/port_common.h"
#include "game/levels/common/port/dialog/account.h"
#include "game/levels/common/port/dialog/port_dialog.h"
#include "game/levels/common/port/dialog/promogame.h"
#include "game/levels/common/port/dialog/sign_in.h"
#include "game/levels/common/port/dialog/system_dialog.h"
#include "game/levels/common/port/dialog/viewer.h"
#include "game/levels/common/port/port.h"
#include "game/shared/interface/looks.h"
#include "platform/phone.h"

namespace game::port {
namespace {

const Registration kDialogModule("assets/levels/common/port/dialog/mod_port_dialog",
                                 Make<PortDialog>);

constexpr const char* kHub = "port_windows_hub";

/// Adds a dialog and gives it back.
template <typename Dialog, typename... More>
Dialog& AddDialog(Game& game, More&... more) {
  // The dialogs take ownership. The reference is taken before the move and stays good, since only
  // the pointer moves and not the object.
  auto dialog = std::make_unique<Dialog>(game, more...);
  Dialog& added = *dialog;
  game.dialogs->Add(std::move(dialog));
  return added;
}

/// All that a window holds goes into one group, which is fitted to the device.
void Wrap(Game& game, Object& window, const std::string& stem) {
  Object& wrapper = game.scene.Create("obj_" + stem + "_wrapper", engine::Kind::kGroup);
  for (Object* part : window.Children()) part->AttachTo(wrapper);
  // The wrapper joins the window last, so that it is not among the children being moved into it.
  wrapper.AttachTo(window);
  FitToDevice(game.engine, wrapper, game.scene["spr_" + stem + "_back"]);
}

/// The layer's own frame, which has no anchors.
void FrameGridSet(Object& frame, double width, double height) {
  // Sixteen points, row by row, keep corners of 80, and the least size leaves 2 between them. For
  // 300 by 100 the height becomes 162, the columns -150, -70, 70 and 150, and the rows -81, -1, 1
  // and 81.
  constexpr double kCorner = 80, kLeast = 2 * kCorner + 2;
  const double w = std::max(width, kLeast), h = std::max(height, kLeast);
  const double right = std::floor(w / 2), bottom = std::floor(h / 2);
  frame.grid.clear();
  for (const double y : {-bottom, kCorner - bottom, bottom - kCorner, bottom}) {
    for (const double x : {-right, kCorner - right, right - kCorner, right}) {
      frame.grid.push_back({x, y});
    }
  }
  frame.SetInputRect({-w / 2, -h / 2, w, h});
}

}  // namespace

PortDialog::PortDialog(Game& game) : Module(game.engine.modules, "port_dialog"), game_(game) {
  // Added here and not in BuildDialogs, because SetLinkType holds a reference to it and may be
  // called before the first Show.
  PromoGame& promo = AddDialog<PromoGame>(game);
  RegisterOperations(*this, {{"Init", &PortDialog::Init},
                             {"Destroy", [this] { signed_in_.Cancel(); }},
                             {"JustInit", &PortDialog::JustInit},
                             {"SetData", &PortDialog::SetData},
                             {"SetLinkType", [&promo](std::string type) { promo.linktype = type; }},
                             {"Show", &PortDialog::Show},
                             {"Hide", &PortDialog::Hide},
                             {"MouseDown", &PortDialog::Hide},
                             {"EventAnimEnd", &PortDialog::EventAnimEnd}});
  AddSizingOperations();
}

void PortDialog::AddSizingOperations() {
  Scene& scene = game_.scene;
  RegisterOperations(
      *this, {{"SetDialogBackSize",
               [&scene](std::string dialog, double w, double h, std::optional<bool> notcheck) {
                 // A caller may leave notcheck out, which counts as false.
                 SetDialogBackSize(scene, dialog, {w, h}, notcheck.value_or(false));
               }},
              {"FrameGridSet", [&scene](double grid_w, double grid_h) {
                 FrameGridSet(scene["port_grd_dialog"], grid_w, grid_h);
               }}});
}

void PortDialog::Init() {
  AttachToRoot(game_, module_name(), 9);
  // Queue and flag are reset together: a flag left on with no message open would make Show queue
  // every later row.
  system_dialog_queue_.clear();
  system_is_show = false;
  for (const std::string name :
       {"system", "gdpr", "privacy", "promogame", "signin", "forgot", "resetpassword", "myaccount",
        "passwordchange", "birthdaychange"}) {
    // LoadWindow furnishes the buttons while they are still direct children of the window. Wrap
    // moves them one level down, so it has to come after.
    Object& window = LoadWindow(game_, name);
    window.AttachTo(kHub);
    Wrap(game_, window, "dialog_" + name);
  }
}

void PortDialog::JustInit() {
  // The flag is set before building, and later calls skip it; the hub is detached on every call.
  if (!std::exchange(initialized_, true)) BuildDialogs();
  game_.scene[kHub].Detach();
}

void PortDialog::BuildDialogs() {
  Dialogs& dialogs = *game_.dialogs;
  for (WindowMaker* make :
       {MakePortConsent, MakeForgot, MakeResetPassword, MakePasswordChange, MakeBirthdayChange}) {
    dialogs.Add(make(game_));
  }
  // The account is built and added first, as an argument, because the system dialog gets a
  // reference to it.
  AddDialog<SystemDialog>(game_, *this, AddDialog<Account>(game_));
  SignIn& sign_in = AddDialog<SignIn>(game_);
  // The handler refers to the sign-in dialog, and Destroy ends the subscription.
  signed_in_ = game_.engine.messages.Subscribe(
      engine::Phone::kSignedIn,
      [&sign_in](const Value& record) { sign_in.Handle_CallBackInfo(record); });

  Viewer& viewer = AddDialog<Viewer>(game_);
  const auto link = [this, &viewer](const char* type, const char* info) {
    return [this, &viewer, type, info] {
      game_.dialogs->button_click_sound();
      // Both links open the same window, so the type has to be set before the request goes out.
      viewer.type = type;
      game_.engine.services->PortEntry("dialog", "show", "privacy");
      game_.engine.services->Note("port info", info);
    };
  };
  dialogs.TermsDown = link("terms", "INFO TermsDown INFO");
  dialogs.PolicyDown = link("policy", "INFO PolicyDown INFO");
}

void PortDialog::SetData(const std::string& name, const Value& data) {
  // The cast gives null for an unknown name as well as for a dialog that is no PortWindow, and
  // both are logged. Before JustInit the dialogs of BuildDialogs are not found either.
  auto* dialog = dynamic_cast<PortWindow*>(game_.dialogs->Find(name));
  if (!dialog) return game_.LogTrace({"ERROR: port_dialog has no dialog " + name});
  dialog->data = data;
}

// --- the queue

void PortDialog::Show(const std::string& name) {
  JustInit();
  if (SystemDialog::HasRow(name)) {
    // The exchange gives the old value: the first row finds false and opens, a second finds true
    // and waits.
    if (std::exchange(system_is_show, true)) return system_dialog_queue_.push_back(name);
    game_.dialogs->DialogWindowShow("system", name);
  } else if (name != "system" && game_.dialogs->Find(name)) {  // that one needs a row
    game_.dialogs->DialogWindowShow(name);
  }
}

void PortDialog::ShowNextMessage() {
  // The flag stays on through the pause before the next message, so that a row arriving meanwhile
  // queues up behind it.
  system_is_show = !system_dialog_queue_.empty();
  if (!system_is_show) return;
  // The timer keeps its own copy of the row, which is then removed from the queue.
  game_.port->callFuncTimer(DIALOG_HIDE_ANIM_TIME, [this, row = system_dialog_queue_.front()] {
    game_.dialogs->DialogWindowShow("system", row);
  });
  system_dialog_queue_.pop_front();
}

// --- the layer

void PortDialog::Hide() {
  // A touch on the layer calls Hide, so input goes off at once and not only when the fade has
  // ended.
  root().input = false;
  Fade(root(), {.from = 1, .to = 0, .seconds = ANIM_TIME, .ease = 2},
       [this] { EventAnimEnd("hide"); });
}

void PortDialog::EventAnimEnd(const std::string& event) {
  if (event != "show" && event != "hide") return;
  root().active = root().visible = root().input = event == "show";
}

}  // namespace game::port
