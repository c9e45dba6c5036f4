#include "game/levels/level/mg_greenhousegate/stars_board.h"

#include "game/levels/common/library.h"
#include "game/levels/common/motion/moves.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/timers.h"
#include "game/shared/navigation.h"

namespace game::greenhousegate {
namespace {

using std::to_string;

constexpr double kTime = 0.5, kLitFrame = 18, kAboveBoard = 5;
constexpr const char* kStarPicture = "assets/levels/level/mg_greenhousegate/layers/star";

// The holes were drilled by hand.
// clang-format off
constexpr Point kHoles[Stars::kRows][Stars::kColumns] = {
    {{232, 120}, {325, 120}, {419, 119}, {514, 122}, {608, 119}, {704, 118}, {799, 121}},
    {{228, 218}, {323, 217}, {418, 216}, {512, 218}, {606, 212}, {701, 213}, {798, 215}},
    {{221, 313}, {316, 313}, {409, 310}, {507, 313}, {605, 308}, {701, 309}, {795, 313}},
    {{220, 409}, {317, 412}, {410, 407}, {504, 409}, {599, 404}, {699, 407}, {797, 409}},
    {{214, 506}, {311, 506}, {409, 504}, {504, 504}, {600, 504}, {695, 504}, {792, 504}}};
// clang-format on

Point PointOf(Stars::Cell cell) { return kHoles[cell.row - 1][cell.column - 1]; }
std::string Digits(Stars::Cell cell) { return to_string(cell.row) + to_string(cell.column); }

void PutOn(Object& object, Stars::Cell cell) { Put(object, PointOf(cell)); }

void ForEachCell(const std::function<void(Stars::Cell)>& visit) {
  for (int row = 1; row <= Stars::kRows; ++row) {
    for (int column = 1; column <= Stars::kColumns; ++column) visit({row, column});
  }
}

}  // namespace

std::string StarsBoard::MagicStar(int number) {
  return number == 1 ? "spr_greenhousegate_star33" : "spr_greenhousegate_star25";
}

Object& StarsBoard::Part(const std::string& kind, const std::string& name) const {
  return game_.scene[kind + "_greenhousegate_" + name];
}

Object& StarsBoard::Star(Cell cell) const { return Part("spr", "star" + Digits(cell)); }

// --- as it stands

void StarsBoard::LayOut() {
  ForEachCell([this](Cell cell) {
    Star(cell).on_press = [this, cell](const engine::Pointer&) { Press(cell); };
    Star(cell).on_enter = [this, cell](const engine::Pointer&) { Enter(cell); };
    Star(cell).on_leave = [this](const engine::Pointer&) { Leave(); };
  });
  for (int won = 1; won < rules_.level(); ++won) {
    Part("anm", "shine2_" + to_string(won)).Show("shine2", 999);
    Part("anm", "valve_" + to_string(won)).Show("valve", 999);
    Part("spr", "game" + to_string(won)).Delete();
  }
  Part("obj", "root").pos_z = Part("spr", "game" + to_string(rules_.level())).pos_z + kAboveBoard;
  SetLights();
  SetStars(1);
}

void StarsBoard::SetStars(double alpha) {
  ForEachCell([&](Cell cell) {
    Object& star = Star(cell);
    star.res = rules_.At(cell) == Stars::kStar ? kStarPicture : "";
    star.alp = alpha;
    star.pos_z = 0;
    PutOn(star, cell);
  });
  for (const int number : {1, 2}) {
    if (!game_.flags->Done("use_magicstar" + to_string(number)))
      game_.scene[MagicStar(number)].alp = 0;
  }
}

void StarsBoard::SetLights() {
  for (int number = 1; number <= Stars::kLights; ++number) {
    Object& light = Part("anm", "shine_" + to_string(number));
    light.alp = rules_.LightAt(number) != Stars::kUnused;
    light.Show("shine", rules_.LightAt(number) == Stars::kLit ? kLitFrame : 0);
  }
}

// --- the player's hand

void StarsBoard::Select(std::optional<Cell> cell) {
  selected_ = cell;
  Object& marker = Part("obj", "amulet_shine");
  if (!cell) return FadeTo(marker, 0, kTime / 2, 3);
  FadeTo(Part("spr", "shainstar3"), 0, kTime / 5);
  PutOn(marker, *cell);
  marker.Animate("alp",
                 {{.a = 0},
                  {.time = 0.5, .ease = 3, .a = 1},
                  {.time = 1, .ease = 3, .a = 0},
                  {.time = 1.3, .a = 0}},
                 {}, true);
}

void StarsBoard::Press(Cell cell) {
  if (selected_ == cell) return Select(std::nullopt);
  if (rules_.At(cell) == Stars::kStar) {
    game_.sounds->SoundSfxGame("aud_clk_magicstar_greenhousegate");
    Select(cell);
  } else if (selected_ && rules_.CanJump(*selected_, cell)) {
    Turn([this, cell](Callback end) { Jump(*selected_, cell, std::move(end)); });
  }
}

void StarsBoard::Enter(Cell cell) {
  if (rules_.At(cell) == Stars::kStar) {
    game_.library->ShCur(CURSOR_HAND);
    if (selected_ == cell) return;
    PutOn(Part("spr", "shainstar3"), cell);
    Part("spr", "shainstar3").alp = 1;
  } else if (selected_ && rules_.CanJump(*selected_, cell)) {
    game_.library->ShCur(CURSOR_HAND);
    PutOn(Part("obj", "centre"), cell);
    Part("anm", "centre").alp = 0.5;
    Part("anm", "centre").Show("centre", 999);
  }
}

void StarsBoard::Leave() {
  game_.library->ShCur(CURSOR_DEFAULT);
  Part("spr", "shainstar3").alp = 0;
  Part("anm", "centre").Show("centre");
}

// --- what moves

void StarsBoard::Jump(Cell from, Cell to, Callback end) {
  game_.sounds->SoundSfxGame("aud_movement_magicstar_greenhousegate");
  Select(std::nullopt);
  const int light = rules_.Jump(from, to);
  Star(from).pos_z = 10;
  Star(from).Animate("pos_xy",
                     {{.a = PointOf(from).x, .b = PointOf(from).y},
                      {.time = kTime, .ease = 3, .a = PointOf(to).x, .b = PointOf(to).y}},
                     [=, this] {
                       Part("anm", "shine_" + to_string(light)).Play("shine");
                       FadeTo(Star(Stars::Between(from, to)), 0, 0.2, 3, [this, end] {
                         SetStars(1);
                         Show(end);
                       });
                     });
}

void StarsBoard::BeginSkip() {
  Turn([this](Callback end) {
    Select(std::nullopt);
    rules_.LightAll();
    Show(std::move(end));
  });
}

void StarsBoard::Show(Callback end) {
  SetLights();
  if (rules_.IsLevelWon() && !rules_.IsWon()) return NextBoard(std::move(end));
  end();
}

void StarsBoard::NextBoard(Callback end) {
  const std::string won = to_string(rules_.level());
  game_.sounds->SoundSfxGame("aud_end_round_greenhousegate");
  Part("anm", "shine2_" + won).Play("shine2");
  Part("anm", "valve_" + won).Play("valve");
  Part("anm", "dooropen").Play("dooropen");

  Object& board = Part("spr", "game" + won);
  const double y = board.pos_y;
  board.Animate("pos_y", {{.a = y}, {.time = 0.2, .a = y}, {.time = 2.6, .a = y + 700}},
                [&board] { board.Delete(); });

  Object& layer = Part("obj", "root");
  FadeTo(layer, 0, 0.2, 0, [this, &layer, &board] {
    layer.alp = 1;
    layer.pos_z = board.pos_z - kAboveBoard;
    rules_.NextLevel();
    SetStars(1);
  });

  Object& stick = Part("anm", "stickleaves");
  stick.Play("stickleaves", [this, &stick, end] {
    SetLights();
    stick.Play("stickarrives", end);
  });
}

void StarsBoard::ShowWin(Callback end) {
  game_.sounds->SoundSfxGame("aud_win_mg_greenhousegate");
  Part("anm", "shine2_3").Play("shine2");
  FadeTo(Part("obj", "root"), 0, 0.2);
  Part("anm", "valve_3").Play("valve", std::move(end));
}

void StarsBoard::ShowReset(Callback end) {
  Select(std::nullopt);
  for (int number = 1; number <= Stars::kLights; ++number) {
    Object& light = Part("anm", "shine_" + to_string(number));
    light.Animate("frame", {{.a = light.frame}, {.time = light.frame / 60, .a = 0}});
  }
  ForEachCell([this](Cell cell) {
    if (Star(cell).res.empty()) return;
    Object& burst =
        game_.scene.Create("anm_greenhousegate_star" + Digits(cell), engine::Kind::kAnim);
    burst.res = "assets/levels/level/mg_greenhousegate/anims/anm_greenhousegate";
    burst.input = false;
    burst.AttachTo(Part("obj", "root"));
    PutOn(burst, cell);
    burst.Play("star", [&burst] { burst.Delete(); });
    FadeTo(Star(cell), 0, 0.3);
  });
  game_.timers->StartTimer(0.6, [this, end] {
    SetStars(0);
    ForEachCell([this](Cell cell) { FadeTo(Star(cell), 1, kTime); });
    game_.timers->StartTimer(kTime, end);
  });
}

}  // namespace game::greenhousegate
