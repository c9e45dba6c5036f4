// A folded map. Now and then its cross twinkles, and under the pointer the way there is drawn.

#include "game/levels/common/port/port.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/timers.h"
#include "game/shared/interface/looks.h"
#include "game/shared/interface/travel.h"

namespace game::int_button_map {
namespace {

constexpr double MOUSE_OVER_ANIM_TIME = 0.3, kLockFade = 0.5;

class FoldedMapLook : public MapButton {
 public:
  explicit FoldedMapLook(Game& game) : MapButton(game) { DIRECTION = -1; }

  void Init(double depth) override {
    MapButton::Init(depth);
    // Entering and leaving both go through Light, because they drive two films and a sound besides
    // the glow.
    zone().on_press = [this](const engine::Pointer&) { MouseDown(); };
    zone().on_enter = [this](const engine::Pointer&) { Light(true); };
    zone().on_leave = [this](const engine::Pointer&) { Light(false); };
    Idle();
    const std::string language = game_.port->ios_lang();
    if (language != "de" && language != "fr") return;
    // The label and its lit copy get the same size, or the words would seem to grow or shrink
    // under the pointer.
    Part("txt", "button_txt").fontsize = Part("spr", "button_txt_focus").fontsize = 32;
  }

 private:
  // A chain that keeps itself going: wait a whole number of seconds from 5 to 10, play the film,
  // and start over from the film's callback. One call from Init is enough; a second would start
  // another chain beside it.
  void Idle() {
    game_.timers->StartTimer(game_.engine.random.Whole(5, 10),
                             [this] { Part("vid", "static").PlayVideo([this] { Idle(); }); });
  }

  void Light(bool on) {
    const Object& glow = Part("spr", "focus");
    // The time shrinks with the way still to go. If the pointer comes back while the glow stands
    // at 0.4, the rest takes 0.6 * 0.3 = 0.18 s; if it leaves at that point, 0.4 * 0.3 = 0.12 s.
    // The glow's alpha has to be read here, before Hover sets it moving.
    const double lit = on ? 1 : 0, seconds = std::abs(lit - glow.alp) * MOUSE_OVER_ANIM_TIME;
    Fade(Part("spr", "button_txt_focus"), {glow.alp, lit, seconds, on ? 2 : 1});
    Fade(Part("vid", "static"), {lit, 1 - lit, seconds, on ? 1 : 2});
    Hover(game_, {glow.name()}, on);
    if (on) {
      game_.sounds->SoundSfx("reserved/aud_guidance");
      Part("vid", "hover").PlayVideo();
    } else {
      Part("vid", "hover").StopVideo();
    }
  }

  void SetLocked(bool locked) override {
    zone().input = !locked;  // what lies behind it holds a click on the lock
    Object& lock = Part("spr", "button_lock");
    // Needed before either fade, since unlocking detaches the lock once it has faded out.
    lock.AttachTo(zone());
    if (locked) return Fade(lock, {0, 1, kLockFade, 0});
    // From the present alpha, so a lock that was not yet fully shown doesn't flash up before it
    // goes.
    Fade(lock, {lock.alp, 0, kLockFade, 0}, [&lock] { lock.Detach(); });
  }

  Object& zone() const { return scene["obj_int_button_map"]; }
};

const Registration kModule("assets/interface/int_button_map/int_button_map", Make<FoldedMapLook>);

}  // namespace
}  // namespace game::int_button_map
