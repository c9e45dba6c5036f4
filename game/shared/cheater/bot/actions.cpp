/*
 * Performs the bot's single moves: travel, close-ups, skips, hints, the map, idle clicks, forced
 * quits and screenshots. The clicks go through BotTryObjClick, and the result tells whether a move
 * was made or has to be waited for, so a longer way is covered by calling again and looking at the
 * scene anew. Limits on repetition are kept in run_, which BotStart resets, except for the forced
 * quit, whose count lies in the save because it has to outlast the chapter.
 */
#include <algorithm>

#include "game/levels/common/hint/hint_button.h"
#include "game/levels/common/hint/sparkle.h"
#include "game/levels/common/hud.h"
#include "game/levels/common/puzzle/puzzle_zoom.h"
#include "game/levels/common/story/places.h"
#include "game/shared/chapters.h"
#include "game/shared/cheater/bot/bot.h"
#include "game/shared/cheater/tools/screenshot.h"
#include "game/shared/interface/complex_inv.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/recharge_button.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"
#include "game/shared/operations.h"
#include "game/shared/place.h"
#include "game/shared/profiles.h"
#include "game/shared/zones.h"

namespace game::bot {

// --- travel

Bot::Travel Bot::BotTryGoTo(const std::string& target) {
  // Looks from the innermost layer outwards: an open close-up, then a zone, then the room. Each
  // call removes or enters one layer, so from a zone to another room the first call leaves the
  // zone and a later one takes the gate.
  if (BotExceptionHandler("BotTryGoTo", target)) return Travel::kMoved;
  const std::string close_up = game_.iface->GetCurrentComplexInv();
  const auto zone = game_.navigation->GetCurrentSubRoom();
  const std::string room = game_.navigation->GetCurrentRoom().value_or("");

  if (!close_up.empty() && close_up != target) {
    BotInvComplexClose();
  } else if (zone) {
    if (zone == target) return Travel::kThere;
    // A zone inside this zone is entered directly. This holds only if the graph already knows the
    // present zone as the target's parent; otherwise the bot backs out.
    if (graph_.BotIsParentRoom(target, *zone)) {
      const std::string gate = GateGraph::BotMakeGate(*zone, target);
      BotTryObjClick(gate);
      game_.LogTrace({"SubZZ", gate});
    } else if (zone->starts_with("inv_") || zone->starts_with("deploy_")) {
      BotInvComplexClose();
    } else {
      BotZzClose();
    }
  } else if (room == target || close_up == target) {
    return Travel::kThere;
  } else if (target.starts_with("inv_") || target.starts_with("deploy_")) {
    // The bar knows the item by its short form: inv_complex_box is looked for as inv_box.
    std::string item = target.starts_with("inv_") ? target : ShortName(target);
    if (item.starts_with("inv_complex_")) item = "inv_" + ShortName(ShortName(item));
    // The first call may only ask the bar to show the item, with the click following on the next
    // one. Both count as kMoved.
    if (BotInvObjShow(item)) BotTryObjClick(item);
  } else if (const auto next = graph_.BotGetConnectedZRM(room, target)) {
    // Ways back lie at the edge, often under the inventory.
    BotTryObjClick(GateGraph::BotMakeGate(room, *next), graph_.BotIsParentRoom(room, *next));
  } else {
    return Travel::kNoWay;
  }
  // Says that something was tried, not that the click succeeded. kNoWay is kept for a target to
  // which the graph has no path.
  return Travel::kMoved;
}

/// No gate leads into the casket: its widget does.
bool Bot::BotExceptionHandler(const std::string& caller, const std::string& value) {
  // With no current room the comparison is unequal, so the widget is pressed then too. Once the
  // bot stands in mg_casket, the ordinary rules take over.
  if (caller != "BotTryGoTo" || value != "mg_casket" || game_.navigation->GetCurrentRoom() == value)
    return false;
  CallIfLoaded(game_, "int_cube", "MouseDown");
  return true;
}

void Bot::BotZzClose() {
  // The zone's own exit button goes first; the button of the common frame serves when the scene
  // has none.
  const std::string exit = game_.zones->GetSubRoomExitButton();
  BotTryObjClick(scene.Exists(exit) ? exit : "obj_int_frame_subroom_button");
}

void Bot::BotInvComplexClose() { BotTryObjClick("btn_int_complex_inv_impl_close"); }

/// True when the item is ready; else the bar has just been asked to show it.
bool Bot::BotInvObjShow(const std::string& item) {
  // An item that isn't in the inventory also counts as ready, since there is nothing to show and
  // waiting would not help.
  if (BotIsObjDragNow(item) || !game_.iface->InventoryHas(item) || run_.BotInvObjShowed == item)
    return true;
  // Noted before asking, so the next call for the same item returns true. Only one name is kept:
  // showing another item in between makes the first one be asked for again.
  run_.BotInvObjShowed = item;
  game_.iface->InventoryItemAdd(item);
  return false;
}

// --- skips and hints

bool Bot::BotTrySkipMg(bool force) {
  // Force lifts only the need for a current_mg. A close-up or a puzzle board must still be there.
  if (!force && !game_.navigation->current_mg) return false;
  const ComplexInv* close_up = game_.iface->complex_inv;
  const bool in_close_up = close_up && !close_up->GetCurrentName().empty();
  if (!in_close_up && !game_.puzzles->Board()) return false;
  // An open close-up wins over the room behind it, so the skip goes to the item's module.
  PlaceModule* owner = in_close_up ? game_.places->ItemModule()
                                   : game_.Place(game_.navigation->GetCurrentRoom().value_or(""));
  if (owner) owner->Skip();
  return owner != nullptr;
}

bool Bot::BotTryHint(const std::string& event) {
  if (!settings_.hint_on_step || !game_.hud->HintsAllowed() || !HasInput("int_button_hint"))
    return false;
  // Comes before the check for a repeated hint: the dialog can be the result of the hint just
  // pressed, for which place and event are already noted.
  if (IsUp("int_dialog_hint")) {
    BotTryObjClick("obj_int_dialog_hint_teleport");
    return true;
  }
  const std::string place = BotGetCurrentPlace();
  // One hint for each stay at an event and place. Only the latest pair is remembered.
  if (place == run_.BotTryHint_lastPlace && event == run_.BotTryHint_lastPrgName) return false;
  // Nothing is noted while the button is not answering, so the same hint is tried again on a later
  // step.
  if (!game_.hint_button->Answers()) return true;  // yet

  const int shown = PressHint();
  // An event beginning with "use" has to show at least two things, others one. A lone target in
  // the inventory gives 1, which is an error for "use" but enough for the rest.
  if (BotIsInPrgPlace(event) && shown < (event.starts_with("use") ? 2 : 1)) {
    game_.LogTrace({"\n\n ERROR: " + event + " >> HINT OBJ NOT FOUND \n\n"});
  }
  run_.BotTryHint_lastPlace = place;
  run_.BotTryHint_lastPrgName = event;
  // Zero takes the picture at once, a positive time delays it, and a negative one takes none.
  if (settings_.hint_screenshot_time == 0) BotMakeScreenshot();
  if (settings_.hint_screenshot_time > 0)
    After(settings_.hint_screenshot_time, [this] { BotMakeScreenshot(); });
  return true;
}

/// How much the hint has shown: its targets, the place when one of them lies there, or the offer to
/// travel.
int Bot::PressHint() {
  int in_scene = 0;  // hidden objects have sparkles of their own
  // The handler counts into a local variable, so the subscription must not outlive this call.
  const auto listener = game_.engine.messages.Subscribe("Command_Effect_ShowHoHint",
                                                        [&in_scene](Value&) { ++in_scene; });
  game_.sparkle->DeleteHintFx();
  game_.iface->button_hint->Reload(0);
  game_.iface->button_hint->MouseDown();
  const auto targets = game_.sparkle->show_hint();
  // True when at least one target is not in the inventory. An empty list gives false, because
  // all_of holds for it.
  const bool place = !std::ranges::all_of(
      targets, [this](const std::string& target) { return game_.iface->InventoryHas(target); });
  const bool travel = !game_.sparkle->dialog.empty();
  // The two flags add one each: an item in the inventory and a place in the scene, without a
  // dialog, give 2 + 1 = 3.
  return in_scene + static_cast<int>(targets.size()) + place + travel;
}

// --- the game around the story

bool Bot::BotTryMapClose() {
  // The map counts as open only while int_map_impl hangs under int_map.
  const Object* holder = scene.Optional("int_map_impl").parent();
  return holder && holder->name() == "int_map" &&
         BotTryObjClick("obj_map_btn_close", false,
                        "бот пытался кликнуть по кнопке закрытия карты");
}

bool Bot::BotTryMapOpen(const std::string& event) {
  if (settings_.map_open <= 0) return false;
  // Counted for each pair of event and place. The reference stays valid during the clicks because
  // std::map does not move its elements.
  double& count = run_.BotTryMapOpen_params[{event, BotGetCurrentPlace()}];
  // Closing comes before the limit is checked, or the map opened by the last permitted try would
  // stay open.
  if (BotTryMapClose()) return true;
  if (count >= settings_.map_open) return false;
  const bool clicked =
      BotTryObjClick("obj_int_button_map", false, "бот пытался кликнуть по кнопке карты");
  // A failed click uses up the whole allowance, so a button that can't be reached does not hold up
  // the event.
  count = clicked ? count + 1 : settings_.map_open;
  return clicked;
}

bool Bot::BotTryHoDialogClick(const std::string& event) {
  const std::string own = "obj_int_dialog_ho_impl_root";
  // A dialog with a root of its own is clicked there, others at the common root.
  const std::string content = scene.Exists(own) ? own : "obj_int_dialog_ho_root";
  if (!IsUp("int_dialog_ho") || !HasInput(content)) return false;
  const bool clicked = BotTryObjClick(content);
  BotLog((clicked ? "BotStep: бот пытается кликнуть по диалогу хо "
                  : "BotStep: не удалось кликнуть по диалогу хо ") +
         event);
  return clicked;
}

bool Bot::BotTryUsePlaceClick(const std::string& place) {
  int& clicks = run_.BotTryUsePlaceClickNow;
  // At the limit the click isn't tried and the count returns to 0. With a limit of 2 the answers
  // run true, true, false, and then begin again. The count is shared by all places.
  const bool clicked = clicks < settings_.use_place_clicks && BotTryObjClick(place);
  clicks = clicked ? clicks + 1 : 0;
  return clicked;
}

bool Bot::BotTryTouch() {
  if (settings_.all_objs_touch <= 0) return false;
  std::vector<std::string> objects;
  // Collected anew on each call, since the last touch may have changed what the place holds.
  BotToucherGetObjs(scene.Optional(BotGetCurrentPlace()), objects);
  for (const std::string& object : objects) {
    int& touches = run_.BotTryTouch_touched[object];
    if (touches < settings_.all_objs_touch &&
        BotTryObjClick(object, false, "BotTryTouch Error: >> " + object)) {
      // Only successful clicks count. After a failed one the loop goes on to the next object in
      // the same call.
      ++touches;
      return true;
    }
  }
  return false;
}

/// All that answers to a click and that neither the story nor a way out needs.
void Bot::BotToucherGetObjs(const Object& root, std::vector<std::string>& list) const {
  static const std::set<std::string> gates{"gzz", "grm", "gho", "gmg"};
  const std::string exit = game_.zones->GetSubRoomExitButton();
  for (const Object* child : root.Children()) {
    const std::string& name = child->name();
    // Leaves out the whole branch: children of a gate, of the exit or of an object without input
    // are not looked at.
    if (!child->input || gates.contains(name.substr(0, 3)) || name == exit) continue;
    // An object the story needs is left off the list, but its children are still searched.
    if (child->on_press && !BotIsObjInPrg(name)) list.push_back(name);
    BotToucherGetObjs(*child, list);
  }
}

/// Cuts the action off wherever it stands. The record in the save brings the bot back.
bool Bot::BotTryForceQuit(const std::string& event) {
  if (settings_.force_quit <= 0) return false;
  Value& record = SaveRecord()["force_quit"];
  // The count goes on only for the same event. With a limit of 2 the event is quit twice, then
  // this returns false and the bot stays.
  const double count = engine::Field(record, "prg") == event
                           ? engine::AsNumber(engine::Field(record, "count")).value_or(0)
                           : 0;
  if (count >= settings_.force_quit) return false;
  // BotTryForceStart reads the level from here to find the way back from the menu.
  record = {{"prg", event}, {"count", count + 1}, {"level", GetGlobalProgress().common.chapter}};
  // Must be written before leaving, as the record is what makes the bot resume.
  game_.profiles->Save();
  game_.engine.PauseLevel(true);
  game_.chapters->LevelSwitch("menu", "game");
  return true;
}

bool Bot::BotTryMakeScreenshot() {
  int& steps = run_.BotTryMakeScreenshot_stepCounter;
  // Counts calls, not time: with a setting of 3, every third call takes a picture and uses up the
  // step.
  if (settings_.screenshot_steps_wait <= 0 || ++steps < settings_.screenshot_steps_wait)
    return false;
  steps = 0;
  BotMakeScreenshot();
  return true;
}

void Bot::BotMakeScreenshot() { cheater::RequestScreenshot(game_.engine, "bot"); }

}  // namespace game::bot
