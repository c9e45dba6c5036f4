// Zaveze's casket has five buttons, and one order in which it likes them pressed.

#include <algorithm>
#include <array>
#include <memory>

#include "game/levels/common/hint/sparkle.h"
#include "game/levels/common/library.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/speech/narration.h"
#include "game/levels/level/rm_zavezegretaroom/girls_room.h"
#include "game/shared/navigation.h"

namespace game::girls_room {
namespace {

/// How far the player has come. It is never saved.
class Cipher {
 public:
  // Besides the order, this is the list of buttons that the loops below run through. Each number
  // must occur once, or IsSet would report a later press as already made, and 0 must stay free, as
  // it stands for no button.
  static constexpr std::array kOrder{3, 5, 1, 2, 4};

  void Reset() { set_ = 0; }
  bool IsWon() const { return set_ == kOrder.size(); }
  // Only the first set_ entries count. With set_ at 2 these are 3 and 5, so IsSet(5) is true and
  // IsSet(1) is false.
  bool IsSet(int button) const { return std::count(kOrder.begin(), kOrder.begin() + set_, button); }
  // After the win set_ is 5, one past the last entry, so 0 is returned instead of reading there.
  // As no button is 0, Press can't count beyond 5 either.
  int Next() const { return IsWon() ? 0 : kOrder[set_]; }
  /// A wrong one changes nothing.
  bool Press(int button) {
    if (button != Next()) return false;
    ++set_;
    return true;
  }

 private:
  size_t set_ = 0;
};

std::string Push(int n) { return "use_but" + std::to_string(n); }
// Push(3) is "use_but3", which is the name of the animation and also the end of its object's name,
// "anm_zavezecasket_anm_use_but3".
std::string Button(int n) { return "anm_zavezecasket_anm_" + Push(n); }
std::string Lamp(int n) { return "spr_zavezecasket_light_" + std::to_string(n); }

class CipherLock {
 public:
  CipherLock(Game& game, Callback won) : game_(game), won_(std::move(won)) {
    // The pointer handlers sit on the lamps, not on the button animations. They hold a bare this,
    // so the lock must live as long as they can be called.
    for (const int n : Cipher::kOrder) {
      Object& lamp = game_.scene[Lamp(n)];
      lamp.on_enter = [this, n](const engine::Pointer&) { Enter(n); };
      lamp.on_leave = [this, n](const engine::Pointer&) { Leave(n); };
      lamp.on_press = [this, n](const engine::Pointer&) { Press(n); };
    }
  }

  void Hint() const { game_.sparkle->HintShowAnm(Lamp(cipher_.Next())); }

 private:
  static constexpr double kTintTime = 0.3;

  void Enter(int n) const {
    if (cipher_.IsSet(n)) return;
    game_.library->ShCur(CURSOR_HAND);
    game_.anim->Light(Lamp(n), true);
  }

  void Leave(int n) const {
    game_.library->ShCur(CURSOR_DEFAULT);
    // A wrong button is never set. Without the test of sinking_, a pointer that left it during the
    // press would put out its lamp too early.
    if (!cipher_.IsSet(n) && n != sinking_) game_.anim->Light(Lamp(n), false);
  }

  void Press(int n) {
    // The order of the two tests matters: a button that is already set returns before the lock is
    // taken. The other way round, it would take the lock and leave without releasing it. A press
    // while something else holds the lock is dropped.
    if (cipher_.IsSet(n) || !game_.locks->Lock(true)) return;
    game_.sparkle->DeleteHintFx();  // it would go on pointing at this one
    // The count moves at once, before the button sinks. After 3, a press of 1 is wrong because 5
    // is next, and set_ stays 1 until StartOver resets it.
    const bool right = cipher_.Press(n);
    game_.sounds->SoundSfxGame(right ? "aud_press_rune_key" : "aud_wrong_cipher_zavezegretaroom");
    sinking_ = n;
    game_.scene[Button(n)].StopAnimation("frame");
    game_.scene[Lamp(n)].input = false;
    Perform(game_,
            {Play(Button(n), Push(n)), Then([this] { sinking_ = 0; }), Flash(n, right),
             right ? InOrder({}) : StartOver()},
            [this] {
              // The win is checked when the whole list is over, so the last button finishes its
              // flash before the casket opens.
              if (cipher_.IsWon()) return won_();
              game_.locks->Lock(false);
            });
  }

