// Inside the piano, where fifty years of small things have fallen. Its list shows pictures.

#include <map>

#include "game/levels/common/library.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/search/search.h"
#include "game/shared/navigation.h"

namespace game::inpiano {
namespace {

/// What sounds when it is touched, and the sounds of which it makes one.
const std::map<std::string, std::vector<std::string>> kInstruments{
    {"click_bell_1", {"aud_xx_bells_inpiano_1"}},
    {"click__bell_2", {"aud_xx_bells_inpiano_2"}},
    {"click_bell_3", {"aud_xx_bells_inpiano_3"}},
    {"click_bell_4", {"aud_xx_bells_inpiano_4"}},
    {"click_bell_5", {"aud_xx_bells_inpiano_1"}},
    {"click_string",
     {"aud_xx_string_inpiano_1", "aud_xx_string_inpiano_2", "aud_xx_string_inpiano_3",
      "aud_xx_string_inpiano_4"}},
    {"click_fur", {"aud_xx_feather_inpiano"}}};

/// The thing lies below its animation, which uncovers it.
Unlock Uncover(const std::string& thing, int parts, const std::string& function,
               const std::string& sound) {
  // "hhh" gives the animation anm_inpiano_unmark_hhh and the sprite spr_inpiano_hhh. The end state
  // uses the same animation and function as the action, so both lead to the same picture.
  const std::string anim = "anm_inpiano_unmark_" + thing;
  return {.thing = thing,
          .parts = parts,
          .action = {Alpha("spr_inpiano_" + thing, 1), Play(anim, function, sound)},
          .end = {LastFrame(anim, function)}};
}

// Joins a search with a set of instruments that have no part in it: their touches come in through
// an action and end in Strike.
class InPiano : public StoryPlace {
 public:
  explicit InPiano(Game& game) : StoryPlace(game, "ho_inpiano") {
    // The text that the action brings is looked up as a key of kInstruments, so the two have to
    // agree letter by letter, down to the double underscore in click__bell_2.
    DefineAction("anim_idle_click", [this](const std::string& instrument) { Strike(instrument); });
  }

  void Init() override {
    Search search{.unlocks = {Uncover("lll", 1, "use_mirror", "aud_use_pieceofglass_inpiano"),
                              Uncover("jjj", 0, "flower", "aud_use_magicstick_inpiano"),
                              Uncover("hhh", 0, "click_box", "aud_open_box_inpiano"),
                              Uncover("eee", 1, "use_needle", "aud_use_skeletonkey_inpiano")},
                  .pictures = true,
                  .reward = "inv_magicspindle",
                  .ambience = "aud_conferenceroom_env"};
    // Adds twelve things, "aaa" to "lll": the letter 'c' gives "ccc". The list has to be full
    // before the search is moved away below.
    for (char letter = 'a'; letter <= 'l'; ++letter) {
      search.things.push_back({std::string(3, letter)});
    }
    EnteredFrom("rm_conferenceroom").Add(std::move(search));

    for (const auto& [instrument, sounds] : kInstruments) {
      const std::string anim = "anm_inpiano_" + instrument;
      // Strike may draw any of the sounds, so each is noted with the animation: four times for
      // click_string, once for the others.
      for (const std::string& sound : sounds) game_.story->Note("", Play(anim, instrument, sound));
      game_.library->BindCursor(scene[anim], CURSOR_HAND);
    }
  }

 private:
  void Strike(const std::string& instrument) {
    const auto found = kInstruments.find(instrument);
    // A name that has no entry is ignored, and nothing plays.
    if (found == kInstruments.end()) return;
    const std::vector<std::string>& sounds = found->second;
    // The upper bound is the last index: the four sounds of the string give 0 to 3, and a single
    // sound gives 0. An empty list would make the range 0 to -1, so an instrument needs at least
    // one sound.
    const int drawn = game_.engine.random.Whole(0, static_cast<int>(sounds.size()) - 1);
    game_.anim->PlayCheck("anm_inpiano_" + instrument, instrument,
                          sounds[static_cast<size_t>(drawn)]);
  }
};

const Registration kModule("assets/levels/level/ho_inpiano/mod_inpiano", Make<InPiano>);

}  // namespace
}  // namespace game::inpiano
