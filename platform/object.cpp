/*
 * Holds the tree of scene objects: their properties by name, their place, what lies under a point,
 * and the animations, timers, videos and emitters that run on them. A place is worked out from
 * plain fields up the parent chain whenever it is asked for, so a changed field counts at once.
 * What takes time becomes a Run that goes to the scene's timeline and is found again in runs_. A
 * deleted object is set aside with exists_ cleared; methods that start something with a callback
 * test this through Missing, so that the callback still comes.
 */
#include "platform/object.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <sstream>
#include <variant>

#include "platform/assets.h"
#include "platform/log.h"
#include "platform/scene.h"

namespace engine {

// Lets Get and All turn a list of points into a Value. Each becomes a pair [x, y], a form that
// ReadPoints takes back.
static void to_json(Value& value, const Point& point) { value = {point.x, point.y}; }

namespace {

using P = Properties;
using Member =
    std::variant<double P::*, bool P::*, std::string P::*, Resource P::*, std::vector<Point> P::*>;

// The variant keeps the type of each field, so Set, Get and All choose the conversion from it. A
// field that isn't listed here can't be reached by name: Set would put its value into extra_
// instead.
const std::map<std::string, Member, std::less<>>& Table() {
  static const std::map<std::string, Member, std::less<>> table = {
      {"pos_x", &P::pos_x},
      {"pos_y", &P::pos_y},
      {"pos_z", &P::pos_z},
      {"ang", &P::ang},
      {"scale_x", &P::scale_x},
      {"scale_y", &P::scale_y},
      {"width", &P::width},
      {"height", &P::height},
      {"drawoff_x", &P::drawoff_x},
      {"drawoff_y", &P::drawoff_y},
      {"inputrect_x", &P::inputrect_x},
      {"inputrect_y", &P::inputrect_y},
      {"inputrect_w", &P::inputrect_w},
      {"inputrect_h", &P::inputrect_h},
      {"inputrect_on", &P::inputrect_on},
      {"croprect_x", &P::croprect_x},
      {"croprect_y", &P::croprect_y},
      {"croprect_w", &P::croprect_w},
      {"croprect_h", &P::croprect_h},
      {"croprect_on", &P::croprect_on},
      {"visible", &P::visible},
      {"active", &P::active},
      {"input", &P::input},
      {"candrag", &P::candrag},
      {"realdrag", &P::realdrag},
      {"draghome", &P::draghome},
      {"canzoom", &P::canzoom},
      {"atonce", &P::atonce},
      {"bake", &P::bake},
      {"followscale", &P::followscale},
      {"alp", &P::alp},
      {"color_r", &P::color_r},
      {"color_g", &P::color_g},
      {"color_b", &P::color_b},
      {"frame", &P::frame},
      {"blendmode", &P::blendmode},
      {"res", &P::res},
      {"animfunc", &P::animfunc},
      {"anim_tag", &P::anim_tag},
      {"anim_pos_x", &P::anim_pos_x},
      {"anim_pos_y", &P::anim_pos_y},
      {"textslot", &P::textslot},
      {"mask", &P::mask},
      {"text", &P::text},
      {"param0", &P::param0},
      {"param1", &P::param1},
      {"param2", &P::param2},
      {"param3", &P::param3},
      {"param4", &P::param4},
      {"font", &P::font},
      {"fontsize", &P::fontsize},
      {"fontcolor_r", &P::fontcolor_r},
      {"fontcolor_g", &P::fontcolor_g},
      {"fontcolor_b", &P::fontcolor_b},
      {"outline_size", &P::outline_size},
      {"outline_color_r", &P::outline_color_r},
      {"outline_color_g", &P::outline_color_g},
      {"outline_color_b", &P::outline_color_b},
      {"max_width", &P::max_width},
      {"align", &P::align},
      {"maxlength", &P::maxlength},
      {"letters", &P::letters},
      {"disprawtext", &P::disprawtext},
      {"display_outline", &P::display_outline},
      {"display_shadow", &P::display_shadow},
      {"shadow_x", &P::shadow_x},
      {"shadow_y", &P::shadow_y},
      {"shadow_color_r", &P::shadow_color_r},
      {"shadow_color_g", &P::shadow_color_g},
      {"shadow_color_b", &P::shadow_color_b},
      {"secret", &P::secret},
      {"grid", &P::grid},
  };
  return table;
}

/// Points as text "x y x y ..." or as a list of pairs.
bool ReadPoints(const Value& value, std::vector<Point>& points) {
  // Filled aside, so that a malformed value leaves the old points as they were.
  std::vector<Point> read;
  if (value.is_array()) {
    for (const Value& pair : value) {
      if (!pair.is_array() || pair.size() != 2 || !pair[0].is_number() || !pair[1].is_number()) {
        return false;
      }
      read.push_back({pair[0], pair[1]});
    }
  } else if (const auto text = AsString(value)) {
    std::istringstream numbers(*text);
    for (Point point; numbers >> point.x;) {
      // An x without its y, as in "1 2 3", spoils the whole text.
      if (!(numbers >> point.y)) return false;
      read.push_back(point);
    }
    // The loop also ends at something that isn't a number, as in "1 2 x". Then the end of the text
    // hasn't been reached, and the value is refused. An empty text is a valid empty list.
    if (!numbers.eof()) return false;
  } else {
    return false;
  }
  points = std::move(read);
  return true;
}

constexpr double kLastFrame = 999;  // as scene data and code write "the last frame"

// Null for an unknown name and also for a property of another type, such as a flag or a text.
// Animate relies on this to find what it can't animate.
double P::*NumberNamed(std::string_view name) {
  const auto found = Table().find(name);
  if (found == Table().end()) return nullptr;
  const auto* member = std::get_if<double P::*>(&found->second);
  return member ? *member : nullptr;
}

constexpr std::pair<std::string_view, Kind> kKinds[] = {
    {"obj", Kind::kGroup}, {"spr", Kind::kSprite}, {"txt", Kind::kText},   {"edit", Kind::kEdit},
    {"anm", Kind::kAnim},  {"vid", Kind::kVideo},  {"fx", Kind::kEmitter}, {"timer", Kind::kTimer},
    {"grid", Kind::kGrid}, {"list", Kind::kList},
};

}  // namespace

Kind KindNamed(std::string_view name) {
  for (const auto& [text, kind] : kKinds) {
    if (text == name) return kind;
  }
  // An unknown name isn't reported; it gives a plain group.
  return Kind::kGroup;
}

bool IsProperty(std::string_view name) { return Table().contains(name); }

Object::Object(Scene& scene, std::string name, Kind kind)
    : Node{{}, kind}, scene_(&scene), name_(std::move(name)) {}

// --- tree

const std::vector<Object*>& Object::DrawOrder() const {
  // Depths are plain fields that anybody writes, so the order is checked where it is needed.
  const auto same = [](const Object* child, double depth) { return child->pos_z == depth; };
  // Compares the lengths too, so a newly linked child, which has no entry in depths_ yet, also
  // leads to a new sort.
  if (!std::equal(children_.begin(), children_.end(), depths_.begin(), depths_.end(), same)) {
    std::sort(children_.begin(), children_.end(), [](const Object* a, const Object* b) {
      // At equal depth the child attached later comes later. Without this the order of equals
      // would be left to the sort and could change from one to the next.
      return a->pos_z != b->pos_z ? a->pos_z < b->pos_z : a->attached_ < b->attached_;
    });
    depths_.clear();
    for (const Object* child : children_) depths_.push_back(child->pos_z);
  }
  return children_;
}

std::vector<Object*> Object::Children() const {
  // A copy in order of attachment, because DrawOrder sorts children_ itself by depth. It also
  // stays whole while the caller moves or deletes children.
  auto list = children_;
  std::sort(list.begin(), list.end(),
            [](const Object* a, const Object* b) { return a->attached_ < b->attached_; });
  return list;
}

void Object::Link(Object& parent) {
  parent_ = &parent;
  // The count runs through the whole scene, so an object that is attached again comes last among
  // siblings of its depth.
  attached_ = ++scene_->attachments_;
  parent.children_.push_back(this);
}

void Object::Unlink() {
  auto& siblings = parent_->children_;
  // Searched from the back. The base of a reverse iterator is one past its element, hence the step
  // back. The object has to be in the list, as Link put it there.
  siblings.erase(std::find(siblings.rbegin(), siblings.rend(), this).base() - 1);
  parent_->depths_.clear();
  parent_ = nullptr;
}

void Object::AttachTo(Object& parent) {
  // HangsBelow counts the object itself, so this refuses both itself and its descendants as a
  // parent. Either would close a ring, and the walks up the chain would never end.
  if (!exists_ || root_ || !parent.exists_ || parent.HangsBelow(*this)) return;
  Unlink();
  Link(parent);
  // Leaving the live tree counts as removal for the listener, although the object still exists. It
  // is told after the move, so it sees the new parent.
  if (scene_->on_removed && !InLiveTree()) scene_->on_removed(*this);
}

void Object::AttachTo(std::string_view parent) { AttachTo((*scene_)[parent]); }

void Object::Detach() {
  // An object that is there already keeps its attachment number, and on_removed isn't called
  // again.
  if (parent_ != &scene_->storage()) AttachTo(scene_->storage());
}

void Object::Delete() {
  // The children go first. Each unlinks itself from children_, which is why the loop takes the
  // last one until none is left.
  if (!exists_ || root_) return;
  while (!children_.empty()) children_.back()->Delete();
  // Cleared before anybody is told, so that the listener already finds the object gone. Its parent
  // is still set at that moment, since Unlink comes after.
  exists_ = false;
  if (scene_->on_removed) scene_->on_removed(*this);
  Unlink();
  while (!runs_.empty()) scene_->timeline.Cancel(*runs_.back());
  // Names of deleted objects are collected just where somebody listens for unknown ones.
  if (scene_->on_unknown) scene_->gone_.insert(name_);
  const auto found = scene_->objects_.find(name_);
  // Moved aside rather than destroyed: this method is still running in the object, and others may
  // hold pointers to it.
  scene_->deleted_.push_back(std::move(found->second));
  scene_->objects_.erase(found);
}

bool Object::HangsBelow(const Object& ancestor) const {
  // Starts with the object itself, so every object hangs below itself.
  for (const Object* o = this; o; o = o->parent_) {
    if (o == &ancestor) return true;
  }
  return false;
}

bool Object::InLiveTree() const { return exists_ && HangsBelow(scene_->application()); }

bool Object::Lives() const {
  const Object* top = this;
  // One inactive ancestor is enough to stop everything under it. A deleted object has lost its
  // parent, so its chain ends at itself and not at the application.
  for (const Object* o = this; o; o = o->parent_) {
    if (!o->active) return false;
    top = o;
  }
  return top == &scene_->application();
}

// --- properties by name

bool Object::Set(std::string_view property, const Value& value) {
  // True means that there is nothing to complain about, not that something was written. Values for
  // a deleted object, a name or a parent are dropped silently; false is for a value that doesn't
  // fit the property.
  if (!exists_ || property == "name" || property == "parent") return true;
  if (property == "playing") {
    if (kind_ == Kind::kTimer) PauseTimer(!IsSet(value));
    return true;
  }
  const auto found = Table().find(property);
  if (found == Table().end()) {
    // Kept under its name with its type unchanged, so Get gives back just what was set.
    extra_[std::string(property)] = value;
    return true;
  }
  if (const auto* text = std::get_if<std::string P::*>(&found->second)) {
    this->*(*text) = value.is_null() ? "" : ToText(value);
    return true;
  }
  if (const auto* path = std::get_if<Resource P::*>(&found->second)) {
    this->*(*path) = value.is_null() ? "" : ToText(value);
    return true;
  }
  if (const auto* points = std::get_if<std::vector<Point> P::*>(&found->second)) {
    return ReadPoints(value, this->*(*points));
  }
  auto number = AsNumber(value);
  // The words count as 1 and 0 whatever AsNumber made of them. They work for number fields too:
  // "true" sets such a field to 1.
  if (value == "true" || value == "false") number = value == "true";
  if (!number) return false;
  if (const auto* flag = std::get_if<bool P::*>(&found->second)) {
    // Whatever isn't zero switches the flag on, 0.5 as well.
    this->*(*flag) = *number != 0;
  } else {
    this->*std::get<double P::*>(found->second) = *number;
  }
  return true;
}

Value Object::Get(std::string_view property) const {
  if (!exists_) return {};
  if (property == "playing") return playing();
  if (property == "name") return name_;
  // The topmost object has no parent and answers with an empty text rather than null.
  if (property == "parent") return parent_ ? parent_->name_ : "";
  const auto found = Table().find(property);
  if (found != Table().end()) {
    return std::visit([this](auto member) { return Value(this->*member); }, found->second);
  }
  const auto extra = extra_.find(property);
  return extra == extra_.end() ? Value() : extra->second;
}

Value Object::All() const {
  Value all = Value::object();
  if (!exists_) return all;
  for (const auto& [name, member] : Table()) {
    all[name] = std::visit([this](auto m) { return Value(this->*m); }, member);
  }
  for (const auto& [name, value] : extra_) all[name] = value;
  return all;
}

void Object::CopyFrom(const Object& other) {
  if (!exists_ || !other.exists_) return;
  // Assigns the Properties part alone. Name, place in the tree and whatever is running stay those
  // of this object.
  static_cast<Properties&>(*this) = other;
  extra_ = other.extra_;
}

// --- geometry

const std::string& Object::Track() const { return anim_tag.empty() ? textslot : anim_tag; }

bool Object::OnTrack(TagPlace& place) const {
  // A track belongs to the function that the parent shows, so the place depends on the parent's
  // frame and not on that of this object.
  if (Track().empty() || !parent_) return false;
  const Function* function = parent_->Shown();
  if (!function) return false;
  const auto track = function->tags.find(Track());
  if (track == function->tags.end() || track->second.empty()) return false;
  const auto& places = track->second;
  const double frames = std::max(function->frames, 1.0);
  // Spreads the places evenly over the frames. With 5 places and 8 frames, frame 3 gives 3 / 8 * 4
  // = 1.5, halfway between places 1 and 2.
  const double at = parent_->ShownFrame() / frames * double(places.size() - 1);
  // At the last frame there is no next place, so both indices stop at the last one and the mix
  // gives just that.
  const size_t i = std::min(size_t(at), places.size() - 1), j = std::min(i + 1, places.size() - 1);
  const TagPlace &a = places[i], &b = places[j];
  const auto mix = [t = at - double(i)](double a, double b) { return a + (b - a) * t; };
  place = {{mix(a.at.x, b.at.x) + anim_pos_x, mix(a.at.y, b.at.y) + anim_pos_y},
           mix(a.ang, b.ang),
           mix(a.scale_x, b.scale_x),
           mix(a.scale_y, b.scale_y)};
  return true;
}

Transform Object::Own() const {
  const Transform own =
      Transform::Of({pos_x, pos_y}, ang, scale_x * magnified_, scale_y * magnified_);
  TagPlace track;
  if (!OnTrack(track)) return own;
  // The track lies outside the object's own transform: position, angle and scale of the object are
  // relative to its place on the track.
  return Transform::Of(track.at, track.ang, track.scale_x, track.scale_y) * own;
}

double Object::Turn() const {
  TagPlace track;
  return OnTrack(track) ? track.ang + ang : ang;
}

// Goes up to the root at each call and keeps nothing, so there is no stored transform to refresh
// after a change.
Transform Object::World() const { return parent_ ? Within(parent_->World()) : Own(); }

Transform Object::Within(const Transform& outer) const {
  if (followscale) return outer * Own();
  // The outer transform moves and turns the object but doesn't scale it. Under a parent at x 100
  // with scale 2 and no turn, pos_x 10 lands at 120, while the picture keeps its own scale.
  // Neither track nor magnified_ counts here.
  return Transform::Of(outer({pos_x, pos_y}), outer.angle() + ang, scale_x, scale_y);
}

bool Object::ToOwn(Point& point) const {
  Transform back;
  // A transform squeezed to nothing has no way back; the point then stays untouched.
  if (!World().Invert(back)) return false;
  point = back(point);
  return true;
}

Point Object::ScenePosition() const {
  const Transform world = World();
  return {world.x, world.y};
}

Point Object::PositionIn(const Object& frame) const {
  if (!exists_ || !frame.exists_) return {pos_x, pos_y};
  if (HangsBelow(frame) && this != &frame) {
    // Up the chain without the frame's own transform, which may be squeezed to nothing.
    Point at{0, 0};
    for (const Object* o = this; o != &frame; o = o->parent_) at = o->Own()(at);
    return at;
  }
  Point at = ScenePosition();
  // For a frame that can't be inverted the answer is its origin.
  return frame.ToOwn(at) ? at : Point{};
}

double Object::AngleIn(const Object& frame) const {
  // A sum rather than the angle of the transform: a mirrored object isn't a turned one.
  double angle = 0;
  const Object* o = this;
  for (; o && o != &frame; o = o->parent_) angle += o->Turn();
  // The frame was met on the way up, so the sum is complete.
  if (o) return angle;
  // Otherwise the sum reaches the root, and the frame's own sum is taken off. Shared ancestors
  // cancel out: below a parent turned by 0.2, angles of 0.5 and 0.3 give 0.7 - 0.5 = 0.2.
  for (o = &frame; o; o = o->parent_) angle -= o->Turn();
  return angle;
}

Size Object::PictureSize() const {
  // Both have to be given. With a width of 100 and no height, neither is used here.
  if (width > 0 && height > 0) return {width, height};
  if (kind_ == Kind::kText || kind_ == Kind::kEdit) {
    return scene_->measure_text ? scene_->measure_text(*this) : Size{};
  }
  if (!res.drawn) {
    const Assets& assets = scene_->assets;
    // Set before the search, so that a picture that isn't found is remembered as empty and not
    // looked for at every call.
    res.drawn = Size{};
    if (const auto* picture = assets.FindPicture(res)) res.drawn = picture->size;
    if (const auto* animation = assets.FindAnimation(res)) res.drawn = animation->size;
    if (const auto* video = assets.FindVideo(res)) res.drawn = video->size;
  }
  return *res.drawn;
}

Size Object::DrawnSize() const { return InLiveTree() ? PictureSize() : Size{}; }

bool Object::HitArea(Rect& area) const {
  if (inputrect_on) {
    area = {inputrect_x, inputrect_y, inputrect_w, inputrect_h};
    // A rectangle that is switched on replaces the drawn area even when it is empty; then the
    // object itself can't be hit.
    return inputrect_w > 0 && inputrect_h > 0;
  }
  return DrawnArea(area);
}

bool Object::DrawnArea(Rect& area) const {
  if (kind_ == Kind::kGrid && !grid.empty()) {
    // The area of a grid is the box around its points, since they may lie anywhere and in any
    // order.
    const auto [left, right] = std::minmax_element(
        grid.begin(), grid.end(), [](const Point& a, const Point& b) { return a.x < b.x; });
    const auto [top, bottom] = std::minmax_element(
        grid.begin(), grid.end(), [](const Point& a, const Point& b) { return a.y < b.y; });
    area = {left->x + drawoff_x, top->y + drawoff_y, right->x - left->x, bottom->y - top->y};
    return area.w > 0 && area.h > 0;
  }
  const Size size = PictureSize();
  if (size.w <= 0 || size.h <= 0) return false;
  // Pictures lie centred on the anchor: 80 wide, they begin at -40.
  double left = -size.w / 2;
  // Text without a set width grows from its anchor instead. Alignment 0 begins there, 2 ends
  // there, others stay centred. With a set width the box is centred for each of them.
  if (kind_ == Kind::kText && width <= 0) left = align == 0 ? 0 : align == 2 ? -size.w : left;
  area = {left + drawoff_x, -size.h / 2 + drawoff_y, size.w, size.h};
  return true;
}

bool Object::Covers(const Point& own) const {
  Rect area;
  return HitArea(area) && area.Contains(own);
}

// A shortcut for Hit. True has to be certain; false merely says that the full test must decide.
inline bool Object::PlainlyMisses(const Point& outside) const {
  // Nearly all are upright pictures around their anchor, with nothing below them.
  if (!children_.empty() || kind_ != Kind::kSprite || inputrect_on || ang != 0 || !followscale) {
    return false;
  }
  const bool sized = width > 0 && height > 0;
  // The size isn't looked up here. Until PictureSize has stored it, the full test runs.
  if (!sized && !res.drawn) return false;
  const Size size = sized ? Size{width, height} : *res.drawn;
  const auto beyond = [](double way, double offset, double length, double scale) {
    // Twice the distance against the full length, which spares the halves. For length 100 at scale
    // 2, a distance of 101 misses, as 202 > 200. The absolute scale covers mirrored pictures.
    return 2 * std::abs(way - offset * scale) > length * std::abs(scale);
  };
  return beyond(outside.x - pos_x, drawoff_x, size.w, scale_x) ||
         beyond(outside.y - pos_y, drawoff_y, size.h, scale_y);
}

const Object* Object::Hit(const Point& outside, const Point& field, const Object* except) const {
  // Without input or active the whole branch is skipped, children included. The same goes for the
  // excepted object.
  if (!input || !active || this == except) return nullptr;
  Point own{outside.x - pos_x, outside.y - pos_y};
  if (!followscale || !Track().empty()) {
    // The steps below undo position, turn and scale alone. On a track or with a scale of its own,
    // the object needs the whole chain inverted, starting from the point in the scene.
    own = field;
    if (!ToOwn(own)) return nullptr;
  } else {
    if (ang != 0) {
      // Turns the point back after the shift and before the scale, the reverse of the order in
      // which they were applied.
      const double s = std::sin(ang), c = std::cos(ang);
      own = {c * own.x - s * own.y, s * own.x + c * own.y};
    }
    if (scale_x != 1) own.x /= scale_x;
    if (scale_y != 1) own.y /= scale_y;
  }
  // Tested before the children, because the crop cuts them off as well.
  if (croprect_on && !Rect{croprect_x, croprect_y, croprect_w, croprect_h}.Contains(own)) {
    return nullptr;
  }
  if (!children_.empty()) {
    const auto& children = DrawOrder();
    const bool tracks = !animfunc.empty();  // on which children are not where their place says
    // Backwards through the draw order: the child drawn last lies on top and has to be asked
    // first.
    for (size_t i = children.size(); i > 0; --i) {
      if (!tracks && children[i - 1]->PlainlyMisses(own)) continue;
      if (const Object* hit = children[i - 1]->Hit(own, field, except)) return hit;
    }
  }
  // The object's own area comes last, since its children lie in front of it.
  return Covers(own) ? this : nullptr;
}

void Object::SetInputRect(const Rect& area) {
  inputrect_x = area.x;
  inputrect_y = area.y;
  inputrect_w = area.w;
  inputrect_h = area.h;
  inputrect_on = true;
}

// --- things that run in time

bool Object::Missing(Callback& end) const {
  if (exists_) return false;
  if (end) {
    scene_->log.WriteOnce("WARNING: something was to run on " +
                          (name_.empty() ? scene_->missing_ : name_) +
                          ", which doesn't exist; it ends at once");
    // The end is handed on even though nothing runs, so that a sequence waiting for it can
    // continue.
    scene_->timeline.Soon(std::move(end));
  }
  return true;
}

Run* Object::Running(Run::What what) const {
  // Gives the first of its kind. Starting methods cancel the old run before they start another,
  // but key animations may run side by side on several channels.
  for (const RunPtr& run : runs_) {
    if (run->what == what) return run.get();
  }
  return nullptr;
}

void Object::Cancel(Run::What what) {
  if (Run* run = Running(what)) scene_->timeline.Cancel(*run);
}

void Object::Animate(const Channel& channel, std::vector<Key> keys, Callback end, bool loop) {
  if (Missing(end)) return;
  // Replaces the animation of just this channel. Channels are told apart by name alone, so "pos_x"
  // doesn't stop "pos_xy".
  StopAnimation(channel);
  Run run;
  run.what = Run::What::kKeys;
  run.owner = this;
  run.channel = channel.name;
  if (channel.name == "pos_xy") {
    run.fields = {&P::pos_x, &P::pos_y};
  } else if (channel.name == "scale_xy") {
    run.fields = {&P::scale_x, &P::scale_y};
  } else if (channel.name == "color_rgb") {
    run.fields = {&P::color_r, &P::color_g, &P::color_b};
  } else if (double P::*field = NumberNamed(channel.name)) {
    run.fields = {field};
  } else {
    // The run starts nevertheless, with no fields to write, so its end still comes after the usual
    // time.
    scene_->log.WriteOnce("ERROR: " + name_ + " has no number \"" + channel.name + "\" to animate");
  }
  // Key times must not go backwards: 1, 0.5 and infinity become 1, 1 and 1. The last one is the
  // length, which is 0 without keys.
  double last = 0;
  for (Key& key : keys) {
    // Also for a time that was divided by nothing: the end has to come.
    if (!std::isfinite(key.time) || key.time < last) key.time = last;
    last = key.time;
  }
  run.length = last;
  run.keys = std::move(keys);
  run.loop = loop;
  // A loop has no end, so its callback is dropped.
  if (!loop) run.end = std::move(end);
  scene_->timeline.Start(std::move(run));
}

void Object::StopAnimation(const Channel& channel) {
  for (const RunPtr& run : runs_) {
    if (run->what == Run::What::kKeys && run->channel == channel.name) {
      scene_->timeline.Cancel(*run);
      // Leaves at once, because cancelling changes the list that this loop goes through.
      return;
    }
  }
}

bool Object::moving() const { return Running(Run::What::kKeys); }

void Object::PlayFrames(Run::What what, double last, bool loop, Callback end) {
  Cancel(what);
  Run run;
  run.what = what;
  run.owner = this;
  run.fields = {&P::frame};
  run.length = last / kFrameRate;
  // Two keys move the frame from 0 to the last in step with the frame rate. Functions and videos
  // share this and write the same field.
  run.keys = {{.time = 0, .a = 0}, {.time = run.length, .a = last}};
  run.loop = loop;
  if (!loop) run.end = std::move(end);
  scene_->timeline.Start(std::move(run));
}

const Function* Object::Shown() const {
  const Animation* animation = scene_->assets.FindAnimation(res);
  if (!animation) return nullptr;
  const auto found = animation->functions.find(animfunc);
  return found == animation->functions.end() ? nullptr : &found->second;
}

double Object::LastFrame() const {
  if (const Video* video = scene_->assets.FindVideo(res)) return video->seconds * kFrameRate;
  const Function* function = Shown();
  // Without a video or a known function, the default length of a Function stands in.
  return function ? function->frames : Function().frames;
}

double Object::ShownFrame() const {
  const double last = LastFrame();
  // Has to come before the wrapping below, which would turn 999 in a loop of 40 frames into 39.
  if (frame == kLastFrame) return last;
  if (frame <= last) return std::max(frame, 0.0);
  const Function* function = Shown();
  // Past the end a loop starts over: frame 50 of 40 shows 10. Anything else stays on its last
  // frame.
  return function && function->loop && last > 0 ? std::fmod(frame, last) : last;
}

void Object::Play(std::string_view function, Callback end) {
  if (Missing(end)) return;
  // Set first, since Shown and LastFrame look the function up by this field.
  animfunc = function;
  const Function* shown = Shown();
  if (!shown) {
    scene_->log.WriteOnce("ERROR: " + name_ + " has no function \"" + animfunc + "\"");
  }
  PlayFrames(Run::What::kFunction, LastFrame(), shown && shown->loop, std::move(end));
}

void Object::Show(std::string_view function, double at) {
  if (!exists_) return;
  // A function still running would overwrite the frame that is set below.
  Cancel(Run::What::kFunction);
  animfunc = function;
  frame = at;
  // Stores the frame that is really shown, so the mark for the last frame becomes its number.
  frame = ShownFrame();
}

bool Object::playing() const {
  // The kind decides which run counts. A paused run isn't playing, nor is an emitter that was
  // stopped and only lets its particles die.
  const Run* run = Running(kind_ == Kind::kTimer     ? Run::What::kTimer
                           : kind_ == Kind::kVideo   ? Run::What::kVideo
                           : kind_ == Kind::kEmitter ? Run::What::kEmitter
                                                     : Run::What::kFunction);
  return run && !run->paused && !run->stopped;
}

void Object::StartTimer(double seconds, Callback end) {
  if (Missing(end)) return;
  Cancel(Run::What::kTimer);
  Run run;
  run.owner = this;
  // Written so that a time that isn't a number becomes 0 too, just like a negative one.
  run.length = seconds > 0 ? seconds : 0;
  run.end = std::move(end);
  scene_->timeline.Start(std::move(run));
}

void Object::PauseTimer(bool paused) {
  if (Run* run = Running(Run::What::kTimer)) run->paused = paused;
}

void Object::StopTimer() { Cancel(Run::What::kTimer); }

double Object::Remaining() const {
  const Run* run = Running(Run::What::kTimer);
  return run ? std::max(run->length - run->elapsed, 0.0) : 0;
}

void Object::PlayVideo(Callback end, bool loop) {
  if (Missing(end)) return;
  // A video that ended before must not be reported as ended once this run is gone.
  video_ended_ = false;
  PlayFrames(Run::What::kVideo, LastFrame(), loop, std::move(end));
}

void Object::PauseVideo() {
  if (Run* run = Running(Run::What::kVideo)) run->paused = true;
}

void Object::ResumeVideo() {
  if (Run* run = Running(Run::What::kVideo)) run->paused = false;
}

void Object::StopVideo() {
  Cancel(Run::What::kVideo);
  video_ended_ = false;
  frame = 0;
}

void Object::SeekVideo(double at) {
  frame = std::clamp(at, 0.0, LastFrame());
  // The run has its own clock. Without moving it too, the video would go on from the old place.
  if (Run* run = Running(Run::What::kVideo)) run->elapsed = frame / kFrameRate;
}

VideoState Object::video() const {
  const Run* run = Running(Run::What::kVideo);
  // A run that exists outweighs the flag, which matters only when none is left.
  if (run) return run->paused ? VideoState::kPaused : VideoState::kPlaying;
  return video_ended_ ? VideoState::kEnded : VideoState::kStopped;
}

void Object::StartEmitter() {
  // An emitter that was stopped but still fades isn't playing, so it starts afresh.
  if (!playing()) RestartEmitter();
}

void Object::RestartEmitter() {
  if (!exists_) return;
  Cancel(Run::What::kEmitter);
  Run run;
  run.what = Run::What::kEmitter;
  run.owner = this;
  // Runs until StopEmitter cancels it or gives it a finite length.
  run.length = std::numeric_limits<double>::infinity();
  scene_->timeline.Start(std::move(run));
}

void Object::StopEmitter(bool at_once) {
  if (at_once) {
    Cancel(Run::What::kEmitter);
  } else if (playing()) {
    const Particles* particles = scene_->assets.FindParticles(res);
    Run& run = *Running(Run::What::kEmitter);
    run.stopped = run.elapsed;
    // Leaves time for the particles already out. Stopped at 5 seconds with a life of 2, the run
    // ends at 7.
    run.length = run.elapsed + (particles ? particles->life : 1);
  }
}

double Object::emitter_age() const {
  const Run* run = Running(Run::What::kEmitter);
  return run ? run->elapsed : 0;
}

double Object::emitter_stopped() const {
  const Run* run = Running(Run::What::kEmitter);
  // Time since the stop, 0 while it still emits: stopped at 5 and now at 6 gives 1.
  return run && run->stopped ? run->elapsed - *run->stopped : 0;
}

// --- input

Handler* Object::Slot(std::string_view event) {
  if (event == "press") return &on_press;
  if (event == "release") return &on_release;
  if (event == "enter") return &on_enter;
  if (event == "leave") return &on_leave;
  if (event == "drag_start") return &on_drag_start;
  if (event == "drag") return &on_drag;
  if (event == "drop") return &on_drop;
  if (event == "type") return &on_type;
  if (event == "return") return &on_return;
  // Null tells the caller that there is no such event. Otherwise the pointer leads into this
  // object, so the handler can be replaced through it.
  return nullptr;
}

}  // namespace engine
