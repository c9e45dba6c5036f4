#pragma once

#include <vector>

#include "platform/input.h"
#include "platform/timeline.h"

namespace engine {

/// Carries objects between the scene, the inventory and the cursor. On the way an object hangs in
/// the drag layer; a trip to a target ends in it at (0, 0). The end action always runs, also when the
/// target is gone.
class Transporter {
 public:
  enum class Trip { kSceneToInventory, kInventoryToCursor, kCursorToInventory };

  Transporter(Scene& scene, Input& input);

  /// To the cursor: the end action runs on arrival, then the object follows until Stop.
  void Move(Trip trip, Object& carried, Object& target, Callback end, double end_scale = 1);
  void Stop(Object& carried);
  bool Carries(const Object& object) const;  // it or something that it hangs below
  void Update();                             // once an update
  void Forget() { trips_.clear(); }

  static constexpr double kFly = 0.5, kDrag = 0.1, kBack = 0.2;  // seconds of the three trips

 private:
  struct Travel {
    Trip trip;
    std::string carried, target;
    Point from;
    double from_scale, end_scale;
    RunPtr run;  // nothing once it has reached the cursor
  };
  Scene& scene_;
  Input& input_;
  std::vector<Travel> trips_;
};

}  // namespace engine
