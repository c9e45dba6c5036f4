#include "game/interface/int_panelhopair/pair_game.h"
#include "game/shared/save.h"

namespace game {
namespace {

using int_panelhopair::PairGame;

/// The cabinet of the lumber room: twelve doors, and behind them two of each thing.
class Collection : public int_panelhopair::PairScene {
 public:
  explicit Collection(Game& game) : PairScene(game, "ho_collectionho") {}

  void Init() override {
    game_.chapter.relations[module_name()].exitroom = "rm_lumber";
    for (const std::string task : {"aaa", "bbb", "ccc", "ddd", "eee", "fff"}) {
      const std::string thing = "spr_collectionho_" + task;
      ho_tasks.push_back({task, {thing + "_1", thing + "_2"}});
    }
  }

  /// Each start of the chapter fills an empty cabinet again.
  void Load() override {
    if (Record().done) Record() = {};
  }

  void PreOpen() override {
    Rules().PanelHoPairEffect_ResetState(kName);
    Rules().ProcessHoPairStart(kName, false);
    Rules().PanelHoPair_Show(kName, ho_tasks);
  }

  void PreClose() override {
    Rules().PanelHoPair_Hide();
    if (Record().done) scene["spr_collectionho_win"].Detach();
  }

 private:
  static constexpr const char* kName = "collectionho";
  PairGame& Rules() { return PairGame::Of(game_); }
  Progress& Record() { return Rules().Record(kName); }
};

const Registration kModule("assets/levels/workshop/ho_collectionho/mod_collectionho",
                           Make<Collection>);

}  // namespace
}  // namespace game
