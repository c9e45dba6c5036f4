/*
 * Fills the tables of pictures, animations, videos, sounds, particles and fonts from the files
 * below a root folder, and looks entries up by path. LoadAll reads the picture sizes first,
 * because animations in an assets.xml find their numbered pictures and their size there. Table
 * walks the elements of one such file, builds their paths from the folders around them and passes
 * over an element that it can't accept, so that the rest still loads. Function's methods work out
 * when the pictures of an animation change into each other.
 */
#include "platform/assets.h"

#include <algorithm>
#include <fstream>

#include "platform/config.h"
#include "platform/log.h"
#include "platform/xml_file.h"

namespace engine {
namespace {

// The result points into the table itself, so it holds only as long as the entry does. The
// transparent std::less<> lets a string_view be looked up without building a string.
template <typename T>
const T* Find(const std::map<std::string, T, std::less<>>& table, std::string_view name) {
  const auto found = table.find(name);
  return found == table.end() ? nullptr : &found->second;
}

bool IsOneOf(std::string_view word, std::initializer_list<std::string_view> words) {
  return std::find(words.begin(), words.end(), word) != words.end();
}

// The length is tested first, so text[0] is never read from an empty text. "#12ab9F" passes;
// "#123" doesn't.
bool IsColour(std::string_view text) {
  return text.size() == 7 && text[0] == '#' &&
         text.find_first_not_of("0123456789abcdefABCDEF", 1) == text.npos;
}

class Table {
 public:
  Table(const XmlFile& file, Assets& assets) : file_(file), assets_(assets) {}

  void Read(pugi::xml_node parent, const std::string& folder) {
    for (const pugi::xml_node node : parent.children()) {
      const std::string_view kind = node.name();
      const std::string path = Named(node, folder);
      if (path.empty() || !Sensible(node)) continue;
      // Sounds, animations, videos and particles share one set of paths, and the first to take a
      // path keeps it. Folders may come again, and pictures are left out because an element for a
      // known picture amends it.
      if (kind != "folder" && kind != "picture" && IsDefined(path)) {
        file_.Fault(node, "there is already " + path);
      } else if (kind == "folder") {
        Read(node, path + "/");
      } else if (kind == "picture") {
        ReadPicture(node, path);
      } else if (kind == "animation") {
        ReadAnimation(node, path, folder);
      } else if (kind == "video") {
        ReadVideo(node, path, folder);
      } else if (kind == "sound") {
        ReadSound(node, path);
      } else if (kind == "particles") {
        ReadParticles(node, path);
      } else {
        Unknown(node);
      }
    }
  }

 private:
  bool IsDefined(const std::string& path) const {
    return assets_.FindSound(path) || assets_.FindAnimation(path) || assets_.FindVideo(path) ||
           assets_.FindParticles(path);
  }

  void Unknown(pugi::xml_node node) const {
    file_.Fault(node, "unknown element <" + std::string(node.name()) + ">");
  }

  // An empty result means that the fault has been logged. Callers that pass an empty folder want
  // just this check and not the path.
  std::string Named(pugi::xml_node node, const std::string& folder) const {
    const std::string name = node.attribute("name").value();
    if (!name.empty()) return AssetPath(folder, name);
    file_.Fault(node, "<" + std::string(node.name()) + "> needs a name");
    return "";
  }

  /// Values that can be read and still mean nothing, whichever element has them.
  bool Sensible(pugi::xml_node node) const {
    for (const pugi::xml_attribute attribute : node.attributes()) {
      const std::string key = attribute.name(), value = attribute.value();
      const char* expected = nullptr;
      if (key == "colour" && !IsColour(value)) expected = "#rrggbb";
      if (key == "shape" && !IsOneOf(value, {"glow", "star", "dust", "drop", "smoke"})) {
        expected = "glow, star, dust, drop or smoke";
      }
      // A minus sign anywhere in the text is enough, so a size is refused even if only its second
      // number is negative.
      if (IsOneOf(key, {"seconds", "frames", "fade", "size", "rate", "life"}) &&
          value.find('-') != value.npos) {
        expected = "0 or more";
      }
      if (!expected) continue;
      file_.Fault(node, key + "=\"" + value + "\" must be " + expected);
      return false;
    }
    return true;
  }

