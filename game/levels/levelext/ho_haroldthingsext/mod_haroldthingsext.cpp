// Harold's suitcase. He has packed for a journey that he means to prevent, and kept all that his
// sister has grown out of.

#include "game/levels/common/search/search.h"

namespace game::haroldthingsext {
namespace {

/// A prop that plays and then makes way for the thing.
Unlock Uncover(Unlock unlock, const std::string& function, const std::string& sound) {
  // The name is put together from unlock.thing, so that has to be filled in before the call: "ggg"
  // gives anm_haroldthingsext_unmark_ggg.
  const std::string prop = "anm_haroldthingsext_unmark_" + unlock.thing;
  // Any action or end that the caller set is replaced here, while parts, object and seen pass
  // through untouched.
  unlock.action = {Play(prop, function, sound)};
  unlock.end = {Remove(prop)};
  return unlock;
}

class HaroldsThings : public StoryPlace {
 public:
  explicit HaroldsThings(Game& game) : StoryPlace(game, "ho_haroldthingsext") {}

  void Init() override {
    // The dark lantern and the lit one are two sprites. The first fades out over 0.5 while the
    // second comes in over 0.3, so the lantern never vanishes between them.
    const std::string dark_lantern = "spr_haroldthingsext_ccc_part_2";
    // This one is written out instead of going through Uncover, because it changes one sprite for
    // another and plays no prop.
    const Unlock light{.thing = "ccc",
                       .parts = 1,
                       .action = {Hear("aud_insert_candle_haroldhing"),
                                  Together({Fade(dark_lantern, 0, 0.5, 3),
                                            Fade("spr_haroldthingsext_ccc", 1, 0.3, 3)})},
                       .end = {Remove(dark_lantern)}};
    // An unlock finds its thing by name, so the names in both lists have to agree. There are three
    // of bbb, which is why its unlock also names the one object that it concerns.
    EnteredFrom("rm_entrypointext")
        .Add(Search{
            .things = {{"aaa"},
                       {"bbb", 3},
                       {"ccc"},
                       {"ddd", 3},
                       {"eee"},
                       {"fff"},
                       {"ggg"},
                       {"hhh"},
                       {"iii"},
                       {"jjj"},
                       {"kkk"},
                       {"lll"}},
            .unlocks = {Uncover({.thing = "ggg", .parts = 1}, "use_thread",
                                "aud_insert_thread_haroldthing"),
                        Uncover(
                            {.thing = "bbb", .object = "spr_haroldthingsext_bbb_2", .seen = true},
                            "cloth2_open", "aud_clk_cloth_haroldthing"),
                        Uncover({.thing = "kkk", .seen = true}, "cloth_open",
                                "aud_clk_curtains_haroldthing"),
                        light},
            .reward = "inv_bookpageext",
            .draggable = false,
            .ambience = "aud_entrypointext_env"});
  }
};

// Built during static initialisation, this ties the path to the class; nothing else here refers to
// HaroldsThings.
const Registration kModule("assets/levels/levelext/ho_haroldthingsext/mod_haroldthingsext",
                           Make<HaroldsThings>);

}  // namespace
}  // namespace game::haroldthingsext
