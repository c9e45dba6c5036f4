/*
 * Gathers, as lines of text, the names that scene objects and asset tables use though nothing
 * defines them, and the unseen objects that block clicks. CheckData has one Checker look at the
 * objects first and the tables after, then hands out its faults in that order. A fault doesn't end
 * the search, so one object can give several lines.
 */
#include "platform/check.h"

#include "platform/engine.h"

namespace engine {
namespace {

class Checker {
 public:
  explicit Checker(Engine& engine) : engine_(engine), assets_(engine.assets) {}

  void Check(const Object& object) {
    const std::string& name = object.name();
    // A res may also name an .xml file below the asset folder, which needs no entry in the tables.
    if (!object.res.empty() && !assets_.Exists(object.res) &&
        engine_.FileOf(object.res, ".xml").empty()) {
      Missing(name, object.res);
    }
    if (object.kind() == Kind::kText) CheckText(object);
    // An animation that is missing altogether gives this fault as well as the one above, since
    // FunctionOf finds nothing in it.
    if (object.kind() == Kind::kAnim && !object.animfunc.empty() &&
        !FunctionOf(object, object.animfunc)) {
      Fault(name, "has no function \"" + object.animfunc + "\"");
    }
    if (!object.anim_tag.empty()) {
      // Only the function that the parent has set now is asked: a tag that exists just in another
      // of its functions is a fault, and so is a tag on an object without a parent.
      const Function* function =
          object.parent() ? FunctionOf(*object.parent(), object.parent()->animfunc) : nullptr;
      if (!function || !function->tags.contains(object.anim_tag)) {
        Fault(name, "follows \"" + object.anim_tag + "\", which its parent doesn't have");
      }
    }
    if (!object.mask.empty() && !engine_.scene.Exists(object.mask)) {
      Fault(name, "is masked by " + object.mask + ", which doesn't exist");
    }
    if (!object.visible && !object.on_press && !object.candrag && CanBeHit(object)) {
      Fault(name, "can't be seen, and takes the clicks on what lies behind it");
    }
  }

  void CheckTables() {
    for (const auto& [path, animation] : assets_.animations) {
      for (const auto& [name, function] : animation.functions) {
        for (const std::string& picture : function.pictures) Drawn(path, picture);
      }
    }
    for (const auto& [path, video] : assets_.videos) {
      for (const Shot& shot : video.shots) Drawn(path, shot.picture);
    }
  }

  std::vector<std::string> faults;

 private:
  void Fault(const std::string& name, const std::string& what) {
    faults.push_back(name + ": " + what);
  }
  void Missing(const std::string& name, const std::string& asset) {
    Fault(name, "there is no " + asset);
  }
  void Drawn(const std::string& name, const std::string& picture) {
    if (!assets_.FindPicture(picture)) Missing(name, picture);
  }

  // Null when either the animation or the function is missing. The result points into the asset
  // tables and is good only while they stay unchanged.
  const Function* FunctionOf(const Object& object, const std::string& name) const {
    const Animation* animation = assets_.FindAnimation(object.res);
    if (!animation) return nullptr;
    const auto found_function = animation->functions.find(name);
    return found_function == animation->functions.end() ? nullptr : &found_function->second;
  }

  // Climbs until an object refuses input or is inactive, which means no. Getting past the topmost
  // parent, or as far as the storage, means that all on the way let clicks through; the storage's
  // own flags aren't asked.
  bool CanBeHit(const Object& object) const {
    const Object* each = &object;
    while (each && each != &engine_.scene.storage() && each->input && each->active) {
      each = each->parent();
    }
    Rect area;
    return (!each || each == &engine_.scene.storage()) && object.HitArea(area);
  }

  // The text is a key of the string tables unless disprawtext is set. The font is checked even
  // when the text is empty.
  void CheckText(const Object& object) {
    if (!object.disprawtext && !object.text.empty() && !engine_.strings.Has(object.text)) {
      Fault(object.name(), "there is no text \"" + object.text + "\"");
    }
    if (!assets_.fonts.contains(object.font)) {
      Fault(object.name(), "there is no font " + object.font);
    }
  }

  Engine& engine_;
  const Assets& assets_;
};

}  // namespace

std::vector<std::string> CheckData(Engine& engine) {
  Checker checker(engine);
  for (const Object* object : engine.scene.All()) checker.Check(*object);
  checker.CheckTables();
  // A member of a local object is copied on return unless it is moved.
  return std::move(checker.faults);
}

}  // namespace engine
