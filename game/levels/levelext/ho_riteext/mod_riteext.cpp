// Harold's rite, undone step by step. The spell book shows one thing at a time, on this side of the
// office or on the other, and last of all the medallion.

#include <algorithm>
#include <array>

#include "game/levels/common/library.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/puzzle/puzzle_zoom.h"
#include "game/levels/common/search/finds.h"
#include "game/levels/common/search/search.h"
#include "game/levels/common/search/searched_scene.h"
#include "game/levels/common/story/flags.h"
#include "game/shared/interface/iface.h"
#include "game/shared/navigation.h"

namespace game::riteext {
namespace {

// The task is also the tail of two sprite names, the thing itself and its picture in the book:
// "aaa" gives spr_riteext_aaa and spr_riteext_book_aaa. The side is 1 or 2, and ClkArrow counts on
// there being no third.
struct Ingredient {
  std::string task;
  int side;
};
// The order is the order of play, since Current takes the first that is missing. The medallion has
// to stay last, because ShowTask leaves the last entry out of its count.
const std::array<Ingredient, 13> kOrder{{{"aaa", 1},
                                         {"bbb", 1},
                                         {"ccc", 1},
                                         {"ddd", 2},
                                         {"eee", 1},
                                         {"fff", 2},
                                         {"ggg", 2},
                                         {"hhh", 1},
                                         {"iii", 2},
                                         {"jjj", 1},
                                         {"kkk", 2},
                                         {"lll", 2},
                                         {"mmm", 1}}};

constexpr const char* kWin = "win_riteext";
constexpr const char* kMedallion = "mmm";
constexpr const char* kWings = "anm_riteext_open_medalion";
constexpr const char* kLastStep = "txt_riteext_mmm";
constexpr const char* kTurnSound = "aud_turn_riteext";
constexpr double kFadeTime = 0.5;

std::string Sprite(const std::string& name) { return "spr_riteext_" + name; }
std::string InBook(const std::string& task) { return Sprite("book_" + task); }
std::string Side(int side) { return Sprite("side_" + std::to_string(side)); }
std::string Arrow(int side) { return "obj_riteext_arrow_" + std::to_string(side); }
Act OpenWings() { return Play(kWings, "open_medalion", "aud_clk_amulet_riteext"); }

// Current works out from the finds which thing is wanted, and ShowTask and SetInputTask bring the
// book and the input in line with it. Each find, each turn to the other side and each opening goes
// through them again, so no step of the rite is stored here.
class Rite : public StoryPlace {
 public:
  explicit Rite(Game& game) : StoryPlace(game, "ho_riteext") {
    DefineAction("ClkArrow", [this](const std::string&) { ClkArrow(); });
    DefineAction("arrow_menter", [this](const std::string& arrow) { Hover(arrow, true); });
    DefineAction("arrow_mleave", [this](const std::string& arrow) { Hover(arrow, false); });
    DefineAction("Clk_mmm", [this](const std::string&) { Clk_mmm(); });
  }

  void Init() override {
    Search search{.reward = "inv_agnesmedallionext",
                  .draggable = false,
                  .end = {Enable("gfx_teacherofficeext_dlg_teacherofficeext_agnesext5_zone")},
                  .ambience = "aud_teacherofficeext_env"};
    // No thing answers a click at first, and no picture shows in the book. ShowTask and
    // SetInputTask then bring out the current one alone, which is what keeps the player to the
    // order.
    for (const Ingredient& step : kOrder) {
      search.things.push_back({step.task});
      scene[Sprite(step.task)].input = false;
      scene[InBook(step.task)].alp = 0;
    }
    EnteredFrom("rm_teacherofficeext").Add(std::move(search));
    game_.story->Note(kWin, Hear(kTurnSound));
    game_.story->Note(kWin, OpenWings());
    game_.story->Text(kWin, kLastStep);
  }

  // The side isn't saved, so each opening starts on side 1, with the other one transparent. Face
  // comes first because ShowTask sets the input by cur_side_.
  void PreOpen() override {
    for (const int side : {1, 2}) scene[Side(side)].alp = side == 1;
    Face(1);
    ShowTask();
  }

