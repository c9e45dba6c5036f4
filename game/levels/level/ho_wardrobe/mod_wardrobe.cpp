// The king's wardrobe: fifty years of dressing up, with nobody to show it to.

#include "game/levels/common/search/search.h"

namespace game::wardrobe {
namespace {

/// Something moves away from the thing, or opens, and stays like that.
Unlock Behind(const std::string& thing, const std::string& function, const std::string& sound,
              Unlock how = {.seen = true}) {
  // The animation is named after the thing, "anm_wardrobe_anm_unmark_jjj" for "jjj", while the
  // function has to be given, as it follows no such rule.
  const std::string anim = "anm_wardrobe_anm_unmark_" + thing;
  // The caller's settings in how are kept, and thing, action and end are filled in over them. A
  // caller that passes its own Unlock replaces the whole default, seen included, which is why
  // "fff" names it again beside parts.
  how.thing = thing;
  how.action = {Play(anim, function, sound)};
  how.end = {LastFrame(anim, function)};
  return how;
}

class Wardrobe : public StoryPlace {
 public:
  explicit Wardrobe(Game& game) : StoryPlace(game, "ho_wardrobe") {}

  void Init() override {
    std::vector<Thing> things;
    // Three times the same letter makes the names "aaa" to "lll", twelve in all. The unlocks below
    // must use these names.
    for (char letter = 'a'; letter <= 'l'; ++letter) things.push_back({std::string(3, letter)});

    Spot wardrobe = EnteredFrom("rm_antechamber");
    wardrobe.Add(Search{
        .things = things,
        .unlocks = {Behind("jjj", "click_mask", "aud_use_mask_wardrobe", {.parts = 1}),
                    Behind("fff", "use_pin", "aud_open_cage_wardrobe", {.parts = 1, .seen = true}),
                    Behind("ddd", "click_stick", "aud_clk_umbrella_wardrobe", {.parts = 1}),
                    Behind("hhh", "click_hat", "aud_move_hat_wardrobe"),
                    Behind("kkk", "click_mirrow_table", "aud_open_chestofdrawers_wardrobe"),
                    Behind("ggg", "click_coat", "aud_move_jacket_wardrobe"),
                    Behind("ccc", "click_boot", "aud_move_shoes_wardrobe"),
                    Behind("lll", "click_textil", "aud_move_textile_wardrobe")},
        .reward = "inv_staramulet",
        .ambience = "aud_wardrobe_env"});
    // The horse is not among the things to find and unlocks nothing; it just answers a touch.
    wardrobe.Add(Touch{.name = "click_horse",
                       .anim = "anm_wardrobe_anm_horse",
                       .function = "click_hourse",
                       .sound = "aud_xx_horse_wardrobe"});
  }
};

const Registration kModule("assets/levels/level/ho_wardrobe/mod_wardrobe", Make<Wardrobe>);

}  // namespace
}  // namespace game::wardrobe
