/*
 * Holds the objects of a scene by name and answers questions about where they lie. A name that
 * isn't found leads to one shared null object, so callers get a reference in either case and have
 * to test it. New objects start below the storage root until they are attached elsewhere. A
 * deleted object waits in deleted_ until Sweep, which frees it or, if it was kept, moves it to
 * dead_; Clear sends those back to deleted_ for the next Sweep.
 */
#include "platform/scene.h"

#include <algorithm>
#include <array>
#include <iterator>
#include <utility>

#include "platform/log.h"

namespace engine {

Scene::Scene(Log& log, Timeline& timeline, Assets& assets)
    : log(log),
      timeline(timeline),
      assets(assets),
      null_(std::make_unique<Object>(*this, "", Kind::kGroup)) {
  null_->exists_ = false;
  // Link needs a finished parent, so application_ is set before the four roots below it. The
  // storage root gets no parent, which keeps it out of Hit, since that starts at application_.
  const auto root = [this](const char* name, Object* parent) {
    const auto [entry, added] =
        objects_.emplace(name, std::make_unique<Object>(*this, name, Kind::kGroup));
    Object* object = entry->second.get();
    object->root_ = true;
    if (parent) object->Link(*parent);
    return object;
  };
  application_ = root("application_root", nullptr);
  storage_ = root("storage_root", nullptr);
  level_ = root("level_root", application_);
  interface_ = root("interface_hub", application_);
  screen_ = root("screen_root", application_);
  drag_ = root("drag_root", application_);
  ResetRoots();
}

void Scene::ResetRoots() {
  double depth = 0;
  for (Object* root : {application_, storage_, level_, interface_, screen_, drag_}) {
    static_cast<Properties&>(*root) = {};
    static_cast<Handlers&>(*root) = {};
    root->pos_z = depth++;
  }
  // This line and the next must follow the loop, which has just put input and the screen root's
  // pos_x back to their defaults.
  drag_->input = false;
  SetWidth(width_);
}

Scene::~Scene() = default;

Object& Scene::operator[](std::string_view name) {
  Object& object = Optional(name);
  if (!object && on_unknown && !name.empty() && !gone_.contains(name)) on_unknown(name);
  return object;
}

Object& Scene::Optional(std::string_view name) {
  const auto found = objects_.find(name);
  if (found != objects_.end()) return *found->second;
  // Whatever somebody wrote into it is gone.
  static const Properties kDefaults;
  // All misses share this object, so a reference from an earlier miss is reset as well.
  static_cast<Properties&>(*null_) = kDefaults;
  static_cast<Handlers&>(*null_) = {};
  missing_ = name;
  return *null_;
}

bool Scene::Exists(std::string_view name) const { return objects_.find(name) != objects_.end(); }

Object& Scene::Create(std::string_view name, Kind kind) {
  if (name.empty()) return (*this)[""];
  if (const auto taken = objects_.find(name); taken != objects_.end()) {
    log.Write("WARNING: " + std::string(name) + " exists already");
    return *taken->second;
  }
  auto object = std::make_unique<Object>(*this, std::string(name), kind);
  Object& created = *object;
  created.Link(*storage_);
  objects_.emplace(name, std::move(object));
  return created;
}

Object& Scene::Clone(Object& source, Object& parent, std::string_view suffix) {
  if (!source.exists() || !parent.exists()) return (*this)[""];
  const std::string name = source.name() + std::string(suffix);
  // Create gives back the old object under a taken name, so this has to be known beforehand;
  // otherwise CopyFrom would overwrite that object. With the suffix "_2", "box" and its child
  // "lid" become "box_2" and "lid_2".
  const bool taken = Exists(name);
  Object& copy = Create(name, source.kind());
  if (taken) return copy;
  copy.CopyFrom(source);
  // The copy is attached last, since the parent may itself hang below the source.
  for (Object* child : source.Children()) Clone(*child, copy, suffix);
  copy.AttachTo(parent);
  return copy;
}

std::vector<Object*> Scene::All() const {
  std::vector<Object*> all;
  all.reserve(objects_.size());
  for (const auto& [name, object] : objects_) all.push_back(object.get());
  std::sort(all.begin(), all.end(),
            [](const Object* a, const Object* b) { return a->name() < b->name(); });
  return all;
}

Object* Scene::Hit(Point at, const Object* except) const {
  // A window may have margins, and what covers the screen doesn't cover those.
  if (!Rect{screen_->pos_x, 0, width_, 768}.Contains(at)) return nullptr;
  return const_cast<Object*>(application_->Hit(at, at, except));
}

bool Scene::DropTest(const Object& object, const Object& target, const Object* parent) const {
  if (!object.exists() || !target.exists() || !target.Lives()) return false;
  if (parent && !target.HangsBelow(*parent)) return false;
  Rect area;
  Point anchor = object.ScenePosition();
  // The order matters: HitArea fills area and ToOwn turns the anchor into the target's coordinates
  // before Contains compares them.
  return target.HitArea(area) && target.ToOwn(anchor) && area.Contains(anchor);
}

bool Scene::Overlap(const Object& a, const Object& b) const {
  Rect areas[2];
  if (!a.exists() || !b.exists() || !a.Lives() || !b.Lives() || !a.HitArea(areas[0]) ||
      !b.HitArea(areas[1])) {
    return false;
  }
  std::array<std::array<Point, 4>, 2> corners;
  const Object* objects[] = {&a, &b};
  for (int i = 0; i < 2; ++i) {
    const Transform world = objects[i]->World();
    const Rect& r = areas[i];
    corners[i] = {world({r.x, r.y}), world({r.x + r.w, r.y}), world({r.x + r.w, r.y + r.h}),
                  world({r.x, r.y + r.h})};
  }
  // Two tilted rectangles are apart when a line along one of their edges parts them.
  for (const auto& shape : corners) {
    for (int edge = 0; edge < 2; ++edge) {
      const Point along{shape[edge + 1].x - shape[edge].x, shape[edge + 1].y - shape[edge].y};
      double low[2], high[2];
      for (int i = 0; i < 2; ++i) {
        low[i] = 1e300;
        high[i] = -1e300;
        for (const Point& p : corners[i]) {
          const double place = p.x * along.x + p.y * along.y;
          low[i] = std::min(low[i], place);
          high[i] = std::max(high[i], place);
        }
      }
      // Touching counts as apart: with x from 0 to 100 and from 100 to 180, the edge (100, 0)
      // gives the ranges 0 to 10000 and 10000 to 18000.
      if (high[0] <= low[1] || high[1] <= low[0]) return false;
    }
  }
  return true;
}

void Scene::SetWidth(double width) {
  width_ = std::clamp(width, 1024.0, 1366.0);
  // A width of 1366 puts the left edge at -171, and Hit then accepts x from -171 to 1195.
  screen_->pos_x = -(width_ - 1024) / 2;
}

void Scene::Clear() {
  for (Object* object : All()) object->Delete();
  // The kept ones lose their mark below, so the next Sweep frees them too; they aren't destroyed
  // here, since a handler may still be on the stack.
  std::ranges::move(std::exchange(dead_, {}), std::back_inserter(deleted_));
  for (const auto& object : deleted_) object->kept_ = false;
  gone_.clear();
  ResetRoots();
}

void Scene::Sweep() {
  // Handlers that go with an object may hold things that delete others.
  for (auto& object : std::exchange(deleted_, {})) {
    if (!object->kept_) continue;
    // Emptying the handlers lets go of what they hold, while the properties stay readable for
    // whoever has a reference.
    static_cast<Handlers&>(*object) = {};
    dead_.push_back(std::move(object));
  }
}

}  // namespace engine