  // ShowTask looks for the first missing thing anew, so the find has to be counted by now;
  // otherwise the same task would be shown again.
  void ItemFound(const std::string& task, const std::string&) override {
    if (task != kMedallion) game_.puzzles->FxAnmObj(InBook(task));
    ShowTask();
  }

  void CustomHint() override {
    const Ingredient* current = Current();
    // It points at the arrow of the side that is shown, not of the one to go to: with "ddd" wanted
    // and side 1 in view, that is arrow 1. When the thing is on this side, nothing is added here.
    if (current && current->side != cur_side_) game_.iface->ShowHoHint({Arrow(cur_side_)});
  }

 private:
  bool IsMissing(const Ingredient& step) const {
    // The lookup by at() throws if the scene has no finds under this name.
    return game_.finds->scenes.at("riteext")->Left(step.task) > 0;
  }

  /// The first that is missing, so that a save with gaps can be finished too. None once it is won.
  const Ingredient* Current() const {
    // ShowTask, SetInputTask and CustomHint take null as nothing left to do, and leave the scene
    // as it is.
    if (game_.flags->Done(kWin)) return nullptr;
    const auto step = std::ranges::find_if(kOrder, [this](auto& one) { return IsMissing(one); });
    return step == kOrder.end() ? nullptr : &*step;
  }

  void ShowTask() {
    const Ingredient* current = Current();
    if (!current) return;
    Object& counter = scene["txt_riteext_task"];
    if (current->task == kMedallion) counter.text = kLastStep;
    // The medallion isn't counted: the number is 12 at the start, 10 once "aaa" and "bbb" are
    // found, and 0 when the medallion's turn comes.
    counter.param0 = std::to_string(std::count_if(kOrder.begin(), kOrder.end() - 1,
                                                  [this](auto& one) { return IsMissing(one); }));
    // Starting from 0 makes the picture fade in even if it was already visible, as when the scene
    // is opened again.
    scene[InBook(current->task)].alp = 0;
    Locked({Fade(InBook(current->task), 1, kFadeTime)});
    SetInputTask();
  }

  void SetInputTask() {
    if (const Ingredient* current = Current()) {
      // A thing on the hidden side must not answer, so this is worked out again whenever the side
      // or the task changes.
      scene[Sprite(current->task)].input = current->side == cur_side_;
    }
  }

  void Face(int shown) {
    // This has to be set before SetInputTask, which compares the current thing's side with it.
    cur_side_ = shown;
    for (const int side : {1, 2}) scene[Side(side)].input = side == shown;
    SetInputTask();
  }

  void ClkArrow() {
    // With sides 1 and 2 this gives the other one: 3 - 1 = 2 and 3 - 2 = 1.
    const int next = 3 - cur_side_;
    // Both names are made while cur_side_ still holds the old side. If Face went first, the same
    // side would be told to fade in and out.
    Locked({Hear(kTurnSound),
            Together({Fade(Side(next), 1, kFadeTime), Fade(Side(cur_side_), 0, kFadeTime)})});
    Face(next);
  }

  void Hover(const std::string& arrow, bool on) {
    game_.library->ShCur(on ? CURSOR_HAND : CURSOR_DEFAULT);
    game_.anim->Light(arrow + "_light", on);
  }

  void Clk_mmm() {
    // The medallion is reported as found from the callback, after the wings have opened and been
    // removed. Its sprite is made visible and given its depth before HoTaskFind is handed it.
    Locked({OpenWings(), Remove(kWings)}, [this] {
      scene[Sprite(kMedallion)].alp = 1;
      scene[Sprite(kMedallion)].pos_z = 1;
      game_.finds->HoTaskFind(Sprite(kMedallion), kMedallion);
    });
  }

  // The lock is released before the callback runs, so the callback may start another locked
  // action. It is also released when there is no callback.
  void Locked(game::Action action, Callback then = {}) {
    game_.locks->Lock(true);
    Perform(game_, std::move(action), [this, then = std::move(then)] {
      game_.locks->Lock(false);
      if (then) then();
    });
  }

  // Face alone changes it, and PreOpen puts it back to 1.
  int cur_side_ = 1;  // not saved
};

const Registration kModule("assets/levels/levelext/ho_riteext/mod_riteext", Make<Rite>);

}  // namespace
}  // namespace game::riteext
