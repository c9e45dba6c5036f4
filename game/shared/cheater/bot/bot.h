// The bot plays the loaded chapter as a tester would, one step at a time: it takes the next event,
// looks up its hint record, goes there and acts with the pointer. A step does one thing at most and
// leaves the next to a timer. Each "Try" tells whether it did something that has to be waited for.
#pragma once

#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "game/levels/common/hint/hints.h"
#include "game/shared/cheater/bot/gate_graph.h"
#include "game/shared/cheater/bot/settings.h"
#include "game/shared/save.h"

namespace game::bot {

class Bot : public engine::Module {
 public:
  explicit Bot(Game& game);
  ~Bot() override;

  // --- start and stop (mod_botcontroller.cpp)
  void BotInit();
  void BonusEnabled(bool enabled) { bonus_enabled = enabled; }
  void BotTryStartStop();
  void BotStop();
  void BotRestartCurrentLevel();

  // --- what the game does itself for single events. True: the bot is to wait a step.
  using Handler = std::function<bool()>;
  /// Asked before anything is tried for the event.
  void AddForceHandler(const std::string& event, Handler handler);
  /// Asked when the bot stands at its place.
  void AddActionHandler(const std::string& event, Handler handler);
  /// Asked before it is given up.
  void AddStackHandler(const std::string& event, Handler handler);
  /// Asked when the game stays locked after it.
  void AddLockHandler(const std::string& event, Handler handler);

  // --- the pointer (pointer.cpp)
  void BotMouseDown(Point at) { game_.engine.input.Press(at); }
  void BotMouseUp(Point at) { game_.engine.input.Release(at); }
  void BotMouseMove(Point at) { game_.engine.input.Move(at); }
  void BotMouseLeave(Point) { game_.engine.input.Leave(); }
  void BotMouseClick(Point at);
  void BotMouseDragDrop(Point take, Point drop);

  /// Each further try on the same object goes further: its click zone, a search for a point that
  /// isn't covered, its handlers without the pointer (`fake`: those at once), then a refusal.
  bool BotTryObjClick(const std::string& object, bool fake = false, const std::string& error = "");
  bool BotTryObjUse(const std::string& item, const std::string& place, const Callback& end);

  // --- what it knows (queries.cpp)
  std::string BotGetCurrentPlace() const;
  std::optional<std::string> BotGetNextProgresName();
  std::optional<std::string> BotGetRealDragingObj(const std::string& object) const;
  int BotClickCounter(const std::string& name, std::optional<bool> reset = std::nullopt);
  const std::vector<std::string>& GetProgressNames() const { return game_.chapter.progress_names; }
  const std::string& GetCurrentProgress() const { return game_.save.currentprogress; }
  ProgressSlot& GetGlobalProgress() const { return game_.save.progress[GetCurrentProgress()]; }

 private:
  static constexpr Point kCentre{512, 384};
  static constexpr const char* kWatchdog = "tmr_cheater_bot_step_wait_lock";
  static constexpr int kBeforeF1 = 111;

  using Handlers = std::map<std::string, Handler>;
  enum class Travel { kThere, kMoved, kNoWay };

  struct Problems {
    std::vector<std::string> errors, warnings;
  };

  /// What every start begins anew.
  struct RunState {
    std::vector<std::string> BotClickLoggerChain, BotStepChain_log;
    std::string BotInvObjShowed;
    double BotIsGameLocked_count = 0;
    int BotTryUsePlaceClickNow = 0, BotStep_obj_in_transporter_steps = 0;
    int BotTryMakeScreenshot_stepCounter = 0;
    std::map<std::string, int> BotTryTouch_touched, BotTryObjUse_activator, BotClickCounterAll;
    std::string BotTryHint_lastPlace, BotTryHint_lastPrgName;
    std::set<std::string> BotNoHintSkips;
    std::map<std::pair<std::string, std::string>, double> BotTryMapOpen_params;  // event, place
    std::optional<Problems> BotAddedLogs;
    bool BotLockNow = false;
    int watchdog_expiries = 0;  // in the present wait
  };

  /// What outlives the chapter; "" for none.
  struct Memory {
    std::string Bot_prg_previous, BotMmgSkiping, BotStep_BotTryGoTo_last;
  };