  Act Flash(int n, bool green) const {
    // Only the colour change calls done. The lamp's swell to 1.2 and back runs beside it, and the
    // list doesn't wait for it.
    return Until([=, &anim = *game_.anim](Callback done) {
      anim.Scale(Lamp(n), 1.2, {.end = [n, &anim] { anim.Scale(Lamp(n), 1); }});
      anim.ColorRGB(Lamp(n), {.r = green ? 0.0 : 1.0,
                              .g = green ? 1.0 : 0.0,
                              .b = 0,
                              .t_scale = kTintTime,
                              .end = std::move(done)});
    });
  }

  // Undoes what Press and Flash did to a button: tint, light, input and frame. The list goes on
  // when the button has risen.
  Act Release(int n) const {
    return Until([this, n](Callback done) {
      game_.anim->ColorRGB(Lamp(n), {.t_scale = kTintTime});
      game_.anim->Light(Lamp(n), false);
      game_.scene[Lamp(n)].input = true;
      game_.anim->AnimReverse(Button(n), std::move(done));
    });
  }

  Act StartOver() {
    Action flashes, releases;
    for (const int n : Cipher::kOrder) {
      flashes.push_back(Flash(n, false));
      releases.push_back(Release(n));
    }
    // The lists are built now but run later, so the reset is an Act too. All five lamps flash red
    // together, and only then are all five released.
    return InOrder({Then([this] { cipher_.Reset(); }), Together(flashes), Together(releases)});
  }

  Game& game_;
  const Callback won_;
  Cipher cipher_;
  int sinking_ = 0;  // the button that is on its way down
};

}  // namespace

void GirlsRoom::Casket() {
  Spot casket = DefineZone("zz_zavezecasket", {.round = true});
  const std::string lid = "gfx_zavezecasket_win_zavezecascetcipher_zone";
  // The lamp handlers don't own the lock, and this local goes at the end of the method. The copy
  // captured by .customhint keeps it alive, so don't drop that capture.
  const auto lock = std::make_shared<CipherLock>(game_, [this] { Do("win_zavezecascetcipher"); });

  casket.Add(Use{
      .event = "use_cipher",
      .action = {Play("anm_zavezecasket_anm_notebook", "notebook",
                      "aud_use_cipher_zavezegretaroom")},
      .end = {Input("anm_zavezecasket_anm"), LastFrame("anm_zavezecasket_anm_notebook", "notebook"),
              Show("spr_zavezegretaroom_zz_zaveze_note")},
      .logic = {Input(lid)},
      .need = Need{"anm_zavezecasket_anm", "idle", "aud_xx_zavezebox_zavezegretaroom"}});

  // Only the buttons open it. A click beside them gets a word of advice.
  scene[lid].on_press = [this](const engine::Pointer&) { game_.narration->ShowBbt("casket_lid"); };
  Effects opened{LastFrame("anm_zavezecasket_anm", "open"),
                 Remove("spr_zavezegretaroom_zz_zaveze_cl"),
                 Show("spr_zavezegretaroom_zz_zaveze_op")};
  // The end state is spelled out for all five buttons and doesn't rely on the presses having been
  // played: pressed down, deaf, lit, and tinted green by taking out red and blue, as Flash does.
  for (const int n : Cipher::kOrder) {
    opened.insert(opened.end(), {Input(Button(n), false), LastFrame(Button(n), Push(n)),
                                 Input(Lamp(n), false), Alpha(Lamp(n), 1), Apply([this, n] {
                                   scene[Lamp(n)].color_r = scene[Lamp(n)].color_b = 0;
                                 })});
  }
  casket.Add(Click{
      .event = "win_zavezecascetcipher",
      .action = {Play("anm_zavezecasket_anm", "open", "aud_use_lastbtn_chipher_zavezegretaroom")},
      .end = opened,
      .logic = {Enable("spr_zavezecasket_eyepiece")},
      .customhint = [lock] { lock->Hint(); }});

  casket.Add(Take{.event = "get_eyepiece", .beg = {Hide("spr_zavezecasket_sh_eyepiece")}});
}

}  // namespace game::girls_room
