/*
 * Passes the engine's named messages on to the parts of the game that deal with them. The
 * subscriptions belong to the run, while the game itself may be absent, so one shared wrapper
 * looks for the game at each message and drops the message if there is none. Handlers that need
 * details read them from the message's record, mostly with a fallback for a field that is missing.
 * Closing is the end of the path: it stores the running game and then gives up the subscriptions.
 */
#include "game/shared/engine_messages.h"

#include "game/levels/common/hint/hint_button.h"
#include "game/levels/common/hud.h"
#include "game/levels/common/port/port.h"
#include "game/levels/common/search/finds.h"
#include "game/levels/common/story/places.h"
#include "game/shared/chapters.h"
#include "game/shared/dialogs/dialogs.h"
#include "game/shared/interface/iface.h"
#include "game/shared/navigation.h"
#include "game/shared/profiles.h"
#include "game/shared/save.h"
#include "platform/phone.h"

namespace game {
namespace {

using engine::Field;

void ToggleLock(Game& game) {
  game.iface->InventoryAutoHideSet(!game.iface->InventoryAutoHideGet());
}

void DeveloperKey(Game& game, const Value& record) {
  constexpr int kBeforeF1 = 111;
  if (!game.engine.machine.developer) return;
  const int key = static_cast<int>(engine::AsNumber(Field(record, "key")).value_or(0));
  // Key 112 asks for jump 1, 113 for jump 2, and lower keys give 0 or less. The hud gets the same
  // key afterwards, whatever came of the jump.
  game.chapters->Jump(key - kBeforeF1);
  game.hud->CheaterKeyPress(key);
}

/// The answer to an attempt to change the screen: a mark is absent when it wasn't tried.
void ScreenMode(Game& game, const Value& record) {
  const engine::Size size = game.engine.ScreenSize();
  game.LogTrace(
      {"[ ! ] Изменение режима экрана: ширина = " + engine::ToText(Value(size.w)), size.w, size.h});
  // Both marks have to be false for this; one that is true is enough to count as a change.
  const bool refused = Field(record, "togglefullscreen") == Value(false) &&
                       Field(record, "togglewidescreen") == Value(false);
  // The window flag affects just what is logged. The dialogs are told of the refusal either way.
  game.LogTrace({refused && game.is_enabled_show_window
                     ? "[ ! ] Изменение режима экрана: невозможно."
                     : "[ ! ] Изменение режима экрана: установка опций."});
  game.dialogs->ScreenModeChanged(refused);
}

void GotoMainMenu(Game& game) {
  game.LogTrace({"Event_Application_GotoMainMenu"});
  // The timers are saved while the level is still there, before the switch to the menu.
  game.navigation->SaveInterfaceTimers();
  game.engine.ChooseCursor(CURSOR_DEFAULT);
  game.chapters->LevelSwitch("menu", "game");
}

// Writes a record as indented lines for the log. A number a = 1 beside a table b that holds the
// string c = x gives "a = 1", then "b = ", then a tab and "c = 'x'". Anything but an object gives
// an empty text, which ends the recursion at plain values; an array shows as its key with nothing
// after it.
std::string TableToString(const Value& record, int depth = 0) {
  if (!record.is_object()) return "";
  std::string text = depth == 0 ? "\n" : "";
  for (const auto& [key, value] : record.items()) {
    const std::string shown = value.is_structured() ? "" : engine::ToText(value);
    text.append(static_cast<size_t>(depth), '\t');
    text += key + " = " + (value.is_string() ? "'" + shown + "'" : shown) + "\n";
    text += TableToString(value, depth + 1);
  }
  return text;
}

}  // namespace

void ApplicationClose(Game& game) {
  // In the menu no game is running, so there is nothing to store.
  if (game.is_inmenunow) return;
  game.iface->SaveAchievementsTimers();
  // This stores the game but leaves the saving to the caller, as the options dialog does right
  // after it.
  game.profiles->StoreRunning();
}

EngineMessages::EngineMessages(Run& run) : run_(run) {
  const auto on = [&](const char* message, std::function<void(Game&, const Value&)> handler) {
    // The handles are kept in `subscriptions_`, so that Closing can drop them together.
    subscriptions_.push_back(run.engine.messages.Subscribe(
        message,
        [&run, handler = std::move(handler)](const Value& record) {
          // Tested at each message and not once at the start, for the subscription is made for the
          // run and not for one game. The run is held by reference and must outlive it.
          if (run.game) handler(*run.game, record);
        },
        engine::Lifetime::kRun));
  };
  on("Event_ButtonGuide_Click", [](Game& game, const Value&) { game.iface->StrategyGuideShow(); });
  on("Event_ButtonHint_Click", [](Game& game, const Value& record) {
    game.hint_button->Click(engine::IsSet(Field(record, "hint_state")));
  });
  on("Event_ButtonInfo_Click", [](Game& game, const Value&) { game.hud->ButtonInfo_Click(); });
  on("Event_ButtonReset_Click", [](Game& game, const Value&) { game.hud->ButtonReset_Click(); });
  on("Event_ButtonSkip_Click", [](Game& game, const Value& record) {
    game.hud->ButtonSkip_Click(engine::IsSet(Field(record, "skip_ready")));
  });
  on("Event_ButtonLock_Click", [](Game& game, const Value&) { ToggleLock(game); });
  on("Event_ButtonMap_Click", [](Game& game, const Value&) { game.hud->ButtonMap_Click(); });
  on("Event_ButtonMenu_Click", [](Game& game, const Value&) { game.iface->OptionsShow(); });
  on("Event_FrameSubroom_Click", [](Game& game, const Value&) { game.places->CloseSubRoom(); });
  on("Event_Tutorial_Click", [](Game& game, const Value& record) {
    // Without a "button_id" the hud gets an empty text, so the click still arrives.
    game.hud->Tutorial_Click(engine::AsString(Field(record, "button_id")).value_or(""));
  });
  on("Event_HoHint_NoObjects", [](Game& game, const Value&) { game.finds->HoHint_NoObjects(); });
  on("Event_DialogHo_Show", [](Game& game, const Value&) { game.finds->DialogHo_Show(); });
  on("Event_DialogHo_Hide", [](Game& game, const Value&) { game.finds->DialogHo_Hide(); });
  on("Event_PanelNotification_Click", [](Game& game, const Value& record) {
    game.hud->PanelNotification_Click(
        engine::AsString(Field(record, "notification_type")).value_or(""),
        static_cast<int>(engine::AsNumber(Field(record, "num")).value_or(0)));
  });

  // The back key is listened to on this platform alone.
  if (run.engine.machine.platform == "android") {
    on(engine::Phone::kBack, [](Game& game, const Value&) { game.port->AndroidBackPressed(); });
  }
  on("Event_Developer_Key", DeveloperKey);
  on("Event_Screen_Mode", ScreenMode);
  // This handler needs the object itself, whose subscriptions it drops; most others just need the
  // game.
  on("Event_Application_Closing", [this](Game& game, const Value&) { Closing(game); });
  on("Event_Application_GotoMainMenu", [](Game& game, const Value&) { GotoMainMenu(game); });
  on("Event_Application_Resumed",
     [](Game& game, const Value&) { game.LogTrace({"Event_Application_Resumed"}); });
  on("Event_Logic_Error",
     [this](Game& game, const Value& record) { LogicError(game, Field(record, "error")); });
}

/// The host saves the profiles after this, with all that is stored here.
void EngineMessages::Closing(Game& game) {
  ApplicationClose(game);
  // The last step, after the storing, since this very call came in through one of the
  // subscriptions.
  subscriptions_.clear();
}

void EngineMessages::LogicError(Game& game, const Value& record) {
  // Writing the log may raise an error of its own, which would come back here. The flag drops such
  // a second error instead of going round without end.
  if (logging_error_) return;
  logging_error_ = true;
  game.LogTrace({"Handle_Script_Error sError = " + TableToString(record)});
  logging_error_ = false;
}

}  // namespace game
