/*
 * Checks how handlers are queued and run, by having them write their names into a list that is
 * compared in order. An event puts its handlers into a queue, and a pass for a room takes those
 * that fit the room or have none, while the others wait for a later pass. Nested passes, a handler
 * that throws and a replaced way of registering are tried on the same queue.
 */
#include "game/shared/events.h"

#include <stdexcept>

#include "tests/unit/support/small_game.h"

namespace game {
namespace events_test {

class EventsTest : public SmallGame {
 protected:
  /// A handler that writes its name down.
  Events::Handler Says(const std::string& name) {
    return [this, name] { said_.push_back(name); };
  }
  // Hands the list over and empties it, so each comparison sees what came since the last one.
  std::vector<std::string> Said() { return std::exchange(said_, {}); }

  Events& events_ = *game.events;
  std::vector<std::string> said_;
};

TEST_F(EventsTest, HandlersWaitForTheirPlaceAndKeepTheirOrder) {
  events_.AddSubscriber("use_key", Says("hall 1"), "rm_hall");
  events_.AddSubscriber("use_key", Says("anywhere"));
  events_.AddSubscriber("use_key", Says("yard"), "rm_yard");
  events_.AddSubscriber("get_key", Says("hall 2"), "rm_hall");

  events_.CallEventHandler("use_key", "rm_yard");
  EXPECT_EQ(Said(), (List{"anywhere", "yard"}));
  events_.CallEventHandler("get_key", "rm_yard");
  events_.CallEventHandler("use_key", "rm_yard");
  EXPECT_EQ(Said(), (List{"anywhere", "yard"}));
  // "hall 1" was queued by both calls of use_key, with "hall 2" between them, so it runs twice and
  // the order of queueing is kept.
  events_.CallRoomEventHandlers("rm_hall");
  EXPECT_EQ(Said(), (List{"hall 1", "hall 2", "hall 1"}));
  EXPECT_EQ(events_.waiting(), 0u);
}

TEST_F(EventsTest, NestedPassTakesWhatTheOuterOneWouldHaveReached) {
  events_.AddSubscriber("open", Says("yard a"), "rm_yard");
  events_.AddSubscriber("open", Says("hall a"), "rm_hall");
  events_.AddSubscriber("open", [this] {
    said_.push_back("<");
    events_.CallEventHandler("ring", "rm_hall");
    said_.push_back(">");
  });
  events_.AddSubscriber("open", Says("hall b"), "rm_hall");
  events_.AddSubscriber("open", Says("yard b"), "rm_yard");
  events_.AddSubscriber("ring", Says("bell"));
  events_.AddSubscriber("ring", [this] { events_.AddSubscribersToQueue("late"); });
  events_.AddSubscriber("late", Says("late"));

  // The inner pass starts from the front and takes "hall a", which the outer one had passed over,
  // and "hall b", which it had not reached. It also runs "late", queued during the pass itself.
  events_.CallEventHandler("open", "rm_yard");
  EXPECT_EQ(Said(), (List{"yard a", "<", "hall a", "hall b", "bell", "late", ">", "yard b"}));
  EXPECT_EQ(events_.waiting(), 0u);
}

TEST_F(EventsTest, FaultyHandlerStopsNoOther) {
  events_.AddSubscriber("open", [] { throw std::runtime_error("broken"); });
  events_.AddSubscriber("open", Says("next"));
  events_.CallEventHandler("open");
  EXPECT_EQ(Said(), List{"next"});
}

TEST_F(EventsTest, RegistrationCanBeReplacedForAWhile) {
  const auto usual = events_.add_subscriber;
  // kInstant replaces the room that was asked for, so the handler runs during a pass for the yard
  // too.
  events_.add_subscriber = [usual](std::string_view event, Events::Handler handler,
                                   std::string_view) {
    usual(event, std::move(handler), kInstant);
  };
  events_.AddSubscriber("open", Says("forced"), "rm_hall");
  events_.add_subscriber = usual;
  events_.AddSubscriber("open", Says("hall"), "rm_hall");
  events_.CallEventHandler("open", "rm_yard");
  EXPECT_EQ(Said(), List{"forced"});
}

}  // namespace events_test
}  // namespace game
