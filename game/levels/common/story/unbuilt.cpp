/*
 * Fills the gaps that unbuilt places leave in a chapter's chain of items. A place counts as built
 * when its module has registered itself, and if all have, nothing is changed. Otherwise the events
 * are walked in story order, and subscribers are added that give an item or take it away when the
 * event is raised. The set of held items grows along the way, so that what an earlier event
 * provides isn't made up for again.
 */
#include "game/levels/common/story/unbuilt.h"

#include <algorithm>
#include <set>

#include "game/levels/common/hint/hints.h"
#include "game/levels/common/story/items.h"
#include "game/levels/common/story/story.h"
#include "game/shared/events.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"

namespace game {
namespace {

bool IsBuilt(const Game& game, const std::string& place) {
  return Registration::All().contains("assets/levels/" + game.chapter.name + "/" + place + "/mod_" +
                                      ShortName(place));
}

std::string ItemUsedBy(const Game& game, const std::string& event) {
  if (const HintRecord* hint = game.hints->Find(event)) return hint->inv_obj;
  // Without a hint record the name has to tell: "use_rope_well" uses "inv_rope".
  return event.starts_with("use_") ? "inv_" + StringDivide(event)[1] : "";
}

void GiveWith(Game& game, const std::string& event, const std::string& item) {
  if (!game.scene.Exists(item)) return;
  game.events->AddSubscriber(event, [&game, event, item] {
    game.iface->InventoryItemAdd(item, "");
    game.items->ProcessGetAll(event);
    if (game.scene.Exists("inv_complex_" + ShortName(item))) game.scene[item].candrag = false;
  });
}

}  // namespace

bool IsOfUnbuiltPlace(const Game& game, std::string_view object) {
  // Underscores on both sides make it match whole words: "yard" is found in "grm_yard_attic" but
  // not in "grm_courtyard".
  const std::string name = "_" + std::string(object) + "_";
  return std::ranges::any_of(game.chapter.room_names, [&](const std::string& place) {
    return name.find("_" + ShortName(place) + "_") != name.npos && !IsBuilt(game, place);
  });
}

void StandInForUnbuiltPlaces(Game& game) {
  const auto built = [&](const std::string& place) { return IsBuilt(game, place); };
  if (std::ranges::all_of(game.chapter.room_names, built)) return;
  const auto& story = game.chapter.progress_names;
  std::set<std::string> held;
  std::string last_win;
  for (auto event = story.begin(); event != story.end(); ++event) {
    const HintRecord* hint = game.hints->Find(*event);
    if (!hint && event->starts_with("win_") && !event->ends_with("_task")) last_win = *event;
    const std::string* whole = game.items->GatheredFrom(*event);
    if (!hint && (whole || event->starts_with("get_"))) {
      GiveWith(game, *event, *held.insert(whole ? *whole : "inv_" + ShortName(*event)).first);
    }
    // Nothing tells which scene it is the prize of; the last one that is missing will do.
    const auto needs = [&](const std::string& item) {
      // The first event has none before it to fall back on, and an item already held or given by a
      // row needs no help.
      if (event != story.begin() && held.insert(item).second && !game.story->Gives(item)) {
        GiveWith(game, last_win.empty() ? event[-1] : last_win, item);
      }
    };
    if (hint && hint->zz_gate.starts_with("inv_")) needs(hint->zz_gate);
    const std::string item = ItemUsedBy(game, *event);
    if (item.empty() || !game.scene.Exists(item)) continue;
    needs(item);
    const auto uses_it = [&](const std::string& later) { return ItemUsedBy(game, later) == item; };
    // An item is taken away only at its last use: with use_key_a and use_key_b, the second one
    // removes it.
    if (!hint && std::none_of(event + 1, story.end(), uses_it)) {
      game.events->AddSubscriber(*event, [&game, item] { game.iface->InventoryItemRemove(item); });
    }
  }
}

}  // namespace game
