/*
 * Measures time limits with timer objects that belong to a room, and carries what is left of them
 * through the save table. Countdown handles one limit: Enter names the room, Start or Restart sets
 * the timer going, and Stop, Forfeit or Save deal with the rest. FindWindow puts a counter on top
 * of a Countdown.
 */
#include "game/levels/common/awards/trackers.h"

#include "game/levels/common/awards/awards.h"
#include "game/shared/names.h"
#include "game/shared/save.h"

namespace game {

std::string Countdown::TimerName() const { return "tmr_" + ShortName(room_) + "_" + achievement_; }

Object& Countdown::Timer() {
  if (game_.scene.Exists(TimerName())) return game_.scene[TimerName()];
  Object& timer = game_.scene.Create(TimerName(), engine::Kind::kTimer);
  timer.AttachTo(room_);
  return timer;
}

void Countdown::Enter(const std::string& room) {
  room_ = room;
  started_ = false;
}

void Countdown::Start(Callback end) {
  // A timer that exists but no longer plays has run out or was forfeited in this room, so it gets
  // no second chance.
  if (game_.scene.Exists(TimerName()) && !Timer().playing()) return;
  Timer().StartTimer(SavedTime().value_or(seconds_), std::move(end));
  started_ = true;
}

void Countdown::Restart(double seconds) {
  if (room_.empty()) return;
  Timer().StartTimer(seconds);
  started_ = true;
}

bool Countdown::IsRunning() const { return started_ && game_.scene[TimerName()].playing(); }

bool Countdown::Stop() {
  const bool in_time = IsRunning();
  if (game_.scene.Exists(TimerName())) Timer().Delete();
  // A time saved for another place stays.
  if (SavedTime()) DropSaved(game_.awards->Saved());
  Enter("");
  return in_time;
}

void Countdown::Forfeit() {
  // The timer object remains, which makes a later Start in this room refuse.
  if (IsRunning()) Timer().StopTimer();
}

std::optional<double> Countdown::SavedTime() const {
  const Value& record = engine::Field(game_.awards->Saved().data, achievement_);
  const auto time = engine::AsNumber(engine::Field(record, "time"));
  return time > 0 && engine::Field(record, "place") == room_ ? time : std::nullopt;
}

void Countdown::Save(Achievements& to) {
  // Also makes the record an object, which `update` needs.
  DropSaved(to);
  if (!IsRunning()) return;
  to.data[achievement_].update({{"time", Timer().Remaining()}, {"place", room_}});
}

void Countdown::DropSaved(Achievements& from) const {
  Value& record = from.data[achievement_];
  if (!record.is_object()) record = Value::object();
  record.erase("time");
  record.erase("place");
}

// --- finds

FindWindow::FindWindow(Game& game, int finds)
    : game_(game), time_(game, "ho_complete_task_" + std::to_string(finds), finds) {}

Value& FindWindow::Record() const { return game_.awards->Saved().data[achievement()]; }

void FindWindow::Start(const std::string& room) {
  time_.Enter(room);
  const auto left = time_.SavedTime();
  if (!left) return;
  found_ = Record().value("counter", 0);
  time_.Restart(*left);
  Record() = {{"time", 0}, {"counter", 0}};  // it goes on once
}

bool FindWindow::Count() {
  // With three finds, the first opens a window of 3 seconds and the third within it returns true.
  if (time_.IsRunning()) return ++found_ >= finds();
  found_ = 1;
  time_.Restart(time_.seconds());
  return false;
}

void FindWindow::Stop() { time_.Enter(""); }

void FindWindow::Save(Achievements& to) {
  // Written first: Countdown's Save then adds time and place and leaves the counter alone.
  to.data[achievement()] = {{"time", 0}, {"counter", time_.IsRunning() ? found_ : 0}};
  if (time_.IsRunning()) time_.Save(to);
}

}  // namespace game
