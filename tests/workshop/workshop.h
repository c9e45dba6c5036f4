// The workshop: a short chapter of two rooms in which the whole house is tried out. The lamp over
// the harbour has gone out, and a boat is still at sea; find a wick and a light, and bring her
// home.
#pragma once

#include <deque>
#include <optional>
#include <string>
#include <vector>

#include "game/shared/chapters.h"
#include "game/shared/place.h"

namespace workshop {

using engine::Callback;
using engine::Object;

class Workshop : public game::ChapterModule {
 public:
  explicit Workshop(game::Game& game);
  void Start(const std::optional<std::string>& parameter) override;

  /// Words at the foot of the screen. Each click leads to the next, the last one to the end.
  void Say(std::deque<std::string> texts, Callback end = {});

 private:
  void React(Object& object);
  void Next();
  void Drop(const std::string& item);

  std::deque<std::string> texts_;
  Callback said_;
};

/// A place of this chapter. Actions end in an event, and what the event changes is told to After:
/// it runs in play and again after every load.
class Place : public game::PlaceModule {
 public:
  void PreOpen() override;

 protected:
  using PlaceModule::PlaceModule;

  void After(const std::string& event, Callback change);   // when the player is here
  void AtOnce(const std::string& event, Callback change);  // wherever he is
  void Finish(const std::string& event);
  bool Done(const std::string& event) const;

  void Give(const std::string& item, const std::string& from = "");
  void TakeAway(const std::string& item);
  void Say(std::deque<std::string> texts, Callback end = {});
};

}  // namespace workshop
