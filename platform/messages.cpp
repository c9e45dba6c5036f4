#include "platform/messages.h"

#include <algorithm>

namespace engine {

Subscription Messages::Subscribe(std::string_view message, Receiver receiver, Lifetime lifetime) {
  auto alive = std::make_shared<bool>(true);
  entries_.push_back({std::string(message), std::make_shared<Receiver>(std::move(receiver)), alive, lifetime});
  return Subscription(alive);
}

void Messages::Send(std::string_view message, Value& record) {
  ++sending_;
  // By position: subscribers may subscribe others, who get what is sent from then on.
  const size_t count = entries_.size();
  for (size_t i = 0; i < count; ++i) {
    if (entries_[i].message != message || !*entries_[i].alive) continue;
    const auto receiver = entries_[i].receiver;
    (*receiver)(record);
  }
  if (--sending_ == 0) std::erase_if(entries_, [](const Entry& e) { return !*e.alive; });
}

void Messages::DropLevel() {
  for (Entry& entry : entries_) {
    if (entry.lifetime == Lifetime::kLevel) *entry.alive = false;
  }
}

size_t Messages::subscribers() const {
  return static_cast<size_t>(
      std::count_if(entries_.begin(), entries_.end(), [](const Entry& e) { return *e.alive; }));
}

}  // namespace engine
