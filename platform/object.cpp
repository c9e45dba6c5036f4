#include "platform/object.h"

#include <algorithm>
#include <limits>
#include <variant>

#include "platform/assets.h"
#include "platform/log.h"
#include "platform/scene.h"

namespace engine {
namespace {

using P = Properties;
using Member = std::variant<double P::*, bool P::*, std::string P::*>;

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
      {"disprawtext", &P::disprawtext},
      {"display_outline", &P::display_outline},
  };
  return table;
}

double P::*NumberNamed(std::string_view name) {
  const auto found = Table().find(name);
  if (found == Table().end()) return nullptr;
  const auto* member = std::get_if<double P::*>(&found->second);
  return member ? *member : nullptr;
}

constexpr std::pair<std::string_view, Kind> kKinds[] = {
    {"obj", Kind::kGroup},     {"spr", Kind::kSprite},  {"txt", Kind::kText},
    {"edit", Kind::kEdit},     {"anm", Kind::kAnim},    {"vid", Kind::kVideo},
    {"fx", Kind::kEmitter},    {"timer", Kind::kTimer}, {"grid", Kind::kGrid},
    {"list", Kind::kList},
};

}  // namespace

Kind KindNamed(std::string_view name) {
  for (const auto& [text, kind] : kKinds) {
    if (text == name) return kind;
  }
  return Kind::kGroup;
}

std::string_view NameOf(Kind kind) {
  for (const auto& [text, each] : kKinds) {
    if (each == kind) return text;
  }
  return "obj";
}

bool IsProperty(std::string_view name) { return Table().contains(name); }

Object::Object(Scene& scene, std::string name, Kind kind)
    : scene_(&scene), name_(std::move(name)), kind_(kind) {}

// --- tree

const std::vector<Object*>& Object::DrawOrder() const {
  const auto behind = [](const Object* a, const Object* b) {
    return a->pos_z != b->pos_z ? a->pos_z < b->pos_z : a->attached_ < b->attached_;
  };
  // Depths are plain fields that anybody writes, so the order is checked where it is needed.
  if (!std::is_sorted(children_.begin(), children_.end(), behind)) {
    std::sort(children_.begin(), children_.end(), behind);
  }
  return children_;
}

std::vector<Object*> Object::Children() const {
  auto list = children_;
  std::sort(list.begin(), list.end(),
            [](const Object* a, const Object* b) { return a->attached_ < b->attached_; });
  return list;
}

void Object::Link(Object& parent) {
  parent_ = &parent;
  attached_ = ++scene_->attachments_;
  parent.children_.push_back(this);
}

void Object::Unlink() {
  if (!parent_) return;
  std::erase(parent_->children_, this);
  parent_ = nullptr;
}

void Object::AttachTo(Object& parent) {
  if (!exists_ || !parent.exists_ || parent.HangsBelow(*this)) return;
  Unlink();
  Link(parent);
}

void Object::AttachTo(std::string_view parent) { AttachTo((*scene_)[parent]); }

void Object::Detach() {
  if (!exists_ || parent_ == &scene_->storage()) return;
  Unlink();
  Link(scene_->storage());
  if (scene_->on_removed) scene_->on_removed(*this);
}

void Object::Delete() {
  if (!exists_ || this == &scene_->application() || this == &scene_->storage() ||
      parent_ == &scene_->application()) {
    return;
  }
  while (!children_.empty()) children_.back()->Delete();
  exists_ = false;
  if (scene_->on_removed) scene_->on_removed(*this);
  Unlink();
  while (!runs_.empty()) scene_->timeline.Cancel(*runs_.back());
  const auto found = scene_->objects_.find(name_);
  scene_->deleted_.push_back(std::move(found->second));
  scene_->objects_.erase(found);
}

bool Object::HangsBelow(const Object& ancestor) const {
  for (const Object* o = this; o; o = o->parent_) {
    if (o == &ancestor) return true;
  }
  return false;
}

bool Object::InLiveTree() const { return exists_ && HangsBelow(scene_->application()); }

bool Object::Lives() const {
  const Object* top = this;
  for (const Object* o = this; o; o = o->parent_) {
    if (!o->active) return false;
    top = o;
  }
  return top == &scene_->application();
}

// --- properties by name

