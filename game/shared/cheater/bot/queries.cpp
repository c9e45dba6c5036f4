/*
 * Answers the bot's questions about the game: where it is, which event comes next, what is being
 * carried, and whether the game is locked or the bot is stuck on one event. Some of these do more
 * than look: BotIsGameLocked also answers an open dialogue, and BotClickCounter and
 * BotIsStepChainLocked change what they keep in run_, so it matters how often and in what order a
 * step asks them.
 */
#include <algorithm>

#include "game/levels/common/hint/smart_hint.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/places.h"
#include "game/shared/cheater/bot/bot.h"
#include "game/shared/interface/dialog_character.h"
#include "game/shared/interface/dialog_story.h"
#include "game/shared/interface/dialog_video.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/input_blocker.h"
#include "game/shared/navigation.h"

namespace game::bot {

bool Bot::HasInput(const std::string& object) const { return Enabled(scene.Optional(object)); }

bool Bot::IsUp(const std::string& widget) const {
  return HasInput(widget) && scene[widget].Lives();
}

std::string Bot::BotGetCurrentPlace() const {
  const std::string close_up = game_.iface->GetCurrentComplexInv();
  if (!close_up.empty()) return close_up;
  const Navigation& navigation = *game_.navigation;
  return navigation.GetCurrentSubRoom().value_or(navigation.GetCurrentRoom().value_or(""));
}

// BotNoHintSkips is consulted just for the fallback list; the smart hint is asked first and can
// still name an event that was set aside. An empty result makes Look finish the run.
std::optional<std::string> Bot::BotGetNextProgresName() {
  if (auto nearest = game_.smart_hint->GetNearestPrg()) return nearest;
  for (const std::string& event : GetProgressNames()) {
    if (game_.flags->Done(event)) continue;
    if (!run_.BotNoHintSkips.contains(event)) return event;
    game_.LogTrace({"BotNoHintSkips", event});
  }
  return std::nullopt;
}

bool Bot::BotIsInPrgPlace(const std::string& event) const {
  const HintRecord* hint = game_.hints->Find(event);
  return hint && hint->place() == BotGetCurrentPlace();
}

bool Bot::BotIsObjInPrg(const std::string& object) const {
  return std::ranges::any_of(game_.hints->All(), [&](const std::string& event) {
    const HintRecord& hint = *game_.hints->Find(event);
    return hint.get_obj == object || hint.use_place == object;
  });
}

// From a count of 2, an empty reset makes it 3, true makes it 0, and false reads it without a
// change.
int Bot::BotClickCounter(const std::string& name, std::optional<bool> reset) {
  int& count = run_.BotClickCounterAll[name];
  if (!reset) return ++count;
  return count = *reset ? 0 : count;
}

// --- what is carried

bool Bot::BotIsAnyObjDraging() const {
  return game_.engine.input.dragged() || !scene.drag_layer().DrawOrder().empty();
}

bool Bot::BotIsObjDragNow(const std::string& object) const {
  return BotGetRealDragingObj(object).has_value();
}

std::optional<std::string> Bot::BotGetRealDragingObj(const std::string& object) const {
  // Climbs the parents until one hangs directly on the drag layer, so an item inside a holder
  // yields the holder's name.
  for (const Object* above = &scene.Optional(object); above; above = above->parent()) {
    if (above->parent() == &scene.drag_layer()) return above->name();
  }
  return std::nullopt;
}

// --- locked and stuck

bool Bot::BotIsGameLocked(bool uncounted) {
  // While input is blocked, the dialogue isn't touched. The polls of BotStepWaitLock pass true for
  // uncounted, so the count grows by one for each step and not for each poll.
  const bool locked = IsBlocked() || AnswerDialog();
  if (!locked) {
    run_.BotIsGameLocked_count = 0;
  } else if (!uncounted) {
    ++run_.BotIsGameLocked_count;
  }
  return locked;
}

bool Bot::IsBlocked() const {
  const InputBlocker* blocker = game_.iface->input_blocker;
  return (blocker && blocker->IsAnyCustomNow()) || run_.BotLockNow || HasInput("obj_int_lock") ||
         HasInput("obj_int_lock_room") || HasInput("obj_int_lock_Custom_use");
}

/// False when none is on screen.
bool Bot::AnswerDialog() {
  const Iface& iface = *game_.iface;
  const auto shown = [](const Widget* dialog) {
    return dialog && dialog->state() != Widget::State::kHidden;
  };
  if (shown(iface.dialog_video)) {
    if (HasInput("obj_int_dialog_video_skip")) iface.dialog_video->SkipClick();
  } else if (shown(iface.dialog_story)) {
    if (HasInput("obj_int_dialog_story_skip")) {
      iface.dialog_story->SkipClick();
    } else if (HasInput("obj_int_dialog_story_continue")) {
      iface.dialog_story->ContinueClick();
    }
  } else if (!shown(iface.dialog_character)) {
    return false;
  } else if (run_.BotIsGameLocked_count < settings_.game_prg_repiats_count / 2) {
    // By default the centre is clicked until the count reaches 50, and from then on SkipClick is
    // used.
    BotMouseClick(kCentre);
  } else {
    iface.dialog_character->SkipClick();
  }
  return true;
}

bool Bot::BotIsStepChainLocked(const std::string& event) {
  auto& log = run_.BotStepChain_log;
  log.push_back(event);
  int count = 0;
  // With a limit of 3, the log a, b, b, b, b returns true: the four b's match, and at a the count
  // is 4, which is tested before the name.
  for (auto entry = log.rbegin(); entry != log.rend(); ++entry, ++count) {
    if (count > settings_.game_prg_repiats_count) return true;
    if (*entry != event) break;
  }
  return false;
}

}  // namespace game::bot