  void ReadPicture(pugi::xml_node node, const std::string& path) {
    const Picture* drawn = assets_.FindPicture(path);
    Picture picture = drawn ? *drawn : Picture{};  // only the colour may be new
    // Works on a copy, so a failed read leaves the stored picture as it was.
    if (file_.Read(node, {{"size", &picture.size}, {"colour", &picture.colour}})) {
      assets_.pictures[path] = picture;
    }
  }

  void ReadAnimation(pugi::xml_node node, const std::string& path, const std::string& folder) {
    Animation animation;
    if (!file_.Read(node, {{"size", &animation.size}})) return;
    for (const pugi::xml_node child : node.children()) {
      const std::string name = child.attribute("name").value();
      Function function;
      if (child.name() != std::string_view("function")) {
        Unknown(child);
      } else if (!Named(child, "").empty() && Sensible(child) &&
                 ReadFunction(child, folder, function)) {
        // Pictures named in the element win; only without them are the numbered ones looked for.
        // This has to follow ReadFunction, which fills the list.
        if (function.pictures.empty()) function.pictures = assets_.PicturesOf(path, name);
        animation.functions[name] = std::move(function);
      }
    }
    // An animation without a size takes that of the picture with its own path, or else that of the
    // first function whose first picture is known. If neither exists, the size stays zero.
    if (animation.size == Size{}) {
      const Picture* picture = assets_.FindPicture(path);
      for (const auto& [name, function] : animation.functions) {
        if (!picture && !function.pictures.empty()) {
          picture = assets_.FindPicture(function.pictures[0]);
        }
      }
      if (picture) animation.size = picture->size;
    }
    assets_.animations[path] = std::move(animation);
  }

  bool ReadFunction(pugi::xml_node node, const std::string& folder, Function& function) const {
    if (!file_.Read(node, {{"frames", &function.frames},
                           {"loop", &function.loop},
                           {"pictures", &function.pictures},
                           {"fade", &function.fade},
                           {"idle", &function.idle}})) {
      return false;
    }
    // A wrong idle move drops this function alone; ReadAnimation still stores the animation with
    // its others.
    if (!function.idle.empty() && !IsIdleMove(function.idle)) {
      file_.Fault(node, "there is no idle move \"" + function.idle + "\"");
      return false;
    }
    for (std::string& picture : function.pictures) picture = AssetPath(folder, picture);
    for (const pugi::xml_node tag : node.children()) {
      if (Named(tag, "").empty()) continue;
      // The entry is made before its places are read, so a tag without children is still known. A
      // second tag of the same name adds to the same list.
      auto& places = function.tags[tag.attribute("name").value()];
      for (const pugi::xml_node child : tag.children()) {
        TagPlace place;
        // Starts at 1 by 1, so a place without a scale keeps its natural size.
        Point scale{1, 1};
        if (!file_.Read(child, {{"at", &place.at}, {"ang", &place.ang}, {"scale", &scale}}))
          continue;
        place.scale_x = scale.x;
        place.scale_y = scale.y;
        places.push_back(place);
      }
    }
    return true;
  }

