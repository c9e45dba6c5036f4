// Loads all data as the game does and prints one line for each fault in it.
#include <iostream>
#include <regex>
#include <set>
#include <string>
#include <utility>

#include "game/levels/common/story.h"
#include "platform/scene_file.h"
#include "tools/folders.h"
#include "tools/script.h"

namespace {

namespace fs = std::filesystem;

/// "assets/levels/NAME/mod_NAME" is a chapter, everything else a part of one.
bool IsChapter(const fs::path& module) {
  return module.filename() == "mod_" + module.parent_path().filename().string();
}

class Checker {
 public:
  /// The first seconds of a chapter, with every other module that lies in its folder.
  void Chapter(const std::string& module) {
    const std::string folder = fs::path(module).parent_path().string() + "/";
    tools::Session session(assets_);
    session.NewPlayer("Checker", 0);
    session.StartChapter(fs::path(module).parent_path().filename().string());
    loaded_.insert(module);
    for (const std::string& place : session.game().chapter.room_names) {
      loaded_.insert(folder + place + "/mod_" + place.substr(place.find('_') + 1));
    }
    for (const auto& [other, factory] : game::Registration::All()) {
      if (!other.starts_with(folder) || !loaded_.insert(other).second) continue;
      session.game().LoadModule(other);
    }
    for (const std::string& fault : session.game().story->Check()) faults_.insert(fault);
    session.hand().Wait(3);
    Collect(session);
  }

  /// What no chapter loads: modules without a chapter and scenes without a module.
  void Rest() {
    tools::Session session(assets_);
    session.NewPlayer("Checker", 0);
    for (const auto& [module, factory] : game::Registration::All()) {
      if (loaded_.insert(module).second) session.game().LoadModule(module);
    }
    for (const auto& entry : fs::recursive_directory_iterator(assets_)) {
      const fs::path file = entry.path();
      const std::string module =
          ("assets" / file.lexically_relative(assets_).replace_extension("")).generic_string();
      if (file.extension() == ".xml" && file.filename().string().starts_with("mod_") &&
          !module.starts_with("assets/levels/common/") && loaded_.insert(module).second) {
        engine::LoadSceneFile(file.string(), session.engine());
      }
    }
    Collect(session);
  }

  const std::set<std::string>& faults() const { return faults_; }

 private:
  void Collect(tools::Session& session) {
    static const std::regex kFault("^(ERROR|FATAL|[^ ]+:[0-9]+: )");
    for (const std::string& line : session.engine().log.lines()) {
      if (std::regex_search(line, kFault)) faults_.insert(InSources(line));
    }
    for (const engine::Object* object : session.engine().scene.All()) Check(session, *object);
  }

  void Check(tools::Session& session, const engine::Object& object) {
    const engine::Engine& engine = session.engine();
    if (!object.res.empty() && !engine.assets.Exists(object.res)) {
      faults_.insert(object.name() + ": there is no asset " + object.res);
    }
    if (!object.text.empty() && !object.disprawtext && !engine.strings.Has(object.text)) {
      faults_.insert(object.name() + ": there is no text " + object.text);
    }
  }

  /// Names the file that a person edits, and not its copy among the assets.
  std::string InSources(std::string line) const {
    const std::string workshop = (assets_ / "levels/workshop/").string();
    const std::string others = assets_.string() + "/";
    for (const auto& [copy, source] : {std::pair{workshop, "tests/workshop/"}, {others, "game/"}}) {
      if (line.starts_with(copy)) return line.replace(0, copy.size(), source);
    }
    return line;
  }

  const fs::path assets_ = tools::AssetFolder();
  std::set<std::string> loaded_, faults_;
};

}  // namespace

int main() {
  Checker checker;
  for (const auto& [module, factory] : game::Registration::All()) {
    if (IsChapter(module)) checker.Chapter(module);
  }
  checker.Rest();
  for (const std::string& fault : checker.faults()) std::cout << fault << '\n';
  return checker.faults().empty() ? 0 : 1;
}
