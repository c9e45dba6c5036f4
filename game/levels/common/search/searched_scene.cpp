/*
 * Builds a hidden-object scene from its row and runs it from the first opening to the reward.
 * Spot::Add makes the scene, records its hint, binds its clicks and hands it to Finds, which keeps
 * it alive for the handlers that point into it. Opening or closing the place calls Open and Close;
 * a click goes through Take to Finds, and Found then applies what the finds so far have changed.
 * What lasts is kept in the record of the win event, which Restore checks and brings back into the
 * picture. The win event must be marked done before its handlers run, or no reward is given.
 */
#include "game/levels/common/search/searched_scene.h"

#include <algorithm>

#include "game/levels/common/hud.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/puzzle/puzzle_zoom.h"
#include "game/levels/common/search/finds.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/items.h"
#include "game/levels/common/story/notes.h"
#include "game/levels/common/story/places.h"
#include "game/shared/events.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/item_panel.h"
#include "game/shared/navigation.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"

namespace game {
namespace {

bool Contains(const std::vector<std::string>& names, const std::string& name) {
  return std::find(names.begin(), names.end(), name) != names.end();
}

// A find from a list of words names its task and its object; one from a list of pictures has no
// task and carries the object's name as its item.
const std::string& ObjectOf(const Find& find) {
  return find.task.empty() ? find.item : find.object;
}

}  // namespace

void Spot::Add(Search row) {
  const std::string name = ShortPlace();
  HintRecord record = Record(HintType::kWin);
  const std::string area = "gfx_" + name + "_win_" + name + "_zone";
  if (game_.scene.Exists(area)) record.use_place = area;
  auto scene = std::make_shared<SearchedScene>(owner_, game_, name, record, row);
  if (zz_.starts_with("ho_")) {
    game_.chapter.relations[zz_].exitroom = room_;
  } else {
    record.customhint = [this_game = &game_] {  // of the list that is shown
      this_game->iface->TaskPanelHoHintShow();
      this_game->iface->ItemPanelHoHintShow();
      this_game->notes->NoteHide();
    };
  }
  game_.hints->Set("win_" + name, std::move(record));
  // The constructor has filled in the names by now. These handlers refer to things and unlocks
  // inside the scene, which is why the scene has to outlive this call.
  for (const auto& [object, cursor, press] : scene->Clicks()) Bind(object, cursor, press);
  game_.finds->scenes[name] = scene.get();
  game_.finds->all_scenes.push_back(std::move(scene));
}

// Members are set up in the order in which the class declares them, so name_ is ready when win_ is
// made from it. Handlers capture this and references into row_, so the scene must stay where it is
// and its lists of things and unlocks must not change in size later.
SearchedScene::SearchedScene(PlaceModule& owner, Game& game, std::string name, HintRecord place,
                             Search row)
    : owner_(owner),
      game_(game),
      name_(std::move(name)),
      win_("win_" + name_),
      place_(std::move(place)),
      row_(std::move(row)) {
  // Names that the row leaves out are made here. In the scene "cabinet", {"moth", 2} gives
  // spr_cabinet_moth_1 and spr_cabinet_moth_2, {"bell"} gives plain spr_cabinet_bell, and a "key"
  // in 3 pieces gives spr_cabinet_key_mul_1 to spr_cabinet_key_mul_3.
  for (Thing& thing : row_.things) {
    if (!thing.objects.empty()) continue;
    const int objects = std::max(thing.count, thing.pieces);
    const std::string many = thing.name + (thing.pieces > 0 ? "_mul_" : "_");
    for (int i = 1; i <= objects; ++i) {
      thing.objects.push_back(Name("spr", objects > 1 ? many + std::to_string(i) : thing.name));
    }
  }
  for (Unlock& unlock : row_.unlocks) Prepare(unlock);
  Tell();

  game_.events->AddSubscriber(win_, [this] { GiveReward(); });
  game_.events->AddSubscriber(
      win_, [this] { Restore(); }, Room());
  if (IsInside()) owner_.DefineAction(win_, [this](const std::string&) { Win(); });
  if (IsInside() && row_.pictures) {
    owner_.DefineAction(name_ + "_mult_get", [this](const std::string& piece) {
      for (const Thing& thing : row_.things) {
        if (thing.pieces > 0 && Contains(thing.objects, piece)) Take(thing, piece);
      }
    });
  }
  if (!row_.after.empty()) {
    // When the event ends while the player is already at the place, the opening step is past, so
    // the scene is opened from here.
    game_.events->AddSubscriber(row_.after + "_end", [this] {
      if (game_.places->GetCurrentPlace() == place_.zz) Open();
    });
  }
  StepHandlers& steps = game_.rooms->steps;
  steps.ZRMeventAdd(When::kBefore, Step::kPreOpen, place_.zz, [this] { Open(); });
  steps.ZRMeventAdd(When::kBefore, Step::kPreClose, place_.zz, [this] { Close(); });
  if (!IsInside()) {
    steps.ZRMeventAdd(When::kAfter, Step::kOpen, place_.zz, [this] { Teach(); });
  }
}

// --- names

/// Where its handlers run: a close-up can be opened anywhere.
std::string SearchedScene::Room() const {
  return place_.room == kCloseUpRoom ? std::string(kInstant) : owner_.module_name();
}

std::string SearchedScene::Name(const std::string& kind, const std::string& end) const {
  return kind + "_" + name_ + "_" + end;
}

const Unlock* SearchedScene::UnlockOf(const std::string& thing) const {
  for (const Unlock& unlock : row_.unlocks) {
    if (unlock.thing == thing) return &unlock;
  }
  return nullptr;
}

void SearchedScene::Tell() const {
  Story& story = *game_.story;
  story.Need("opn_" + name_, Name("spr", "win"));
  story.Need(row_.after, "");
  if (!row_.reward.empty()) story.Give(win_, row_.reward);
  for (const Effect& effect : row_.end) story.Note(win_, effect);
  for (const Thing& thing : row_.things) {
    for (const Effect& effect : thing.end) story.Note(win_, effect);
    for (const auto& group : thing.hint) {
      for (const std::string& object : group) story.Need(win_, object);
    }
    if (!thing.hint.empty()) continue;
    for (const std::string& object : thing.objects) story.Need(win_, object);
    if (row_.pictures) {
      story.Need(win_, Name("itm", thing.name));
    } else {
      story.Text(win_, Iface::TaskPanelGetTaskId(name_, thing.name));
    }
  }
  for (const Unlock& unlock : row_.unlocks) {
    story.Need(win_, unlock.object);
    if (!unlock.zone.empty()) story.Need(win_, unlock.zone);
    for (const std::string& part : Parts(unlock)) {
      story.Need(win_, part);
      if (unlock.parts > 1) story.Need(win_, part + "_put");
    }
    if (!unlock.sound.empty()) story.Note(win_, Hear(unlock.sound));
    for (const Act& act : unlock.action) story.Note(win_, act);
    for (const Effect& effect : unlock.end) story.Note(win_, effect);
  }
}

// --- what is known

Progress* SearchedScene::Record() const { return game_.save.Event(game_.chapter.progress, win_); }

// Gives null for a find that fits no thing of the row. A list of pictures accepts only finds
// without a task, a list of words only those whose task is the thing's name, and in both the
// object must be one of the thing's own.
const Thing* SearchedScene::ThingOf(const Find& find) const {
  for (const Thing& thing : row_.things) {
    const bool task_fits = row_.pictures ? find.task.empty() : find.task == thing.name;
    if (task_fits && Contains(thing.objects, ObjectOf(find))) return &thing;
  }
  return nullptr;
}

// Things are told apart by address, so the argument must be the one in row_.things and not a copy.
// With a count of 2 and one find this gives 1; surplus finds can't push it below 0.
int SearchedScene::Left(const Thing& thing) const {
  const auto& found = Record()->found;
  const auto of_thing = [&](const Find& find) { return ThingOf(find) == &thing; };
  const auto finds = std::count_if(found.begin(), found.end(), of_thing);
  return std::max(thing.count - static_cast<int>(finds), 0);
}

// An unknown name gives 0, the same as a thing that is fully found.
int SearchedScene::Left(const std::string& thing) const {
  const auto found = std::ranges::find(row_.things, thing, &Thing::name);
  return found == row_.things.end() ? 0 : Left(*found);
}

bool SearchedScene::IsLocked(const std::string& thing) const {
  const Unlock* unlock = UnlockOf(thing);
  return unlock && !IsFree(*unlock);
}

bool SearchedScene::IsComplete() const {
  return std::all_of(row_.things.begin(), row_.things.end(),
                     [this](const Thing& thing) { return Left(thing) == 0; });
}

// --- in and out

void SearchedScene::Open() {
  if (open_ || !Record() || game_.flags->Done(win_)) return;
  if (!row_.after.empty() && !game_.flags->Done(row_.after)) return;
  // Set before Found is called at the end, because Unmark ignores everything while the scene is
  // closed.
  open_ = true;
  if (IsInside()) {
    owner_.mini_ho = name_;
    Teach();
    if (!row_.ambience.empty()) game_.sounds->SoundEnvAdd(row_.ambience);
  } else {
    game_.sounds->SoundEnv(row_.ambience);
    if (!game_.chapter.Replays()) game_.iface->StartHoAchievements(name_);
    game_.hud->SkipTutorialStep("tutorial_hosparkles");
  }
  // The first start comes before Restore, which turns back until the "opn_" event is done. The
  // list follows both, since its counts come from the record that Restore may have trimmed.
  if (!game_.flags->Done("opn_" + name_)) Begin();
  Restore();
  game_.sounds->SoundHoTheme(true);
  ShowList();
  Found();  // the program may have ended while something came free
}

void SearchedScene::Teach() {
  if (!row_.tutorial.empty()) game_.hud->TutorialFirst(row_.tutorial);
}

void SearchedScene::Begin() {
  game_.flags->InitHo(name_);
  if (row_.pictures && IsInside()) Record()->state = {{"mul", Value::object()}};  // found pieces
  if (!Marks().empty()) SetMark("");
  for (const Unlock& unlock : row_.unlocks) game_.flags->SetMarkedTask(name_, unlock.thing);
  game_.flags->SetEventDone("opn_" + name_);
}

/// A save may hold anything. What is kept of it leaves a scene that can be finished.
void SearchedScene::CheckRecord() {
  std::vector<Find>& found = Record()->found;
  // The saved finds are taken out and put back one by one, so that Left and IsComplete judge each
  // against those kept so far.
  const std::vector<Find> saved = std::exchange(found, {});
  for (const Find& find : saved) {
    const Thing* thing = ThingOf(find);
    const auto same = [&](const Find& other) {
      return ThingOf(other) == thing && ObjectOf(other) == ObjectOf(find);
    };
    // Drops a find of no known thing, one beyond the thing's count, and a second one of the same
    // object. From moth_1, moth_1, moth_2 the first and the last remain. The test for null has to
    // stay in front, as Left is given what the pointer leads to.
    if (!thing || Left(*thing) == 0 || std::ranges::any_of(found, same)) continue;
    found.push_back(find);
    if (IsComplete()) found.pop_back();  // that one would have won the scene
  }
  // Asked after the finds are settled, because a piece counts as over only while its thing is
  // found. If the find taken back was of a thing in pieces, those may all still be marked;
  // emptying the state makes them loose again, along with the parts and pieces of everything else
  // unfinished.
  const bool stuck = IsStuck();
  if (stuck) Record()->state = Value::object();
  if (stuck || found.size() != saved.size()) {
    game_.LogTrace({"WARNING! The record of " + win_ + " doesn't fit its scene."});
  }
}

void SearchedScene::Restore() {
  if (!Record() || Record()->done || !game_.flags->Done("opn_" + name_)) return;
  CheckRecord();
  for (const Unlock& unlock : row_.unlocks) {
    if (IsFree(unlock)) Change(game_, EndOf(unlock));
  }
  for (const Mark& mark : Marks()) {
    if (!IsMarked(mark.object)) continue;
    game_.scene[mark.object].Delete();
    game_.scene.Optional(ShadowOf(mark.object)).Delete();
    game_.scene.Optional(mark.object + "_put").alp = 1;
  }
  game_.finds->ProcessHoStart(name_);
  ChangeByFinds();
}

void SearchedScene::ChangeByFinds() {
  // Runs after each find and each restore, so the end of a finished thing is applied repeatedly
  // and has to bear that.
  for (const Thing& thing : row_.things) {
    if (Left(thing) == 0) Change(game_, thing.end);
  }
}

void SearchedScene::TaskPanelTaskAdd(std::vector<SceneTask>& tasks, const Thing& thing) const {
  SceneTask task{.name = Iface::TaskPanelGetTaskId(name_, thing.name), .count = Left(thing)};
  task.hint = thing.hint;
  // A hint of the thing's own replaces its objects as the goal. Otherwise each object is a group
  // by itself, and an unlock adds more: an "eye" with one part gets {spr_cabinet_eye} and
  // {spr_cabinet_eye_part_1, gfx_cabinet_unmark_eye_zone}.
  if (thing.hint.empty()) {
    for (const std::string& object : thing.objects) task.hint.push_back({object});
  }
  if (const Unlock* unlock = UnlockOf(thing.name)) {
    task.marked = !IsFree(*unlock);
    const std::string& zone = unlock->zone;
    for (const std::string& part : Parts(*unlock)) task.hint.push_back({part, zone});
    for (const std::string& object : unlock->hint) task.hint.push_back({object});
    if (unlock->parts == 0 && !zone.empty()) task.hint.push_back({zone});
  }
  tasks.push_back(std::move(task));
}

std::vector<SceneTask> SearchedScene::Tasks() const {
  std::vector<SceneTask> tasks;
  for (const Thing& thing : row_.things) TaskPanelTaskAdd(tasks, thing);
  return tasks;
}

void SearchedScene::ItemPanelItemAdd(std::vector<SceneItem>& items, const Thing& thing,
                                     const SceneTask& task) const {
  if (task.count == 0) return;
  SceneItem& item = items.emplace_back(SceneItem{.name = Name("itm", thing.name)});
  if (thing.pieces > 0) return;  // these have a hint of their own
  // Groups are flattened into one list without repeats: {part_1, zone} and {part_2, zone} become
  // part_1, zone, part_2.
  for (const auto& group : task.hint) {
    for (const std::string& object : group) {
      if (!Contains(item.hint, object)) item.hint.push_back(object);
    }
  }
}

void SearchedScene::ShowList() {
  std::vector<SceneTask> tasks = Tasks();
  if (!row_.pictures) return game_.iface->TaskPanelShow(name_, std::move(tasks));
  std::vector<SceneItem> items;
  for (size_t i = 0; i < tasks.size(); ++i) ItemPanelItemAdd(items, row_.things[i], tasks[i]);
  game_.iface->ItemPanelShow(name_, std::move(items));
  for (const Thing& thing : row_.things) {
    if (thing.pieces > 0 && Left(thing) > 0) ShowCount(thing);
  }
}

void SearchedScene::Close() {
  // Win closes the scene itself, and the closing of the place may call this again; the exchange
  // lets only the first call through.
  if (!std::exchange(open_, false)) return;
  game_.sounds->SoundHoTheme(false);
  game_.iface->TaskPanelHide();
  game_.iface->ItemPanelHide();
  if (!IsInside()) return;
  owner_.mini_ho.reset();
  if (!row_.ambience.empty()) game_.sounds->SoundEnvRemove(row_.ambience);
}

/// The dialog at the end of a scene in a zone or close-up was clicked away.
void SearchedScene::Win() {
  // The order matters: GiveReward is a handler of this event and does nothing unless the event is
  // done. Closing the place comes last, after the list and the music have been dealt with.
  game_.flags->SetEventDone(win_);
  game_.events->CallEventHandler(win_);
  game_.locks->Lock(false);
  Close();
  game_.places->CloseIfComplete(win_);
}

void SearchedScene::GiveReward() {
  // In the secret room scenes are played for their own sake.
  if (!game_.flags->Done(win_) || game_.chapter.Replays()) return;
  if (row_.reward.empty()) {
    game_.scene[Name("spr", "win")].Delete();  // or the next dialog would still show it
  } else {
    Callback arrived;
    if (game_.items->GatheredFrom(win_)) arrived = [this] { game_.items->ProcessGetAll(win_); };
    game_.iface->InventoryItemAdd(row_.reward, Name("spr", "win"), std::move(arrived));
    if (!row_.draggable) game_.scene[row_.reward].candrag = false;
  }
  if (place_.room != kCloseUpRoom) {
    // A full-screen scene has nothing more and loses its gate at once; a zone keeps its gate until
    // ZzCompleteCheck agrees. For a close-up the gate is removed from the inventory instead.
    const bool more = IsInside() && !game_.places->ZzCompleteCheck(win_);  // to be had in the zone
    if (!more) game_.scene.Optional(place_.zz_gate).Delete();
  } else if (game_.places->ZzCompleteCheck(win_)) {
    game_.iface->InventoryItemRemove(place_.zz_gate);
  }
  Change(game_, row_.end);
}

// --- finding

std::vector<SearchedScene::Click> SearchedScene::Clicks() {
  std::vector<Click> clicks;
  for (const Thing& thing : row_.things) {
    for (const std::string& object : thing.objects) {
      // Over hidden things the pointer keeps its shape.
      clicks.push_back({object, CURSOR_DEFAULT, [this, &thing, object] { Take(thing, object); }});
    }
  }
  for (const Unlock& unlock : row_.unlocks) {
    for (const std::string& part : Parts(unlock)) clicks.push_back({part, CURSOR_HAND, [] {}});
    if (unlock.zone.empty()) continue;
    if (unlock.parts > 0) {
      clicks.push_back({unlock.zone, CURSOR_USE, [this, &unlock] { StirParts(unlock); }});
    } else {
      clicks.push_back({unlock.zone, CURSOR_HAND, [this, &unlock] { owner_.Do(Action(unlock)); }});
    }
  }
  return clicks;
}

void SearchedScene::Take(const Thing& thing, const std::string& object) {
  if (!open_) return;  // it may lie there before anybody asks for it
  if (thing.pieces > 0) return TakePiece(thing, object);
  if (row_.pictures) return game_.finds->HoItemFind(object, Name("itm", thing.name));
  game_.finds->HoTaskFind(object, thing.name);
}

void SearchedScene::Found() {
  ChangeByFinds();
  const int finds = static_cast<int>(Record()->found.size());
  for (const Unlock& unlock : row_.unlocks) {
    // With finds = 3 the third find sets the action off. Found also runs on opening, and IsFree
    // keeps a thing that is free from being freed again.
    if (unlock.finds > 0 && finds >= unlock.finds && !IsFree(unlock)) owner_.Do(Action(unlock));
  }
}

void SearchedScene::TakePiece(const Thing& thing, const std::string& piece) {
  if (IsMarked(piece)) return;
  // The mark comes first, since ShowCount counts what is unmarked. Of 3 pieces the first leaves
  // "x2"; the last leaves "x0" and is handed on as the single find of the whole thing.
  SetMark(piece);
  ShowCount(thing);
  const auto& pieces = thing.objects;
  const auto taken = [this](const std::string& other) { return IsMarked(other); };
  if (std::all_of(pieces.begin(), pieces.end(), taken)) {
    game_.finds->HoItemFind(piece, Name("itm", thing.name));
  } else {
    game_.puzzles->FxAnmObj(piece);
  }
}

/// "x2" on its picture.
void SearchedScene::ShowCount(const Thing& thing) {
  const std::string name = Name("txt", thing.name);
  if (!game_.scene.Exists(name)) {
    Object& text = game_.scene.Create(name, engine::Kind::kText);
    text.fontsize = 26;
    text.disprawtext = true;
    text.input = false;
    text.pos_x = text.pos_y = 30;
    text.AttachTo(Name("itm", thing.name));
  }
  const auto left = std::count_if(thing.objects.begin(), thing.objects.end(),
                                  [this](const std::string& piece) { return !IsMarked(piece); });
  game_.scene[name].text = "x" + std::to_string(left);
}

bool SearchedScene::HintPiece() const {
  std::vector<std::pair<std::string, std::string>> pieces;
  for (const Thing& thing : row_.things) {
    for (const std::string& piece : thing.objects) {
      if (thing.pieces > 0 && !IsMarked(piece) && Enabled(game_.scene[piece])) {
        pieces.emplace_back(piece, Name("itm", thing.name));
      }
    }
  }
  // Must come before the draw: with no pieces, last would be -1. With 3 pieces it is 2, the
  // highest index.
  if (pieces.empty()) return false;
  const int last = static_cast<int>(pieces.size()) - 1;
  const auto& [piece, item] = pieces[static_cast<size_t>(game_.engine.random.Whole(0, last))];
  game_.iface->ShowHoHint({piece}, item);
  return true;
}

}  // namespace game
