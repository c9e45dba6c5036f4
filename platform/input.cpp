/*
 * Turns pointer and key events into calls on the handlers of the objects in a scene, and keeps
 * what is hovered, pressed, focused and held in the hand. Move, Press and Release update the
 * pointer first, then the drag, and end by working out the hover anew. A drag runs from BeginDrag
 * over MoveDragged to Drop, which has its say only after the object's own handler. Handlers may
 * remove objects or start and stop drags, so the state is stored before a handler is called and
 * checked again after it.
 */
#include "platform/input.h"

#include <cmath>
#include <utility>

#include "platform/scene.h"
#include "platform/strings.h"

namespace engine {
namespace {

constexpr double kDragStart = 4;  // pixels of the pointer before a held object is dragged
constexpr double kClick = 10;     // what a hand may slip while it clicks
constexpr int kBackspace = 8, kReturn = 13;

double Distance(Point a, Point b) { return std::hypot(a.x - b.x, a.y - b.y); }

}  // namespace

Input::Input(Scene& scene) : scene_(scene) {
  // The scene keeps this pointer, so the input must stay at its address for as long as the scene
  // may report removals.
  scene.on_removed = [this](Object& object) { OnRemoved(object); };
}

void Input::Call(Object& object, Handler Object::*slot, bool home) {
  const Handler handler = object.*slot;  // a copy: the handler may replace itself or its object
  if (handler) scene_.timeline.Guard([&] { handler({&object, at_, home}); });
}

// Drag and focus end even when only a parent is detached. The other pointers are cleared only when
// the object itself is gone.
void Input::OnRemoved(Object& object) {
  if (drag_.object && drag_.object->HangsBelow(object)) {
    drag_.object->magnified_ = 1;
    drag_ = {};
  }
  if (focus_ && focus_->HangsBelow(object)) focus_ = nullptr;
  if (object.exists()) return;  // detached: it still gets its leave and its release
  if (hovered_ == &object) hovered_ = nullptr;
  if (pressed_ == &object) pressed_ = nullptr;
  if (drag_.home == &object) drag_.home = nullptr;
}

void Input::Hover() {
  // A free hand hides everything below it, so what was hovered gets its leave when such a drag
  // begins.
  Object* hit = inside_ && !free_hand() ? scene_.Hit(at_, drag_.object) : nullptr;
  if (hit == hovered_) return;
  Object* left = std::exchange(hovered_, hit);
  if (left) Call(*left, &Object::on_leave);
  // The leave handler may have changed the hover or removed the new object, which then gets no
  // enter.
  if (hit && hovered_ == hit) Call(*hit, &Object::on_enter);
}

void Input::Refresh() {
  if (free_hand() && interrupted && interrupted()) LetGo();
  if (drag_.object) Magnify();  // the picture may have been zoomed
  Hover();
}

void Input::Move(Point at) {
  inside_ = true;
  at_ = at;
  const double way = pressed_at_ ? Distance(at, *pressed_at_) : 0;
  if (!drag_.object && pressed_ && CanDrag(*pressed_, true) && way >= kDragStart) {
    BeginDrag(*pressed_);
  }
  // From here on a release is no longer a click, so it drops the thing. Taken at (200, 200), it
  // stays in the hand when released at (204, 203), 5 away, but not once the pointer has been at
  // (210, 200).
  if (free_hand() && way >= kClick) pressed_at_.reset();
  if (drag_.object) {
    MoveDragged();
    Call(*drag_.object, &Object::on_drag);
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
  if (drag_.object) {
    // Only the release decides: without much movement it puts the thing back, after a longer way
    // it drops it there.
    drag_.again = free_hand() && IsBack(drag_);
    if (drag_.again) {
      pressed_at_ = at;
      return;
    }
    const Object* hit = free_hand() ? scene_.Hit(at, drag_.object) : nullptr;
    // Read before the drop, whose handlers may remove what was hit. Such an object sends the held
    // thing home and gets this same press as well.
    const bool at_once = hit && hit->atonce;
    Drop(at_once);
    Hover();
    if (drag_.object) pressed_at_ = at;  // refused: it stays until the next click
    if (!at_once || drag_.object) return;
  }
  Hover();
  pressed_ = scene_.Hit(at);
  pressed_at_ = at;
  if (pressed_) PassOn(*pressed_);
  Hover();
}

void Input::PassOn(Object& object) {
  if (!object.exists()) return;
  pressed_ = &object;
  if (object.kind() == Kind::kEdit) SetFocus(&object);
  if (object.on_press || object.candrag) {
    ++answered_;
    if (watcher) watcher(object, false);
  }
  Call(object, &Object::on_press);
  // The handler may have passed the press on, removed the object or begun a drag itself. One with
  // `realdrag` waits for Move.
  if (pressed_ == &object && !drag_.object && CanDrag(object, false)) BeginDrag(object);
}

void Input::Release(Point at) {
  inside_ = true;
  at_ = at;
  const bool clicked = std::exchange(pressed_at_, std::nullopt).has_value();
  const bool put_back = clicked && drag_.again;
  if (drag_.object && (put_back || !clicked || !free_hand())) Drop(put_back);
  // Taken only after the drop, whose handlers may have removed the pressed object.
  if (Object* object = std::exchange(pressed_, nullptr)) Call(*object, &Object::on_release);
  Hover();
}

// --- drag

bool Input::CanDrag(const Object& object, bool held) const {
  return object.candrag && object.realdrag == held && object.input && object.Lives();
}

void Input::BeginDrag(Object& object) {
  if (&object == pressed_ && object.realdrag) pressed_at_.reset();  // a press makes only one drag
  drag_ = {&object, object.parent(), {object.pos_x, object.pos_y}, at_};
  Call(object, &Object::on_drag_start);
  // The start handler may have ended this drag or begun another.
  if (drag_.object != &object) return;
  if (free_hand() && drag_.home && !HolderOf(object)) {
    object.AttachTo(scene_.drag_layer());  // in front of everything
    Magnify();
  }
  MoveDragged();
}

/// As large as it would be in its place, however near that is seen.
void Input::Magnify() {
  if (!drag_.home || drag_.object->parent() != &scene_.drag_layer()) return;
  const Transform place = drag_.home->World();
  // The length of (a, b) is the scale whatever the rotation: (2, 0) and (0, 2) both give 2, times
  // `in_hand`.
  drag_.object->magnified_ = std::hypot(place.a, place.b) * in_hand;
}

/// Back below its parent, where it is now.
void Input::Lower(const Drag& drag) {
  Object& object = *drag.object;
  object.magnified_ = 1;
  if (object.parent() != &scene_.drag_layer()) return;
  if (!drag.home || !drag.home->exists()) return object.Detach();
  // Worked out before the change of parent, on which the position depends.
  const Point place = object.PositionIn(*drag.home);
  object.AttachTo(*drag.home);
  object.pos_x = place.x;
  object.pos_y = place.y;
}

Object* Input::HolderOf(const Object& object) const { return carrier ? carrier(object) : nullptr; }

/// Where it was taken, as near as a hand gets.
bool Input::IsBack(const Drag& drag) const {
  return Distance(at_, drag.taken_at) < (HolderOf(*drag.object) ? carrier_slip : kClick);
}

void Input::MoveDragged() {
  Object& object = *drag_.object;
  Point at = at_;
  // What a holder carries is moved by the holder. Where the point can't be converted, the object
  // stays where it was.
  if (HolderOf(object) || !object.parent()->ToOwn(at)) return;
  object.pos_x = at.x;
  object.pos_y = at.y;
}

void Input::Drop(bool home) {
  MoveDragged();
  // The hand is emptied first, so that the drop handler can start a new drag.
  const Drag drag = std::exchange(drag_, {});
  Lower(drag);
  Object& object = *drag.object;
  if (Object* holder = HolderOf(object)) {
    // A quick hand drops it before the holder has reached the pointer.
    holder->pos_x = at_.x;
    holder->pos_y = at_.y;
  }
  const Object* parent = object.parent();
  const Point place{object.pos_x, object.pos_y};
  if (!home && watcher) watcher(object, true);
  Call(object, &Object::on_drop, home);
  if (!object.exists()) return;
  if (HolderOf(object)) {  // refused
    // A drag that the handler has begun goes before the refused one.
    if (!drag_.object) drag_ = drag;
    return;
  }
  // A handler that has moved the object or given it another parent has settled its place.
  if (object.parent() != parent || Point{object.pos_x, object.pos_y} != place) return;
  // Let go near where it was taken, it stays there. Taken at (200, 200), pressed again at (208,
  // 200) and released at (215, 200), it is still a click but 15 away, so it returns to its exact
  // old place.
  if ((object.draghome || (home && !IsBack(drag))) && drag.home && drag.home->exists()) {
    object.AttachTo(*drag.home);
    object.pos_x = drag.home_at.x;
    object.pos_y = drag.home_at.y;
  }
}

void Input::LetGo() {
  // Sent home in this way, it is not reported to the watcher, and its drop handler is told so by
  // `home`.
  if (drag_.object) Drop(true);
}

void Input::StartDrag(Object& object) {
  if (IsSet(scene_.drag_layer().Get("no_start_drag"))) return;  // a tool has the hand to itself
  if (drag_.object) Drop();
  if (drag_.object || !object.exists()) return;  // the old one was refused and stays in hand
  BeginDrag(object);
  Hover();
}

void Input::StopDrag(const Object& object) {
  if (drag_.object == &object) Drop();
}

// --- text

void Input::SetFocus(Object* edit) { focus_ = edit && edit->exists() ? edit : nullptr; }

// An edit that doesn't live at the moment keeps its claim, and has the focus again once it does.
Object* Input::focus() const { return focus_ && focus_->Lives() ? focus_ : nullptr; }

void Input::Type(std::string_view utf8) {
  Object* edit = focus();
  if (!edit) return;
  Call(*edit, &Object::on_type);
  const std::string signs = Valid(utf8);
  edit->text += edit->secret ? std::string(Length(signs), '*') : signs;
  // A limit of 0 or less means none. With 5, "abc" and a typed "def" become "abcde".
  if (edit->maxlength > 0) edit->text = Cut(edit->text, 0, static_cast<size_t>(edit->maxlength));
}

bool Input::EditKey(int code) {
  Object* edit = focus();
  if (!edit) return false;
  if (code == kBackspace) {
    Call(*edit, &Object::on_type);
    // An empty text has no last sign to take away, and its length less one would be no valid
    // count.
    if (!edit->text.empty()) edit->text = Cut(edit->text, 0, Length(edit->text) - 1);
  } else if (code == kReturn) {
    Call(*edit, &Object::on_return);
  }
  // Other keys count as taken too while a text has the focus.
  return true;
}

void Input::Forget() {
  // The pointer's place is kept, so the next Hover finds what lies under it in the new level.
  hovered_ = pressed_ = focus_ = nullptr;
  drag_ = {};
}

}  // namespace engine
