// The crate in the dungeon: what the king painted to play with, and grew tired of.

#include "game/levels/common/search/search.h"

namespace game::inboxho {
namespace {

/// Three of a kind, of which the first has no number.
Thing Three(const std::string& name) {
  // "sun" gives spr_inboxho_sun, spr_inboxho_sun2 and spr_inboxho_sun3. The count has to equal the
  // number of objects in the list.
  const std::string first = "spr_inboxho_" + name;
  return {.name = name, .count = 3, .objects = {first, first + "2", first + "3"}};
}

// Describes a whole search in Init and keeps no state of its own; what happens after that is left
// to the search and to StoryPlace.
class Crate : public StoryPlace {
 public:
  explicit Crate(Game& game) : StoryPlace(game, "ho_inboxho") {}

  void Init() override {
    // The action and the end state have to name the same animation, so the name is written once.
    const std::string cage = "anm_inboxho_unmark_bird";
    // An unlock finds its thing by name, so "bird" and "skeleton" have to be spelled alike in both
    // lists.
    EnteredFrom("rm_dungeon")
        .Add(Search{.things = {{"bell"},
                               {"bit"},
                               {"compass"},
                               Three("feather"),
                               {"gear"},
                               {"scissors"},
                               {"scorpio"},
                               {"shuriken"},
                               {"skeleton"},
                               Three("sun"),
                               {"trap"},
                               {"bird"}},
                    .unlocks = {{.thing = "bird",
                                 .parts = 1,
                                 .seen = true,
                                 .action = {Play(cage, "use_tweezers", "aud_use_tongs_inbox_ho")},
                                 .end = {LastFrame(cage, "use_tweezers")}},
                                {.thing = "skeleton",
                                 .parts = 2,
                                 .sound = "aud_repair_skeleton_inbox_ho",
                                 .end = {Remove("spr_inboxho_skeleton_state")}}},
                    .reward = "inv_chisel",
                    .ambience = "aud_dungeon_env"});
  }
};

// As an object at namespace scope it is built during static initialisation, which ties the path to
// the class without a call from elsewhere.
const Registration kModule("assets/levels/level/ho_inboxho/mod_inboxho", Make<Crate>);

}  // namespace
}  // namespace game::inboxho
