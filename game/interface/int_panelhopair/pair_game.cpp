/*
 * Plays a scene of pairs: things are opened one by one, and once two are open they are compared.
 * Opening leads through a cover animation, a timer or a direct call to the check, which ends in a
 * match or a mismatch. What is open now, and the scene's tasks, live in panelhopair, which showing
 * the panel starts afresh; pairs found go into the save's record, which the panel and the hints
 * read. The input lock is held from an opening until its callback has run.
 */
#include "game/interface/int_panelhopair/pair_game.h"

#include <algorithm>
#include <array>
#include <ranges>

#include "game/interface/int_panelhopair/int_panelhopair.h"
#include "game/levels/common/hint/hint_button.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/puzzle/puzzle_zoom.h"
#include "game/levels/common/search/finds.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/timers.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"

namespace game::int_panelhopair {
namespace {

constexpr const char* kSoundTimer = "tmr_interface_impl_item_ho_pair_open";  // once a moment

/// Of the scenes that have their own: two sounds for each task.
std::string PlaceSound(const std::string& scene, const std::string& task, int entry) {
  using Table = std::map<std::string, std::array<const char*, 2>>;
  static const Table kCache{{"aaa", {"vase", "teddybear"}},      {"bbb", {"sun", "book"}},
                            {"ccc", {"christmasbook", "plate"}}, {"ddd", {"curtain", "statuette"}},
                            {"eee", {"box", "shield"}},          {"fff", {"wreath", "binoculars"}}};
  static const Table kCollection{{"aaa", {"drawer_center_close", "purse"}},
                                 {"bbb", {"drawer_center_close", "box_ring_close"}},
                                 {"ccc", {"envelope", "drawer_left_close"}},
                                 {"ddd", {"compartment_close", "drawer_up_close"}},
                                 {"eee", {"drawer_up_close", "portrait"}},
                                 {"fff", {"drawer_up_close", "box_pipe_close"}}};
  const auto from = [&](const Table& table, const std::string& prefix) {
    // Entry 1 takes the first sound and any other the second. A task that isn't in the table gives
    // an empty name.
    return table.contains(task) ? prefix + table.at(task)[entry == 1 ? 0 : 1] : "";
  };
  if (scene == "cachehoext") return from(kCache, "aud_click_cachehoext_");
  if (scene == "collectionho") return from(kCollection, "aud_ho_collection_");
  return "";
}

std::string BackGlitter(int number) {
  return "fx_pyrotechnics_items_back_" + std::to_string(number);
}

}  // namespace

/// One half of a pair, and the names of its objects.
struct PairGame::Item {
  std::string scene, task;
  int instance;

