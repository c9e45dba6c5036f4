#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/value.h"

namespace engine {

/// Who lives on when the level is replaced.
enum class Lifetime { kLevel, kRun };

/// Keeps a subscription alive; gone with it.
class Subscription {
 public:
  Subscription() = default;
  explicit Subscription(std::weak_ptr<bool> alive) : alive_(std::move(alive)) {}
  Subscription(Subscription&& other) noexcept : alive_(std::exchange(other.alive_, {})) {}
  Subscription& operator=(Subscription&& other) noexcept {
    Cancel();
    alive_ = std::exchange(other.alive_, {});
    return *this;
  }
  ~Subscription() { Cancel(); }
  void Cancel() {
    if (auto alive = alive_.lock()) *alive = false;
    alive_.reset();
  }

 private:
  std::weak_ptr<bool> alive_;
};

/// Messages by name with a record. They arrive inside the send, in the order of subscription; a
/// subscriber may write answers into the record, send more, and unsubscribe anybody.
class Messages {
 public:
  using Receiver = std::function<void(Value& record)>;

  [[nodiscard]] Subscription Subscribe(std::string_view message, Receiver receiver,
                                       Lifetime lifetime = Lifetime::kLevel);
  void Send(std::string_view message, Value& record);
  void Send(std::string_view message, Value&& record = Value::object()) { Send(message, record); }

  void DropLevel();  // every subscription with the lifetime of the level
  size_t subscribers() const;

 private:
  struct Entry {
    std::string message;
    Receiver receiver;
    Lifetime lifetime;
    bool alive = true;
  };
  std::vector<std::shared_ptr<Entry>> entries_;
};

}  // namespace engine
