// What ran out of the sand clock: everything that was ever lost during a long lesson.

#include "game/levels/common/search/search.h"

namespace game::sandext {
namespace {

// Two of the things hang together: the mirror "fff" has to be mended and found before the zone of
// the casket "hhh" is enabled. The rest can be found in any order.
class Sand : public StoryPlace {
 public:
  explicit Sand(Game& game) : StoryPlace(game, "ho_sandext") {}

  void Init() override {
    const std::string broken_mirror = "spr_sandext_fff_part_2", casket = "anm_sandext_unmark_hhh";
    // The broken piece fades out while the whole mirror fades in, and is then removed.
    const Unlock mend{
        .thing = "fff",
        .parts = 1,
        .action = {Hear("aud_mirror_sandext"),
                   Together({Fade(broken_mirror, 0, 0.5, 3), Fade("spr_sandext_fff", 1, 0.3, 3)})},
        .end = {Remove(broken_mirror)}};
    // Unlike the broken mirror, the casket isn't removed at the end: it stays on the last frame of
    // its animation, open.
    const Unlock open{.thing = "hhh",
                      .parts = 1,
                      .action = {Play(casket, "useamulet", "aud_use_btrfl_sandex")},
                      .end = {LastFrame(casket, "useamulet")}};
    // The mirror leans against the casket's lock.
    const Thing mirror{.name = "fff", .end = {Enable("gfx_sandext_unmark_hhh_zone")}};
    // The order of the unlocks isn't the order of play. The casket is listed first, yet waits for
    // the zone that finding the mirror enables.
    EnteredFrom("rm_classext")
        .Add(Search{.things = {{"aaa"},
                               {"bbb"},
                               {"ccc"},
                               {"ddd"},
                               {"eee"},
                               mirror,
                               {"ggg", 3},
                               {"hhh"},
                               {"iii"},
                               {"jjj", 3},
                               {"kkk"},
                               {"lll"}},
                    .unlocks = {open, mend},
                    .reward = "inv_haroldstatueext",
                    .ambience = "aud_classext_env"});
  }
};

// The scene is reached through this path; the object is built during static initialisation.
const Registration kModule("assets/levels/levelext/ho_sandext/mod_sandext", Make<Sand>);

}  // namespace
}  // namespace game::sandext