  std::string End() const { return task + "_" + std::to_string(instance); }
  // For scene "tree", task "vase" and instance 2 the thing is "spr_tree_vase_2", its cover
  // "anm_tree_anim_open_vase_2" and its closed place "obj_tree_vase_close_2".
  std::string Thing() const { return "spr_" + scene + "_" + End(); }
  std::string Cover() const { return "anm_" + scene + "_anim_open_" + End(); }
  std::string Place() const {
    return "obj_" + scene + "_" + task + "_close_" + std::to_string(instance);
  }
};

PairGame& PairGame::Of(Game& game) {
  // To be called once the panel's module exists. A module of another type under this name makes
  // the cast throw.
  return dynamic_cast<PairPanel&>(*game.engine.modules.Find("int_panelhopair")).rules;
}

void PairGame::Install(engine::Module& facade) {
  using std::string;
  using Flag = std::optional<bool>;
  // The hint button reaches the pairs by the name of the room; the operations below are for the
  // scenes' own statements. A flag that a statement leaves out counts as false, that is, no
  // association.
  game_.hint_button->panel_hints["ho_collectionho"] = [this] { PanelHoPairHintShow(); };
  RegisterOperations(
      facade,
      {{"PanelHoPair_Show",  // a statement can't hold a list, so it is the scene's own
        [this](string scene) {
          if (const PairScene* own = SceneModule(scene)) PanelHoPair_Show(scene, own->ho_tasks);
        }},
       {"PanelHoPair_Hide", [this](Value /*scene*/) { PanelHoPair_Hide(); }},
       {"ProcessHoPairStart",
        [this](string scene, Flag flag) { ProcessHoPairStart(scene, flag.value_or(false)); }},
       {"ItemHoPairOpen",
        [this](string place, Flag flag) { ItemHoPairOpen(place, flag.value_or(false)); }},
       {"PanelHoPairHintShow", [this] { PanelHoPairHintShow(); }},
       {"PanelHoPairEffect_ResetState",
        [this](string scene) { PanelHoPairEffect_ResetState(scene); }}});
}

Progress& PairGame::Record(const std::string& scene) const {
  // Refers to the save itself, under the progress now played, so what a caller adds here is kept
  // there and each progress has its own pairs.
  return game_.save.progress[game_.save.currentprogress].events["win_" + scene];
}

PairScene* PairGame::SceneModule(const std::string& scene) const {
  // Null where the place isn't a scene of pairs, so callers test it before use.
  return dynamic_cast<PairScene*>(game_.Place("ho_" + scene));
}

// --- in and out

void PairGame::PanelHoPair_Show(const std::string& scene, std::vector<PairTask> tasks) {
  if (game_.chapter.progress == "std") game_.iface->StartHoAchievements(scene);
  // Replaces the whole state, so a thing left open on an earlier visit can't be paired with one
  // from this visit.
  panelhopair = {.ho_tasks = std::move(tasks)};
  game_.iface->InventorySetVisible(false, true);
  game_.iface->InventorySetInput(false);
  panel_.Show();
}

void PairGame::PanelHoPair_Hide() {
  game_.iface->InventorySetVisible(true, true);
  game_.iface->InventorySetInput(true);
  panel_.Hide();
  // The same condition as in showing, so timers are saved only for the progress in which they were
  // started.
  if (game_.chapter.progress == "std") game_.iface->SaveAchievementsTimers();
}

void PairGame::ProcessHoPairStart(const std::string& scene, bool association) {
  // Brings the scene in line with its record: found things and their glows go, then the panel
  // lights up as many pairs. The flag only chooses the wording of the count.
  RemoveFound(scene);
  for (const Find& pair : Record(scene).found) {
    game_.scene.Optional("anm_" + scene + "_anim_glow_" + pair.task).Delete();
  }
  panel_.LoadLights(scene, association);
}

void PairGame::PanelHoPairEffect_ResetState(const std::string& scene) {
  const PairScene* own = SceneModule(scene);
  if (!own) return;
  // At most kPairs tasks are reset, even if the scene lists more.
  for (const PairTask& task : own->ho_tasks | std::views::take(kPairs)) {
    for (const int instance : {1, 2}) {
      const Item item{scene, task.name, instance};
      SetClosed(item, true);
      game_.scene.Optional(item.Cover()).Show("anim_open_" + item.End());
    }
  }
  for (const int number : {1, 2}) game_.scene[BackGlitter(number)].StopEmitter(true);
  // Last, because the loop above has also reset the covers of pairs already found.
  RemoveFound(scene);
}

void PairGame::RemoveFound(const std::string& scene) {
  for (const Find& pair : Record(scene).found) {
    for (const int instance : {1, 2}) {
      const Item item{scene, pair.task, instance};
      game_.scene.Optional(item.Thing()).Delete();
      game_.scene.Optional(item.Place()).Delete();
      game_.scene.Optional(item.Cover()).Show("anim_close_" + item.End());
    }
  }
}

void PairGame::SetClosed(const Item& item, bool closed) {
  // The closed place and the thing itself take turns: exactly one of them accepts a press.
  game_.scene[item.Place()].input = closed;
  game_.scene[item.Thing()].input = !closed;
}

// --- play

void PairGame::ItemHoPairOpen(const std::string& place, bool association) {
  const auto parts = StringDivide(place);
  // The name splits into five parts, such as obj, tree, vase, close and 2, so neither scene nor
  // task may hold an underscore. A place whose input is off is already open or not in play, and a
  // third thing has to wait until the two have been compared.
  if (parts.size() != 5 || !game_.scene[place] || !game_.scene[place].input || open_count() == 2) {
    return;
  }
  const Item item{parts[1], parts[2], parts[4] == "1" ? 1 : 2};
  Record(item.scene).start = true;
  game_.locks->Lock(true);
  // Switches the place's input off at once, so the same thing can't be opened twice and match
  // itself.
  SetClosed(item, false);
  if (item.scene == "tree") game_.sounds->SoundSfx("aud_click_ho_tree_things");
  if (item.scene == "cachehoext") {
    game_.sounds->SoundSfx(PlaceSound(item.scene, item.task, item.instance));
  }

  // Added before anything below, since the count picks the glitter, the panel's slot and whether a
  // check follows.
  panelhopair.open.push_back({item.task, item.instance});
  const bool second = open_count() == 2;
  // Holds its own copy of the scene's name, because the item is gone by the time an animation or
  // timer calls back.
  const Callback opened = [this, scene = item.scene, association] {
    game_.locks->Lock(false);
    if (open_count() == 2) ItemHoPairCheck(scene, association);
  };
  // Without association the cover's animation decides when to go on. With it no cover is played:
  // the second thing stays in view for half a second before the check, and the first only needs
  // the lock released.
  if (!association) {
    game_.scene[item.Cover()].Play("anim_open_" + item.End(), opened);
  } else if (second) {
    game_.timers->StartTimer("t_itemhopaircheck", 0.5, opened);
  } else {
    opened();
  }

  const Object& thing = game_.scene[item.Thing()];
  Object& glitter = game_.scene[BackGlitter(open_count())];
  glitter.pos_x = thing.pos_x;
  glitter.pos_y = thing.pos_y;
  glitter.active = glitter.visible = true;
  glitter.RestartEmitter();
  // In an association the two halves look different, so the instance goes along to pick its own
  // outline; otherwise both share that of the task.
  panel_.SendTask(item.scene, item.task, association ? std::optional(item.instance) : std::nullopt);
}

void PairGame::ItemHoPairCheck(const std::string& scene, bool association) {
  // Needs two open things. The list is emptied as it is taken, so the next opening starts from one
  // again.
  const auto open = std::exchange(panelhopair.open, {});
  const Item first{scene, open[0].taskname, open[0].taskname_num};
  const Item second{scene, open[1].taskname, open[1].taskname_num};
  for (const int number : {1, 2}) game_.scene[BackGlitter(number)].StopEmitter();
  if (first.task == second.task) {
    Match(first, second, association);
  } else {
    Mismatch(first, second, association);
  }
}

void PairGame::Match(const Item& first, const Item& second, bool association) {
  const std::string& scene = first.scene;
  // Recorded before the panel is told, as it reads the number of pairs from this record to choose
  // the light and the text.
  Record(scene).found.push_back({.task = first.task});
  const int found = static_cast<int>(Record(scene).found.size());
  // The timer's presence means that the sound has just been played; a further match before it runs
  // out stays silent.
  if (!game_.scene.Exists(kSoundTimer)) {
    game_.sounds->SoundSfx("reserved/aud_ho_clk");
    game_.timers->StartTimer(kSoundTimer, 0, [] {});
  }
  panel_.CompliteTask(scene, association);
  // Equal rather than at least, so the dialog comes with the last pair only.
  if (found == kPairs) game_.finds->DialogHo_Show();
  if (PairScene* own = SceneModule(scene); own && scene == "cacheho") own->open_casket(found);
  for (const Item& item : {first, second}) game_.puzzles->FxAnmObj(item.Thing());
}

void PairGame::Mismatch(const Item& first, const Item& second, bool association) {
  game_.sounds->SoundSfx(PlaceSound(first.scene, first.task, 1));
  game_.sounds->SoundSfx(PlaceSound(second.scene, second.task, 2));
  if (!association) {
    if (first.scene == "tree") game_.sounds->SoundSfx("aud_ho_tree_things_back");
    // Both covers close together, and the end of the second one's animation releases the lock. An
    // association has no covers to wait for and takes no lock.
    game_.locks->Lock(true);
    game_.scene[first.Cover()].Play("anim_close_" + first.End());
    game_.scene[second.Cover()].Play("anim_close_" + second.End(),
                                     [this] { game_.locks->Lock(false); });
  }
  // The places accept presses again, so both things can be tried anew.
  for (const Item& item : {first, second}) SetClosed(item, true);
  panel_.ClearTask();
}

/// The partner of what is open, else both halves of a pair that is still to be found.
void PairGame::PanelHoPairHintShow() {
  // A copy, since what needs no hint is struck out below while the scene's own list has to stay
  // whole.
  std::vector<PairTask> tasks = panelhopair.ho_tasks;
  if (open_count() == 1) {
    const auto& [name, instance] = panelhopair.open[0];
    const auto task = std::ranges::find(tasks, name, &PairTask::name);
    if (task == tasks.end()) return;
    auto& targets = task->targets;
    // Instances count from 1: with instance 2 open, the target at index 1 goes and the hint shows
    // the one at index 0. A number beyond the list removes nothing.
    if (instance <= std::ssize(targets)) targets.erase(targets.begin() + instance - 1);
    return game_.iface->ShowHoHint(targets);
  }
  if (tasks.empty()) return;
  // The current room's short name serves as the scene's name here, to find its record and strike
  // out the pairs already found.
  for (const Find& pair : Record(ShortName(game_.rooms->GetCurrent())).found) {
    std::erase_if(tasks, [&pair](const PairTask& task) { return task.name == pair.task; });
  }
  // Tested again after the striking out: with no task left, last would be -1.
  if (tasks.empty()) return;
  const int last = static_cast<int>(tasks.size()) - 1;
  game_.iface->ShowHoHint(tasks[static_cast<size_t>(game_.engine.random.Whole(0, last))].targets);
}

}  // namespace game::int_panelhopair
