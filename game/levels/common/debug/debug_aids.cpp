/*
 * Offers two console modules: Clock logs elapsed processor time, and Debag draws dots, lines and
 * labels over the current place. The drawing methods get their object from Draw, which creates or
 * reuses it and restarts its fading, and then set position and shape themselves. Draw returns null
 * outside super-cheat mode or without a current place, so each caller has to check.
 */
#include "game/levels/common/debug/debug_aids.h"

#include <ctime>

#include "game/levels/common/motion/maths.h"
#include "game/levels/common/motion/moves.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/places.h"

namespace game {
namespace {

using Number = std::optional<double>;

double ProcessorTime() { return static_cast<double>(std::clock()) / CLOCKS_PER_SEC; }

// A colour part left out counts as 1: giving only r = 0 results in {0, 1, 1}.
DebugPen Pen(double t, Number r, Number g, Number b) {
  return {t, {r.value_or(1), g.value_or(1), b.value_or(1)}};
}

}  // namespace

Clock::Clock(Game& game) : Module(game.engine.modules, "Clock"), game_(game) {
  RegisterOperations(
      *this, {{"Start", [this](std::optional<std::string> name) { Start(name.value_or("")); }},
              {"Show", &Clock::Show},
              {"Stop", &Clock::Stop},
              {"Restart", &Clock::Restart}});
}

void Clock::Start(const std::string& name) {
  name_ = name;
  start_ = ProcessorTime();
}

void Clock::Show() { game_.LogTrace({"Clock " + name_, ProcessorTime() - start_}); }

void Clock::Stop() {
  Show();
  // A Show after this measures from the zero of the processor clock, no longer from the last
  // Start.
  start_ = 0;
}

void Clock::Restart() {
  // Logs the time so far under the old name before the new measurement begins.
  Stop();
  Start();
}

Debag::Debag(Game& game) : Module(game.engine.modules, "Debag"), game_(game) {
  using std::string;
  RegisterOperations(
      *this,
      {{"Dot",
        [this](string name, double x, double y, Number t, Number r, Number g, Number b) {
          Dot(name, {x, y}, Pen(t.value_or(1), r, g, b));
        }},
       {"Line",
        [this](string name, double x1, double y1, double x2, double y2, Number t, Number r,
               Number g, Number b) {
          Line(name, {x1, y1}, {x2, y2}, Pen(t.value_or(1), r, g, b));
        }},
       {"Text",
        [this](string name, double x, double y, Value text, Number t, Number r, Number g,
               Number b) {
          // The text comes as a Value and goes through ToText, so the console may pass something
          // other than a string.
          Text(name, {x, y}, engine::ToText(text), Pen(t.value_or(1), r, g, b));
        }},
       {"TextTarget", [this](Value text, string target, Number t, Number r, Number g, Number b) {
          TextTarget(engine::ToText(text), target, Pen(t.value_or(kLabelTime), r, g, b));
        }}});
}

/// The object of a drawing, coloured and with its time begun anew; nothing where none may be drawn.
Object* Debag::Draw(const std::string& shape, const std::string& name, const DebugPen& pen) {
  const std::string place = game_.places->GetCurrentPlace();
  if (!IsLdCheater(game_) || place.empty()) return nullptr;
  // True for "text" and "texttarget", which both need a text object.
  const bool text = shape.starts_with("text");
  // Shape, place and name together make the key: a dot and a line may share a name, and the same
  // name in another place is another drawing.
  const std::string full =
      std::string(text ? "txt" : "spr") + "_common_impl_debag_" + shape + "_" + place + "_" + name;
  if (!game_.scene.Exists(full)) {
    Object& made = game_.scene.Create(full, text ? engine::Kind::kText : engine::Kind::kSprite);
    made.input = false;
    made.pos_z = 99;
    if (text) {
      made.disprawtext = made.display_outline = true;
      made.outline_size = 2;
      made.font = "assets/shared/cheater/arial";
    } else {
      made.res = "assets/shared/cheater/editor_back";  // two pixels square
      made.scale_x = made.scale_y = 2;
    }
    made.AttachTo(place);
  }
  Object& drawing = game_.scene[full];
  drawing.color_r = pen.colour[0];
  drawing.color_g = pen.colour[1];
  drawing.color_b = pen.colour[2];
  // With t = 1 the drawing holds for 1 second and is deleted at 1.25.
  drawing.Animate("alp",
                  {{.a = 1}, {.time = pen.t, .ease = 1, .a = 1}, {.time = pen.t + 0.25, .ease = 1}},
                  [&drawing] { drawing.Delete(); });
  return &drawing;
}

void Debag::Dot(const std::string& name, Point at, const DebugPen& pen) {
  if (Object* dot = Draw("dot", name, pen)) Put(*dot, at);
}

void Debag::Line(const std::string& name, Point from, Point to, const DebugPen& pen) {
  Object* line = Draw("line", name, pen);
  if (!line) return;
  const auto [angle, length] = AngGip(from, to);
  Put(*line, from);
  // Half the width of the two-pixel picture, so that the line begins at `from` and is not centred
  // on it.
  line->drawoff_x = 1;
  line->ang = angle;
  // The picture is two pixels wide, so a length of 50 needs a scale of 25.
  line->scale_x = length / 2;
}

void Debag::Text(const std::string& name, Point at, const std::string& text, const DebugPen& pen) {
  Object* label = Draw("text", name, pen);
  if (!label) return;
  Put(*label, at);
  label->text = text;
}

void Debag::TextTarget(const std::string& text, const std::string& target, const DebugPen& pen) {
  // The target serves as the name, so a place has one label for each target and a new text
  // replaces the old.
  Object* label = Draw("texttarget", target, pen);
  const Object& followed = game_.scene.Optional(target);
  if (!label || !followed) return;
  Put(*label, followed.PositionIn(*label->parent()));
  label->text = text;
  // This animation changes nothing and is there for its end, which calls the method again to catch
  // up with the target. The chain breaks when the target is gone or Draw returns null.
  label->Animate("ang", {{}, {}}, [=, this] { TextTarget(text, target, pen); });
}

}  // namespace game
