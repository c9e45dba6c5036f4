/*
 * Keeps the blocking layers as children of one root and switches them by their input flag alone.
 * Raise and Drop turn a layer's name into an object's name through ObjectOf, and the two queries
 * read the flags back from the children, so there is no second record to keep in step.
 */
#include "game/shared/interface/input_blocker.h"

#include <algorithm>

#include "game/shared/interface/iface.h"

namespace game {
namespace {

constexpr const char* kGeneral = "obj_int_lock";
constexpr const char* kCustomBlocker = "obj_int_lock_custom_";

const Registration kInputBlocker("assets/interface/int_lock/int_lock", Make<InputBlocker>);

}  // namespace

void InputBlocker::Init(double depth) {
  Widget::Init(depth);
  game_.iface->input_blocker = this;
}

std::string InputBlocker::ObjectOf(const std::string& layer) {
  // "" gives obj_int_lock, "room" gives obj_int_lock_room and "shop" gives
  // obj_int_lock_custom_shop; IsAnyCustomNow tells the named layers by that last prefix.
  if (layer.empty()) return kGeneral;
  if (layer == "room" || layer == "task") return std::string(kGeneral) + "_" + layer;
  return kCustomBlocker + layer;
}

void InputBlocker::Raise(const std::string& layer) {
  const std::string name = ObjectOf(layer);
  if (!scene.Exists(name)) {
    Object& custom = scene.Create(name, engine::Kind::kGroup);
    custom.CopyFrom(scene[kGeneral]);
    custom.AttachTo(root());
  }
  scene[name].input = true;
}

void InputBlocker::Drop(const std::string& layer) { scene.Optional(ObjectOf(layer)).input = false; }

bool InputBlocker::IsAnyCustomNow() const {
  for (const Object* layer : root().Children()) {
    if (layer->input && layer->name().starts_with(kCustomBlocker)) return true;
  }
  return false;
}

bool InputBlocker::IsAnyNow() const {
  return std::ranges::any_of(root().Children(), [](const Object* layer) { return layer->input; });
}

}  // namespace game
