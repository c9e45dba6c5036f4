/*
 * Shows the current spell as a paper floating over sixteen buttons, with spots that light up as
 * the field changes. The papers start out in their scrolls: BringOut unrolls one and lets it
 * float, PutBack returns it and lights its scroll as undone. Object names are made from the rules'
 * level at the moment of the call, so the level may rise only between a PutBack and the next
 * BringOut. Buttons are built once for all spells, a field once for each.
 */
#include "game/levels/level/mg_removespels/spells_board.h"

#include <cmath>
#include <numbers>

#include "game/levels/common/library.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/timers.h"
#include "game/shared/navigation.h"

namespace game::removespels {
namespace {

using engine::Kind;

constexpr const char* kRoom = "mg_removespels";
constexpr Point kFloatsAt{512, 234};
// A button is 80 wide at rest. Under the cursor it grows to 96, which is just the distance between
// two columns.
constexpr double kSize = 256, kButtonScale = 80 / kSize, kHovered = 1.2 * kButtonScale;
constexpr double kInScroll = 0.7, kUnrolled = 42;  // the paper's scale; the scroll's frame

// Parts take no input, so a press on one is left to the owner.
Object& Part(Object& owner, const std::string& name, Kind kind, const std::string& asset) {
  Object& part = owner.scene().Create(name, kind);
  part.res = "assets/levels/level/mg_removespels/" + asset;
  part.input = false;
  part.AttachTo(owner);
  return part;
}

void Dye(Object& object, double r, double g, double b) {
  object.color_r = r;
  object.color_g = g;
  object.color_b = b;
}

/// Sparks all over a button or a field.
Object& Sparks(Object& owner, const std::string& area) {
  Object& sparks = Part(owner, owner.name() + "_fx", Kind::kEmitter, "fx_box");
  Dye(sparks, 0, 0.7, 0.95);
  sparks.mask = area;
  return sparks;
}

// Places a spot around the owner's centre, about 68 apart: cell 5 is in row 1, column 2 from 0, so
// it lies at 68, 0, and cell 4 at 0, 0.
Object& OnCell(Object& spot, size_t cell) {
  constexpr double kStep = kSize * 0.8 / 3;
  const size_t row = cell / 3, column = cell % 3;
  spot.pos_x = (static_cast<double>(column) - 1) * kStep;
  spot.pos_y = (static_cast<double>(row) - 1) * kStep;
  spot.scale_x = spot.scale_y = 1.0 / 3;
  return spot;
}

std::string CellName(size_t cell, const std::string& between) {
  return std::to_string(cell / 3 + 1) + between + std::to_string(cell % 3 + 1);
}

/// Changes the parent and stays where it is seen.
void Rehang(Object& object, Object& parent, double scale) {
  const Point at = object.PositionIn(parent);
  object.ang = object.AngleIn(parent);
  object.AttachTo(parent);
  object.pos_x = at.x;
  object.pos_y = at.y;
  object.scale_x = object.scale_y = scale;
}

}  // namespace

// --- names

std::string SpellsBoard::Paper() const {
  return "spr_removespels_scroll_" + std::to_string(rules_.level()) + "_paper";
}
std::string SpellsBoard::Holder() const {
  return "obj_removespels_scroll_" + std::to_string(rules_.level()) + "_paper";
}
std::string SpellsBoard::Field() const {
  return "obj_removespels_field_" + std::to_string(rules_.level());
}
std::string SpellsBoard::SpotOf(size_t cell) const {
  return Field() + "_spot_" + CellName(cell, "_");
}

// --- building

void SpellsBoard::LayOut() {
  ShowUndone(rules_.IsWon() ? Spells::kLevels : rules_.level() - 1);
  if (!CanBePlayed()) return;
  BuildButtons();
  BuildField();
  Object& paper = game_.scene[Paper()];
  paper.AttachTo(kRoom);
  paper.pos_x = kFloatsAt.x;
  paper.pos_y = kFloatsAt.y;
  LightSpots(Spells::Field().set());
  Float();
}

// For the moment when the last scroll is placed: the buttons fade in, then the first paper comes
// out. The act is over only when that paper floats.
Act SpellsBoard::Begin() {
  return InOrder({Then([this] {
                    BuildButtons();
                    for (int k = 1; k <= Spells::kButtons; ++k) {
                      game_.scene["obj_removespels_button_" + std::to_string(k)].Animate(
                          "alp", {{.a = 0}, {.time = 0.4, .a = 1}});
                    }
                  }),
                  Wait(0.4), Until([this](Callback done) { BringOut(std::move(done)); })});
}

/// Two rows, each a slight fan.
void SpellsBoard::BuildButtons() {
  for (int k = 1; k <= Spells::kButtons; ++k) {
    const std::string name = "obj_removespels_button_" + std::to_string(k);
    // Runs from -3.5 to 3.5 in both rows. Button 1 lies at x = 512 - 336 = 176, turned by about
    // 0.11, which lowers it by about 16; the middle ones hardly sink at all.
    const double from_middle = (k - 1) % 8 - 3.5;
    Object& button = game_.scene.Create(name, Kind::kGroup);
    button.ang = -from_middle * 0.01 * std::numbers::pi;
    button.pos_x = 512 + from_middle * 96;
    button.pos_y = (k > 8 ? 602 : 510) + 150 * std::abs(std::sin(button.ang));
    button.scale_x = button.scale_y = kButtonScale;
    button.SetInputRect({-kSize / 2, -kSize / 2, kSize, kSize});
    button.AttachTo(kRoom);

    // Makes the handlers for entering and leaving, each with its own copy of cursor and scale.
    const auto hover = [this, name](int cursor, double scale) {
      return [=, this](const engine::Pointer&) {
        game_.library->ShCur(cursor);
        game_.anim->Scale(name, scale, {.t_scale = 4});
      };
    };
    button.on_press = [this, k](const engine::Pointer&) { Press(k); };
    button.on_enter = hover(CURSOR_HAND, kHovered);
    button.on_leave = hover(CURSOR_DEFAULT, kButtonScale);

    Part(button, name + "_tile", Kind::kSprite, "tile");
    Sparks(button, name + "_tile").StartEmitter();
    for (size_t cell = 0; cell < 9; ++cell) {
      if (!Spells::Pattern(k)[cell]) continue;
      const std::string spot_name = name + "_fx_spot_" + CellName(cell, " ");
      Object& spot = OnCell(Part(button, spot_name, Kind::kEmitter, "fx_spot"), cell);
      Dye(spot, 1, 0.7, 0);
      spot.StartEmitter();
    }
  }
}

void SpellsBoard::BuildField() {
  Object& field = Part(game_.scene[Paper()], Field(), Kind::kSprite, "paper");
  Sparks(field, Field());
  for (size_t cell = 0; cell < 9; ++cell) {
    const bool wanted = Spells::Target(rules_.level())[cell];
    // The sign can be read while all is dark, and without telling red from green.
    if (wanted) OnCell(Part(field, SpotOf(cell) + "_ring", Kind::kSprite, "ring"), cell);
    Object& spot = OnCell(Part(field, SpotOf(cell), Kind::kEmitter, "fx_spot_bad"), cell);
    // Green where the sign wants a spot, red where it doesn't, so a lit red spot is one to be put
    // out.
    Dye(spot, !wanted, wanted, 0);
    // Stays off until LightSpots first touches it; a fresh field has nothing lit.
    spot.active = false;
  }
}

// --- turns

void SpellsBoard::Press(int button) {
  Turn([=, this](const Callback& end) {
    game_.sounds->SoundSfx("aud_clk_mg_removespels");
    rules_.Press(button);
    // The other spots can't have changed, so their emitters run on undisturbed.
    LightSpots(Spells::Pattern(button));
    game_.timers->StartTimer(0, [=, this] {
      // After the last spell, or a skip, the paper is left to ShowWin, which puts it back. Doing
      // it here as well would send it home twice.
      if (!rules_.IsLevelWon() || rules_.IsWon()) return end();
      PutBack([=, this] {
        // Not before the paper is back, since PutBack finds paper, holder and scroll by the level,
        // and not after BringOut, which needs the next one's.
        rules_.NextLevel();
        BringOut(end);
      });
    });
  });
}

void SpellsBoard::Show(Callback end) {
  LightSpots(Spells::Field().set());
  game_.timers->StartTimer(0.3, std::move(end));
}

void SpellsBoard::ShowWin(Callback end) { PutBack(std::move(end)); }

void SpellsBoard::LightSpots(Spells::Field which) {
  for (size_t cell = 0; cell < which.size(); ++cell) {
    if (!which[cell]) continue;
    Object& spot = game_.scene[SpotOf(cell)];
    spot.active = true;
    if (rules_.field()[cell]) {
      spot.RestartEmitter();
    } else {
      spot.StopEmitter(true);  // a lingering glow would tell a lie
    }
  }
}

void SpellsBoard::ShowUndone(int levels) {
  for (int level = 1; level <= levels; ++level) {
    const std::string root = "obj_removespels_anm_scroll_" + std::to_string(level) + "_fx_root";
    game_.scene[root].active = game_.scene[root].visible = true;
    game_.scene[root + "_stars"].StartEmitter();
  }
}

// --- the paper

void SpellsBoard::Float() {
  game_.scene[Paper() + "_sh"].alp = 0;
  game_.anim->ObjLevitationStart(Paper(), Anim::kFloating, false);
  // BuildField makes this emitter but doesn't start it, so it must have run for this level before.
  game_.scene[Field() + "_fx"].RestartEmitter();
}

// The flight's length follows from its speed. The scale takes the same time, so both end together,
// and the caller gets that time to fit other motions to it.
double SpellsBoard::FlyPaper(Point to, double scale, Callback end) {
  const double t = game_.anim->Fly(
      Paper(), {.x = to.x, .y = to.y, .speed = 600, .ease = 3, .end = std::move(end)});
  game_.anim->Scale(Paper(), scale, {.t = t});
  return t;
}

void SpellsBoard::BringOut(Callback end) {
  // The field is built while the paper is still in its scroll, so the paper comes out with it.
  BuildField();
  const Act fly = Until([this](Callback done) {
    // Done when the act runs, not when the list is made, because the paper's place has to be read
    // after the scroll has opened.
    Rehang(game_.scene[Paper()], game_.scene[kRoom], kInScroll);
    FlyPaper(kFloatsAt, 1, std::move(done));
    game_.anim->Light(Paper() + "_sh", false);
  });
  Perform(game_,
          {Play(Scroll(rules_.level()), "paper", "aud_open_paper_mg_removespels"), fly,
           Then([this] { Float(); })},
          std::move(end));
}

void SpellsBoard::PutBack(Callback end) {
  const std::string scroll = Scroll(rules_.level());
  const Act fly = Until([this](Callback done) {
    // The floating has to stop first, or it would move the paper while it flies home.
    game_.anim->ObjLevitationStop(Paper());
    game_.scene[Field() + "_fx"].StopEmitter(true);
    // The paper hangs in the room during the flight, so the holder's place is needed in the room's
    // terms.
    const Point home = game_.scene[Holder()].PositionIn(game_.scene[kRoom]);
    const double t = FlyPaper(home, kInScroll, std::move(done));
    game_.anim->AngNorm(Paper(), 0, {}, {.t = t});
    game_.timers->StartTimer(t / 2, [this] { game_.anim->Light(Paper() + "_sh", true); });
  });
  const Act roll_up = Until([=, this](Callback done) {
    // Back in its holder the paper has scale 1, which in the room looked like the 0.7 it landed
    // with. From here it moves with the scroll that rolls up.
    Rehang(game_.scene[Paper()], game_.scene[Holder()], 1);
    game_.anim->AnimReverse(scroll, std::move(done));
  });
  Perform(game_,
          {Wait(0.3), Frame(scroll, "paper", kUnrolled), Hear("aud_close_paper_mg_removespels"),
           fly, roll_up, Then([this] { ShowUndone(rules_.level()); }), Wait(0.4)},
          std::move(end));
}

}  // namespace game::removespels
