/*
 * Maps key codes to the console's actions. HotKey offers a code to General first; what that
 * doesn't take goes on to QuickTool, SuperCheat and Tracker, in super-cheat mode only. Review gets
 * every code, and while review mode is on it is the only handler that does. The switches kept
 * here, such as SlowMotion and track_select, last as long as the HotKeys object, whereas
 * fast-execute mode belongs to the Executor, which changes it too.
 */
#include "game/shared/cheater/hot_keys.h"

#include <cstdio>

#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/places.h"
#include "game/levels/common/timers.h"
#include "game/shared/chapters.h"
#include "game/shared/cheater/cheater.h"
#include "game/shared/events.h"
#include "game/shared/interface/complex_inv.h"
#include "game/shared/interface/iface.h"
#include "game/shared/navigation.h"
#include "game/shared/operations.h"
#include "game/shared/place.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"

namespace game::cheater {
namespace {

// Letters and digits are their signs.
enum KeyCode {
  kInsert = 0,
  kShift = 16,
  kAlt = 18,
  kPause = 19,
  kSpace = 32,
  kPageUp = 33,
  kPageDown = 34,
  kEnd = 35,
  kHome = 36,
  kDelete = 46,
  kNum2 = 98,
  kNum3 = 99,
  kNum4 = 100,
  kNum6 = 102,
  kNum8 = 104,
  kNum9 = 105,
  kNumPlus = 107,
  kNumMinus = 109,
  kF12 = 123,
  kNumLock = 144,
  kScrollLock = 145,
  kPlus = 187,
  kMinus = 189,
  kTilde = 192
};

constexpr double kSkipRest = 1.5, kSlowSpeed = 0.2;
constexpr int kTrackedCount = 12;

std::string TrackedName(int number) { return "spr_screensaver_puzzle" + std::to_string(number); }

struct TrackerStep {
  int key;
  // A pointer to the member lets one loop in Tracker serve the angle and both coordinates.
  double engine::Properties::*property;
  double step;
};
constexpr TrackerStep kTrackerSteps[] = {{kNum9, &Object::ang, -0.01}, {kNum3, &Object::ang, 0.01},
                                         {kNum8, &Object::pos_y, -1},  {kNum2, &Object::pos_y, 1},
                                         {kNum4, &Object::pos_x, -1},  {kNum6, &Object::pos_x, 1}};

}  // namespace

void HotKeys::HotKey(int key) {
  if (!keycodes_logging_off) game_.LogTrace({"CheaterKeyPress " + std::to_string(key)});
  const bool in_review = engine::IsSet(console_.Tool("reviewmode_enabled"));
  // General acts as it is asked, so the order of these tests matters: in review mode it isn't
  // called at all, and a key that it takes never reaches the handlers below.
  if (!in_review && !General(key) && console_.IsLdCheater()) {
    QuickTool(key);
    SuperCheat(key);
    Tracker(key);
  }
  Review(key);
}

bool HotKeys::General(int key) {
  switch (key) {
    case 'Q':
      console_.executor().ExecuteNext();
      return true;
    case kTilde:
      console_.Tool("SmartScreenShot");
      return true;
    case 'B':
      // The key still counts as taken, so it goes no further while the execute list is open.
      if (console_.IsListOpen("execute")) return true;
      console_.BotTryStartStop();
      if (console_.IsSoundCheater()) console_.executor().ExecuteNext();
      return true;
    case 'S':
      // exchange sets the flag and tells whether it was set already, so further presses do nothing
      // until the timer clears it.
      if (std::exchange(SkipVideoNow, true)) return true;
      game_.timers->StartTimer(kSkipRest, [this] { SkipVideoNow = false; });
      if (console_.IsLdCheater() && InStory()) SkipOpening();
      console_.SkipVideo();
      return true;
    case 'W':
      // Without the editor the key isn't taken. With it the key is taken in every room, though it
      // acts in the intro alone.
      if (!game_.engine.machine.editor) return false;
      if (game_.rooms->GetCurrent() == "rm_intro") {
        game_.iface->DialogVideoHide();
        game_.navigation->GotoRoom("rm_menu");
      }
      return true;
    default:
      return false;
  }
}

void HotKeys::QuickTool(int key) {
  // Alt arms the choice and a second Alt disarms it. The next key that gets here disarms it too
  // and is sent as its distance from '0': the digit 3 has code 51 and gives 3. Keys that General
  // takes, such as Q, leave it armed.
  if (key == kAlt) {
    LdCheaterAlt = !LdCheaterAlt;
  } else if (std::exchange(LdCheaterAlt, false)) {
    console_.Tool("QuickListRun", {key - '0'});
  }
}

void HotKeys::SuperCheat(int key) {
  Executor& executor = console_.executor();
  // A reference, so that Insert flips the executor's own field, which several of the executor's
  // moves switch off by themselves.
  bool& fast = executor.InsertFastExecuter;
  switch (key) {
    case kSpace:
      return SkipPuzzle();
    case 'M':
      if (!game_.is_inmenunow) console_.Tool("SetFastTravelGrid");
      return;
    case 'I':
      if (!game_.is_inmenunow && !console_.IsListOpen("execute")) console_.Tool("SetInventoryGrid");
      return;
    case kPageUp:
      return executor.RollBackLast();
    case kPageDown:
      return executor.ExecuteNext();
    case kDelete:
      if (InStory()) fast ? executor.RollBackToPlace() : executor.ExecuteToPlace();
      return;
    case kNumLock:
      return SwitchSlowMotion();
    case kEnd:
      // Items are fetched only with a zone open, fast mode on and a story to move through;
      // otherwise End loads the chapter.
      if (const auto zone = game_.navigation->GetCurrentSubRoom(); zone && fast && InStory()) {
        return executor.FetchItems(*zone);
      }
      return executor.Load("level");
    case kHome:
      return executor.Load("levelext");
    case kScrollLock:
      return SwitchInterface();
    case kInsert:
      fast = !fast;
      return;
    case 'C':
      // The switch is logged in both directions, but the press that turns logging on again isn't,
      // because HotKey has tested the flag by then.
      keycodes_logging_off = !keycodes_logging_off;
      return game_.LogTrace(
          {keycodes_logging_off ? "keycodes_logging_off" : "keycodes_logging_on"});
  }
}

void HotKeys::Review(int key) {
  if (key == kPause || key == kF12) console_.Tool("ReviewMode");
  if (key == kNumPlus || key == kPlus) console_.Tool("ReviewMarkUp");
  if (key == kNumMinus || key == kMinus) console_.Tool("ReviewMarkDown");
}

void HotKeys::SkipOpening() {
  const std::string opening = "opn_entrypoint";
  const Progress* record = game_.save.Event(game_.save.currentprogress, opening);
  // Without such an event, or with the opening already done, nothing is touched and the handler
  // doesn't run again.
  if (!record || record->done) return;
  game_.flags->SetEventDone(opening);
  // The handler is called by name, not queued as in Executor::Execute, so no RunQueue has to
  // follow.
  game_.events->CallEventHandler(opening);
  CallIfLoaded(game_, "level", "TutorialDisable");
}

void HotKeys::SkipPuzzle() {
  if (!game_.navigation->current_mg) return;
  const ComplexInv* close_up = game_.iface->complex_inv;
  // A puzzle inside an open close-up is skipped through the item module, any other through the
  // current room.
  PlaceModule* owner = close_up && !close_up->GetCurrentName().empty() ? game_.places->ItemModule()
                                                                       : game_.rooms->Current();
  if (owner) owner->Skip();
}

void HotKeys::SwitchSlowMotion() {
  SlowMotion = !SlowMotion;
  // Leaving slow motion sets the factor to 1, whatever it was before.
  game_.engine.time_factor = SlowMotion ? kSlowSpeed : 1;
  game_.LogTrace(
      {SlowMotion ? "SlowMotion speed >> " + engine::ToText(kSlowSpeed) : "SlowMotion disabled",
       SlowMotion ? 1 : 0});
}

void HotKeys::SwitchInterface() {
  bool& shown = cheater_hotkey_interface_visibility;
  // Logs the state before the switch: 1 means that the interface is about to be hidden.
  game_.LogTrace({shown ? 1 : 0});
  shown = !shown;
  game_.iface->InterfaceSetVisible(shown, true);
  Object& pause = game_.scene.Optional("int_pause");
  pause.visible = shown && pause.active;  // else its curtain would fall on a running game
}

// --- the tracker, with which things are put in their places by eye

Object& HotKeys::track_selected() const { return game_.scene.Optional(TrackedName(track_select)); }

// After Shift a step of 0.01 becomes 0.1 and a step of 1 becomes 10. With no object selected
// nothing changes.
void HotKeys::track_change(double engine::Properties::*property, double step) {
  if (Object& object = track_selected()) object.*property += step * (track_shift_on ? 10 : 1);
}

void HotKeys::Tracker(int key) {
  if (key == kShift) {
    track_shift_on = !track_shift_on;
    game_.LogTrace({track_shift_on ? "track_shift_on" : "track_shift_off"});
  } else if (key == 'Z') {
    // The selection starts at 0, so the first press gives 1; from 12, the remainder 0 plus 1 leads
    // back to 1.
    track_select = track_select % kTrackedCount + 1;
    if (track_selected()) return LogTracked(">>");
    game_.LogTrace({"Error: no such object <" + TrackedName(track_select) + "> press Z again"});
  }
  // 0 means that Z hasn't been pressed yet. The second test also ends the call after the error
  // above.
  if (track_select == 0 || !track_selected()) return;
  if (key == 'X') LogTracked("||");
  for (const auto& [code, property, step] : kTrackerSteps) {
    if (key == code) track_change(property, step);
  }
}

void HotKeys::LogTracked(const char* mark) const {
  const Object& object = track_selected();
  char ang[32];
  // Two decimals are needed to show the smallest turn, 0.01.
  std::snprintf(ang, sizeof(ang), "%.2f", object.ang);
  game_.LogTrace({mark, object.name() + " @ " + (object.parent() ? object.parent()->name() : ""),
                  " pos_x:" + engine::ToText(object.pos_x) +
                      " pos_y:" + engine::ToText(object.pos_y) + " ang:" + ang});
}

}  // namespace game::cheater
