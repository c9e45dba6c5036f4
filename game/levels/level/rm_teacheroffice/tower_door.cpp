/*
 * Builds the close-up of the tower door, where a spelled word opens a niche and an amulet opens
 * the door itself. Using the combination arms the letter buttons; PressLetter then counts right
 * letters in spelled_, and the last one performs clk_towerdoor, which shows the figurine and
 * disarms the buttons. The amulet has its own two steps and ends by opening the gate to the tower.
 * Neither path waits for the other.
 */
#include <string_view>

#include "game/levels/common/hint/sparkle.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/level/rm_teacheroffice/office.h"

namespace game::teacheroffice {
namespace {

// A letter of kAnswer must also be in kLetters, since only those get a handler. It may occur in
// the word just once: PressLetter turns off the input of a right button, so a repeated letter
// could not be pressed again.
constexpr std::string_view kLetters = "pekrsligcv", kAnswer = "vergil";
constexpr double kPressTime = 0.2;

std::string Button(char letter) { return std::string("spr_towerdoor_button_") + letter; }
std::string ButtonShadow(char letter) { return Button(letter) + "_shad"; }

Act LetLettersUp() {
  Action fades;
  // The shadows of all ten letters fade, pressed or not, so the caller needn't know how many were
  // down.
  for (const char letter : kLetters) fades.push_back(Fade(ButtonShadow(letter), 0, kPressTime));
  return Meanwhile({Together(std::move(fades))});
}

}  // namespace

/// The door takes an amulet. The lock beside it takes a name, and only opens a niche.
void Office::TowerDoor() {
  Spot zone = DefineZone("zz_towerdoor");
  const std::string paper = "anm_towerdoor_anm_paper", cover = "anm_towerdoor_anm_cover";
  const std::string door = "anm_towerdoor_anm_door", far_door = "anm_teacheroffice_anm_door";
  SetUpLetters();

  zone.Add(
      Take{.event = "get_schoolflag1",
           .end = {Remove("spr_towerdoor_schoolflag_1_shad", "spr_teacheroffice_schoolflag_1")},
           .logic = {Enable("gfx_towerdoor_combination_zone")}});

  zone.Add(Use{.event = "use_combination",
               .early = "gfx_towerdoor_letters",
               .action = {Play(paper, "use_paper", "aud_use_combination_teacheroffice")},
               .end = {LastFrame(paper, "use_paper"), Apply([this] { ArmLetters(true); }),
                       Show("spr_teacheroffice_vergil")},
               .logic = {Enable("gfx_towerdoor_clk_towerdoor_zone")},
               .need = Need{cover, "idle_cover", "aud_stoneplate_towerdoor"}});
  zone.Add(Nearly{.items = {"inv_combination"},
                  .place = "gfx_towerdoor_letters",
                  .instead = [this] {  // it hangs over the letters
                    // The flag has to go first, because get_schoolflag1 enables the zone that
                    // use_combination works on.
                    Do("get_schoolflag1");
                    Do("use_combination", "inv_combination");
                  }});

  zone.Add(Click{
      .event = "clk_towerdoor",
      .action = {LetLettersUp(), Show("spr_towerdoor_magefigurine3"),
                 Play(cover, "use_cover", "aud_led_btd_towerdoor")},
      .end = {LastFrame(cover, "use_cover"), Apply([this] { ArmLetters(false); }),
              Remove("spr_teacheroffice_button_closed"), Show("spr_teacheroffice_button_open")},
      .logic = {Enable("spr_towerdoor_magefigurine3")},
      .customhint = [this] { HintLetter(); }});
  LeaveToPuzzle("gfx_towerdoor_clk_towerdoor_zone");

  zone.Add(
      Take{.event = "get_magefigurine3",
           .end = {Remove("spr_towerdoor_magefigurine3_shad", "spr_teacheroffice_magefigurine3")}});

  // The amulet goes in with use_amulet_0, and the door is left on the frame of use_amulet_1, from
  // which clk_ancientamulet plays on.
  zone.Add(Use{.event = "use_ancientamulet",
               .action = {Play(door, "use_amulet_0", "aud_use_ancientamulet_teacheroffice")},
               .end = {Frame(door, "use_amulet_1"), Show("spr_teacheroffice_amulet_door")},
               .logic = {Enable("gfx_towerdoor_clk_ancientamulet_zone")},
               .need = Need{door, "idle_door", "aud_xx_towerdoor"}});

  // The amulet sets it ajar in the close-up; the door swings open as seen from the room.
  zone.Add(Click{.event = "clk_ancientamulet",
                 .action = {Play(door, "use_amulet_1", "aud_use_pre_ancientamulet_teacheroffice"),
                            Frame(far_door, "open_door"), CloseZone(), Play(far_door, "open_door")},
                 .end = {LastFrame(door, "use_amulet_1"), LastFrame(far_door, "open_door")},
                 .logic = {OpenGate("grm_teacheroffice_tower")}});
}

void Office::SetUpLetters() {
  for (const char letter : kLetters) {
    scene[Button(letter)].on_press = [this, letter](const engine::Pointer&) {
      PressLetter(letter);
    };
  }
  // The letters start deaf. They get their input from the end of use_combination.
  ArmLetters(false);
}

void Office::ArmLetters(bool on) {
  for (const char letter : kLetters) scene[Button(letter)].input = on;
}

/// A right letter stays down. A wrong one lets them all up again.
void Office::PressLetter(char letter) {
  const Act unlock = Then([this] { game_.locks->Lock(false); });
  game_.locks->Lock(true);
  game_.sounds->SoundSfx("aud_use_btn_towerdoor");
  // With spelled_ at 2 the rest of the word is "rgil", so only r is right. An s there sets
  // spelled_ back to 0, rearms the buttons and holds the lock for 4 * 0.2 = 0.8 seconds while the
  // shadows fade.
  if (!kAnswer.substr(spelled_).starts_with(letter)) {
    spelled_ = 0;
    ArmLetters(true);
    return Perform(game_, {LetLettersUp(), Wait(4 * kPressTime), unlock});
  }
  scene[Button(letter)].input = false;
  const Act press = Fade(ButtonShadow(letter), 1, kPressTime);
  // The first five right letters just sink and unlock. The sixth makes spelled_ 6, the length of
  // the word, and goes on to the opening below.
  if (++spelled_ < kAnswer.size()) return Perform(game_, {press, unlock});
  Perform(game_, {press, Hear("aud_open_plate_towerdoor"), Wait(2.3), unlock},
          [this] { Do("clk_towerdoor"); });
}

void Office::HintLetter() {
  // Once the word is complete, spelled_ is 6 and there is no next letter to index, though
  // clk_towerdoor may still be waiting for the plate's sound.
  if (spelled_ < kAnswer.size()) game_.sparkle->HintShowAnm(Button(kAnswer[spelled_]));
}

}  // namespace game::teacheroffice
