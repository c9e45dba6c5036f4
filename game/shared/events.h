// Progress is a set of named events. What an event changes is done by handlers that are registered
// here; the same handlers change the scene in play and rebuild it after a load.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace game {

class Game;

/// The place of handlers that run wherever the player is.
inline constexpr std::string_view kInstant = "instant";

class Events {
 public:
  using Handler = std::function<void()>;

  explicit Events(Game& game) : game_(game) {}

  /// The handler runs when the event is raised while the player is at the place, else when he gets
  /// there. Registered twice, it runs twice.
  void AddSubscriber(std::string_view event, Handler handler, std::string_view place = kInstant) {
    add_subscriber(event, std::move(handler), place);
  }
  /// Replaced for a while by the secret room, which makes every handler of a module instant.
  std::function<void(std::string_view event, Handler handler, std::string_view place)>
      add_subscriber = [this](std::string_view event, Handler handler, std::string_view place) {
        Register(event, std::move(handler), place);
      };

  /// Queues the event's handlers; none runs yet.
  void AddSubscribersToQueue(std::string_view event);
  /// Runs what waits for this place and every instant handler, in the order they were queued.
  void CallRoomEventHandlers(std::string_view place);
  /// Raises the event at the place on screen.
  void CallEventHandler(std::string_view event);
  void CallEventHandler(std::string_view event, std::string_view place);

  size_t waiting() const { return queue_.size(); }
  size_t registered() const;
  std::vector<std::string> Names() const;  // of all that has handlers

 private:
  struct Subscriber {
    std::string room;
    Handler func;
  };
  void Register(std::string_view event, Handler handler, std::string_view place);

  Game& game_;
  std::map<std::string, std::vector<std::shared_ptr<const Subscriber>>, std::less<>> subscribers_;
  std::vector<std::shared_ptr<const Subscriber>> queue_;
  int passes_ = 0;  // one inside the other
};

}  // namespace game
