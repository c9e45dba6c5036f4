#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "platform/geometry.h"
#include "platform/object.h"

namespace engine {

class Scene;

/// Delivers what the player does, one event after the other, each before the call returns. Tests
/// and the window use the same calls. Points are in field coordinates; any point is legal.
class Input {
 public:
  explicit Input(Scene& scene);

  void Press(Point at);
  void Release(Point at);
  void Move(Point at);
  void Leave();                      // the pointer left the window
  void Type(std::string_view utf8);  // into the editable text that has the focus
  /// Keys that edit the focused text; false when nothing has the focus.
  bool EditKey(int code);

  /// For a press handler whose object only watches: the press goes on to this one, and so do its
  /// drag and its release.
  void PassOn(Object& object);

  /// After each update: what is under the pointer may have changed without a move.
  void Refresh();

  Point cursor() const { return at_; }
  int answered() const { return answered_; }  // presses so far that something took
  Object* hovered() const { return hovered_; }

  // --- the hand. A click takes a thing up and the next one puts it down, or it is carried with the
  // button held; one with `realdrag` only so. Nothing below it hears of the pointer meanwhile.
  Object* dragged() const { return drag_.object; }
  bool free_hand() const { return drag_.object && !drag_.object->realdrag; }
  /// By code; one drag at a time, a new one stops the old.
  void StartDrag(Object& object);
  void StopDrag(const Object& object);  // drops it here, inside the call
  void LetGo();                         // what is in the hand goes back to where it lay
  double in_hand = 1;                   // how large it is shown there
  /// Whether something came between the player and all places: then the hand lets go.
  std::function<bool()> interrupted;
  /// Hears of each press that something takes, and of each thing that is let go over something
  /// else, before they are answered.
  std::function<void(const Object&, bool dropped)> watcher;
  /// The holder with which something else carries this object along with the pointer, or nothing. A
  /// dropped object that is still carried was refused: the drag goes on and the next press or
  /// release drops it again.
  std::function<Object*(const Object&)> carrier;
  double carrier_slip = 10;  // a press this near to where such a thing was taken is meant for it

  void SetFocus(Object* edit);
  Object* focus() const;

  void Forget();  // everything, without telling anyone: the level is being replaced

 private:
  struct Drag {
    Object* object = nullptr;
    Object* home = nullptr;  // parent at the start of the drag
    Point home_at;
    Point taken_at;      // where the pointer was
    bool again = false;  // pressed there once more: that puts it back, unless it is carried off
  };

  void Call(Object& object, Handler Object::*slot, bool home = false);
  bool CanDrag(const Object& object, bool held) const;
  void BeginDrag(Object& object);
  void Magnify();
  void Lower(const Drag& drag);
  void Hover();
  Object* HolderOf(const Object& object) const;
  bool IsBack(const Drag& drag) const;
  void MoveDragged();
  void Drop(bool home = false);
  void OnRemoved(Object& object);

  Scene& scene_;
  Point at_{-1000, -1000};
  int answered_ = 0;
  std::optional<Point> pressed_at_;  // until the pointer has moved on with the button held
  bool inside_ = false;
  Object* hovered_ = nullptr;
  Object* pressed_ = nullptr;
  Object* focus_ = nullptr;
  Drag drag_;
};

}  // namespace engine