bool Object::Set(std::string_view property, const Value& value) {
  if (!exists_) return true;
  if (property == "playing") {
    if (kind_ == Kind::kTimer) PauseTimer(!IsSet(value));
    return true;
  }
  const auto found = Table().find(property);
  if (found == Table().end()) {
    extra_[std::string(property)] = value;
    return true;
  }
  if (const auto* text = std::get_if<std::string P::*>(&found->second)) {
    this->*(*text) = value.is_null() ? "" : ToText(value);
    return true;
  }
  auto number = AsNumber(value);
  if (value == "true" || value == "false") number = value == "true";
  if (!number) return false;
  if (const auto* flag = std::get_if<bool P::*>(&found->second)) {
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
  static_cast<Properties&>(*this) = other;
  extra_ = other.extra_;
}

// --- geometry

Transform Object::Own() const {
  const Transform own = Transform::Of({pos_x, pos_y}, ang, scale_x, scale_y);
  if (anim_tag.empty() || !parent_) return own;
  const Animation* animation = scene_->assets.FindAnimation(parent_->res);
  if (!animation) return own;
  const auto function = animation->functions.find(parent_->animfunc);
  if (function == animation->functions.end()) return own;
  const auto track = function->second.tags.find(anim_tag);
  if (track == function->second.tags.end() || track->second.empty()) return own;
  const auto& places = track->second;
  const double frames = std::max(function->second.frames, 1.0);
  const double at = std::clamp(parent_->frame / frames, 0.0, 1.0) * double(places.size() - 1);
  const size_t i = size_t(at), j = std::min(i + 1, places.size() - 1);
  const double t = at - double(i);
  const auto mix = [t](double a, double b) { return a + (b - a) * t; };
  const TagPlace &a = places[i], &b = places[j];
  return Transform::Of({mix(a.at.x, b.at.x) + anim_pos_x, mix(a.at.y, b.at.y) + anim_pos_y},
                       mix(a.ang, b.ang), mix(a.scale_x, b.scale_x), mix(a.scale_y, b.scale_y)) *
         own;
}

Transform Object::World() const {
  if (!parent_) return Own();
  Transform outer = parent_->World();
  if (!followscale) {
    const double angle = outer.angle();
    const Point at = outer({pos_x, pos_y});
    return Transform::Of(at, angle + ang, scale_x, scale_y);
  }
  return outer * Own();
}

Point Object::Local(Point outside) const {
  if (!anim_tag.empty()) {
    Transform back;
    if (Own().Invert(back)) return back(outside);
    return {std::numeric_limits<double>::infinity(), 0};
  }
  const double x = outside.x - pos_x, y = outside.y - pos_y;
  if (ang == 0) return {x / scale_x, y / scale_y};
  const double s = std::sin(ang), c = std::cos(ang);
  return {(c * x - s * y) / scale_x, (s * x + c * y) / scale_y};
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
  Transform back;
  return frame.World().Invert(back) ? back(ScenePosition()) : Point{};
}

double Object::AngleIn(const Object& frame) const {
  return World().angle() - frame.World().angle();
}

Size Object::PictureSize() const {
  if (width > 0 && height > 0) return {width, height};
  if (kind_ == Kind::kText || kind_ == Kind::kEdit) {
    return scene_->measure_text ? scene_->measure_text(*this) : Size{};
  }
  if (res.empty()) return {};
  if (sized_res_ != res) {
    sized_res_ = res;
    const Assets& assets = scene_->assets;
    size_ = {};
    if (const auto* picture = assets.FindPicture(res)) size_ = picture->size;
    if (const auto* animation = assets.FindAnimation(res)) size_ = animation->size;
    if (const auto* video = assets.FindVideo(res)) size_ = video->size;
  }
  return size_;
}

Size Object::DrawnSize() const { return InLiveTree() ? PictureSize() : Size{}; }

bool Object::HitArea(Rect& area) const {
  if (inputrect_on) {
    area = {inputrect_x, inputrect_y, inputrect_w, inputrect_h};
    return inputrect_w > 0 && inputrect_h > 0;
  }
  const Size size = PictureSize();
  if (size.w <= 0 || size.h <= 0) return false;
  double left = -size.w / 2;
  if (kind_ == Kind::kText && width <= 0) left = align == 0 ? 0 : align == 2 ? -size.w : left;
  area = {left + drawoff_x, -size.h / 2 + drawoff_y, size.w, size.h};
  return true;
}

void Object::SetInputRect(const Rect& area) {
  inputrect_x = area.x;
  inputrect_y = area.y;
  inputrect_w = area.w;
  inputrect_h = area.h;
  inputrect_on = true;
}

// --- things that run in time

Run* Object::Running(Run::What what) const {
  for (const RunPtr& run : runs_) {
    if (run->what == what) return run.get();
  }
  return nullptr;
}

void Object::Cancel(Run::What what) {
  if (Run* run = Running(what)) scene_->timeline.Cancel(*run);
}

void Object::Animate(const Channel& channel, std::vector<Key> keys, Callback end, bool loop) {
  if (!exists_) {
    if (end) scene_->timeline.Soon(std::move(end));
    return;
  }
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
    scene_->log.WriteOnce("ERROR: " + name_ + " has no number \"" + channel.name + "\" to animate");
  }
  for (size_t i = 1; i < keys.size(); ++i) keys[i].time = std::max(keys[i].time, keys[i - 1].time);
  run.length = keys.empty() ? 0 : keys.back().time;
  run.keys = std::move(keys);
  run.loop = loop;
  if (!loop) run.end = std::move(end);
  scene_->timeline.Start(std::move(run));
}

void Object::StopAnimation(const Channel& channel) {
  for (const RunPtr& run : runs_) {
    if (run->what == Run::What::kKeys && run->channel == channel.name) {
      scene_->timeline.Cancel(*run);
      return;
    }
  }
}

