// Everything on screen is a named object in one tree. Names are valid wherever the object hangs.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/geometry.h"
#include "platform/timeline.h"
#include "platform/value.h"

namespace engine {

class Scene;
class Object;
struct Function;
struct TagPlace;

enum class Kind : uint8_t {
  kGroup,
  kSprite,
  kText,
  kEdit,
  kAnim,
  kVideo,
  kEmitter,
  kTimer,
  kGrid,
  kList
};

Kind KindNamed(std::string_view name);  // "obj", "spr", "txt", ... ; a group for any other name

/// The path of a resource. What was looked up for it stays with it until another one is written, so
/// that a hit test needn't read the path of every object.
class Resource : public std::string {
 public:
  Resource() = default;
  template <typename Text>
  requires(!std::is_same_v<std::decay_t<Text>, Resource>) Resource& operator=(Text&& text) {
    std::string::operator=(std::forward<Text>(text));
    drawn.reset();
    return *this;
  }
  void clear() { *this = ""; }
  void append(std::string_view) = delete;
  void operator+=(std::string_view) = delete;

  mutable std::optional<Size> drawn;  // unscaled
};

/// What can be read, set, copied and animated on any object. The table in object.cpp gives the
/// fields their names for scene files, animation channels and copies.
struct Properties {
  // What a hit test reads of every object comes first and so lies close together in memory.
  Resource res;  // picture, animation, video or emitter
  double pos_x = 0, pos_y = 0, pos_z = 0;
  double ang = 0;  // radians, counter-clockwise on screen
  double scale_x = 1, scale_y = 1;
  bool visible = true, active = true, input = true;
  bool followscale = true;    // off: keeps its size whatever the parent's scale
  bool croprect_on = false;   // clips drawing and hits of the whole subtree
  bool inputrect_on = false;  // replaces the drawn area as hit area
  bool candrag = false;       // the player can drag it ...
  bool realdrag = false;      // ... only while the button is held
  bool draghome = false;      // goes back to where the drag began unless the drop moved it
  bool canzoom = false;
  bool atonce = false;  // a press counts also with a full hand, which lets go first
  bool bake = false;    // the subtree fades as one picture
  bool disprawtext = false;
  bool display_outline = false, display_shadow = false;
  bool secret = false;  // an editable text that keeps a star for each sign, and never the sign
  double width = 0, height = 0;  // drawn size; 0: that of the picture or text
  double drawoff_x = 0, drawoff_y = 0;

  double inputrect_x = 0, inputrect_y = 0, inputrect_w = 0, inputrect_h = 0;
  std::string anim_tag;     // the track of the animated parent that this object follows
  std::string textslot;     // the slot of the animated parent that this text is drawn on
  std::vector<Point> grid;  // control points that stretch a grid object's picture, row by row
  double croprect_x = 0, croprect_y = 0, croprect_w = 0, croprect_h = 0;
  double alp = 1;
  double color_r = 1, color_g = 1, color_b = 1;
  double blendmode = 0;  // 2: additive
  double frame = 0;
  double anim_pos_x = 0, anim_pos_y = 0;  // a shift on the followed track
  std::string animfunc;                   // the function that an animated object shows
  std::string mask;  // an emitter starts particles only inside the object of this name

  std::string text;  // a key of the string table, or with disprawtext the text itself
  std::string param0, param1, param2, param3, param4;
  std::string font = "assets/fonts/ptserif";
  double fontsize = 22;
  double fontcolor_r = 1, fontcolor_g = 1, fontcolor_b = 1;
  double outline_size = 1;
  double outline_color_r = 0, outline_color_g = 0, outline_color_b = 0;
  double shadow_x = 0, shadow_y = 0;
  double shadow_color_r = 0, shadow_color_g = 0, shadow_color_b = 0;
  double max_width = 0;  // wraps words; 0: one line
  double align = 1;      // 0 left, 1 centre, 2 right
  double maxlength = 0;  // of an editable text, in code points; 0: no limit
  double letters = 0;    // of a text that is still being written, those to be seen; 0: all
};

/// Whether the platform itself knows a property of this name.
bool IsProperty(std::string_view name);

/// What a handler is told: who was hit and where the pointer is, in field coordinates.
struct Pointer {
  Object* sender = nullptr;
  Point at;
  bool home = false;  // of a drop: it was only put back
};
using Handler = std::function<void(const Pointer&)>;

/// Each is one slot that may be read, wrapped, replaced, emptied and called.
struct Handlers {
  Handler on_press, on_release, on_enter, on_leave, on_drag_start, on_drag, on_drop;
  Handler on_type, on_return;  // of an editable text: before a sign comes or goes, at the end
};

enum class VideoState : uint8_t { kStopped, kPlaying, kPaused, kEnded };

/// What a hit test reads of an object besides its properties; as a base it lies right before them.
struct Node {
  mutable std::vector<Object*> children_;  // kept in drawing order
  Kind kind_;
};

/// A scene object. A missing object is the scene's null object: everything can be asked of it and
/// nothing happens, since a replay of saved progress touches things that are gone. A reference to a
/// deleted one holds until the chapter ends if a scene file made it, else until the next update.
class Object : private Node, public Properties, public Handlers {
 public:
  Object(Scene& scene, std::string name, Kind kind);
  Object(const Object&) = delete;

