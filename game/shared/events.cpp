/*
 * Keeps handlers by event name and runs them in two steps. Raising an event copies its subscribers
 * to the end of one shared queue; a pass over that queue then runs those registered for the given
 * place or as instant. The rest stay queued until a pass is made for their place.
 */
#include "game/shared/events.h"

#include "game/shared/rooms.h"

namespace game {

void Events::Register(std::string_view event, Handler handler, std::string_view place) {
  subscribers_[std::string(event)].push_back(
      std::make_shared<Subscriber>(std::string(place), std::move(handler)));
}

void Events::AddSubscribersToQueue(std::string_view event) {
  const auto found = subscribers_.find(event);
  if (found == subscribers_.end()) return;
  queue_.insert(queue_.end(), found->second.begin(), found->second.end());
}

void Events::CallRoomEventHandlers(std::string_view place) {
  const std::string here(place);  // a handler may change what the name was read from
  // Handlers queue more and start passes of their own, so what is taken leaves a gap for now.
  ++passes_;
  // The size is read again at each turn, as a handler may append. With A and B queued for here, if
  // A raises C, the pass inside A runs B and then C before A returns.
  for (size_t i = 0; i < queue_.size(); ++i) {
    if (!queue_[i] || (queue_[i]->room != here && queue_[i]->room != kInstant)) continue;
    const auto subscriber = std::exchange(queue_[i], nullptr);
    if (subscriber->func) game_.engine.timeline.Guard(subscriber->func);
  }
  // Only the outermost pass closes the gaps; erasing earlier would shift entries under an outer
  // pass's index.
  if (--passes_ == 0) std::erase(queue_, nullptr);
}

void Events::CallEventHandler(std::string_view event) {
  CallEventHandler(event, game_.rooms->GetCurrent());
}

void Events::CallEventHandler(std::string_view event, std::string_view place) {
  AddSubscribersToQueue(event);
  CallRoomEventHandlers(place);
}

size_t Events::registered() const {
  size_t count = 0;
  for (const auto& [event, subscribers] : subscribers_) count += subscribers.size();
  return count;
}

std::vector<std::string> Events::Names() const {
  std::vector<std::string> names;
  for (const auto& [event, subscribers] : subscribers_) names.push_back(event);
  return names;
}

}  // namespace game