void Object::PlayFrames(Run::What what, double seconds, bool loop, Callback end) {
  Run run;
  run.what = what;
  run.owner = this;
  run.length = seconds;
  run.loop = loop;
  if (!loop) run.end = std::move(end);
  frame = 0;
  scene_->timeline.Start(std::move(run));
}

double Object::LastFrame() const {
  const Animation* animation = scene_->assets.FindAnimation(res);
  if (!animation) return 60;
  const auto found = animation->functions.find(animfunc);
  return found == animation->functions.end() ? 60 : found->second.frames;
}

void Object::Play(std::string_view function, Callback end) {
  if (!exists_) {
    if (!end) return;
    scene_->log.WriteOnce("WARNING: \"" + std::string(function) + "\" was to play on a missing object");
    scene_->timeline.Soon(std::move(end));
    return;
  }
  Cancel(Run::What::kFunction);
  animfunc = function;
  bool loop = false;
  const Animation* animation = scene_->assets.FindAnimation(res);
  const auto found = animation ? animation->functions.find(function) : decltype(animation->functions.end()){};
  if (animation && found != animation->functions.end()) {
    loop = found->second.loop;
  } else {
    scene_->log.WriteOnce("WARNING: " + name_ + " has no function \"" + animfunc + "\"");
  }
  PlayFrames(Run::What::kFunction, LastFrame() / 60, loop, std::move(end));
}

void Object::Show(std::string_view function, double at) {
  if (!exists_) return;
  Cancel(Run::What::kFunction);
  animfunc = function;
  const double last = LastFrame();
  const Animation* animation = scene_->assets.FindAnimation(res);
  const auto found = animation ? animation->functions.find(function) : decltype(animation->functions.end()){};
  const bool loop = animation && found != animation->functions.end() && found->second.loop;
  frame = at <= last ? std::max(at, 0.0) : at == 999 || !loop || last <= 0 ? last : std::fmod(at, last);
}

bool Object::playing() const {
  if (kind_ == Kind::kVideo) return video_ == VideoState::kPlaying;
  if (kind_ == Kind::kEmitter) {
    const Run* run = Running(Run::What::kEmitter);
    return run && run->length == std::numeric_limits<double>::infinity();
  }
  const Run* run = Running(kind_ == Kind::kTimer ? Run::What::kTimer : Run::What::kFunction);
  return run && !run->paused;
}

void Object::StartTimer(double seconds, Callback end) {
  if (!exists_) {
    if (end) scene_->timeline.Soon(std::move(end));
    return;
  }
  Cancel(Run::What::kTimer);
  Run run;
  run.owner = this;
  run.length = std::max(seconds, 0.0);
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
  if (!exists_) {
    if (end) scene_->timeline.Soon(std::move(end));
    return;
  }
  Cancel(Run::What::kVideo);
  const Video* asset = scene_->assets.FindVideo(res);
  PlayFrames(Run::What::kVideo, asset ? asset->seconds : 1, loop, std::move(end));
  video_ = VideoState::kPlaying;
}

void Object::PauseVideo() {
  if (video_ != VideoState::kPlaying) return;
  Running(Run::What::kVideo)->paused = true;
  video_ = VideoState::kPaused;
}

void Object::ResumeVideo() {
  if (video_ != VideoState::kPaused) return;
  Running(Run::What::kVideo)->paused = false;
  video_ = VideoState::kPlaying;
}

void Object::StopVideo() {
  Cancel(Run::What::kVideo);
  video_ = VideoState::kStopped;
  frame = 0;
}

void Object::SeekVideo(double at) {
  frame = std::max(at, 0.0);
  if (Run* run = Running(Run::What::kVideo)) run->elapsed = std::min(frame / 60, run->length);
}

VideoState Object::video() const { return video_; }

void Object::StartEmitter() {
  if (!exists_ || playing()) return;
  RestartEmitter();
}

void Object::RestartEmitter() {
  if (!exists_) return;
  Cancel(Run::What::kEmitter);
  Run run;
  run.what = Run::What::kEmitter;
  run.owner = this;
  run.length = std::numeric_limits<double>::infinity();
  scene_->timeline.Start(std::move(run));
}

void Object::StopEmitter(bool at_once) {
  Run* run = Running(Run::What::kEmitter);
  if (!run) return;
  if (at_once) {
    scene_->timeline.Cancel(*run);
  } else if (playing()) {
    const Particles* particles = scene_->assets.FindParticles(res);
    run->keys = {{.time = run->elapsed}};  // when it stopped
    run->length = run->elapsed + (particles ? particles->life : 1);
  }
}

double Object::emitter_age() const {
  const Run* run = Running(Run::What::kEmitter);
  return run ? run->elapsed : 0;
}

double Object::emitter_stopped() const {
  const Run* run = Running(Run::What::kEmitter);
  return run && !run->keys.empty() ? run->elapsed - run->keys[0].time : 0;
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
  if (event == "return") return &on_return;
  return nullptr;
}

}  // namespace engine
