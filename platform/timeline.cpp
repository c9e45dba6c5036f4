#include "platform/timeline.h"

#include <algorithm>
#include <cmath>
#include <exception>

#include "platform/log.h"
#include "platform/object.h"

namespace engine {
namespace {

// Sums of 1/60 s fall short of round times by some 1e-15; what is due then is due now.
constexpr double kRounding = 1e-9;

}  // namespace

Channel::Channel(int code) {
  switch (code) {
    case 0: name = "pos_x"; break;
    case 1: name = "pos_y"; break;
    case 3: name = "pos_xy"; break;
    case 4: name = "scale_x"; break;
    case 5: name = "scale_y"; break;
    case 6: name = "scale_xy"; break;
    case 7: name = "ang"; break;
    case 8: name = "alp"; break;
    case 12: name = "color_rgb"; break;
    default: name = "unknown channel " + std::to_string(code);
  }
}

double Eased(int ease, double t) {
  switch (static_cast<Ease>(ease)) {
    case Ease::kIn: return t * t;
    case Ease::kOut: return 1 - (1 - t) * (1 - t);
    case Ease::kInOut: return t * t * (3 - 2 * t);
    default: return t;
  }
}

RunPtr Timeline::Start(Run run) {
  run.order = ++order_;
  run.elapsed += end_ - now_;  // inside a callback: what this update has left after its due time
  if (run.owner && run.end && !run.owner->InLiveTree()) {
    log_.WriteOnce("WARNING: waiting for the end of something on " + run.owner->name() +
                   ", which is not in the live tree");
  }
  runs_.push_back(std::make_shared<Run>(std::move(run)));
  const RunPtr& started = runs_.back();
  if (started->owner) started->owner->runs_.push_back(started);
  if (started->what == Run::What::kKeys && !started->keys.empty()) {
    // The first value holds at once, so that nothing flashes at its old place.
    const Key& first = started->keys.front();
    const double values[] = {first.a, first.b, first.c};
    for (int i = 0; i < 3; ++i) {
      if (started->fields[i]) started->owner->*started->fields[i] = values[i];
    }
  }
  return started;
}

void Timeline::Cancel(Run& run) {
  run.over = true;
  run.end = nullptr;
  if (run.owner) {
    std::erase_if(run.owner->runs_, [&](const RunPtr& r) { return r.get() == &run; });
    run.owner = nullptr;
  }
}

void Timeline::CancelAll(const std::function<bool(const Run&)>& which) {
  const auto runs = runs_;
  for (const RunPtr& run : runs) {
    if (!run->over && which(*run)) Cancel(*run);
  }
}

void Timeline::Soon(Callback callback) {
  Run run;
  run.end = std::move(callback);
  Start(std::move(run));
}

void Timeline::Write(Run& run) {
  Object* owner = run.owner;
  if (run.what == Run::What::kFunction || run.what == Run::What::kVideo) {
    double at = run.elapsed;
    if (run.loop && run.length > 0) at = std::fmod(at, run.length);
    owner->frame = std::min(at, run.length) * 60;
    return;
  }
  if (run.what != Run::What::kKeys || run.keys.empty()) return;
  double at = run.elapsed;
  if (run.loop && run.length > 0) at = std::fmod(at, run.length);
  // Of two keys at one time the later one counts.
  const auto next = std::upper_bound(run.keys.begin(), run.keys.end(), at + kRounding,
                                     [](double time, const Key& key) { return time < key.time; });
  Key value;
  if (next == run.keys.begin()) {
    value = *next;
  } else if (next == run.keys.end()) {
    value = run.keys.back();
  } else {
    const Key& from = *std::prev(next);
    const double t = Eased(next->ease, (at - from.time) / (next->time - from.time));
    value.a = from.a + (next->a - from.a) * t;
    value.b = from.b + (next->b - from.b) * t;
    value.c = from.c + (next->c - from.c) * t;
  }
  const double values[] = {value.a, value.b, value.c};
  for (int i = 0; i < 3; ++i) {
    if (run.fields[i]) owner->*run.fields[i] = values[i];
  }
}

void Timeline::Settle(Run& run) {
  const Callback end = std::move(run.end);
  if (run.owner && run.what == Run::What::kVideo) run.owner->video_ = VideoState::kEnded;
  Cancel(run);
  if (!end) return;
  try {
    end();
  } catch (const std::exception& fault) {
    if (on_fault) on_fault(fault.what());
  }
}

void Timeline::Advance(double dt) {
  struct Due {
    double time;
    RunPtr run;
  };
  std::vector<Due> ended;
  begin_ = end_;
  end_ += dt;

  const size_t count = runs_.size();
  for (size_t i = 0; i < count; ++i) {
    Run& run = *runs_[i];
    if (run.over || run.paused || (run.owner && !run.owner->Lives())) continue;
    run.elapsed += dt;
    if (run.owner) Write(run);
    if (!run.loop && run.elapsed + kRounding >= run.length) {
      ended.push_back({std::max(begin_, end_ - (run.elapsed - run.length)), runs_[i]});
    }
  }
  std::erase_if(runs_, [](const RunPtr& run) { return run->over; });

  const auto tick = [](const Due& due) { return std::llround(due.time * 1e6); };
  std::stable_sort(ended.begin(), ended.end(),
                   [&](const Due& a, const Due& b) { return tick(a) < tick(b); });
  for (const Due& due : ended) {
    if (due.run->over) continue;  // stopped by a callback before it
    now_ = std::min(due.time, end_);
    Settle(*due.run);
  }
  now_ = end_;
}

}  // namespace engine
