// Vergil's hoard behind the altar. Each thing on the list hides a gem, and the twelve gems make a
// drawn sword real.

#include <algorithm>
#include <array>

#include "game/levels/common/library.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/search/finds.h"
#include "game/levels/common/search/search.h"
#include "game/levels/common/search/searched_scene.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/places.h"
#include "game/shared/events.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"
#include "game/shared/save.h"

namespace game::behindaltar {
namespace {

constexpr const char* kSword = "spr_behindaltar_mmm";
constexpr const char* kDrawing = "obj_behindaltar_mmm_parts";
constexpr const char* kSwordIsFree = "behindaltar_unmark_mmm";

/// A thing on the list, and where it slides to get out of its gem's way.
struct Cover {
  const char* task;
  Point aside;
  double ang = 0;
};
// Each task also names a gem and its setting: "aaa" belongs to "spr_behindaltar_mmm_part_aaa" and
// "spr_behindaltar_mmm_part_put_aaa", so a new entry needs both objects in the scene.
constexpr std::array<Cover, 12> kCovers{{{"aaa", {403, 545}},
                                         {"bbb", {191, 269}},
                                         {"ccc", {837, 423}},
                                         {"ddd", {426, 420}, -1.02},
                                         {"eee", {574, 411}, -0.39},
                                         {"fff", {770, 280}},
                                         {"ggg", {681, 315}},
                                         {"hhh", {182, 680}},
                                         {"iii", {342, 189}},
                                         {"jjj", {431, 577}},
                                         {"kkk", {515, 198}, -0.14},
                                         {"lll", {685, 520}}}};

std::string Gem(const std::string& task) { return "spr_behindaltar_mmm_part_" + task; }
std::string Setting(const std::string& task) { return "spr_behindaltar_mmm_part_put_" + task; }

class BehindAltar : public StoryPlace {
 public:
  explicit BehindAltar(Game& game) : StoryPlace(game, "ho_behindaltar") {
    DefineAction("clk_mmm_part", [this](const std::string& gem) { clk_mmm_part(gem); });
    DefineAction("anim_mmm", [this](const std::string&) {
      const bool waits = scene[kSword].Lives() && Searched().IsLocked("mmm");
      // Lock(true) must succeed before the animation starts; anim_mmm() counts on that lock and
      // frees it at its end.
      if (waits && game_.locks->Lock(true)) anim_mmm();
    });
    DefineAction("LoadState", [this](const std::string&) { LoadState(); });
  }

  void Init() override {
    std::vector<Thing> things;
    Unlock sword{.thing = "mmm", .end = {Remove(kDrawing)}};
    for (const Cover& cover : kCovers) {
      const std::string task = cover.task;
      // Finding the thing gives its gem input, so the gem can't be pressed before.
      things.push_back({.name = task, .end = {Input(Gem(task))}});
      sword.hint.push_back(Gem(task));
      scene[Gem(task)].on_press = [this, task](const engine::Pointer&) { clk_mmm_part(Gem(task)); };
      game_.library->BindCursor(scene[Gem(task)], CURSOR_HAND);
    }
    things.push_back({"mmm"});
    // The sword is copied into the search, so its hints have to be complete by now.
    EnteredFrom("rm_castlehall")
        .Add(Search{.things = std::move(things),
                    .unlocks = {sword},
                    .reward = "inv_sword",
                    .ambience = "aud_castlehall_env"});
  }

  void PreOpen() override { LoadState(); }

  void ItemFound(const std::string& task, const std::string&) override {
    const auto cover = std::ranges::find(kCovers, task, &Cover::task);
    // The sword itself is among the things but has no entry in kCovers, so nothing slides for it.
    if (cover == kCovers.end()) return;
    game_.sounds->SoundSfx("aud_move_thng_near_sword");
    game_.locks->Lock(true);
    Object& thing = scene["spr_behindaltar_" + task];
    game_.anim->Fly(thing.name(), {.x = cover->aside.x, .y = cover->aside.y, .t = 0.3, .ease = 0});
    // Turning and sliding both take 0.3 s, so the end of the turn can free the input for both. A
    // cover without an ang of its own turns to 0.
    thing.Animate("ang", {{.a = thing.ang}, {.time = 0.3, .a = cover->ang}},
                  [this] { game_.locks->Lock(false); });
  }

