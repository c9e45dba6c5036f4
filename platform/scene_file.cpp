/*
 * Builds the objects of a scene file by walking its XML tree from the root down. Children passes
 * each element to Make, or to Repeat, which calls Make once per name; Make creates the object,
 * applies its attributes, finds its resource, attaches it and goes on with the children. An
 * element that fails in Make is logged and dropped together with everything below it, while its
 * siblings still load. marks_ carries the names of the repetitions in progress down to Text, which
 * puts them into attribute values.
 */
#include "platform/scene_file.h"

#include <algorithm>
#include <cctype>
#include <cmath>

#include "platform/engine.h"
#include "platform/statement.h"
#include "platform/xml_file.h"

namespace engine {
namespace {

struct Element {
  std::string_view name;
  Kind kind;
  bool sorted = false;  // more than its kind: kept as the property "sort" for whoever draws it
  bool place = false;   // fills the field; its origin is the field's left top
};

constexpr Element kElements[] = {
    {"room", Kind::kGroup, true, true},
    {"scene", Kind::kGroup, true, true},
    {"minigame", Kind::kGroup, true, true},
    {"zone", Kind::kGroup, true},
    {"gate", Kind::kGroup, true},
    {"note", Kind::kSprite, true},
    {"item", Kind::kSprite, true},
    {"character", Kind::kAnim, true},
    {"button", Kind::kSprite, true},
    {"panel", Kind::kSprite, true},
    {"group", Kind::kGroup},
    {"sprite", Kind::kSprite},
    {"text", Kind::kText},
    {"edit", Kind::kEdit},
    {"anim", Kind::kAnim},
    {"video", Kind::kVideo},
    {"emitter", Kind::kEmitter},
    {"timer", Kind::kTimer},
    {"grid", Kind::kGrid},
    {"list", Kind::kList},
};

class Loader {
 public:
  Loader(const XmlFile& file, std::string folder, Engine& engine)
      : file_(file), folder_(std::move(folder)), engine_(engine) {}

  // A null parent means the top of the file: such objects stay in the storage root where Create
  // put them, and their names go into top.
  void Children(pugi::xml_node node, Object* parent) {
    for (const pugi::xml_node child : node.children()) {
      if (child.attribute("repeat")) {
        Repeat(child, parent);
      } else {
        Make(child, parent, {});
      }
    }
  }

  std::vector<std::string> top;  // names

 private:
  /// "1..12" counts {n}, and so do words; "m=1..6" counts {m}, for a repetition inside another.
  void Repeat(pugi::xml_node node, Object* parent) {
    constexpr int kMost = 10000;
    std::string_view range = node.attribute("repeat").value();
    std::string mark = "{n}";
    // With "m=1..6" the mark becomes "{m}" and the range "1..6".
    if (range.size() > 1 && range[1] == '=') {
      mark[1] = range[0];
      range.remove_prefix(2);
    }
    std::vector<std::string> names;
    if (const size_t dots = range.find(".."); dots == range.npos) {
      const bool words = !range.empty() && !std::isdigit(static_cast<unsigned char>(range[0]));
      if (words) names = Words(range);
    } else {
      // kMost limits how many copies a range can ask for. A range that runs backwards, as "5..1",
      // yields no names and ends in the fault below.
      const auto first = Numbers(range.substr(0, dots)), last = Numbers(range.substr(dots + 2));
      if (first && last && first->size() == 1 && last->size() == 1 &&
          std::abs(first->front()) <= kMost && last->front() <= kMost) {
        for (double n = first->front(); n <= last->front(); ++n) {
          names.push_back(std::to_string(static_cast<int>(n)));
        }
      }
    }
    if (names.empty()) return file_.Fault(node, "repeat=\"1..12\" expected");
    // An empty list is let through: without a step no copy is shifted.
    const auto step = Numbers(node.attribute("step").value());
    if (!step || (!step->empty() && step->size() != 2)) {
      return file_.Fault(node, "step=\"x y\" expected");
    }
    Point shift;
    for (const std::string& name : names) {
      // The mark must stay until Make returns, because Make also loads the children, whose texts
      // may use it. With at="120 200" and step="80 0", the third copy lies at 280 200.
      marks_.emplace_back(mark, name);
      Make(node, parent, shift);
      marks_.pop_back();
      if (step->empty()) continue;
      shift.x += (*step)[0];
      shift.y += (*step)[1];
    }
  }

