#include "platform/transporter.h"

#include <algorithm>

#include "platform/scene.h"

namespace engine {

Transporter::Transporter(Scene& scene, Input& input) : scene_(scene), input_(input) {
  input.carried = [this](const Object& object) { return Carries(object); };
}

void Transporter::Move(Trip trip, Object& carried, Object& target, Callback end, double end_scale) {
  Stop(carried);
  const double seconds = trip == Trip::kSceneToInventory    ? kFly
                         : trip == Trip::kInventoryToCursor ? kDrag
                                                            : kBack;
  if (!carried.exists()) {
    if (end) scene_.timeline.Soon(std::move(end));
    return;
  }
  const Point from = carried.ScenePosition();
  carried.AttachTo(scene_.drag_layer());
  carried.pos_x = from.x;
  carried.pos_y = from.y;

  Run run;
  run.length = seconds;
  run.end = [this, trip, name = carried.name(), end = std::move(end)] {
    const auto travel = std::find_if(trips_.begin(), trips_.end(),
                                     [&](const Travel& t) { return t.carried == name; });
    if (travel != trips_.end()) {
      if (trip == Trip::kInventoryToCursor) {
        travel->run = nullptr;  // follows the cursor from here on
      } else {
        Object& arrived = scene_[name];
        arrived.AttachTo(travel->target);
        arrived.pos_x = arrived.pos_y = 0;
        arrived.scale_x = arrived.scale_y = travel->end_scale;
        trips_.erase(travel);
      }
    }
    if (end) end();
  };
  trips_.push_back({trip, carried.name(), target.name(), from, carried.scale_x, end_scale,
                    scene_.timeline.Start(std::move(run))});
}

void Transporter::Stop(Object& carried) {
  const auto travel = std::find_if(trips_.begin(), trips_.end(),
                                   [&](const Travel& t) { return t.carried == carried.name(); });
  if (travel == trips_.end()) return;
  if (travel->run) scene_.timeline.Cancel(*travel->run);
  trips_.erase(travel);
}

bool Transporter::Carries(const Object& object) const {
  return std::any_of(trips_.begin(), trips_.end(), [&](const Travel& travel) {
    const Object& carried = scene_[travel.carried];
    return carried.exists() && object.HangsBelow(carried);
  });
}

void Transporter::Update() {
  for (const Travel& travel : trips_) {
    Object& carried = scene_[travel.carried];
    const bool to_cursor = travel.trip == Trip::kInventoryToCursor;
    const Point to = to_cursor ? input_.cursor() : scene_[travel.target].ScenePosition();
    const double t = travel.run ? Eased(2, std::min(travel.run->elapsed / travel.run->length, 1.0)) : 1;
    carried.pos_x = travel.from.x + (to.x - travel.from.x) * t;
    carried.pos_y = travel.from.y + (to.y - travel.from.y) * t;
    if (!to_cursor) {
      carried.scale_x = carried.scale_y = travel.from_scale + (travel.end_scale - travel.from_scale) * t;
    }
  }
}

}  // namespace engine
