#include <array>
#include <numbers>

#include "game/levels/common/anim.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/narration.h"
#include "game/shared/interface/iface.h"
#include "game/shared/navigation.h"
#include "game/shared/save.h"
#include "game/shared/zones.h"
#include "tests/workshop/workshop.h"

namespace workshop {
namespace {

constexpr std::array kSymbols{"star", "moon", "wave"};  // also the answer, from left to right

class Attic : public Place {
 public:
  explicit Attic(game::Game& game) : Place(game, "rm_attic") {
    RegisterOperations(*this, {{"TurnDial", &Attic::TurnDial},
                               {"need_lamp", &Attic::NeedSomething},
                               {"use_wick_lamp", &Attic::PutWick},
                               {"use_box_lamp", &Attic::LightLamp}});
  }

  void Init() override {
    game_.zones->Define("zz_lamp").Open = [this] { ExplainDials(); };
    After("win_lamp", [this] {
      if (Done("win_lamp")) scene["spr_lamp_door"].Delete();
    });
    After("use_wick_lamp", [this] { scene["spr_lamp_wick"].alp = 1; });
    AtOnce("use_wick_lamp", [this] { TakeAway("inv_wick"); });
    AtOnce("use_box_lamp", [this] { TakeAway("inv_box"); });
    After("use_box_lamp", [this] {
      scene["gfx_lamp_wick_zone"].Delete();
      scene["spr_lamp_flame"].alp = scene["spr_attic_light"].alp = 1;
    });
  }

  void PreOpen() override {
    Place::PreOpen();
    ShowDials();
  }

 private:
  game::Progress& Puzzle() { return *game_.save.Event(game_.chapter.progress, "win_lamp"); }

  /// Which symbol a dial shows. A save may hold anything.
  size_t Shown(int dial) {
    const engine::Value& state = Puzzle().state;
    const size_t place = static_cast<size_t>(dial - 1);
    const auto symbol =
        state.is_array() && place < state.size() ? engine::AsNumber(state[place]) : std::nullopt;
    return symbol && *symbol >= 0 && *symbol < kSymbols.size() ? static_cast<size_t>(*symbol) : 2;
  }

  void ExplainDials() {
    if (Puzzle().start) return;
    game_.iface->TutorialShow({.text = "str_tutorial_lamp",
                               .at = {512, 250},
                               .arrows = {{.at = {0, 160}, .ang = std::numbers::pi}},
                               .skip = false});
  }

  void TurnDial(int dial) {
    if (Done("win_lamp")) return;
    std::array state{Shown(1), Shown(2), Shown(3)};
    size_t& shown = state.at(static_cast<size_t>(dial - 1));
    shown = (shown + 1) % kSymbols.size();
    Puzzle().state = state;
    Puzzle().start = true;
    ShowDials();
    if (state != std::array<size_t, 3>{0, 1, 2}) return;
    game_.anim->Light("spr_lamp_door", false);
    Say({"bbt_win_lamp"}, [this] { Finish("win_lamp"); });
  }

  void ShowDials() {
    for (int dial = 1; dial <= 3; ++dial) {
      scene["spr_lamp_dial_" + std::to_string(dial)].res =
          std::string("assets/levels/workshop/rm_attic/dial_") + kSymbols[Shown(dial)];
    }
  }

  void NeedSomething() {
    game_.narration->ShowBbt(Done("use_wick_lamp") ? "need_attic_box" : "need_attic_wick");
  }

  void PutWick() { Finish("use_wick_lamp"); }

  void LightLamp() {
    if (!Done("use_wick_lamp")) return NeedSomething();
    if (!game_.locks->Lock(true)) return;
    game_.anim->Light("spr_attic_light", true);
    game_.anim->Light("spr_lamp_flame", true,
                      {.time = 1, .end = [this] {
                         Finish("use_box_lamp");
                         game_.locks->Lock(false);
                         Say({"bbt_end"});
                         game_.iface->PanelNotificationShow({.text = "str_achievement_lamp"});
                       }});
  }
};

const game::Registration kModule("assets/levels/workshop/rm_attic/mod_attic", game::Make<Attic>);

}  // namespace
}  // namespace workshop
