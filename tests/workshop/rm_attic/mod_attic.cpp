/*
 * Tells how the lamp is reached and lit: three dials open the door, then the wick goes in, then
 * the box is used. What the dials show is kept in the saved state of win_lamp and read afresh from
 * there for drawing, turning and hints. TurnDial fires win_lamp itself when the dials match the
 * answer, and each step enables the zone that the next one needs.
 */
#include <array>
#include <numbers>

#include "game/levels/common/hint/sparkle.h"
#include "game/levels/common/story/story.h"
#include "game/shared/interface/iface.h"
#include "game/shared/save.h"

namespace game {
namespace {

constexpr std::array kSymbols{"star", "moon", "wave"};  // also the answer, from left to right
using Dials = std::array<size_t, kSymbols.size()>;
constexpr Dials kAnswer{0, 1, 2};

/// The lamp of the harbour stands behind a glass door with a lock of three pictures.
class Attic : public StoryPlace {
 public:
  explicit Attic(Game& game) : StoryPlace(game, "rm_attic") {
    RegisterOperations(*this, {{"TurnDial", &Attic::TurnDial}});
  }

  void Init() override {
    Spot lamp = DefineZone("zz_lamp");
    lamp.hooks().Open = [this] { ExplainDials(); };

    lamp.Add(Click{.event = "win_lamp",
                   .place = "spr_lamp_dial_1",
                   .action = {Fade("spr_lamp_door", 0, 0.3)},
                   .beg = {Input("spr_lamp_dial_2", false), Input("spr_lamp_dial_3", false)},
                   .end = {Remove("spr_lamp_door")},
                   .logic = {Enable("gfx_lamp_wick_zone")},
                   .after_text = true,
                   .customhint = [this] { PointAtDial(); }});

    lamp.Add(Use{.event = "use_wick",
                 .action = {Fade("spr_lamp_wick", 1, 0.3)},
                 .end = {Alpha("spr_lamp_wick", 1)},
                 .logic = {Enable("gfx_lamp_box_zone")},
                 .need = Need{}});
    // Covers the box being tried too early, on the zone for the wick: the player gets a text
    // instead of a step.
    lamp.Add(Nearly{.items = {"inv_box"}, .place = "gfx_lamp_wick_zone", .text = "need_wick"});

    // The zone closes between the two fades, so the light in the attic comes up with the room in
    // view.
    lamp.Add(Use{
        .event = "use_box",
        .action = {Fade("spr_lamp_flame", 1, 1), CloseZone(), Fade("spr_attic_light", 1, 0.3)},
        .end = {Alpha("spr_attic_light", 1), Alpha("spr_lamp_flame", 1)},
        .need = Need{},
        .after_text = true,
        .then = [this] { game_.iface->PanelNotificationShow({.text = "str_achievement_lamp"}); }});
  }

  void PreOpen() override { ShowDials(); }

 private:
  Progress& Puzzle() { return *game_.save.Event(game_.chapter.progress, "win_lamp"); }

  /// Which picture each dial shows. A save may hold anything.
  Dials Shown() {
    Dials shown;
    // Dials without a usable saved picture show the wave. From there one turn of the first dial
    // and two of the second give 0, 1, 2, the answer.
    shown.fill(2);
    const engine::Value& state = Puzzle().state;
    // The array check comes first and also covers a state that was never written; a short array
    // leaves the remaining dials at their default.
    for (size_t dial = 0; state.is_array() && dial < std::min(shown.size(), state.size()); ++dial) {
      const auto picture = engine::AsNumber(state[dial]);
      if (picture && *picture >= 0 && *picture < kSymbols.size()) {
        shown[dial] = static_cast<size_t>(*picture);
      }
    }
    return shown;
  }

  void ShowDials() {
    const Dials shown = Shown();
    for (size_t dial = 0; dial < shown.size(); ++dial) {
      scene["spr_lamp_dial_" + std::to_string(dial + 1)].res =
          std::string("assets/levels/workshop/rm_attic/dial_") + kSymbols[shown[dial]];
    }
  }

  void TurnDial(int dial) {
    Dials shown = Shown();
    // Dials count from 1, and at() throws std::out_of_range for a number outside 1 to 3.
    size_t& turned = shown.at(static_cast<size_t>(dial - 1));
    turned = (turned + 1) % kSymbols.size();
    // Stored before ShowDials, which reads the state again and would otherwise draw the old
    // picture. The start mark also keeps the tutorial from coming back.
    Puzzle().state = shown;
    Puzzle().start = true;
    ShowDials();
    if (shown == kAnswer) Do("win_lamp");
  }

  /// The first one that is wrong.
  void PointAtDial() {
    const Dials shown = Shown();
    // With 0, 2, 2 shown, the first difference is at index 1, so the hint goes to dial 2. At least
    // one dial has to be wrong, or the number would be 4.
    const auto wrong = std::mismatch(shown.begin(), shown.end(), kAnswer.begin()).first;
    game_.sparkle->HintShowAnm("spr_lamp_dial_" + std::to_string(wrong - shown.begin() + 1));
  }

  void ExplainDials() {
    if (Puzzle().start) return;
    game_.iface->TutorialShow({.text = "str_tutorial_lamp",
                               .at = {512, 250},
                               .arrows = {{.at = {0, 160}, .ang = std::numbers::pi}},
                               .skip = false});
  }
};

const Registration kModule("assets/levels/workshop/rm_attic/mod_attic", Make<Attic>);

}  // namespace
}  // namespace game
