/*
 * Starts a chapter and fills the player's inventory module. The chapter record comes first,
 * because the item module's Init takes its folder from the chapter name found there. Then the
 * widgets and items are set up, the first room is loaded, and the collectibles, keys and sparkle
 * mask are brought up to date.
 */
#include "game/levels/common/story/story_chapter.h"

#include "game/levels/common/awards/collectibles.h"
#include "game/levels/common/hint/sparkle.h"
#include "game/levels/common/port/port.h"
#include "game/levels/common/story/items.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"
#include "game/shared/profiles.h"
#include "game/shared/word_lists.h"

namespace game {

StoryChapter::StoryChapter(Game& game, const std::string& name, std::string progress,
                           std::vector<std::string> rooms)
    : ChapterModule(game, name), progress_(std::move(progress)), rooms_(std::move(rooms)) {
  if (game.engine.machine.developer) RegisterOperations(*this, {{"Test", &StoryChapter::Test}});
}

void StoryChapter::Start(const std::optional<std::string>& parameter) {
  const std::string folder = "assets/levels/" + module_name() + "/";
  game_.chapter = {.name = module_name(), .progress = progress_, .room_names = rooms_};
  auto& story = game_.chapter.progress_names;
  // The lists of all places are joined into one, in the order in which they are read. An event's
  // index in it is its position in the story, by which the checks decide what comes before what.
  for (const auto& [place, events] : ReadWordLists(game_.engine, folder + "progress")) {
    story.insert(story.end(), events.begin(), events.end());
  }
  game_.iface->WidgetsAdd();
  dynamic_cast<PlaceModule&>(*game_.LoadModule(folder + "mod_" + module_name() + "_inv")).Init();
  BeforeLoad();
  // A zone learns once what it waits for, and the load already asks those of the first room.
  Collectibles& collectibles = *game_.collectibles;
  collectibles.ArrCards();
  collectibles.ArrPuzzles();
  game_.chapters->LevelLoad(rooms_.front(), parameter);
  collectibles.CheckPuzzles();
  collectibles.CheckMorphing();
  collectibles.CheckCards();
  game_.iface->KeyUpdate();
  game_.sparkle->SetGHOMask();
  game_.scene["txt_int_dialog_character"].param0 =
      game_.engine.profiles.current().value_or("");  // who is spoken to
}

/// Developers have a player of their own.
void StoryChapter::Test() {
  const bool fresh = game_.engine.profiles.Add("CHEATER");
  game_.profiles->ProfileSet("CHEATER", fresh);
}

// The three steps run in order, so the tool stays visible until the given step reports that it is
// over. Show and Hide are effects here, turned into steps.
Act With(const std::string& tool, Act step) {
  return InOrder({Show(tool), std::move(step), Hide(tool)});
}

void StoryItems::Init() {
  const std::string folder = "assets/levels/" + game_.chapter.name + "/";
  const std::string hub = module_name() + "_hub";
  game_.items->DefinePlain(folder + "items/", hub);
  Items& items = *game_.items;
  for (const auto& [item, events] : ReadWordLists(game_.engine, folder + "parts")) {
    items.parts[item] = events;
    // Each item made of parts gets an action of its own, registered before Tell, so that a
    // chapter's rows find the parts and these actions in place.
    DefineAction("ProcessGet" + StringUpperFirst(ShortName(item)) + "All",
                 [&items](const std::string& event) { items.ProcessGetAll(event); });
  }
  RegisterOperations(*this, {{"ProcessDragChecker",
                              [&items](std::string item, std::string event, Value /*parts*/) {
                                items.ProcessDragChecker(item, event);
                              }}});
  Tell();
  game_.port->InventoryPopupInit(hub);
  game_.port->VideoResizeInRoom(module_name());
  game_.port->fixUI();
}

}  // namespace game
