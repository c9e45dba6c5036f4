/*
 * Answers the buttons around a scene: info, hint, reset and skip of a puzzle, the map, the
 * tutorial bubble and the notification panel. Reset and skip go to the module that PuzzleOwner
 * picks, either that of the open inventory item or that of the current room. The info clicks look
 * up a string id, taken from the place's hooks or module if these name one and else built from a
 * name, and pass it to the dialog. Hints and skips are checked against the game mode before
 * anything else happens.
 */
#include "game/levels/common/hud.h"

#include "game/levels/common/sound/sound.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/places.h"
#include "game/levels/common/timers.h"
#include "game/shared/interface/iface.h"
#include "game/shared/menu_commands.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"
#include "game/shared/operations.h"
#include "game/shared/place.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"
#include "game/shared/zones.h"

namespace game {

// A mode numbered below kHardcore has hints whatever the custom settings say; from there on only
// custom mode can have them, by its own switch.
bool Hud::HintsAllowed() const {
  const int mode = game_.save.gamemode;
  return mode < kHardcore || (mode == kCustom && game_.save.gamemode_custom.hint);
}

bool Hud::SkipsAllowed() const {
  const int mode = game_.save.gamemode;
  return mode < kHardcore || (mode == kCustom && game_.save.gamemode_custom.skip);
}

// --- the buttons of a puzzle

PlaceModule* Hud::PuzzleOwner() const {
  // An empty name stands for no open item, and then the room's module answers. The callers check
  // the result for null before they use it.
  return game_.iface->GetCurrentComplexInv().empty() ? game_.rooms->Current()
                                                     : game_.places->ItemModule();
}

void Hud::ButtonInfo_Click() {
  game_.iface->DialogShow(GetInfoText());
  game_.sounds->SoundSfx("reserved/aud_click_menu");
}

void Hud::ButtonInfoLong_Click() {
  // Without a long text no dialog opens, yet the click still sounds.
  if (const auto text = GetInfoLongText()) game_.iface->DialogShow(*text);
  game_.sounds->SoundSfx("reserved/aud_click_menu");
}

void Hud::ButtonInfoHint_Click() {
  if (!HintsAllowed()) return game_.iface->DialogShow("str_dialog_hnt_hardcore");
  if (ButtonInfoHintFunc) ButtonInfoHintFunc();
}

void Hud::ButtonReset_Click() {
  if (PlaceModule* owner = PuzzleOwner()) owner->Reset();
  game_.sounds->SoundSfx("reserved/aud_mgreset");
}

void Hud::ButtonSkip_Click(bool ready) {
  // The mode is checked before readiness, so a player who may not skip at all isn't told to wait.
  if (!SkipsAllowed()) return game_.iface->DialogShow("str_skip_hardcore");
  if (!ready) {
    game_.LogTrace({"Skip is not ready now."});
    return game_.iface->DialogShow("str_dialog_skip_not_ready");
  }
  game_.sounds->SoundSfx("reserved/aud_skip");
  SkipPuzzle();
  game_.iface->ButtonSkipReload(1);
}

void Hud::SkipPuzzle() {
  if (PlaceModule* owner = PuzzleOwner()) owner->Skip();
  // Only a puzzle of the room itself counts towards the achievement. In a replay, a sub-room or an
  // open inventory item the puzzle is skipped just the same, but not counted.
  if (!game_.chapter.Replays() && !game_.navigation->IsInSubRoom() &&
      game_.iface->GetCurrentComplexInv().empty()) {
    game_.iface->CountSkipMgAchievement();
  }
}

void Hud::UpdateInfoText() { game_.iface->ButtonInfoUpdate(); }

std::string Hud::GetInfoText() const {
  std::string place = game_.places->GetCurrentPlace();
  std::string name = game_.iface->ButtonInfoFor();
  if (name.empty()) name = ShortName(place);
  // In a replay the name decides: "lockscr" is cut to "lock" and the place stays, while a plain
  // "lock" moves the lookup to the place "mg_lock". Both fall back to "ifo_lock".
  if (game_.chapter.Replays()) {
    if (name.ends_with("scr")) {
      name.resize(name.size() - 3);
    } else {
      place = "mg_" + name;
    }
  }
  std::optional<std::string> id;
  // Hooks win over the module: once a zone has them the module isn't asked, and hooks without
  // GetInfoId lead to the id built from the name.
  if (const ZoneHooks* zone = game_.zones->Hooks(place)) {
    if (zone->GetInfoId) id = zone->GetInfoId();
  } else if (PlaceModule* module = game_.Place(place)) {
    id = module->GetInfoId();
  }
  return id.value_or("ifo_" + name);
}

std::optional<std::string> Hud::GetInfoLongText() const {
  const std::string place = game_.places->GetCurrentPlace();
  std::string name = game_.iface->ButtonInfoFor();
  if (name.empty()) name = ShortName(place);
  if (game_.chapter.Replays() && name.ends_with("scr")) name.resize(name.size() - 3);
  PlaceModule* module = game_.Place(place);
  const auto id = module ? module->GetInfoLongId() : std::nullopt;
  const std::string key = id.value_or("ifo_" + name + "_long");
  // Not every place has a long text, so the key, such as "ifo_lock_long", is tried first; nullopt
  // tells the click handler to open nothing.
  if (!game_.engine.strings.Has(key)) return std::nullopt;
  return key;
}

// --- the other buttons

void Hud::ButtonMap_Click() {
  SkipTutorialStep("tutorial_map1");
  game_.iface->MapShow();  // which closes the open zone
}

void Hud::TutorialFirst(const std::string& step) {
  if (tutorial.first) tutorial.first(step);
}

void Hud::SkipTutorialStep(const std::string& step) {
  const std::string& type = game_.chapter.progress;  // none in the menu
  const Progress* record = game_.save.Event(type, step);
  // Only a step that the save knows and that isn't done yet is marked.
  if (type == "std" && record && !record->done) game_.flags->SetEventDone(step);
}

void Hud::Tutorial_Click(const std::string& button) {
  const auto call = [](const Callback& answer) {
    if (answer) answer();
  };
  // Buttons are matched by a part of their name and in this order, so a name holding both "yes"
  // and "skip" counts as "yes".
  const auto is = [&](const char* word) { return button.find(word) != button.npos; };
  if (is("yes") || is("empty")) {
    call(tutorial.click);
  } else if (is("no")) {
    // A step with its own answer to "no" takes over completely: the bubble isn't hidden here and
    // `disable` isn't called.
    if (tutorial.click_no) return tutorial.click_no();
    game_.iface->TutorialHide();
    call(tutorial.disable);
  } else if (is("skip")) {
    game_.iface->TutorialHide();
    call(tutorial.special_disable);
  } else {
    game_.LogTrace({"impossible " + button});
  }
}

/// Screens of the menu are opened in the middle of play. Nothing of it is saved, so that they lead
/// back to where the player was.
void Hud::PanelNotification_Click(const std::string& type, int find) {
  static const std::map<std::string, std::string> kScreens{{"achievement", "rm_achievements"},
                                                           {"morphing", "rm_achievements"},
                                                           {"puzzle", "rm_screensaver"},
                                                           {"card", "rm_cards"}};
  Panel_NotificationClk = true;
  game_.timers->StartTimer(0.7, [this] { Panel_NotificationClk = false; });
  const auto screen = kScreens.find(type);
  if (screen == kScreens.end()) return;
  GotoMenuScreen(game_, screen->second);
  // The default of 0 stands for no particular entry, and the screen then opens without OpenAt.
  if (find > 0) CallIfLoaded(game_, screen->second, "OpenAt", {find});
}

/// Reached in developer builds only.
void Hud::CheaterKeyPress(int key) {
  constexpr int kBackquote = 192, kU = 85, kI = 73;
  auto& progress = game_.save.progress;
  if (key == kBackquote) {
    const Point at = game_.engine.input.cursor();
    game_.LogTrace({at.x, at.y});
  }
  if (key == kU || key == kI) progress["std"].common.gamewin = true;
  if (key == kI) progress["ext"].common.gamewin = true;
}

}  // namespace game
