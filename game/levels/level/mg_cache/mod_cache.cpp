#include "game/levels/level/mg_cache/crates_board.h"

namespace game::cache {
namespace {

/// Behind the coat of arms, and behind three boards, the school keeps its prizes.
class Cache : public StoryPlace {
 public:
  explicit Cache(Game& game) : StoryPlace(game, "mg_cache") {}

  void Init() override {
    Spot cache = EnteredFrom("rm_corridor");
    cache.Add(Puzzle{.event = "win_cache",
                     .board = std::make_shared<CratesBoard>(game_),
                     .end = {Input("obj_cache_controller", false)},
                     .logic = {Enable("spr_cache_goldruler", "spr_cache_schoolcup")}});

    cache.Add(Take{
        .event = "get_goldruler",
        .beg = {Remove("spr_cache_ruler_shad", "spr_cache_rulershad_2_tr", "spr_cache_web_tr")}});

    cache.Add(Take{.event = "get_schoolcup",
                   .first = "get_goldruler",  // which leans on it
                   .beg = {Remove("spr_cache_cup_shad", "spr_cache_cupshad_2_tr")}});
  }
};

const Registration kModule("assets/levels/level/mg_cache/mod_cache", Make<Cache>);

}  // namespace
}  // namespace game::cache
