// A casket that the player carries and can look into from anywhere. The button rides on the item
// "inv_casket" and shows whether there is something to do in the room "mg_casket".

#include "game/levels/common/hint/plus_markers.h"
#include "game/levels/common/hint/smart_hint.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/timers.h"
#include "game/shared/events.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/widget.h"
#include "game/shared/navigation.h"
#include "game/shared/save.h"

namespace game::int_cube {
namespace {

constexpr const char* kRoom = "mg_casket";
constexpr const char* kGuard = "int_cube_go_in_lock";
constexpr double BUTTON_MOUSE_OVER_ANIM_TIME = 0.3;

// Two things meet here. Load asks the hints for the next step in the casket's room and turns the
// answer into a look, which decides the picture, the plus marker and whether the pointer lights
// the button. GoIn and GoOut move the player, whatever the look is.
class Cube : public Widget {
 public:
  explicit Cube(Game& game) : Widget(game, "int_cube") {
    holder_ = "inv_casket";
    RegisterOperations(*this, {{"Load", &Cube::Load},
                               {"MakeActive", [this] { Become(Look::kActive); }},
                               {"MakeOpened", [this] { Become(Look::kOpened); }},
                               {"MakePasive", [this] { Become(Look::kPasive); }},
                               {"GetState", &Cube::GetState},
                               {"MouseDown", &Cube::MouseDown},
                               {"MouseEnterAnim", &Cube::MouseEnterAnim},
                               {"MouseLeaveAnim", &Cube::MouseLeaveAnim},
                               {"GoIn", &Cube::GoIn},
                               {"GoOut", &Cube::GoOut},
                               {"Return", [] {}},  // what is on screen tells where he is
                               {"InCube", [this] { return game_.navigation->IsInCarriedRoom(); }}});
  }

  // The depth that is passed in is not used: the button keeps the depth its root already has.
  void Init(double /*depth*/) override {
    Widget::Init(root().pos_z);
    game_.events->AddSubscriber("LevelLoaded", [this] { Load(); });
    // The look has to follow the story, so Load runs again through this marker as well as when a
    // level has loaded.
    game_.flags->markers[module_name()] = [this] { Load(); };
    // Tells the navigation which room is carried, which item and which zone belong to it, and how
    // to leave it.
    game_.navigation->carried = {kRoom, holder_, "obj_int_cube_button", [this] { GoOut(); }};
  }

 private:
  enum class Look { kNone, kActive, kOpened, kPasive };

  // Turns the nearest step into a look. No step at all, or only "win_casket", means nothing to do:
  // pasive. A step that starts with "use" needs an item, so it is active if that item is usable
  // now and pasive if not. Any other step can be done with bare hands: opened. The order matters,
  // since the later lines read the step and need it to be there.
  void Load() {
    SmartHint& hints = *game_.smart_hint;
    const auto next = hints.GetNearestPrg_InMgHo(kRoom);
    if (!next || next == "win_casket") return Become(Look::kPasive);
    if (!next->starts_with("use")) return Become(Look::kOpened);
    const bool usable = hints.IsInvItemUsable(game_.hints->Find(*next)->inv_obj);
    Become(usable ? Look::kActive : Look::kPasive);
  }

  void Become(Look look) {
    // The same look again changes nothing, so the animation that runs isn't started over each time
    // Load is called. The new look is stored by this very line, and enabled() below already
    // answers for it.
    if (std::exchange(look_, look) == look) return;
    Object& picture = Part("anm", "button");
    if (enabled()) {
      picture.Play(look == Look::kActive ? "cube_active" : "cube_opened");
    } else {
      picture.Show("cube_pasive");
    }
    game_.plus_markers->CheckInvPlusOnOff("casket", enabled());
  }

  bool enabled() const { return look_ == Look::kActive || look_ == Look::kOpened; }

  // Exactly one of the three is true once a look has been chosen; before that all are false.
  Value GetState() const {
    return {{"Active", look_ == Look::kActive},
            {"Opened", look_ == Look::kOpened},
            {"Pasive", look_ == Look::kPasive}};
  }

  void MouseDown() {
    game_.sounds->SoundSfx("aud_clk_menu");
    GoIn();
    game_.LogTrace({"Cube mdown"});
  }

  void GoIn() {
    // The running timer serves as a lock for 0.05 s. Without it a click that arrives by two ways
    // could lead in and, finding the player inside, straight out again.
    if (scene.Exists(kGuard)) return;
    game_.timers->StartTimer(kGuard, 0.05, [] {});
    // The button works both ways: pressed inside the casket, it leads out.
    if (game_.navigation->IsInCarriedRoom()) return GoOut();
    game_.events->CallRoomEventHandlers(kRoom);
    game_.navigation->GotoRoom(kRoom, true);
  }

  void GoOut() {
    // The way back is the room that the save names, so the save must go on naming the room outside
    // while the player is in the casket. If it names none, he stays where he is.
    if (const auto room = game_.save.Current().currentroom) game_.navigation->GotoRoom(*room);
  }

  void MouseEnterAnim() {
    // While there is nothing to do, the button shows neither hand nor light, though a press still
    // goes in.
    if (!enabled()) return;
    game_.engine.ChooseCursor(CURSOR_HAND);
    light().Play("glow");
    game_.anim->Light(light().name(), true, {.time = BUTTON_MOUSE_OVER_ANIM_TIME, .ease = 2});
  }

  void MouseLeaveAnim() {
    // The cursor is set back before the look is checked, because the button may have turned pasive
    // under the pointer and the hand would otherwise stay.
    game_.engine.ChooseCursor(CURSOR_DEFAULT);
    if (!enabled()) return;
    // The glow goes on playing while the light fades, and Show takes over only when it is dark, so
    // no change of picture is seen.
    game_.anim->Light(
        light().name(), false,
        {.time = BUTTON_MOUSE_OVER_ANIM_TIME, .end = [this] { light().Show("glow"); }, .ease = 1});
  }

  Object& light() const { return Part("anm", "button_light"); }

  // No operation ever asks for kNone, so the first call of Become always gets past its check and
  // sets the picture.
  Look look_ = Look::kNone;
};

const Registration kModule("assets/interface/int_cube/int_cube", Make<Cube>);

}  // namespace
}  // namespace game::int_cube
