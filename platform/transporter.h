#pragma once

#include <string>
#include <vector>

#include "platform/input.h"
#include "platform/timeline.h"

namespace engine {

/// Carries objects between the scene, the inventory and the cursor. On the way an object hangs in
/// the drag layer; a trip to a target ends in it at (0, 0). The end action always runs, also when
/// the target is gone.
class Transporter {
 public:
  enum class Trip { kSceneToInventory, kInventoryToCursor, kCursorToInventory };

  Transporter(Scene& scene, Input& input);

  /// To the cursor: the end action runs on arrival, then the object follows until Stop.
  void Move(Trip trip, Object& carried, Object& target, Callback end, double end_scale = 1);
  /// Ends a trip to the cursor, also before its arrival and then without the end action.
  void Stop(const Object& carried);
  void Update();  // once an update
  void Forget() { trips_.clear(); }

  static constexpr double kFly = 0.5, kDrag = 0.1, kBack = 0.2;  // seconds of the three trips

 private:
  struct Travel {
    Trip trip;
    std::string carried, target;
    Point from, to;
    double from_scale, end_scale;
    Callback end;
    RunPtr run;  // nothing once it has reached the cursor
  };
  using Trips = std::vector<Travel>;
  Trips::iterator Find(std::string_view carried);
  void Arrive(const std::string& carried);
  /// What carries the object to or with the cursor.
  Object* Holder(const Object& object) const;

  Scene& scene_;
  Input& input_;
  Trips trips_;
};

}  // namespace engine
