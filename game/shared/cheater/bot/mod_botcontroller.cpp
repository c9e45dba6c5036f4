/*
 * Governs the bot's life: it registers the module's operations, starts and stops runs, and keeps
 * what must survive a change of chapter. A message answered after the module's death carries the
 * memory, while the save record carries a forced quit. During a run the game's log, its inventory
 * hook and its speed are replaced, and BotStop puts them back. The handler tables at the end let
 * the game step in for single events.
 */
#include <algorithm>
#include <cctype>

#include "game/levels/common/timers.h"
#include "game/shared/chapters.h"
#include "game/shared/cheater/bot/bot.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/inventory.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"
#include "game/shared/operations.h"
#include "game/shared/profiles.h"

namespace game::bot {
namespace {

constexpr const char* kRecall = "Request_Bot_Memory";

const Registration kBot("assets/shared/cheater/mod_botcontroller", Make<Bot>);

}  // namespace

void BotLog(Game& game, const std::string& text) { game.LogTrace({"BotLog: " + text}); }

Bot::Bot(Game& game)
    : Module(game.engine.modules, "botcontroller"),
      game_(game),
      scene(game.scene),
      plain_log_(game.log_trace) {
  // The pointer methods take a Point, so small wrappers build one from the plain coordinates that
  // callers of the operations pass.
  RegisterOperations(*this,
                     {{"BotInit", &Bot::BotInit},
                      {"BonusEnabled", &Bot::BonusEnabled},
                      {"BotTryStartStop", &Bot::BotTryStartStop},
                      {"BotStop", &Bot::BotStop},
                      {"BotRestartCurrentLevel", &Bot::BotRestartCurrentLevel},
                      {"BotMouseDown",
                       [this](double x, double y) {
                         BotMouseDown({x, y});
                       }},
                      {"BotMouseUp",
                       [this](double x, double y) {
                         BotMouseUp({x, y});
                       }},
                      {"BotMouseMove",
                       [this](double x, double y) {
                         BotMouseMove({x, y});
                       }},
                      {"BotMouseLeave",
                       [this](double x, double y) {
                         // The position is accepted but has no effect, as BotMouseLeave ignores
                         // it.
                         BotMouseLeave({x, y});
                       }},
                      {"BotMouseClick",
                       [this](double x, double y) {
                         BotMouseClick({x, y});
                       }},
                      {"BotMouseDragDrop", [this](double x, double y, double to_x, double to_y) {
                         BotMouseDragDrop({x, y}, {to_x, to_y});
                       }}});
}

Bot::~Bot() {
  // The current log function may hold a pointer to this bot, so it must be replaced before the bot
  // is gone.
  game_.log_trace = plain_log_;
  // Without a run and without recalled memory there is nothing to hand on.
  if (run_number_ > 0) Remember();
}

void Bot::BotInit() {
  // Makes sure the record is an object before anything reads from it.
  SaveRecord();
  settings_ = Settings(game_);
  Recall();
  BotStartNow = BotStepNow = false;
  BotStepNowEnded = true;
  BotLock(false);
  BotDisableObjDoNotDrop(false);
  game_.LoadModule("assets/shared/cheater/mod_botcontroller_impl");
  CallIfLoaded(game_, "botcontroller_impl", "Init");
  // Comes last: the start it schedules relies on the settings and memory read above.
  BotTryForceStart();
}

// --- from chapter to chapter. The module dies with its chapter, so it leaves an answer behind.

void Bot::Remember() {
  // Copied into the handler, because the module's own fields no longer exist when the answer is
  // asked for.
  const Value kept = {memory_.Bot_prg_previous, memory_.BotMmgSkiping,
                      memory_.BotStep_BotTryGoTo_last};
  // Created empty first, so that the handler can hold the very subscription it belongs to and
  // cancel it after one answer.
  const auto until_asked = std::make_shared<engine::Subscription>();
  *until_asked = game_.engine.messages.Subscribe(
      kRecall,
      [kept, until_asked](Value& record) {
        // Written before the cancelling, so `kept` is not read once the subscription has ended.
        record["memory"] = kept;
        until_asked->Cancel();
      },
      engine::Lifetime::kRun);
}

void Bot::Recall() {
  Value record = Value::object();
  // The answer is expected during the call. If nobody answers, the record stays empty and the
  // memory remains as it was.
  game_.engine.messages.Send(kRecall, record);
  if (!record.contains("memory")) return;
  const Value& kept = record["memory"];
  // The order of the three values must match the list in Remember.
  memory_ = {kept[0].get<std::string>(), kept[1].get<std::string>(), kept[2].get<std::string>()};
  run_number_ = 1;  // so that it is handed on, also by the menu
}

Value& Bot::SaveRecord() {
  Value& record = game_.save.more["bot"];
  // A missing or malformed entry becomes an empty object, so callers can index the result by name.
  if (!record.is_object()) record = Value::object();
  return record;
}

// --- start and stop

void Bot::BotTryForceStart() {
  game_.timers->StartTimer(0.5, [this] {
    const Value& quit = engine::Field(game_.save.more["bot"], "force_quit");
    const bool resumes = settings_.force_quit > 0 && quit.is_object();
    const auto level = engine::AsString(engine::Field(quit, "level"));
    // A current room means a story is loaded and the bot can play here. Otherwise it first has to
    // get into a chapter, where a recorded quit goes before the start setting.
    if (game_.navigation->GetCurrentRoom()) {
      if (resumes || settings_.start > 0) BotStart();
    } else if (resumes && level) {
      game_.chapters->LevelSwitch(*level);  // whose own bot goes on
    } else if (settings_.start > 0) {
      // The setting is the number of the F key: 3 sends 111 + 3 = 114, which is F3.
      game_.engine.Key(kBeforeF1 + static_cast<int>(settings_.start));
    }
  });
}

void Bot::BotStart() {
  const auto room = game_.navigation->GetCurrentRoom();
  if (!room) return BotLog("BotStart: there is no story to play in the menu");
  // Wraps the logger saved in the constructor, not the current one, so repeated starts don't stack
  // wrappers and log a line twice.
  game_.log_trace = [this](const std::vector<Value>& values) {
    AddLog(ArgsToString(values));
    plain_log_(values);
  };
  // Either flag means a run is under way, and its state must not be reset.
  if (BotStartNow || BotStepNow) return;

  game_.iface->InventoryAutoHideSet(false);
  CallIfLoaded(game_, "level", "TutorialDisable");
  graph_.BotMakeGateConnections();
  // Timers set through After in an earlier run compare this number and then do nothing.
  ++run_number_;
  run_ = {};
  // Follows the reset, which leaves it empty; AddLog collects nothing while it is empty.
  run_.BotAddedLogs = Problems{};
  BotStartNow = true;
  game_.engine.time_factor = settings_.speed;
  game_.LogTrace({"BotStart", game_.engine.time_factor, *room});
  BotDisableObjDoNotDrop(true);
  // The first step runs at once, so the graph, the run state and the speed must be ready by now.
  BotStep();
}

void Bot::BotStop() {
  // Restored first, so that the lines logged while stopping are not collected as findings.
  game_.log_trace = plain_log_;
  BotLog("BotStop");
  // A stored record would start the bot again at the next load.
  if (!std::exchange(SaveRecord(), Value::object()).empty()) game_.profiles->Save();
  // Otherwise the watchdog of the last wait could still expire after the stop.
  scene.Optional(kWatchdog).Delete();
  BotStartNow = BotStepNow = false;
  BotMakeScreenshot();
  BotDisableObjDoNotDrop(false);
  game_.engine.time_factor = 1;
  // A run begun by the start setting ends the whole game, and the summary below is not printed.
  if (settings_.start > 0) return game_.engine.Quit();
  // Taking the findings out also ends the collecting.
  const Problems found = std::exchange(run_.BotAddedLogs, std::nullopt).value_or(Problems{});
  game_.LogTrace(
      {"\n\nBotAddedLogs", Value{{"errors", found.errors}, {"warnings", found.warnings}}});
}

void Bot::BotTryStartStop() {
  // Both flags set without the step having ended means that it broke off midway. Clearing them
  // turns this call into a new start, which BotStart would refuse otherwise.
  if (BotStartNow && BotStepNow && !BotStepNowEnded) BotStartNow = BotStepNow = false;  // a fault
  BotStartNow ? BotStop() : BotStart();
}

void Bot::BotRestartCurrentLevel() {
  // The record of a forced quit is dropped by BotStop, so the reloaded chapter does not resume
  // from it.
  const std::string chapter = GetGlobalProgress().common.chapter;
  BotStop();
  game_.chapters->LevelSwitch(chapter);
}

/// While it plays, the game neither puts things into its hand nor refuses its drops.
void Bot::BotDisableObjDoNotDrop(bool on) {
  // Set before the check for an inventory, so it takes effect without one as well.
  scene.drag_layer().Set("no_start_drag", on);
  Inventory* inventory = game_.iface->inventory;
  if (!inventory || on == static_cast<bool>(set_dropable_)) return;
  if (on) {
    set_dropable_ = std::exchange(inventory->InvSetDropable, [](const std::string&, bool, bool) {});
  } else {
    // Leaves set_dropable_ empty, which marks the hook as restored.
    inventory->InvSetDropable = std::exchange(set_dropable_, nullptr);
  }
}

void Bot::After(double seconds, Callback callback) {
  // The number is captured when the timer is set and compared when it fires.
  game_.timers->StartTimer(seconds, [this, run = run_number_, callback = std::move(callback)] {
    if (run == run_number_) callback();
  });
}

void Bot::AddLog(const std::string& line) {
  if (!run_.BotAddedLogs) return;
  std::string upper = line;
  // The cast is needed because std::toupper is undefined for negative values, which bytes of
  // Cyrillic text can have where char is signed.
  for (char& sign : upper) sign = static_cast<char>(std::toupper(static_cast<unsigned char>(sign)));
  const auto collect = [&](const char* word, std::vector<std::string>& lines) {
    // The search uses the upper-case copy, but the line is kept as written and only once. A line
    // with both words goes into both lists.
    if (upper.find(word) != std::string::npos && std::ranges::find(lines, line) == lines.end()) {
      lines.push_back(line);
    }
  };
  collect("ERROR", run_.BotAddedLogs->errors);
  collect("WARNING", run_.BotAddedLogs->warnings);
}

// --- the game's own handlers

void Bot::AddForceHandler(const std::string& event, Handler handler) {
  // Each event has one handler of a kind: adding another replaces the former. The same holds for
  // the three methods below.
  ForceHandler_events[event] = std::move(handler);
}

void Bot::AddActionHandler(const std::string& event, Handler handler) {
  ActionHandler_events[event] = std::move(handler);
}

void Bot::AddStackHandler(const std::string& event, Handler handler) {
  StackHandler_events[event] = std::move(handler);
}

void Bot::AddLockHandler(const std::string& event, Handler handler) {
  LockHandler_events[event] = std::move(handler);
}

bool Bot::Execute(const Handlers& handlers, const std::string& event) {
  const auto found = handlers.find(event);
  // Without a handler the result is false and the bot goes on. An empty Handler must not be
  // stored, since calling it throws std::bad_function_call.
  return found != handlers.end() && Handler(found->second)();  // a copy: it may replace itself
}

/// A configured clicker keeps the bot waiting at its event; nothing runs the text.
bool Bot::ExecuteActionHandler(const std::string& event) {
  // A clicker from the configuration goes before a handler added in code, which is then not
  // called.
  const std::string clicker = BotGetConfigParam(game_, "clicker." + event);
  if (clicker.empty()) return Execute(ActionHandler_events, event);
  // True only the first time, so the text is logged once although the event is asked about at
  // every step. The map is not part of run_ and keeps this over a restart.
  if (ExecuteActionHandler_clicker.emplace(event, clicker).second) {
    BotLog("ExecuteActionHandler from config >> " + event);
    BotLog(clicker);
  }
  return true;
}

}  // namespace game::bot
