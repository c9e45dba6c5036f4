#include <bitset>

#include "game/levels/common/minigames.h"
#include "game/shared/interface/iface.h"
#include "game/shared/navigation.h"
#include "game/shared/save.h"
#include "tests/workshop/workshop.h"

namespace workshop {
namespace {

/// Five stones in a ring. Turning one turns its neighbours too; all five have to shine.
class Stones : public Place {
 public:
  explicit Stones(game::Game& game) : Place(game, "mg_stones") {
    RegisterOperations(*this, {{"Turn", &Stones::Turn}});
  }

  void Init() override {}

  void PreOpen() override {
    Place::PreOpen();
    game_.minigames->MiniGameShow("stones");
    Show();
  }

  void PreClose() override { game_.minigames->MiniGameHide("stones"); }

  void Reset() override {
    Progress().state = nullptr;
    Show();
  }

  void Skip() override {
    Progress().state = Ring().set().to_ulong();
    Show();
    Win();
  }

 private:
  using Ring = std::bitset<5>;

  game::Progress& Progress() { return *game_.save.Event(game_.chapter.progress, "win_stones"); }

  Ring Lit() {
    const auto state = engine::AsNumber(Progress().state);
    return state && *state >= 0 && *state < 32 ? Ring(static_cast<unsigned>(*state))
                                               : Ring(0b00010);
  }

  void Turn(int stone) {
    if (Done("win_stones")) return;
    Ring lit = Lit();
    for (int each : {stone + 3, stone + 4, stone + 5}) lit.flip(static_cast<size_t>(each % 5));
    Progress().state = lit.to_ulong();
    Show();
    if (lit.all()) Win();
  }

  void Win() {
    game_.minigames->MiniGameWon();
    Say({"bbt_win_stones"}, [this] {
      Finish("win_stones");
      game_.iface->PanelNotificationShow({.text = "str_achievement_stones"});
      game_.navigation->GotoRoom("rm_yard");
    });
  }

  void Show() {
    const Ring lit = Lit();
    for (size_t i = 0; i < lit.size(); ++i) {
      scene["spr_stones_" + std::to_string(i + 1)].res =
          std::string("assets/levels/workshop/mg_stones/") + (lit[i] ? "lit" : "dark");
    }
  }
};

const game::Registration kModule("assets/levels/workshop/mg_stones/mod_stones", game::Make<Stones>);

}  // namespace
}  // namespace workshop
