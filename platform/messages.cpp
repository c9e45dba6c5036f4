/*
 * Delivers a named record to its subscribers synchronously. Cancelling only clears a flag that the
 * entry shares with its subscription; the next send sweeps such entries out before it picks
 * receivers.
 */
#include "platform/messages.h"

#include <algorithm>
#include <iterator>

namespace engine {

Subscription Messages::Subscribe(std::string_view message, Receiver receiver, Lifetime lifetime) {
  const auto entry =
      std::make_shared<Entry>(Entry{std::string(message), std::move(receiver), lifetime});
  entries_.push_back(entry);
  // Points at the flag but belongs to the whole entry. The subscription holds it weakly, so it may
  // outlast the entry.
  return Subscription(std::shared_ptr<bool>(entry, &entry->alive));
}

void Messages::Send(std::string_view message, Value& record) {
  std::erase_if(entries_, [](const auto& entry) { return !entry->alive; });
  // A copy: receivers may subscribe, unsubscribe and send more.
  std::vector<std::shared_ptr<Entry>> receivers;
  std::copy_if(entries_.begin(), entries_.end(), std::back_inserter(receivers),
               [&](const auto& entry) { return entry->message == message; });
  for (const auto& entry : receivers) {
    // Asked again here, since an earlier receiver of this send may have cancelled this one.
    if (entry->alive) entry->receiver(record);
  }
}

void Messages::DropLevel() {
  for (const auto& entry : entries_) {
    if (entry->lifetime == Lifetime::kLevel) entry->alive = false;
  }
}

size_t Messages::subscribers() const {
  return static_cast<size_t>(std::count_if(entries_.begin(), entries_.end(),
                                           [](const auto& entry) { return entry->alive; }));
}

}  // namespace engine
