#include "game/levels/levelscr/rm_secretroomscr/replays.h"

#include <algorithm>
#include <utility>

#include "game/levels/common/hint/hints.h"
#include "game/levels/common/port/port.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/story.h"
#include "game/shared/chapters.h"
#include "game/shared/events.h"
#include "game/shared/interface/iface.h"
#include "game/shared/navigation.h"
#include "game/shared/save.h"

namespace game::secretroom {
namespace {

/// Puts another operation in its place until the end of the block.
template <typename Operation>
class Replacement {
 public:
  Replacement(Operation& place, std::type_identity_t<Operation> other)
      : place_(place), kept_(std::exchange(place, std::move(other))) {}
  ~Replacement() { place_ = std::move(kept_); }
  Replacement(const Replacement&) = delete;

 private:
  Operation& place_;
  Operation kept_;
};

Progress& RecordOf(Game& game, const std::string& event) {
  return game.save.progress["scr"].events[event];
}

}  // namespace

Replays::Replays(Game& game, const HubState& selected) : game_(game), selected_(selected) {
  auto& on_unknown = game.scene.on_unknown;
  if (!on_unknown) return;
  on_unknown = [this, report = on_unknown](std::string_view object) {
    if (!IsOfStoryRoom(object)) report(object);
  };
}

/// What a game changes in the room that it belongs to is rightly missing here.
bool Replays::IsOfStoryRoom(std::string_view object) const {
  return std::ranges::any_of(game_.hints->All(), [&](const std::string& event) {
    return object.find("_" + ShortName(game_.hints->Find(event)->room) + "_") != object.npos;
  });
}

// --- in

void Replays::PlayMg() {
  game_.sounds->SoundSfx("reserved/aud_click_menu");
  const Entry& minigame = selected_.Minigame();
  if (loaded_.insert(minigame.module).second) {
    ClearIfWon(minigame);
    LoadPrepared(minigame);
  }
  GotoRoom(minigame.module);
}

void Replays::PlayHo() {
  game_.sounds->SoundSfx("reserved/aud_click_menu");
  const Entry& scene = selected_.Scene();
  const bool first = loaded_.insert(scene.module).second;
  if (first) {
    ClearIfWon(scene);  // the program has ended before the dialog of the win was closed
    Load(scene);
  }
  GotoRoom(scene.module);
  if (first) game_.events->AddSubscribersToQueue(scene.Won());
  // Left in the queue, they would rebuild the scene in the middle of play.
  game_.events->CallRoomEventHandlers(scene.module);
}

void Replays::ReloadMg() { Load(selected_.Minigame()); }

void Replays::Load(const Entry& entry) {
  game_.story = std::make_unique<Story>(game_);  // or games that were left would be staged again
  game_.chapters->InitLevelModules(Chapters::ChapterOf(entry.type), {entry.module});
  game_.story->SetStage();
  // The exits of the bonus story are found by hovering here.
  if (entry.type == std::string("std")) game_.port->LoadGates({entry.module});
}

/// All that the story does there besides the win has happened: what it brings is in place, and what
/// it takes away is gone.
void Replays::LoadPrepared(const Entry& minigame) {
  Events& events = *game_.events;
  const Replacement instant(events.add_subscriber,
                            [add = events.add_subscriber](
                                std::string_view event, Events::Handler handler, std::string_view) {
                              add(event, std::move(handler), kInstant);
                            });
  const Replacement no_inventory(game_.iface->inventory_item_add,
                                 [this](const std::string&, const std::string& object, Callback) {
                                   game_.scene[object].Delete();
                                 });
  Load(minigame);
  for (const std::string& event : game_.hints->In(minigame.module)) {
    if (event == minigame.Won()) continue;
    RecordOf(game_, event) = {.done = true, .start = true};
    game_.LogTrace({event});
    events.CallEventHandler(event);
  }
}

void Replays::GotoRoom(const std::string& room) {
  if (!game_.Place(room)) return game_.LogTrace({"ERROR: " + room + " isn't loaded"});
  game_.navigation->GotoRoom(room, true);
  current_room_ = room;
}

// --- out

void Replays::ResetMgGame() {
  if (ClearIfWon(selected_.Minigame())) ReloadChapter();
}

void Replays::ResetHoGame() {
  if (ClearIfWon(selected_.Scene())) ReloadChapter();
}

void Replays::GiveUp(const Entry& entry) { RecordOf(game_, entry.Won()).done = true; }

bool Replays::ClearIfWon(const Entry& entry) {
  if (!game_.flags->CheckRequirements({entry.Won()})) return false;
  RecordOf(game_, entry.Won()) = {};
  if (Progress* opened = game_.save.Event("scr", entry.Opened())) opened->done = false;
  return true;
}

void Replays::ReloadChapter() {
  game_.chapters->LevelSwitch(game_.chapters->SavedChapter("scr"), kHub);
}

}  // namespace game::secretroom
