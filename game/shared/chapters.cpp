/*
 * Starts chapters, fills them from the save and switches between them. A switch loads nothing
 * itself: it asks the engine for a reload with a chapter and a parameter, and Start then finds the
 * chapter's module by its path and hands it that parameter. LevelLoad builds the places first,
 * reads the save next and replays the recorded events last, because each step works on what the
 * one before has set up. The developer's jump keys take the same way, with the number of the key
 * as the parameter, and rewrite the loaded progress before the replay.
 */
#include "game/shared/chapters.h"

#include <algorithm>

#include "game/levels/common/hint/plus_markers.h"
#include "game/levels/common/hint/smart_hint.h"
#include "game/levels/common/port/port.h"
#include "game/levels/common/story/story.h"
#include "game/shared/events.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"
#include "game/shared/operations.h"
#include "game/shared/place.h"
#include "game/shared/profiles.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"

namespace game {
namespace {

// The result must equal the path under which a module registers itself: "menu" gives
// "assets/levels/menu/mod_menu".
std::string ModulePath(const std::string& chapter) {
  return "assets/levels/" + chapter + "/mod_" + chapter;
}

// The folder keeps the full name of the place and the module takes the short one: rm_moregames in
// menu gives "assets/levels/menu/rm_moregames/mod_moregames".
std::string ModulePath(const std::string& chapter, const std::string& place) {
  return "assets/levels/" + chapter + "/" + place + "/mod_" + ShortName(place);
}

}  // namespace

void Chapters::Start(const std::optional<engine::StartRequest>& request) {
  const std::string chapter = request ? request->chapter : "menu";
  const auto parameter = request ? request->parameter : std::nullopt;
  const std::string path = ModulePath(chapter);
  game_.LogTrace({chapter, parameter ? Value(*parameter) : Value(), path});
  // Nothing starts when the module can't be loaded or is no chapter; the cast gives null in both
  // cases.
  if (auto* module = dynamic_cast<ChapterModule*>(game_.LoadModule(path))) module->Start(parameter);
}

void Chapters::InitLevelModules(const std::string& chapter, const std::vector<std::string>& names) {
  for (const std::string& name : names) {
    auto* place = dynamic_cast<PlaceModule*>(game_.LoadModule(ModulePath(chapter, name)));
    // A place without a module is passed over and gets no entry in the relations. For the others,
    // scene object and entry are ready before Init runs.
    if (!place) continue;
    game_.scene[name].AttachTo(Rooms::kHub);
    game_.chapter.relations[name] = {};
    place->Init();
  }
}

void Chapters::LevelLoad(const std::string& start_room,
                         const std::optional<std::string>& jump_key) {
  const Chapter& chapter = game_.chapter;
  SaveTable& save = game_.save;
  InitLevelModules(chapter.name, chapter.room_names);
  game_.story->SetStage();
  game_.port->LoadGates(chapter.room_names);

  // Without a profile, or with one that can't be read, the chapter is played from what is in
  // memory, and nothing is written over the file.
  if (!game_.profiles->Load()) game_.LogTrace({"FATAL ERROR!!! Save doesn't exist!"});
  save.currentprogress = chapter.progress;
  save.Current().chapter = chapter.name;
  game_.navigation->UpdateGameMode(save.gamemode);
  game_.iface->InventoryAutoHideLoad();
  game_.iface->ButtonHintReload(save.Current().hinttimer);
  // A jump comes after Load, so that it overrides what the save says, and before the events are
  // queued, so that the replay follows the jump. The keys count from 1.
  for (int number = 1; jump_key && number < static_cast<int>(keys_.size()); ++number) {
    if (keys_[number] && *jump_key == std::to_string(number)) JumpTo(*keys_[number]);
  }
  save.minibackpostfix.erase(chapter.progress);  // told anew by what is replayed
  auto& records = save.progress[chapter.progress].events;
  game_.story->RecoverLostFlags();
  // Events are queued in the order of the chapter's list, whether finished or merely begun. The
  // places load after this.
  for (const std::string& event : chapter.progress_names) {
    const Progress& progress = records[event];
    if (progress.done || progress.start) game_.events->AddSubscribersToQueue(event);
  }

  for (const std::string& name : chapter.room_names) {
    if (PlaceModule* place = game_.Place(name)) place->Load();
  }
  game_.smart_hint->Init();
  game_.engine.ChooseCursor(CURSOR_DEFAULT);
  game_.rooms->SetAutosave(game_.engine.profiles.owned());
  game_.navigation->GotoStartRoom(start_room, chapter.Replays());
  if (!chapter.Replays()) game_.plus_markers->ArrInvPlus();
  CheaterReset();
}

void Chapters::LevelSwitch(const std::string& chapter,
                           const std::optional<std::string>& parameter) {
  // Tested before anything is taken down, so an unknown name leaves the running chapter as it is.
  if (!Exists(chapter)) {
    game_.LogTrace({"ERROR: there is no chapter " + chapter});
    return;
  }
  game_.iface->Destroy();
  game_.engine.loading_screen = true;
  game_.engine.RequestReload({chapter, parameter});
}

void Chapters::SetCheaterKeyF(int number, JumpKey key) {
  // Elsewhere no key is ever kept, and so Jump does nothing there. A number outside the table
  // throws.
  if (game_.engine.machine.developer) keys_.at(static_cast<size_t>(number)) = std::move(key);
}

void Chapters::Jump(int number) {
  if (number < 1 || number >= static_cast<int>(keys_.size()) || !keys_[number]) return;
  // The number travels as text through the reload, and LevelLoad compares it with the numbers of
  // its own keys.
  LevelSwitch(keys_[number]->chapter, std::to_string(number));
}

void Chapters::CheaterReset() {
  constexpr const char* kConsole = "assets/shared/cheater/mod_cheater";
  constexpr int kBonusKey = 4;
  if (!game_.engine.machine.developer || !Registration::All().contains(kConsole)) return;
  // The old console has to go before the module is loaded and set up again.
  CallIfLoaded(game_, "cheater", "Destroy");
  game_.LoadModule(kConsole);
  CallIfLoaded(game_, "cheater", "Init");  // brings the bot along
  if (keys_[kBonusKey]) CallIfLoaded(game_, "botcontroller", "BonusEnabled", {true});
}

// Rewrites the progress as if the player had just reached the breakpoint. With the events a, b, c
// and the breakpoint b, a is done while b and c are open. Without a breakpoint all are open; with
// one that isn't in the list, all are done.
void Chapters::JumpTo(const JumpKey& key) {
  SaveTable& save = game_.save;
  if (save.achievements) {
    save.achievements->data = {{"std", Value::object()}, {"ext", Value::object()}};
  }
  save.Current().currentroom = key.startroom;
  save.task_current.erase(game_.chapter.progress);  // told anew below
  bool done = key.breakpoint.has_value();
  for (const std::string& event : game_.chapter.progress_names) {
    if (event == key.breakpoint) done = false;
    save.progress[game_.chapter.progress].events[event] = {.done = done, .start = done};
    if (done) game_.iface->TaskUpdate(event);
  }
}

bool Chapters::Exists(const std::string& chapter) {
  return Registration::All().contains(ModulePath(chapter));
}

const std::vector<std::string>& Chapters::ProgressTypes() {
  static const std::vector<std::string> types{"std", "ext", "scr", "sgm"};
  return types;
}

// "std" gives "level" and "ext" gives "levelext".
std::string Chapters::ChapterOf(const std::string& progress) {
  return progress == "std" ? "level" : "level" + progress;
}

/// Of what a save names only a chapter that exists is started, and none that has another job.
std::string Chapters::SavedChapter(const std::string& progress) const {
  const std::string& saved = game_.save.progress[progress].common.chapter;
  const auto plays = [&](const std::string& type) { return ChapterOf(type) == saved; };
  // Taken are the menu and the main chapter of every type. With "level" saved under "ext" the
  // result is therefore "levelext"; a saved name of a type's own chapter leads back to that same
  // chapter.
  const bool taken = saved == "menu" || std::ranges::any_of(ProgressTypes(), plays);
  return !taken && Exists(saved) ? saved : ChapterOf(progress);
}

}  // namespace game