  // mod_botcontroller.cpp
  void BotTryForceStart();
  void BotStart();
  void BotDisableObjDoNotDrop(bool on);
  void BotLog(const std::string& text) { bot::BotLog(game_, text); }
  void BotStepLog(const std::string&) {}  // the trace of the steps, which is kept silent
  void AddLog(const std::string& line);
  void Recall();
  void Remember();
  Value& SaveRecord();
  bool ExecuteActionHandler(const std::string& event);
  static bool Execute(const Handlers& handlers, const std::string& event);
  /// A timer of this run: it does nothing once another has begun.
  void After(double seconds, Callback callback);

  // step.cpp
  void BotStep();
  void Look();
  void Finish(const std::string& to_bonus, const std::string& to_stop);
  bool TryAnswerTutorial();
  bool TryLeaveScreen();
  bool TryLetGo();
  void WorkOn(const std::string& event);
  void Open(const std::string& event);
  void Follow(const std::string& event, const HintRecord& hint);
  std::string TargetOf(const std::string& event, const HintRecord& hint);
  void Act(const std::string& event, const HintRecord& hint);
  void UseItem(const std::string& event, const HintRecord& hint);
  void WinByClick(const std::string& event, const HintRecord& hint);
  void Win(const std::string& event, const HintRecord& hint);
  bool TryPressSkip(const std::string& event);
  void SkipScene();
  void Conclude(const std::string& event, bool acted, double steps, const std::string& failure);
  void QuitOrWait(const std::string& event, double steps);
  void GiveUpWay(const std::string& event, const std::string& place);
  std::string Previous(const char* none = "nil") const;
  void BotStepWait(double steps = 1);
  void BotStepWaitLock();
  void BotLock(bool on) { run_.BotLockNow = on; }
  bool BotStopOnMg(const std::string& event);
  void BotStepSkip(const std::string& event);

  // queries.cpp
  bool HasInput(const std::string& object) const;
  bool IsUp(const std::string& widget) const;  // on screen, and it takes input
  bool BotIsInPrgPlace(const std::string& event) const;
  bool BotIsObjInPrg(const std::string& object) const;
  bool BotIsAnyObjDraging() const;
  bool BotIsObjDragNow(const std::string& object) const;
  bool BotIsGameLocked(bool uncounted = false);  // answers the dialog that it waits for
  void BotIsGameLockedBreak() { run_.BotIsGameLocked_count = settings_.game_lock_check_max; }
  bool IsBlocked() const;
  bool AnswerDialog();
  bool BotIsStepChainLocked(const std::string& event);

  // pointer.cpp
  int BotClickLogger(const std::string& object);
  void ClickAt(Point at);
  void BotTryObjClick_FindClickablePoint(const Object& object);
  void TryObjDragDrop(const std::string& item, const std::string& place, const Callback& end);
  void DropAt(Object& dragged, Point at, std::function<Point(const Object&)> resting);

  // actions.cpp
  Travel BotTryGoTo(const std::string& target);
  bool BotExceptionHandler(const std::string& caller, const std::string& value);
  void BotZzClose();
  void BotInvComplexClose();
  bool BotInvObjShow(const std::string& item);
  bool BotTrySkipMg(bool force = false);
  bool BotTryHint(const std::string& event);
  int PressHint();
  bool BotTryMapClose();
  bool BotTryMapOpen(const std::string& event);
  bool BotTryHoDialogClick(const std::string& event);
  bool BotTryUsePlaceClick(const std::string& place);
  bool BotTryTouch();
  void BotToucherGetObjs(const Object& root, std::vector<std::string>& list) const;
  bool BotTryForceQuit(const std::string& event);
  bool BotTryMakeScreenshot();
  void BotMakeScreenshot();

  Game& game_;
  Scene& scene;
  Settings settings_;
  GateGraph graph_{game_};
  RunState run_;
  Memory memory_;
  int run_number_ = 0;
  bool BotStartNow = false, BotStepNow = false, BotStepNowEnded = true, bonus_enabled = false;
  Handlers StackHandler_events, ForceHandler_events, ActionHandler_events, LockHandler_events;
  std::map<std::string, std::string> ExecuteActionHandler_clicker;

  // What it replaces while it plays.
  const std::function<void(const std::vector<Value>&)> plain_log_;
  std::function<void(const std::string&, bool, bool)> set_dropable_;
};

}  // namespace game::bot