  void Make(pugi::xml_node node, Object* parent, Point shift) {
    const auto element =
        std::find_if(std::begin(kElements), std::end(kElements),
                     [&](const Element& each) { return each.name == node.name(); });
    if (element == std::end(kElements)) {
      return file_.Fault(node, "unknown element <" + std::string(node.name()) + ">");
    }
    const std::string name = Text(node.attribute("name"));
    // Text has already replaced the marks, so one that no repetition around the element defines
    // still shows its braces and is refused here.
    if (name.empty() || name.find_first_of(" \t\n{}") != name.npos) {
      return file_.Fault(
          node, "<" + std::string(element->name) + "> needs a name without blanks and braces");
    }
    // Create would give back the object already there, and the attributes below would then change
    // it.
    if (engine_.scene.Exists(name)) return file_.Fault(node, "there is already an object " + name);

    Object& object = engine_.scene.Create(name, element->kind);
    engine_.scene.Keep(object);
    if (element->sorted) object.Set("sort", std::string(element->name));
    if (element->place) {
      // Half of 1024 by 768. It is set before the attributes, so that the file can still give its
      // own drawoff_x or drawoff_y.
      object.drawoff_x = 512;
      object.drawoff_y = 384;
    }
    std::string wrong;
    for (const pugi::xml_attribute attribute : node.attributes()) {
      if (wrong.empty()) wrong = Apply(object, node, attribute);
    }
    if (wrong.empty()) wrong = FindResource(object, node);
    if (!wrong.empty()) {
      file_.Fault(node, wrong);
      return object.Delete();
    }
    // The shift comes after the attributes, since "at" assigns the position instead of adding to
    // it.
    object.pos_x += shift.x;
    object.pos_y += shift.y;
    if (parent) {
      object.AttachTo(*parent);
    } else {
      top.push_back(name);
    }
    Children(node, &object);
  }

  /// The value with the numbers or words of the repetitions around it.
  std::string Text(pugi::xml_attribute attribute) const {
    std::string text = attribute.value();
    for (const auto& [mark, number] : marks_) {
      // The search goes on behind the inserted text, so that isn't searched again for the same
      // mark. Marks are tried from the outermost repetition inwards; if two nested ones both use
      // {n}, the outer one fills it.
      for (size_t at = 0; (at = text.find(mark, at)) != text.npos; at += number.size()) {
        text.replace(at, mark.size(), number);
      }
    }
    return text;
  }

  /// Gives what is wrong, or "".
  std::string Apply(Object& object, pugi::xml_node node, pugi::xml_attribute attribute) {
    const std::string_view key = attribute.name();
    // Make, Repeat and FindResource read these four themselves.
    if (key == "name" || key == "repeat" || key == "step" || key == "plays") return "";
    const std::string value = Text(attribute);
    const auto wrong = [&](const char* expected) {
      return std::string(key) + "=\"" + value + "\" must be " + expected;
    };
    if (key == "at" || key == "size") {
      const auto numbers = Numbers(value);
      if (!numbers || numbers->size() != 2) return wrong("two numbers");
      if (key == "size" && std::min((*numbers)[0], (*numbers)[1]) < 0) return wrong("0 or more");
      (key == "at" ? object.pos_x : object.width) = (*numbers)[0];
      (key == "at" ? object.pos_y : object.height) = (*numbers)[1];
    } else if (key == "crop" || (key == "input" && value.find(' ') != value.npos)) {
      // An input without blanks isn't a rectangle and goes on to Set as a plain property.
      const auto r = Numbers(value);
      if (!r || r->size() != 4) return wrong("four numbers: left, top, width, height");
      if (key == "input") {
        object.SetInputRect({(*r)[0], (*r)[1], (*r)[2], (*r)[3]});
      } else {
        object.croprect_x = (*r)[0];
        object.croprect_y = (*r)[1];
        object.croprect_w = (*r)[2];
        object.croprect_h = (*r)[3];
        object.croprect_on = true;
      }
    } else if (key == "picture" || key == "res") {
      object.res = AssetPath(folder_, value);
    } else if (key.starts_with("on_")) {
      Bind(object, node, key, value);
    } else if (!IsProperty(key)) {
      return "<" + std::string(node.name()) + "> has no \"" + std::string(key) + "\"";
    } else if (!object.Set(key, value)) {
      return wrong("a number");
    }
    return "";
  }

