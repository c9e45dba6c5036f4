#include "game/shared/interface/turns.h"

#include <algorithm>

#include "game/levels/common/hint/sparkle.h"
#include "game/levels/common/story/places.h"
#include "game/levels/common/timers.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/widget.h"
#include "game/shared/navigation.h"
#include "game/shared/rooms.h"

namespace game {
namespace {

constexpr double kGlance = 0.1;  // seconds from one look at the screen to the next
constexpr double kGoOn = 1.5;    // seconds in which a click too many comes
constexpr double kLetters = 15;  // that a slow reader takes in in a second

}  // namespace

Turns::Turns(Game& game) : game_(game) {
  game.engine.input.watcher = [this](const Object& thing, bool dropped) {
    const bool in_close_up = thing.HangsBelow(game_.scene.Optional("int_complex_inv"));
    if (!dropped && !in_close_up && !thing.HangsBelow(game_.scene.level())) return;
    ++deed_.number;
    deed_.clicked = dropped ? "" : thing.name();
    deed_.dropped = dropped ? thing.name() : "";
  };
}

const Widget* Turns::Find(const char* widget) const {
  return dynamic_cast<const Widget*>(game_.engine.modules.Find(widget));
}

bool Turns::IsOpen(const char* widget) const {
  const Widget* found = Find(widget);
  return found && found->IsOpen();
}

bool Turns::IsThere(const char* widget) const {
  const Widget* found = Find(widget);
  return found && found->state() != Widget::State::kHidden;
}

bool Turns::IsStoryTold() const {
  return IsOpen("int_dialog_character") || IsOpen("int_dialog_story") || IsOpen("int_dialog_video");
}

bool Turns::IsJustTold() const { return told_ && game_.engine.timeline.now() < *told_ + kGoOn; }

void Turns::Told() { told_ = game_.engine.timeline.now(); }

bool Turns::IsCovered() const {
  return IsStoryTold() || IsOpen("int_dialog_ho") || IsOpen("int_dialog_hint") ||
         IsOpen("int_dialog") || IsOpen("int_strategy_guide");
}

/// A bubble that finds its place taken follows by a timer.
bool Turns::IsTaught() const {
  return IsThere("int_tutorial") || game_.scene.Optional("tmr_int_tutorial").playing() ||
         IsDue(kFirstLessons) || IsDue(kLesson);
}

bool Turns::IsInRoom() const {
  return !game_.rooms->switching() && Where() == game_.navigation->GetCurrentRoom();
}

bool Turns::IsSearching() const {
  return IsOpen("int_taskpanel") || IsOpen("int_itempanel") || IsOpen("int_panelhopair");
}

bool Turns::IsPuzzling() const { return game_.navigation->current_mg.has_value(); }

/// That of a search is another glitter than that of a room.
bool Turns::IsPointing() const {
  return !game_.sparkle->show_hint().empty() || game_.scene.Optional("int_effects").Remaining() > 0;
}

bool Turns::IsAway() const {
  const Rooms& rooms = *game_.rooms;
  const std::string home = game_.is_inmenunow
                               ? "rm_menu"
                               : game_.navigation->GetCurrentRoom().value_or(rooms.GetCurrent());
  return !rooms.leaving() && rooms.GetCurrent() != home;
}

bool Turns::IsDark() const {
  const Rooms& rooms = *game_.rooms;
  // The menu may have a question as soon as it is open.
  const bool changing = game_.is_inmenunow ? rooms.switching() : rooms.leaving();
  return game_.engine.loading() || changing ||
         game_.scene.Optional(rooms.GetCurrent()).color_r == 0;
}

std::string Turns::Where() const { return IsOpen("int_map") ? "int_map" : Place(); }

std::string Turns::Place() const {
  if (game_.navigation->current_mg) return "mg_" + *game_.navigation->current_mg;
  // A screen of the menu is shown without being recorded.
  const Rooms& rooms = *game_.rooms;
  if (!rooms.switching() && rooms.GetCurrent() != game_.navigation->GetCurrentRoom()) {
    return rooms.GetCurrent();
  }
  return game_.places->GetCurrentPlace();
}

void Turns::When(const std::string& who, std::function<bool()> condition, Callback then) {
  Forget(who);
  waiting_.push_back({who, std::move(condition), std::move(then)});
  Look();
  Watch();
}

void Turns::Forget(const std::string& who) {
  std::erase_if(waiting_, [&who](const Waiting& waiting) { return waiting.who == who; });
}

bool Turns::IsDue(const std::string& prefix) const {
  return std::ranges::any_of(waiting_, [&prefix](const Waiting& waiting) {
    return waiting.who.starts_with(prefix) && waiting.condition();
  });
}

/// Each call may change what the others wait for, and who waits.
void Turns::Look() {
  for (size_t i = 0; i < waiting_.size();) {
    if (!waiting_[i].condition()) {
      ++i;
      continue;
    }
    const Callback then = std::move(waiting_[i].then);
    waiting_.erase(waiting_.begin() + static_cast<std::ptrdiff_t>(i));
    then();
    i = 0;
  }
}

void Turns::Watch() {
  if (waiting_.empty() || std::exchange(watching_, true)) return;
  engine::Run run;
  run.length = kGlance;
  run.end = [this] {
    watching_ = false;
    Look();
    Watch();
  };
  game_.engine.timeline.Start(std::move(run));
}

// --- what the player reads while he plays

void Reading::Begin(const std::string& text_key, Callback read) {
  read_.reset();
  const auto letters = static_cast<double>(engine::Length(game_.engine.strings.Find(text_key)));
  game_.timers->StartTimer(timer_, letters / kLetters, [this, read = std::move(read)] {
    read_ = game_.iface->turns.deed().number;
    if (read) read();
  });
}

/// A hint may point at what the words cover.
bool Reading::IsOver(const std::string& about) const {
  const Deed& deed = game_.iface->turns.deed();
  const bool again = !about.empty() && deed.clicked == about;
  return read_ && ((deed.number > *read_ && !again) || game_.iface->turns.IsPointing());
}

bool Reading::IsInTheWay() const { return IsOver() || (read_ && game_.engine.input.dragged()); }

}  // namespace game