 private:
  const SearchedScene& Searched() const { return *game_.finds->scenes.at("behindaltar"); }
  Value& State() const {
    return game_.save.Event(game_.chapter.progress, "win_behindaltar")->state;
  }

  /// A save may hold anything; no gem is on the sword whose thing still covers it.
  bool IsSet(const std::string& task) const {
    return Searched().Left(task) == 0 &&
           engine::IsSet(engine::Field(engine::Field(State(), "mmm"), task));
  }

  bool AreAllSet() const {
    return std::ranges::all_of(kCovers, [this](const Cover& cover) { return IsSet(cover.task); });
  }

  void Save() {
    // Built apart from the state, because IsSet() still reads the old one. A gem marked as set
    // whose thing isn't found yet comes out false.
    Value gems;
    for (const Cover& cover : kCovers) gems[cover.task] = IsSet(cover.task);
    State() = {{"mmm", gems}};
  }

  void LoadState() {
    if (game_.flags->Done("win_behindaltar")) return;
    // Brings the state into the form that clk_mmm_part() writes to, before anything is shown from
    // it.
    Save();
    for (const Cover& cover : kCovers) {
      if (IsSet(cover.task)) ShowSet(cover.task);
    }
    // All gems are set but the sword is still locked: what anim_mmm() does is made up for here,
    // without its fades.
    if (!AreAllSet() || !Searched().IsLocked("mmm")) return;
    game_.flags->UnmarkTask("behindaltar", "mmm");
    game_.events->CallEventHandler(kSwordIsFree);
  }

  // Serves both a load and the end of a click, so a set gem looks the same either way.
  void ShowSet(const std::string& task) {
    Change(game_, {Remove(Gem(task)), Alpha(Setting(task), 1)});
  }

  void clk_mmm_part(const std::string& name) {
    const std::string task = Postfix(name).value_or("");
    Object& gem = scene.Optional(Gem(task));
    // The settings go with the drawing.
    if (!Enabled(gem) || !Searched().IsLocked("mmm")) return;
    game_.locks->Lock(true);
    game_.sounds->SoundSfx("aud_use_jem_on_sword");
    gem.pos_z = 45;
    // The gem and its setting may have different parents, so the goal is worked out in the frame
    // of the gem's parent.
    const Point to = scene[Setting(task)].PositionIn(*gem.parent());
    game_.anim->Fly(gem.name(), {.x = to.x, .y = to.y, .t = 0.5, .ease = 0});
    // The flight takes 0.5 s, while the fades start at 0.4 and end at 0.6, so the gem melts into
    // its setting as it lands.
    Perform(game_, {Wait(0.4), Together({Fade(Gem(task), 0, 0.2), Fade(Setting(task), 1, 0.2)})},
            [this, task] {
              // Recorded only now, so a gem still in flight counts as not set if the state is
              // loaded again.
              State()["mmm"][task] = true;
              ShowSet(task);
              // With the last gem the lock is kept, and anim_mmm() frees it.
              if (AreAllSet()) return anim_mmm();
              game_.locks->Lock(false);
            });
  }

  /// The input is locked already.
  void anim_mmm() {
    game_.flags->UnmarkTask("behindaltar", "mmm");
    Perform(game_, {Together({Fade(kDrawing, 0, 0.5, 1), Fade(kSword, 1, 0.5, 2)})}, [this] {
      // Freed before the event is raised, so that a handler can take the lock itself.
      game_.locks->Lock(false);
      game_.events->CallEventHandler(kSwordIsFree);
    });
  }
};

// IsBuilt() composes this same path from the chapter and the place, so with another path here the
// place would count as unbuilt.
const Registration kModule("assets/levels/level/ho_behindaltar/mod_behindaltar", Make<BehindAltar>);

}  // namespace
}  // namespace game::behindaltar