  void Bind(Object& object, pugi::xml_node node, std::string_view key, const std::string& text) {
    Handler* slot = object.Slot(key.substr(3));
    Statement statement = ParseStatement(text);
    const std::string wrong =
        slot ? CheckStatement(statement, engine_.modules) : "there is no such event";
    // The fault is logged here and not handed back to Apply, so the object stays and lacks only
    // this handler.
    if (!wrong.empty()) return file_.Fault(node, std::string(key) + ": " + wrong);
    *slot = [&engine = engine_, statement = std::move(statement)](const Pointer&) {
      std::string error;
      // The modules are looked up anew on each event, as they may have changed since the file was
      // loaded.
      RunStatement(statement, engine.modules, &error);
      if (!error.empty()) engine.log.Write("ERROR: " + error);
    };
  }

  /// An asset of the object's own name belongs to it; so do the functions listed in the scene file.
  std::string FindResource(Object& object, pugi::xml_node node) {
    Assets& assets = engine_.assets;
    // The mere presence of picture or res, even with an empty value, turns off the search for an
    // asset of the object's own name.
    if (object.res.empty() && !node.attribute("picture") && !node.attribute("res")) {
      std::string own = folder_ + object.name();
      if (assets.FindPicture(own) || assets.FindAnimation(own) || assets.FindVideo(own) ||
          assets.FindParticles(own)) {
        object.res = std::move(own);
      }
    }
    const std::string plays = Text(node.attribute("plays"));
    if (plays.empty()) return "";
    if (object.res.empty()) object.res = object.name();
    // The functions belong to the resource: objects with the same res share them, and a later one
    // replaces functions of equal name.
    Animation& animation = assets.animations[object.res];
    if (animation.size == Size{}) {
      const Picture* picture = assets.FindPicture(object.res);
      animation.size = picture ? picture->size : Size{object.width, object.height};
    }
    for (const std::string& play : Words(plays)) {
      // For "hello:90" end is 5, which leaves the name "hello" and the rest ":90"; without a colon
      // the whole is the name and the rest is empty.
      const size_t end = std::min(play.find(':'), play.size());
      const std::string name = play.substr(0, end);
      Function function;
      if (!ReadFunction(std::string_view(play).substr(end), function)) {
        return "plays=\"" + play +
               "\" must be function:frames, with :loop or an idle move behind it";
      }
      function.pictures = assets.PicturesOf(object.res, name);
      animation.functions[name] = std::move(function);
      if (object.animfunc.empty()) object.animfunc = name;
    }
    return "";
  }

  /// ":90:loop:breathe"
  static bool ReadFunction(std::string_view rest, Function& function) {
    while (!rest.empty()) {
      // The rest begins with a colon in each round: ":90:loop:breathe" gives "90", "loop" and
      // "breathe", and the order of these parts doesn't matter.
      rest.remove_prefix(1);
      const std::string_view part = rest.substr(0, rest.find(':'));
      rest.remove_prefix(part.size());
      if (part == "loop") {
        function.loop = true;
      } else if (IsIdleMove(part)) {
        function.idle = part;
      } else if (const auto frames = Numbers(part);
                 frames && frames->size() == 1 && frames->front() >= 0) {
        function.frames = frames->front();
      } else {
        return false;
      }
    }
    return true;
  }

  const XmlFile& file_;
  const std::string folder_;
  Engine& engine_;
  std::vector<std::pair<std::string, std::string>> marks_;  // and what they stand for
};

}  // namespace

std::vector<std::string> LoadSceneFile(const std::string& file, Engine& engine) {
  const XmlFile xml(file, "scene", engine.log);
  Loader loader(xml, AssetFolder(file, engine.options.assets), engine);
  loader.Children(xml.root(), nullptr);
  // top is a member, so a plain return would copy it.
  return std::move(loader.top);
}

}  // namespace engine
