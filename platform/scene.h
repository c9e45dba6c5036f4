#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "platform/object.h"

namespace engine {

class Assets;
class Log;

/// All objects by name, and the roots they hang under. Coordinates are those of the field, 1024 by
/// 768 with its origin at the left top, whatever the width of the window.
class Scene {
 public:
  Scene(Log& log, Timeline& timeline, Assets& assets);
  ~Scene();

  /// The null object when there is none. A name that never existed is told to `on_unknown`; one
  /// that was deleted is not, since a replay of saved progress touches things that are gone.
  Object& operator[](std::string_view name);
  Object& Optional(std::string_view name);  // for what a scene may or may not have
  bool Exists(std::string_view name) const;

  /// Under a taken name the old object stays and is given back, with a log line.
  Object& Create(std::string_view name, Kind kind);
  /// Copies an object with all that hangs below it; every name gets the suffix.
  Object& Clone(Object& source, Object& parent, std::string_view suffix);
  /// Once deleted it stays as a dead object until Clear, so that a reference to it can't dangle.
  void Keep(Object& object) { object.kept_ = true; }
  std::vector<Object*> All() const;  // by name
  size_t size() const { return objects_.size(); }

  // The roots, back to front. They can't be moved or deleted.
  Object& level() { return *level_; }  // rooms; stands still while the level is paused
  Object& interface_hub() { return *interface_; }
  Object& screen() { return *screen_; }    // origin at the real left edge of a wide screen
  Object& drag_layer() { return *drag_; }  // what the player carries; nothing there can be hit
  Object& application() { return *application_; }
  Object& storage() { return *storage_; }  // loaded or detached: not drawn, standing still

  /// The topmost object at a point that can be hit, whether it has handlers or not. Being invisible
  /// is no hindrance; having no picture, text or input rectangle is.
  Object* Hit(Point at, const Object* except = nullptr) const;

  /// The object's anchor lies in the target's hit area. With a parent, only a target below it
  /// counts.
  bool DropTest(const Object& object, const Object& target, const Object* parent = nullptr) const;
  bool Overlap(const Object& a, const Object& b) const;

  void SetWidth(double width);  // 1024 to 1366
  double width() const { return width_; }

  void Clear();  // everything but the roots
  void Sweep();  // frees what was deleted; only while no handler runs

  Log& log;
  Timeline& timeline;
  Assets& assets;
  std::function<Size(const Object&)> measure_text;
  std::function<void(Object&)> on_removed;  // deleted or detached
  std::function<void(std::string_view)> on_unknown;

 private:
  friend class Object;

  void ResetRoots();

  struct Hash {
    using is_transparent = void;
    size_t operator()(std::string_view s) const { return std::hash<std::string_view>{}(s); }
  };
  std::unordered_map<std::string, std::unique_ptr<Object>, Hash, std::equal_to<>> objects_;
  std::vector<std::unique_ptr<Object>> deleted_;  // handlers on the stack may still hold these
  std::vector<std::unique_ptr<Object>> dead_;     // deleted and kept
  std::unordered_set<std::string, Hash, std::equal_to<>> gone_;  // only while `on_unknown` listens
  std::unique_ptr<Object> null_;
  std::string missing_;  // the name that gave the null object last
  Object *application_, *level_, *interface_, *screen_, *drag_, *storage_;
  uint64_t attachments_ = 0;
  double width_ = 1024;
};

}  // namespace engine