  void ReadVideo(pugi::xml_node node, const std::string& path, const std::string& folder) {
    Video video;
    // Zero stands for a length that isn't given; it is then the sum of the accepted shots, so
    // shots of 2 and 3.5 seconds make 5.5. Without a sum it becomes 1, so that a video always has
    // a length above zero.
    video.seconds = 0;
    if (!file_.Read(node, {{"seconds", &video.seconds}, {"size", &video.size}})) return;
    double shown = 0;
    for (const pugi::xml_node child : node.children()) {
      Shot shot;
      // By default a shot has no offset and a zoom of 1. `to` starts empty so that a missing one
      // can be told apart and take the values of `from`, which makes the shot stand still.
      std::vector<double> from{0, 0, 1}, to;
      if (child.name() != std::string_view("shot")) {
        Unknown(child);
        continue;
      }
      if (!Sensible(child) || !file_.Read(child, {{"picture", &shot.picture},
                                                  {"seconds", &shot.seconds},
                                                  {"from", &from},
                                                  {"to", &to},
                                                  {"fade", &shot.fade}})) {
        continue;
      }
      if (to.empty()) to = from;
      if (from.size() != 3 || to.size() != 3) {
        file_.Fault(child, "\"from\" and \"to\" are an offset and a zoom: three numbers");
        continue;
      }
      shot.picture = AssetPath(folder, shot.picture);
      shot.from_x = from[0];
      shot.from_y = from[1];
      shot.from_zoom = from[2];
      shot.to_x = to[0];
      shot.to_y = to[1];
      shot.to_zoom = to[2];
      shown += shot.seconds;
      video.shots.push_back(std::move(shot));
    }
    if (video.seconds <= 0) video.seconds = shown > 0 ? shown : 1;
    assets_.videos[path] = std::move(video);
  }

  void ReadSound(pugi::xml_node node, const std::string& path) {
    double seconds = 1;
    std::string cue;
    if (!file_.Read(node, {{"seconds", &seconds}, {"cue", &cue}})) return;
    assets_.sounds[path] = seconds;
    // A cue makes this sound be heard as another: Heard gives the cue's path in place of its own.
    // A cue that already starts with "assets/" isn't put below the sounds folder.
    if (!cue.empty()) assets_.cues[path] = AssetPath("assets/sounds/", cue);
  }

  void ReadParticles(pugi::xml_node node, const std::string& path) {
    Particles p;
    if (file_.Read(node, {{"rate", &p.rate},
                          {"life", &p.life},
                          {"speed", &p.speed},
                          {"size", &p.size},
                          {"spread", &p.spread},
                          {"direction", &p.direction},
                          {"gravity", &p.gravity},
                          {"colour", &p.colour},
                          {"shape", &p.shape}})) {
      assets_.particles[path] = std::move(p);
    }
  }

