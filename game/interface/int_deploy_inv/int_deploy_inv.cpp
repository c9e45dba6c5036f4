// An item seen close, on a table that fades in over the scene. The chapter brings the picture: for
// "inv_horn" the object "deploy_inv_horn".

#include "game/levels/common/hint/sparkle.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/timers.h"
#include "game/shared/events.h"
#include "game/shared/interface/looks.h"
#include "game/shared/interface/widget.h"
#include "game/shared/navigation.h"
#include "game/shared/save.h"
#include "game/shared/zones.h"

namespace game::int_deploy_inv {
namespace {

constexpr double SHOW_ANIM_TIME = 1, SKIP_MOUSE_OVER_ANIM_TIME = 0.5;

class DeployInv : public Widget {
 public:
  explicit DeployInv(Game& game) : Widget(game, "int_deploy_inv") {}

  void Init(double depth) override {
    Widget::Init(depth);
    game_.timers->StartTimer(0, [this] { SetShow(false); });  // the save is read after this
    RegisterOperations(facade(),
                       {{"DeployInvShow", [this](std::string item) { DeployInvShow(item); }},
                        {"DeployInvHide", [this] { DeployInvHide(); }}});
    Part("spr", "back").on_press = [this](const engine::Pointer&) { Hide(); };
    BindExit(scene["int_deploy_inv_exit"], CURSOR_DOWN, [] { return "int_deploy_inv_exit_focus"; });
    BindExit(Part("spr", "close"), CURSOR_HAND, [this] {
      const bool plain = game_.engine.settings.Flag("perfmode", false);
      return plain ? "spr_int_deploy_inv_close_focus" : "pfx_int_deploy_inv_close_focus";
    });
    Part("pfx", "close_focus").StartEmitter();
  }

 private:
  /// Asked for while it is open, it closes.
  void DeployInvShow(const std::string& item) {
    game_.sparkle->DeleteHintFx();
    game_.events->CallRoomEventHandlers(item);
    if (game_.chapter.progress == "std") game_.zones->Close();
    show ? Hide() : Show(item);
  }

  void DeployInvHide() {
    if (show) Hide();
  }

  void Show(const std::string& item) {
    show_obj = "deploy_" + item;
    on_table_.push_back(show_obj);
    Object& close_up = scene[show_obj];
    close_up.AttachTo(root());
    close_up.pos_x = close_up.pos_y = 0;
    root().alp = 0;
    Widget::Show();
  }

  void ShowAnim(Callback end) override { Fade(root(), {0, 1, SHOW_ANIM_TIME}, std::move(end)); }
  void HideAnim(Callback end) override { Fade(root(), {1, 0, SHOW_ANIM_TIME}, std::move(end)); }
  /// It catches clicks until it has gone.
  void SetInput(bool on) override { root().input = root().input || on; }

  void ShowEnd() override {
    SetShow(true);
    scene[show_obj].input = scene[show_obj].active = true;
  }

  void HideEnd() override {
    SetShow(false);
    root().input = false;
    for (const std::string& name : std::exchange(on_table_, {})) {
      Object& close_up = scene[name];
      close_up.AttachTo("__int_deploy_inv_rootobj");
      close_up.input = close_up.active = false;
    }
  }

  void SetShow(bool on) {
    show = on;
    game_.save.more["deploy_show"] = on ? 1 : 0;
    game_.save.more["deploy_show_obj"] = on ? show_obj : "";
  }

  void BindExit(Object& zone, int cursor, const std::function<const char*()>& light) {
    const auto hover = [this, cursor, light](bool on) {
      game_.engine.ChooseCursor(on ? cursor : CURSOR_DEFAULT);
      game_.anim->Light(light(), on, {.time = SKIP_MOUSE_OVER_ANIM_TIME, .ease = on ? 2 : 1});
    };
    zone.on_press = [this](const engine::Pointer&) { Hide(); };
    zone.on_enter = [hover](const engine::Pointer&) { hover(true); };
    zone.on_leave = [hover](const engine::Pointer&) { hover(false); };
  }

  bool show = false;  // from the end of the fade in to the end of the fade out
  std::string show_obj;
  std::vector<std::string> on_table_;  // several, when one was asked for during another's fade
};

const Registration kModule("assets/interface/int_deploy_inv/int_deploy_inv", Make<DeployInv>);

}  // namespace
}  // namespace game::int_deploy_inv
