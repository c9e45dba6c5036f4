#include "platform/input.h"

#include <cmath>
#include <exception>

#include "platform/scene.h"
#include "platform/strings.h"

namespace engine {
namespace {

constexpr double kDragStart = 4;  // pixels that a held object's pointer moves before the drag begins
constexpr int kBackspace = 8, kReturn = 13;

}  // namespace

Input::Input(Scene& scene) : scene_(scene) {
  scene.on_removed = [this](Object& object) { OnRemoved(object); };
}

void Input::Call(Object& object, Handler Object::* slot) {
  const Handler handler = object.*slot;  // a copy: the handler may replace itself or its object
  if (!handler) return;
  try {
    handler({&object, at_});
  } catch (const std::exception& fault) {
    if (scene_.timeline.on_fault) scene_.timeline.on_fault(fault.what());
  }
}

void Input::OnRemoved(Object& object) {
  if (dragged_ && dragged_->HangsBelow(object)) dragged_ = nullptr;
  if (focus_ && focus_->HangsBelow(object)) focus_ = nullptr;
  if (object.exists()) return;  // detached: it still gets its leave and its release
  if (hovered_ == &object) hovered_ = nullptr;
  if (pressed_ == &object) pressed_ = nullptr;
  if (home_ == &object) home_ = nullptr;
}

void Input::Hover() {
  Object* hit = inside_ ? scene_.Hit(at_, dragged_) : nullptr;
  if (hit == hovered_) return;
  Object* left = hovered_;
  hovered_ = hit;
  if (left) Call(*left, &Object::on_leave);
  if (hit && hovered_ == hit) Call(*hit, &Object::on_enter);
}

void Input::Refresh() { Hover(); }

void Input::Move(Point at) {
  inside_ = true;
  at_ = at;
  if (!dragged_ && pressed_ && pressed_->candrag && pressed_->realdrag &&
      std::hypot(at.x - pressed_at_.x, at.y - pressed_at_.y) >= kDragStart) {
    Object& object = *pressed_;
    BeginDrag(object);
  }
  if (dragged_) {
    MoveDragged();
    Call(*dragged_, &Object::on_drag);
  }
  Hover();
}

void Input::Leave() {
  inside_ = false;
  Hover();
}

void Input::Press(Point at) {
  inside_ = true;
  at_ = at;
  if (dragged_) {
    MoveDragged();
    Drop();
    Hover();
    return;
  }
  Hover();
  pressed_ = scene_.Hit(at);
  pressed_at_ = at;
  if (!pressed_) return;
  Object& object = *pressed_;
  if (object.kind() == Kind::kEdit) SetFocus(&object);
  Call(object, &Object::on_press);
  if (pressed_ == &object && !dragged_ && object.candrag && !object.realdrag) BeginDrag(object);
  Hover();
}

void Input::Release(Point at) {
  at_ = at;
  if (dragged_ && held_) {
    MoveDragged();
    Drop();
  }
  if (Object* object = pressed_) {
    pressed_ = nullptr;
    Call(*object, &Object::on_release);
  }
  Hover();
}

// --- drag

void Input::BeginDrag(Object& object) {
  dragged_ = &object;
  held_ = object.realdrag;
  home_ = object.parent();
  home_at_ = {object.pos_x, object.pos_y};
  if (!held_) {
    const Point place = object.ScenePosition();
    object.AttachTo(scene_.drag_layer());
    object.pos_x = place.x;
    object.pos_y = place.y;
  }
  Call(object, &Object::on_drag_start);
  if (dragged_ == &object) MoveDragged();
}

void Input::MoveDragged() {
  Transform back;
  if ((carried && carried(*dragged_)) || !dragged_->parent() ||
      !dragged_->parent()->World().Invert(back)) {
    return;
  }
  const Point at = back(at_);
  dragged_->pos_x = at.x;
  dragged_->pos_y = at.y;
}

void Input::Drop() {
  Object& object = *dragged_;
  Object* parent = object.parent();
  const Point place{object.pos_x, object.pos_y};
  dragged_ = nullptr;
  Call(object, &Object::on_drop);
  if (!object.exists() || dragged_) return;
  if (carried && carried(object)) {  // refused
    dragged_ = &object;
    held_ = true;
    return;
  }
  if (object.parent() != parent || Point{object.pos_x, object.pos_y} != place) return;
  if (!home_) return;
  if (object.draghome) {
    object.AttachTo(*home_);
    object.pos_x = home_at_.x;
    object.pos_y = home_at_.y;
  } else if (parent == &scene_.drag_layer()) {
    const Point at = object.PositionIn(*home_);
    object.AttachTo(*home_);
    object.pos_x = at.x;
    object.pos_y = at.y;
  }
}

void Input::StartDrag(Object& object) {
  if (!object.exists()) return;
  if (dragged_) StopDrag();
  BeginDrag(object);
  Hover();
}

void Input::StopDrag() {
  if (dragged_) Drop();
}

// --- text

void Input::SetFocus(Object* edit) { focus_ = edit && edit->exists() ? edit : nullptr; }

void Input::Type(std::string_view utf8) {
  if (!focus_) return;
  focus_->text += Valid(utf8);
  const auto limit = static_cast<size_t>(focus_->maxlength);
  if (limit > 0 && Length(focus_->text) > limit) focus_->text = Cut(focus_->text, 0, limit);
}

bool Input::EditKey(int code) {
  if (!focus_) return false;
  if (code == kBackspace && !focus_->text.empty()) {
    focus_->text = Cut(focus_->text, 0, Length(focus_->text) - 1);
  } else if (code == kReturn) {
    Call(*focus_, &Object::on_return);
  }
  return true;
}

void Input::Forget() { hovered_ = pressed_ = focus_ = dragged_ = home_ = nullptr; }

}  // namespace engine
