/*
 * Moves objects along a straight, eased line, with one Travel record for each carried object. Move
 * hangs the object in the drag layer and starts a timeline run, Update places it by that run's
 * elapsed time, and the run's end calls Arrive. A trip to the cursor keeps its record after
 * arrival, then without a run, so that Update goes on following. Records hold names instead of
 * pointers, because an object may be deleted on its way.
 */
#include "platform/transporter.h"

#include <algorithm>

#include "platform/scene.h"

namespace engine {

Transporter::Transporter(Scene& scene, Input& input) : scene_(scene), input_(input) {
  input.carrier = [this](const Object& object) { return Holder(object); };
}

Transporter::Trips::iterator Transporter::Find(std::string_view carried) {
  return std::find_if(trips_.begin(), trips_.end(),
                      [&](const Travel& travel) { return travel.carried == carried; });
}

void Transporter::Move(Trip trip, Object& carried, Object& target, Callback end, double end_scale) {
  Stop(carried);
  if (!carried.exists()) {
    // Goes through the timeline, so that the end action never runs inside Move itself.
    if (end) scene_.timeline.Soon(std::move(end));
    return;
  }
  // Stop has already dropped a trip to the cursor, so what is found here still has its run.
  // Cancelling that run keeps Arrive from being called, hence the old end action is queued
  // separately.
  if (const auto old = Find(carried.name()); old != trips_.end()) {
    scene_.timeline.Cancel(*old->run);
    if (old->end) scene_.timeline.Soon(std::move(old->end));
    trips_.erase(old);
  }
  // Read before the object changes its parent, because pos_x and pos_y count from the parent.
  const Point from = carried.ScenePosition();
  carried.AttachTo(scene_.drag_layer());
  carried.pos_x = from.x;
  carried.pos_y = from.y;

  Run run;
  run.length = trip == Trip::kSceneToInventory    ? kFly
               : trip == Trip::kInventoryToCursor ? kDrag
                                                  : kBack;
  run.end = [this, name = carried.name()] { Arrive(name); };
  trips_.push_back({trip, carried.name(), target.name(), from, from, carried.scale_x, end_scale,
                    std::move(end), scene_.timeline.Start(std::move(run))});
}

void Transporter::Arrive(const std::string& carried) {
  const auto travel = Find(carried);
  // Taken out before the record is erased and called last, since it may start or stop trips and so
  // change trips_.
  const Callback end = std::move(travel->end);
  if (travel->trip == Trip::kInventoryToCursor) {
    travel->run = nullptr;
  } else {
    Object& arrived = scene_[carried];
    if (scene_.Exists(travel->target)) {
      arrived.AttachTo(travel->target);
    } else {
      arrived.Detach();
    }
    arrived.pos_x = arrived.pos_y = 0;
    arrived.scale_x = arrived.scale_y = travel->end_scale;
    trips_.erase(travel);
  }
  if (end) end();
}

void Transporter::Stop(const Object& carried) {
  const auto travel = Find(carried.name());
  if (travel == trips_.end() || travel->trip != Trip::kInventoryToCursor) return;
  if (travel->run) scene_.timeline.Cancel(*travel->run);
  trips_.erase(travel);
}

Object* Transporter::Holder(const Object& object) const {
  for (const Travel& travel : trips_) {
    if (travel.trip != Trip::kInventoryToCursor || !scene_.Exists(travel.carried)) continue;
    Object& carried = scene_[travel.carried];
    if (object.HangsBelow(carried)) return &carried;
  }
  return nullptr;
}

void Transporter::Update() {
  // Records that still have a run stay even without their object, because Arrive looks them up.
  std::erase_if(trips_, [this](const Travel& t) { return !t.run && !scene_.Exists(t.carried); });
  for (Travel& travel : trips_) {
    if (!scene_.Exists(travel.carried)) continue;  // its end action is still to come
    Object& carried = scene_[travel.carried];
    if (travel.trip == Trip::kInventoryToCursor) {
      travel.to = input_.cursor();
    } else if (scene_.Exists(travel.target)) {
      travel.to = scene_[travel.target].ScenePosition();
    }
    // Ease 2 starts fast and ends softly: 0.25 s into a trip of 0.5 s, t is 1 - 0.5 * 0.5 = 0.75.
    // Without a run the object sits right on the cursor.
    const double t =
        travel.run ? Eased(2, std::min(travel.run->elapsed / travel.run->length, 1.0)) : 1;
    carried.pos_x = travel.from.x + (travel.to.x - travel.from.x) * t;
    carried.pos_y = travel.from.y + (travel.to.y - travel.from.y) * t;
    if (travel.trip != Trip::kInventoryToCursor) {
      carried.scale_x = carried.scale_y =
          travel.from_scale + (travel.end_scale - travel.from_scale) * t;
    }
  }
}

}  // namespace engine