  bool exists() const { return exists_; }
  explicit operator bool() const { return exists_; }
  const std::string& name() const { return name_; }
  Kind kind() const { return kind_; }

  // --- tree
  Object* parent() const { return parent_; }
  std::vector<Object*> Children() const;  // in the order they were attached
  /// Keeps the local position, angle and scale; becomes the last of its depth.
  void AttachTo(Object& parent);
  void AttachTo(std::string_view parent);
  void Detach();  // out of sight, still addressable
  void Delete();  // with all that hangs below; safe inside the object's own handlers
  bool HangsBelow(const Object& ancestor) const;  // also true for the object itself
  bool InLiveTree() const;                        // below the application root
  bool Lives() const;                             // in the live tree, it and all above active

  // --- properties by name, for data and tools; code uses the fields
  bool Set(std::string_view property, const Value& value);  // false: a text where a number belongs
  Value Get(std::string_view property) const;               // nothing when it was never set
  Value All() const;  // everything but name, place in the tree and handlers
  void CopyFrom(const Object& other);

  // --- geometry
  Transform World() const;                         // to field coordinates
  Transform Within(const Transform& outer) const;  // the same, given that of the parent
  Point ScenePosition() const;
  Point PositionIn(const Object& frame) const;  // in the coordinates of the frame's children
  double AngleIn(const Object& frame) const;
  /// Turns a field point into this object's own coordinates; false when it is squeezed to nothing.
  bool ToOwn(Point& point) const;
  Size DrawnSize() const;            // of picture or text, without any scale
  bool DrawnArea(Rect& area) const;  // of picture or text; false: there is none
  bool HitArea(Rect& area) const;    // false: nothing to hit
  void SetInputRect(const Rect& area);

  // --- things that run in time (see Timeline for the rules)
  void Animate(const Channel& channel, std::vector<Key> keys, Callback end = {}, bool loop = false);
  void StopAnimation(const Channel& channel);
  void Play(std::string_view function, Callback end = {});  // a function of an animated object
  void Show(std::string_view function, double frame = 0);  // stands still on a frame; 999: the last
  bool playing() const;      // a function, video, timer or emitter of this object
  bool moving() const;       // something animates a property of it
  double LastFrame() const;  // of the present function
  /// The frame to be seen when `frame` was set by hand: 999 is the last one, a loop wraps.
  double ShownFrame() const;

  void StartTimer(double seconds, Callback end = {});
  void PauseTimer(bool paused);
  void StopTimer();
  double Remaining() const;  // seconds of the running timer, else 0

  void PlayVideo(Callback end = {}, bool loop = false);
  void PauseVideo();
  void ResumeVideo();  // only what is paused
  void StopVideo();    // back to the first picture
  void SeekVideo(double frame);
  VideoState video() const;

  void StartEmitter();  // goes on when it emits already
  void RestartEmitter();
  void StopEmitter(bool at_once = false);  // else the particles in the air live on
  double emitter_age() const;              // seconds since it started
  double emitter_stopped() const;          // seconds since it stopped, 0 while it emits

  Handler* Slot(std::string_view event);  // "press", "drop", ...; nullptr for an unknown name

  Scene& scene() const { return *scene_; }
  const std::vector<Object*>& DrawOrder() const;  // children from back to front

 private:
  friend class Input;
  friend class Scene;
  friend class Timeline;

  bool Missing(Callback& end) const;  // then a callback still comes, since a lock may wait for it
  const Function* Shown() const;      // the present function of an animated object
  const std::string& Track() const;   // of the animated parent, that this object follows
  bool OnTrack(TagPlace& place) const;
  Transform Own() const;                // from this object's frame to its parent's
  double Turn() const;                  // the angle of that
  bool Covers(const Point& own) const;  // the point lies in the hit area
  /// Tells most objects from the one that is hit at a glance. The point is in the parent's frame.
  bool PlainlyMisses(const Point& outside) const;
  /// The topmost object here and below at a point, given in the parent's frame and in the field's.
  const Object* Hit(const Point& outside, const Point& field, const Object* except) const;
  Size PictureSize() const;
  Run* Running(Run::What what) const;
  void Cancel(Run::What what);
  void PlayFrames(Run::What what, double last, bool loop, Callback end);
  void Link(Object& parent);
  void Unlink();

  mutable std::vector<double> depths_;  // by which the children are in order
  Object* parent_ = nullptr;
  double magnified_ = 1;   // by the hand that holds it, whatever its own scale does meanwhile
  uint64_t attached_ = 0;  // grows with each attachment
  Scene* scene_;
  bool exists_ = true;
  bool root_ = false;  // stays where it is
  bool kept_ = false;
  bool video_ended_ = false;
  std::string name_;
  std::vector<RunPtr> runs_;
  std::map<std::string, Value, std::less<>> extra_;  // properties the platform doesn't know
};

}  // namespace engine