  const XmlFile& file_;
  Assets& assets_;
};

}  // namespace

void Assets::LoadAll(const std::filesystem::path& root, Log& log) {
  ReadPairs((root / "pictures.txt").string(), log, [this](std::string path, std::string text) {
    const auto size = Numbers(text);
    // A line whose text isn't exactly two numbers is passed over without a word in the log.
    if (size && size->size() == 2) pictures[std::move(path)].size = {(*size)[0], (*size)[1]};
  });
  std::error_code ignored;
  // With the error code, a missing fonts folder gives an empty loop instead of an exception.
  for (const auto& font : std::filesystem::directory_iterator(root / "fonts", ignored)) {
    // The key has no extension: "title.ttf" is found as "assets/fonts/title", while the value
    // keeps the real path.
    fonts["assets/fonts/" + font.path().stem().string()] = font.path().string();
  }
  const std::string list = (root / "files.txt").string();
  std::ifstream files(list);
  if (!files) log.Write("ERROR: there is no " + list, list);
  for (std::string name; std::getline(files, name);) {
    const std::string file = (root / name).string();
    // A missing file is only logged, and loading goes on.
    if (!std::filesystem::exists(file, ignored)) log.Write("ERROR: there is no " + file, file);
  }
  for (const auto& table : FilesNamed("assets.xml", root)) {
    Load(table.string(), log, AssetFolder(table, root));
  }
}

// True means that there was a root to read, not that its elements were all accepted.
bool Assets::Load(const std::string& file, Log& log, const std::string& folder) {
  const XmlFile xml(file, "assets", log);
  Table(xml, *this).Read(xml.root(), folder);
  return !xml.root().empty();
}

/// Each picture stands still around its time, or there would be two poses in each other.
std::pair<double, double> Function::Change(size_t picture) const {
  // Needs at least two pictures and an index from 1 up, which both callers see to. Three pictures
  // over 4 seconds have a step of 2, so picture 1 comes in around second 1 and picture 2 around
  // second 3; with a fade of 0.5 the first change runs from 0.75 to 1.25.
  const double step = seconds() / double(pictures.size() - 1);
  // The fade is cut to one step, so that a change ends no later than the next begins.
  const double middle = (double(picture) - 0.5) * step, half = std::min(fade, step) / 2;
  return {middle - half, middle + half};
}

// Equal pictures at the start show no change, so for A, A, B this is the change to the third. With
// no change at all it is one fade's length from the start, cut to the whole duration.
std::pair<double, double> Function::FirstChange() const {
  size_t first = 1;
  while (first < pictures.size() && pictures[first] == pictures[0]) ++first;
  if (first >= pictures.size()) return {0, std::min(fade, seconds())};
  return Change(first);
}

// Searches from the end in the same way: for A, B, B it is the change to the second picture. The
// test for an empty list keeps size() - 1 from wrapping round to a huge index.
std::pair<double, double> Function::LastChange() const {
  size_t last = pictures.empty() ? 0 : pictures.size() - 1;
  while (last > 0 && pictures[last] == pictures[last - 1]) --last;
  if (last == 0) return {std::max(seconds() - fade, 0.0), seconds()};
  return Change(last);
}

const Picture* Assets::FindPicture(std::string_view res) const { return Find(pictures, res); }
const Animation* Assets::FindAnimation(std::string_view res) const { return Find(animations, res); }
const Video* Assets::FindVideo(std::string_view res) const { return Find(videos, res); }
const Particles* Assets::FindParticles(std::string_view res) const { return Find(particles, res); }
const double* Assets::FindSound(std::string_view path) const { return Find(sounds, path); }

std::string Assets::Heard(std::string_view path) const {
  const std::string* cue = Find(cues, path);
  return cue ? *cue : std::string(path);
}

bool Assets::Exists(std::string_view path) const {
  const size_t dot = path.rfind('.');
  // Cuts off an extension, but only when no slash follows the dot: "assets/hall/door.png" becomes
  // "assets/hall/door", while the dot in "assets/a.b/door" stays.
  if (dot != path.npos && path.find('/', dot) == path.npos) path = path.substr(0, dot);
  return FindPicture(path) || FindAnimation(path) || FindVideo(path) || FindParticles(path) ||
         FindSound(path) || fonts.contains(path);
}

std::vector<std::string> Assets::PicturesOf(const std::string& animation,
                                            const std::string& function) const {
  std::vector<std::string> found;
  // Counts from 1 and stops at the first gap: with _1, _2 and _4 only two are found.
  for (int i = 1;; ++i) {
    std::string path = animation + "_" + function + "_" + std::to_string(i);
    if (!FindPicture(path)) return found;
    found.push_back(std::move(path));
  }
}

std::string AssetFolder(const std::filesystem::path& file, const std::filesystem::path& root) {
  // For "rooms/hall/assets.xml" below the root this is "rooms/hall", which gives
  // "assets/rooms/hall/". A file in the root itself, or outside it, gets plain "assets/".
  const std::string below = file.lexically_relative(root).parent_path().generic_string();
  return below.empty() || below.starts_with("..") ? "assets/" : "assets/" + below + "/";
}

std::string AssetPath(const std::string& folder, const std::string& name) {
  // A full path comes back unchanged, so applying this twice does no harm. An empty name stays
  // empty instead of turning into the folder's path.
  return name.empty() || name.starts_with("assets/") ? name : folder + name;
}

// ReadFunction refuses a function whose idle move isn't in this list, so a new move has to be
// added here before a table can use it.
bool IsIdleMove(std::string_view name) {
  return IsOneOf(name, {"sway", "breathe", "glow", "blink"});
}

}  // namespace engine
