/*
 * Draws the symbols and turns the player's drag into moves of rules_. Dress paints symbols,
 * counters and bars straight from the rules, and the animations bridge the time until it runs
 * again. While a chain is drawn, Drag feeds the rules and ShowLinks brings the lightning into line
 * with them, with links_ as the number of links on screen. Letting go leads Drop to Burn, which
 * changes the rules first and then shows the change through BurnCells, Refill and at last Dress. A
 * new deal goes the same way, with every cell burnt and every cell fresh.
 */
#include "game/levels/level/mg_leviathan/chains_board.h"

#include <cmath>
#include <numbers>

#include "game/levels/common/library.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/motion/moves.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/timers.h"
#include "game/shared/navigation.h"

namespace game::leviathan {
namespace {

using Cell = Chains::Cell;
using engine::Kind;

// kReach is less than half of kPitch, so the circles around two cells never overlap and the
// pointer is in one of them at most. A diagonal stroke between two centres passes about 60 or more
// from the cells beside it, so it doesn't catch them.
constexpr double kPitch = 90, kRise = 8, kReach = 40;
// A turn must outlast the burning and the fall, 0.9 + 0.2 = 1.1, because Dress comes after both
// and has to be through before the next chain is drawn.
constexpr double kBurnTime = 0.9, kFallTime = 0.2, kTurnTime = 1.2;
constexpr double kSpent = 0.6;  // the grey of a counter at 0
constexpr const char* kFolder = "assets/levels/level/mg_leviathan/";
constexpr const char* kCreature = "anm_leviathan_anm_static_leviathan";
constexpr const char* kPadlock = "anm_leviathan_anm_symbol_4_close";
constexpr const char* kSquares = "obj_leviathan_symbols_objs";
constexpr const char* kCrackle = "common/audio/aud_lightning_leviathan_mg";

// Each column lies 8 higher than the one to its left: row 2, column 3 gives x = 130 + 180 = 310
// and y = 222 + 90 - 16 = 296.
Point CentreOf(Cell cell) {
  return {130 + kPitch * (cell.column - 1),
          222 + kPitch * (cell.row - 1) - kRise * (cell.column - 1)};
}

std::string Digits(Cell cell) { return std::to_string(10 * cell.row + cell.column); }
std::string Symbol(Cell cell) { return "spr_leviathan_symbol_" + Digits(cell); }
std::string Link(int number) { return "anm_leviathan_anm_lightning_" + std::to_string(number); }
std::string Counter(int symbol) { return "txt_leviathan_anm_symbol_" + std::to_string(symbol); }
std::string Bar(int symbol) { return "spr_leviathan_cube_symbol_" + std::to_string(symbol); }
std::string PictureOf(int symbol) { return "symbol_" + std::to_string(symbol); }
// Twelve left give 0.9, six give 0.45 and none gives 0.
double BarScale(int left) { return left * 0.9 / Chains::kToSpend; }

// The start is read from the object at the call, so a glow that is half lit goes on from there
// instead of jumping.
void Glide(Object& object, const char* property, double to, double seconds, int ease = 0,
           Callback end = {}) {
  const double from = object.Get(property).get<double>();
  object.Animate(property, {{.a = from}, {.time = seconds, .ease = ease, .a = to}}, std::move(end));
}

void Shade(Object& text, double grey, double seconds) {
  for (const char* colour : {"color_r", "color_g", "color_b"}) Glide(text, colour, grey, seconds);
}

// The sign of the product tells the two diagonals apart, and drawing backwards turns both factors,
// so the angle stays: (1, 1) to (2, 2) and back both give pi / 4, (1, 2) to (2, 1) gives -pi / 4.
// Within a column the product is 0. This holds for neighbours only, as a longer step would
// multiply the angle.
double LinkAngle(Cell from, Cell to) {
  constexpr double kPi = std::numbers::pi;
  if (from.row == to.row) return kPi / 2 + 0.2;
  return (to.row - from.row) * (to.column - from.column) * kPi / 4;
}

}  // namespace

// --- as it lies

void ChainsBoard::LayOut() {
  for (const Cell cell : Chains::AllCells()) MakeCell(cell);
  Dress();
  // A loaded game may have the third symbol spent already; then the padlock has to lie open from
  // the start.
  if (rules_.FourthCounts()) Change(game_, {LastFrame(kPadlock, "chain_open")});
  game_.scene[kCreature].Play("static_leviathan");
  if (!rules_.IsWon()) Keep();
}

// An object that still has this name goes first, so links, flames and fresh symbols can use their
// names again in every turn. Input is off because the squares, not the pictures, take the pointer.
Object& ChainsBoard::Make(const std::string& name, Kind kind, const std::string& picture,
                          Point at) {
  game_.scene.Optional(name).Delete();
  Object& object = game_.scene.Create(name, kind);
  object.res = kFolder + picture;
  object.input = false;
  Put(object, at);
  object.AttachTo("obj_leviathan_symbols_spr");
  return object;
}

// A cell is two things: a sprite that fades and falls, and an unseen square that takes the pointer
// and keeps its place. The glow hangs on the sprite and so moves with it. The picture and the
// position of the sprite are left to Dress.
void ChainsBoard::MakeCell(Cell cell) {
  Object& symbol = Make(Symbol(cell), Kind::kSprite, "", {});
  symbol.pos_z = 10;
  symbol.scale_x = symbol.scale_y = 0.9;
  const std::string glow = Make(Symbol(cell) + "_light", Kind::kSprite, "shine", {}).name();
  game_.scene[glow].blendmode = 2;
  game_.scene[glow].AttachTo(symbol);

  Object& square = game_.scene.Create("obj_leviathan_symbol_" + Digits(cell), Kind::kGroup);
  Put(square, CentreOf(cell));
  square.SetInputRect({-kPitch / 2, -kPitch / 2, kPitch, kPitch});
  square.candrag = square.realdrag = true;
  square.AttachTo(kSquares);
  const auto hover = [=, this](bool on) {
    game_.library->ShCur(on ? CURSOR_HAND : CURSOR_DEFAULT);
    Glide(game_.scene[glow], "alp", on ? 0.6 : 0, 0.3, 3);
  };
  square.on_enter = [=](const engine::Pointer&) { hover(true); };
  square.on_leave = [=](const engine::Pointer&) { hover(false); };
  square.on_press = [=, this](const engine::Pointer&) { rules_.Begin(cell); };
  // The square only tells of the drag: it stays on its cell.
  square.on_drag = [=, this](const engine::Pointer& pointer) {
    Put(*pointer.sender, CentreOf(cell));
    Drag(pointer.at);
  };
  square.on_drop = [=, this](const engine::Pointer& pointer) {
    Put(*pointer.sender, CentreOf(cell));
    Drop();
  };
}

// After a fall the sprites lie on other cells than their names say. This takes each one home,
// visible again, and gives it the picture that the rules now have for its cell, so name and place
// agree before the next turn.
void ChainsBoard::Dress() {
  Scene& scene = game_.scene;
  for (const Cell cell : Chains::AllCells()) {
    Object& symbol = scene[Symbol(cell)];
    symbol.res = kFolder + PictureOf(rules_.SymbolAt(cell));
    symbol.alp = 1;
    Put(symbol, CentreOf(cell));
    scene[Symbol(cell) + "_light"].alp = 0;
  }
  for (int symbol = 1; symbol <= Chains::kSymbols; ++symbol) {
    Object& counter = scene[Counter(symbol)];
    counter.text = std::to_string(rules_.Left(symbol));
    counter.color_r = counter.color_g = counter.color_b = rules_.Left(symbol) == 0 ? kSpent : 1;
    scene[Bar(symbol)].scale_y = BarScale(rules_.Left(symbol));
  }
  scene["txt_leviathan_anm_life"].text = std::to_string(rules_.chains_left());
  scene["gfx_leviathan_clk_water_close_zone"].input = !rules_.FourthCounts();
}

// --- a chain is drawn

void ChainsBoard::Drag(Point pointer) {
  if (!game_.scene[kSquares].ToOwn(pointer)) return;
  for (const Cell cell : Chains::AllCells()) {
    const Point centre = CentreOf(cell);
    if (std::hypot(pointer.x - centre.x, pointer.y - centre.y) < kReach) rules_.Reach(cell);
  }
  ShowLinks();
}

// A chain of n cells has n - 1 links, and an empty one has 0. Only the difference is made or
// deleted: with 1 link shown and 4 cells in the chain, links 2 and 3 are added. That works because
// the chain changes at its head, so the earlier links stay true. The crackle starts with the first
// link and stops with the last.
void ChainsBoard::ShowLinks() {
  const std::vector<Cell>& chain = rules_.chain();
  const int links = std::max(static_cast<int>(chain.size()) - 1, 0);
  Tracks& tracks = game_.sounds->tracks;
  if (links > 0 && links_ == 0) tracks.PlayAudio("sfx", kCrackle, true, 0.25);
  if (links == 0 && links_ > 0) tracks.StopAudio("sfx", kCrackle, 0.25);
  while (links_ > links) game_.scene[Link(links_--)].Delete();
  while (links_ < links) {
    ++links_;
    const Cell from = chain.at(links_ - 1), to = chain.at(links_);
    const Point a = CentreOf(from), b = CentreOf(to);
    Object& link = Make(Link(links_), Kind::kAnim, "anm",
                        {(a.x + b.x) / 2, from.row == to.row ? a.y : (a.y + b.y) / 2});
    link.pos_z = -1;
    link.ang = LinkAngle(from, to);
    link.Play("lightning");
  }
}

// One cell is no chain, and nothing may burn while the locks are held; both only clear the
// drawing. If a chain was the last and the game isn't won, Deal takes the place of end and frees
// the lock by its own timer.
void ChainsBoard::Drop() {
  if (rules_.chain().size() < 2 || game_.locks->locked()) {
    rules_.Abandon();
    return ShowLinks();
  }
  Turn([this](Callback end) {
    Perform(game_, {Wait(0.05), Then([this] { Burn(); }), Wait(kTurnTime)},
            [this, end] { rules_.IsWon() || rules_.chains_left() > 0 ? end() : Deal(); });
  });
}

// --- it burns

void ChainsBoard::Burn() {
  // The rules change at once, so what follows already reads the new counts and symbols, while the
  // screen still shows the old ones.
  const Chains::Burnt burnt = rules_.Burn();
  BurnCells(burnt, kBurnTime);
  ShowCount(burnt);
  game_.anim->AnimPlay(
      kCreature, burnt.retreats ? "retreat_leviathan" : "attack_leviathan",
      [this] { game_.scene[kCreature].Play("static_leviathan"); }, "aud_hit_leviathan_mg");
  // Here links_ goes to 0 while the links are still fading. ShowLinks will then see none to
  // remove, which is why the crackle has to be stopped here too.
  for (; links_ > 0; --links_) {
    Object& link = game_.scene[Link(links_)];
    Glide(link, "alp", 0, kBurnTime, 0, [&link] { link.Delete(); });
  }
  game_.sounds->tracks.StopAudio("sfx", kCrackle, 0.25);
}

// The bar shrinks during the burning, but the number itself changes later, in Dress. The burnt
// symbol must be a real one, 1 to 4, because Left throws for 0; Drop sees to that by letting only
// chains of two or more burn.
void ChainsBoard::ShowCount(const Chains::Burnt& burnt) {
  const int left = rules_.Left(burnt.symbol);
  Glide(game_.scene[Bar(burnt.symbol)], "scale_y", BarScale(left), kBurnTime);
  if (left == 0) Shade(game_.scene[Counter(burnt.symbol)], kSpent, kBurnTime);
  if (burnt.opened) game_.anim->AnimPlay(kPadlock, "chain_open", {}, "aud_open_lock_mg_leviathan");
}

// The later steps run when the caller's Burnt is gone, so they hold a copy of it. The fade may be
// shorter than kBurnTime, as in Deal, but the fall waits for the full time.
void ChainsBoard::BurnCells(const Chains::Burnt& burnt, double fade) {
  for (const Cell cell : burnt.cells) {
    Glide(game_.scene[Symbol(cell)], "alp", 0, fade);
    Object& flame = Make("anm_leviathan_bang_" + Digits(cell), Kind::kAnim, "anm", CentreOf(cell));
    flame.pos_z = 20;
    flame.Play("burning", [&flame] { flame.Delete(); });
  }
  Perform(game_, {Wait(kBurnTime), Then([this, burnt] { Refill(burnt); }), Wait(kFallTime)},
          [this] { Dress(); });
}

void ChainsBoard::Refill(const Chains::Burnt& burnt) {
  for (const auto& [from, to] : burnt.falls) Slide(game_.scene[Symbol(from)], CentreOf(to).y);
  for (const Cell cell : burnt.fresh) {
    Object& fresh = Make("spr_leviathan_symbol_new_" + Digits(cell), Kind::kSprite,
                         PictureOf(rules_.SymbolAt(cell)),
                         {CentreOf(cell).x, 132 - kRise * (Chains::kSide - cell.row)});
    fresh.pos_z = 10;
    fresh.scale_x = fresh.scale_y = 0.9;
    Slide(fresh, CentreOf(cell).y, [&fresh] { fresh.Delete(); });
  }
}

void ChainsBoard::Slide(Object& symbol, double y, Callback end) {
  game_.sounds->SoundSfxGame("aud_falling_chips_mg_leviathan");
  Glide(symbol, "pos_y", y, kFallTime, 0, std::move(end));
}

// --- a new deal, and the end

void ChainsBoard::Reset() {
  if (CanBePlayed() && game_.locks->Lock(true)) Deal();
}

/// It isn't saved before its first chain.
void ChainsBoard::Deal() {
  rules_.Reset();
  ShowLinks();
  game_.anim->AnimReverse(kPadlock);
  // No symbol is named in this Burnt, so it goes to BurnCells directly and never to ShowCount.
  BurnCells({.cells = Chains::AllCells(), .fresh = Chains::AllCells()}, 0.5);
  for (int symbol = 1; symbol <= Chains::kSymbols; ++symbol) {
    Shade(game_.scene[Counter(symbol)], 1, 0.5);
  }
  game_.timers->StartTimer(kTurnTime, [this] { game_.locks->Lock(false); });
}

// The rows leave from the bottom up: row 4 at once, row 1 after 0.6.
void ChainsBoard::ShowWin(Callback end) {
  for (const Cell cell : Chains::AllCells()) {
    game_.timers->StartTimer(0.2 * (Chains::kSide - cell.row), [this, cell] {
      Glide(game_.scene[Symbol(cell)], "pos_y", 1500, 0.4, 3);
    });
  }
  game_.timers->StartTimer(0.8, std::move(end));
}

}  // namespace game::leviathan
