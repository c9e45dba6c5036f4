/*
 * Plays the story one step at a time. BotStep calls Look, which deals with whatever is in the way
 * and picks the next event; WorkOn and Follow travel to its place, and Act does there what the
 * hint record asks. A step has to end by scheduling the next one or by stopping the bot: a branch
 * that did neither would leave it idle, and one that scheduled twice would run two loops at once.
 * Waiting is done by callbacks, so what must outlast a step is kept in run_ and memory_.
 */
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/places.h"
#include "game/levels/common/timers.h"
#include "game/levels/menu/collections/collection_screen.h"
#include "game/shared/cheater/bot/bot.h"
#include "game/shared/cheater/executor.h"
#include "game/shared/events.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"
#include "game/shared/operations.h"
#include "game/shared/place.h"
#include "game/shared/rooms.h"
#include "game/shared/zones.h"

// Log lines are searched for as they stand; some of them mix Latin and Cyrillic letters.

namespace game::bot {

void Bot::BotStep() {
  if (!BotStartNow) {
    BotStepNow = false;
    return BotLog("BotStep: ERROR: Лишний запуск бота?");
  }
  // BotStepNowEnded is false just while Look runs, whereas BotStepNow stays true through the wait
  // for the next step.
  BotStepNowEnded = false;
  BotStepNow = true;
  Look();
  BotStepNowEnded = true;
}

/// What is in the way comes first, then the story.
void Bot::Look() {
  constexpr const char* kCredits = "rm_credits";
  if (game_.navigation->GetCurrentRoom() == kCredits || game_.rooms->GetCurrent() == kCredits) {
    return Finish("BotStep: основной час закончился, переходим в бонус, ",
                  "BotStep: игра кончилась, ");
  }
  // Counts one lock for each step. With the default limit of 200, the 201st in a row goes to the
  // lock handlers of the previous event, and if that fails the bot stops.
  if (BotIsGameLocked()) {
    run_.watchdog_expiries = 0;
    if (run_.BotIsGameLocked_count <= settings_.game_lock_check_max) return BotStepWaitLock();
    if (Execute(LockHandler_events, memory_.Bot_prg_previous)) return BotStepWait();
    BotLog(
        "BotStep: Игра заблокированна (BOT_GAME_LOCK_CHECK_MAX), последний выполненный прогресс " +
        Previous());
    return BotStop();
  }
  // The first of these that acts ends the step, so the next step judges the screen anew.
  if (BotTryMapClose() || TryLeaveScreen() || TryAnswerTutorial()) return BotStepWait();

  const auto event = BotGetNextProgresName();
  if (event && Execute(ForceHandler_events, *event)) {
    BotLog("BotStep: ожидание ExecuteForceHandler для прогресса " + *event);
    return BotStepWait();
  }
  if (BotTryHint(event.value_or(""))) return BotStepWait();
  // Asked this late, so that steps spent on locks, open screens or hints don't count as attempts
  // at the event.
  if (event && BotIsStepChainLocked(*event)) {
    BotLog(
        "BotStep: бот залип на прогрессе (BOT_GAME_PRG_REPIATS_COUNT), последний выполненный "
        "прогресс " +
        Previous());
    return BotStepSkip(*event);
  }
  if (TryLetGo()) return BotStepWait();

  if (!event) {
    game_.LogTrace({settings_.auto_bonus, GetCurrentProgress()});
    return Finish("BotStep: прогресс для следующего шага не найден, переходим в бонус, ",
                  "прогресс для следующего шага не найден, ");
  }
  BotStepLog(*event);
  WorkOn(*event);
  // Written after WorkOn, so messages from within it still name the event before. It holds the
  // last event worked on, whether that was done or not.
  memory_.Bot_prg_previous = *event;
}

std::string Bot::Previous(const char* none) const {
  return memory_.Bot_prg_previous.empty() ? none : memory_.Bot_prg_previous;
}

void Bot::Finish(const std::string& to_bonus, const std::string& to_stop) {
  const bool bonus = bonus_enabled && settings_.auto_bonus && GetCurrentProgress() == "std";
  BotLog((bonus ? to_bonus : to_stop) + "последний удачный шаг выполнен для прогресса '" +
         Previous() + "'");
  if (!bonus) return BotStop();
  BotStepNow = false;
  game_.engine.Key(kBeforeF1 + 4);
}

bool Bot::TryAnswerTutorial() {
  if (!HasInput("int_tutorial_impl") || !IsUp("int_tutorial")) return false;
  Object& no = scene["obj_int_tutorial_buttons_right"];
  // The copy keeps the handler alive if the call replaces it on the object or deletes the object.
  if (const engine::Handler press = no.on_press) press({&no, no.ScenePosition()});
  BotLog("BotStep: int_tutorial_impl calling event_mdown");
  return true;
}

/// A notice or a button lay over what it clicked, and has led it to a collection or the guide.
bool Bot::TryLeaveScreen() {
  if (engine::IsSet(CallIfLoaded(game_, "int_strategy_guide", "isActive"))) {
    BotTryObjClick("btn_int_strategy_guide_button_close");
    return true;
  }
  const auto* screen = dynamic_cast<CollectionScreen*>(game_.rooms->Current());
  if (screen) BotTryObjClick(screen->BackButton());
  return screen != nullptr;
}

/// What flies gets three steps to arrive.
bool Bot::TryLetGo() {
  constexpr int kPatience = 3;
  constexpr Point kNowhere{9999, 9999};
  int& steps = run_.BotStep_obj_in_transporter_steps;
  // While something stays carried, the first two calls wait, the third lets go at kNowhere, and
  // the fourth resets the counter and returns false, so an object that never arrives can't hold up
  // the story for good.
  if (!BotIsAnyObjDraging() || steps >= kPatience) {
    steps = 0;
    return false;
  }
  if (++steps < kPatience) return true;
  BotLog("BotTryObjClick >> " + scene.drag_layer().name() +
         " >> в руках бота предмет? предидущий прогресс >> '" + Previous("FALSE") + "'");
  BotMouseMove(kNowhere);
  BotMouseUp(kNowhere);
  return true;
}

// --- the way to an event

void Bot::WorkOn(const std::string& event) {
  if (BotTryHoDialogClick(event) || BotTryMapOpen(event)) return BotStepWait();
  // Follow gets a copy, so nothing it sets off can change or remove the record that it refers to.
  if (const HintRecord* hint = game_.hints->Find(event)) return Follow(event, HintRecord(*hint));
  if (event.starts_with("opn_")) return Open(event);
  BotLog("BotStep: не найден хинт для " + event);
  // The insertion succeeds the first time and the event is set aside; if it comes up again, it
  // goes to BotStepSkip.
  if (settings_.no_hint_skip && run_.BotNoHintSkips.insert(event).second) return BotStepWait();
  BotStepSkip(event);
}

void Bot::Open(const std::string& event) {
  const std::string name = ShortName(event);
  const std::string place = (scene.Exists("rm_" + name) ? "rm_" : "ho_") + name;
  // Holds the last place that BotTryGoTo made no move towards. The first time leads to another
  // try, and a second time in a row for the same place gives the event up; a move in between
  // clears it.
  std::string& missed = memory_.BotStep_BotTryGoTo_last;
  if (BotTryGoTo(place) == Travel::kMoved) {
    missed.clear();
  } else if (std::exchange(missed, place) == place) {
    return GiveUpWay(event, place);
  }
  BotStepWait();
}

void Bot::GiveUpWay(const std::string& event, const std::string& place) {
  BotLog("BotStep: не удается пройти в " + place + " (" + event + ")");
  BotStepSkip(event);
}

std::string Bot::TargetOf(const std::string& event, const HintRecord& hint) {
  if (!hint.subzz.empty()) {
    // The gate has to be in the graph before Follow asks BotTryGoTo for the way.
    graph_.BotMakeSubZzGateConnections(hint.zz, hint.subzz);
    return hint.subzz;
  }
  if (!hint.zz.empty() || hint.zz_gate.empty()) return hint.place();
  // "gzz_yard_shed" of "rm_yard" leads to "zz_shed".
  const std::string kind = GetObjectPrefix(hint.zz_gate).value_or("g").substr(1);
  // The prefix "gzz" loses its first letter and gives the kind "zz", so the lead is "gzz_yard_".
  // Cutting those nine characters leaves "shed" and makes "zz_shed". A gate without that lead
  // keeps its whole name behind the kind.
  const std::string lead = "g" + kind + "_" + ShortName(hint.room) + "_";
  const std::string zone =
      kind + "_" + hint.zz_gate.substr(hint.zz_gate.starts_with(lead) ? lead.size() : 0);
  BotLog("BotStep: zz_to_go Remake " + event + " >> " + zone);
  return zone;
}

void Bot::Follow(const std::string& event, const HintRecord& hint) {
  const std::string target = TargetOf(event, hint);
  const Travel travel = BotTryGoTo(target);
  // A move ends the step. The next one picks the event and asks for the way again, and the event
  // is played once BotTryGoTo neither moves nor fails.
  if (travel == Travel::kMoved) return BotStepWait();
  if (travel == Travel::kNoWay) return GiveUpWay(event, target);
  if (BotStopOnMg(event)) return;

  if (ExecuteActionHandler(event)) {
    BotStepWait();
  } else if (BotTryTouch()) {
    BotStepWait(1.5);
  } else {
    Act(event, hint);
  }
  BotTryMakeScreenshot();
}

// --- at its place

void Bot::Act(const std::string& event, const HintRecord& hint) {
  switch (hint.type) {
    case HintType::kGet:
      return Conclude(event, BotTryObjClick(hint.get_obj), 1,
                      "BotStep: не удалось подобрать предмет для прогресса ");
    case HintType::kUse:
      return UseItem(event, hint);
    case HintType::kClick:
      if (event.starts_with("win_")) return WinByClick(event, hint);
      return Conclude(event, BotTryObjClick(hint.use_place), 1,
                      "BotStep: не удалось кликнуть по зоне клика для прогресса ");
    case HintType::kWin:
      return Win(event, hint);
    case HintType::kNone:
      return BotStepSkip(event);
  }
}

void Bot::UseItem(const std::string& event, const HintRecord& hint) {
  if (!BotInvObjShow(hint.inv_obj) || BotTryUsePlaceClick(hint.use_place)) return BotStepWait();
  // A drag ends after this method has returned, so its callback schedules the next step; a
  // BotStepWait here as well would start a second loop.
  if (BotTryObjUse(hint.inv_obj, hint.use_place, [this, event] { QuitOrWait(event, 1); })) return;
  BotLog("BotStep: не удалось применить предмет для прогресса " + event);
  BotStepSkip(event);
}

void Bot::WinByClick(const std::string& event, const HintRecord& hint) {
  const auto call = [&event](PlaceModule* module) {
    if (!module || !module->HasAction(event)) return false;
    module->Do(event);
    return true;
  };
  const bool acted = BotTrySkipMg() || call(game_.Place(hint.room)) ||
                     call(game_.places->ItemModule()) ||
                     (!hint.use_place.empty() && BotTryObjClick(hint.use_place));
  // Success keeps the skip button from being pressed. When TryPressSkip returns true, it has
  // concluded the step itself, and a second Conclude would schedule twice.
  if (acted || !TryPressSkip(event))
    Conclude(event, acted, 2, "BotStep: не удалось открыть/скипнуть ммг ");
}

void Bot::Win(const std::string& event, const HintRecord& hint) {
  const auto leads_to = [&hint](const std::string& kind) {
    return hint.zz.starts_with(kind) || hint.zz_gate.starts_with("g" + kind);
  };
  if (hint.zz.empty() && hint.zz_gate.empty()) {
    BotLog("BotStep: Mg in RM ? " + event);
    return Conclude(event, BotTrySkipMg() || BotTrySkipMg(true), 2,
                    "BotStep: не удалось cкипнуть мг0 ");
  }
  if (leads_to("ho_")) return SkipScene();
  if (leads_to("mg_"))
    return Conclude(event, BotTrySkipMg(hint.zz.empty()), 2, "BotStep: не удалось cкипнуть мг1 ");
  if (TryPressSkip(event)) return;

  const PlaceModule *room = game_.rooms->Current(), *items = game_.places->ItemModule();
  const bool close_up = !game_.iface->GetCurrentComplexInv().empty();
  if ((room && room->mini_ho) || (close_up && items && items->mini_ho)) return SkipScene();

  const std::string zone = game_.navigation->GetCurrentSubRoom().value_or("");
  const engine::Module* module = game_.engine.modules.Find(zone);
  const ZoneHooks* hooks = game_.zones->Hooks(zone);
  if (const bool hooked = hooks && hooks->Skip;
      hooked || (module && module->FindOperation("Skip"))) {
    // Coming here twice in a row with the same event means that the skip didn't win it, so the
    // second time counts as a failure instead of calling it again.
    if (std::exchange(memory_.BotMmgSkiping, event) == event)
      return Conclude(event, false, 2, "BotStep: не удалось cкипнуть vмг ");
    if (hooked) {
      hooks->Skip();
    } else {
      CallIfLoaded(game_, zone, "Skip");
    }
    return BotStepWait(2);
  }

  const std::string text = "BotStep: неправильный тип хинта для ммг? " + event;
  BotLog(text);
  game_.iface->DialogShow(text);
  BotStop();
}

/// False when there is no skip button to press.
bool Bot::TryPressSkip(const std::string& event) {
  if (!IsUp("int_button_skip")) return false;
  game_.engine.Key('S');  // charges it
  Conclude(event, BotTryObjClick("obj_int_button_skip_impl"), 2,
           "BotStep: не удалось скипнуть ммг ");
  return true;
}

/// The space bar ends a hidden-object scene, and a click takes its reward.
void Bot::SkipScene() {
  game_.engine.Key(' ');
  BotLock(true);
  // The wait for the next step starts inside the callback, so by default that step comes 2 + 2 *
  // 1.4 = 4.8 seconds after the key.
  After(2, [this] {
    BotLock(false);
    BotMouseClick(kCentre);
    BotStepWait(2);
  });
}

// --- how a step ends

void Bot::Conclude(const std::string& event, bool acted, double steps, const std::string& failure) {
  // For a click, acted says that input was sent, not that the event is done. An event that stays
  // open is picked again by later steps, until BotIsStepChainLocked hands it to BotStepSkip.
  if (acted) return QuitOrWait(event, steps);
  BotLog(failure + event);
  BotStepSkip(event);
}

void Bot::QuitOrWait(const std::string& event, double steps) {
  if (!BotStartNow || !BotTryForceQuit(event)) BotStepWait(steps);  // a drop may follow a stop
}

void Bot::BotStepWait(double steps) {
  After(settings_.step_wait * steps, [this] { BotStep(); });
}

/// When the watchdog has barked once, dialogues are skipped; after twice the game counts as stuck.
void Bot::BotStepWaitLock() {
  if (!BotStartNow) return;
  if (!BotIsGameLocked(true) || run_.watchdog_expiries >= 2) {
    scene.Optional(kWatchdog).Delete();
    return After(settings_.lock_wait_time, [this] { BotStep(); });
  }
  After(0, [this] { BotStepWaitLock(); });
  if (scene.Exists(kWatchdog)) return;
  // By default 1.4 * 200 = 280 seconds. The check for its name in the scene keeps it to one timer
  // at a time, and after two expiries the polling ends and BotStep counts a further lock.
  game_.timers->StartTimer(kWatchdog, settings_.step_wait * settings_.game_lock_check_max, [this] {
    ++run_.watchdog_expiries;
    BotIsGameLockedBreak();
  });
}

bool Bot::BotStopOnMg(const std::string& event) {
  if (!settings_.stop_on_mg || !event.starts_with("win") ||
      game_.rooms->GetCurrent().starts_with("ho"))
    return false;
  const std::string text = "Бот остановлен для ручного прохождения МГ";
  BotLog(text);
  BotStop();
  game_.iface->DialogShow(text);
  return true;
}

/// The last resorts for an event that the bot can't play.
void Bot::BotStepSkip(const std::string& event) {
  // The order runs from the event's own stack handlers, through marking it done if allow_skip is
  // set, to the room's dialogue when no close-up is open; if none of these applies, the bot stops.
  if (Execute(StackHandler_events, event)) return BotStepWait();
  if (settings_.allow_skip) {
    cheater::Interrupt(game_, event);
    // The flag is set before the event handler is called, so the handler already finds the event
    // done.
    game_.flags->SetEventDone(event);
    game_.events->CallEventHandler(event);
    BotLog("BotStepSkip: програмное выполнение прогресса " + event);
    return BotStepWait();
  }
  PlaceModule* room = game_.rooms->Current();
  if (room && game_.iface->GetCurrentComplexInv().empty() && room->DialogHo_Show_Custom()) {
    BotLog("BotStepSkip: програмное выполнение DialogHo_Show_Custom();");
    return BotStepWait();
  }
  BotLog("BotStepSkip: бот не смог выполнить '" + event + "' и был остановлен");
  BotStop();
}

}  // namespace game::bot
