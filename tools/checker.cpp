// checker [ASSETS]: loads all data as the game does and prints one line for each fault in it. It
// runs in the project's folder, since it also looks for the texts that the code names.
#include <fstream>
#include <iostream>
#include <iterator>
#include <set>
#include <string>
#include <string_view>
#include <utility>

#include "game/levels/common/port/port.h"
#include "game/levels/common/search/finds.h"
#include "game/levels/common/search/searched_scene.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/places.h"
#include "game/levels/common/story/story.h"
#include "game/shared/chapters.h"
#include "game/shared/dialogs/dialogs.h"
#include "game/shared/events.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"
#include "game/shared/profiles.h"
#include "game/shared/save.h"
#include "platform/check.h"
#include "platform/config.h"
#include "platform/host/folders.h"
#include "platform/host/painter.h"
#include "platform/host/speaker.h"
#include "platform/scene_file.h"
#include "tools/player/hint_follower.h"
#include "tools/player/reach.h"

namespace {

namespace fs = std::filesystem;

/// "assets/levels/NAME/mod_NAME" is a chapter, everything else a part of one.
bool IsChapter(const fs::path& module) {
  const std::string name = module.parent_path().filename().string();
  return module == "assets/levels/" + name + "/mod_" + name;
}

bool IsPlace(const fs::path& module) {
  const std::string folder = module.parent_path().filename().string();
  return module.filename().string().starts_with("mod_") &&
         (folder.starts_with("rm_") || folder.starts_with("ho_") || folder.starts_with("mg_"));
}

/// What a widget writes over the scene has to be read on any picture: it needs an outline, or
/// something of the widget behind it.
bool IsWrittenOnTheScene(const engine::Object& text, const engine::Object& widget) {
  const auto lies_behind = [&text](const auto& self, const engine::Object& part) -> bool {
    engine::Rect area;
    game::Point at = text.ScenePosition();
    if (&part != &text && (part.alp > 0 || text.HangsBelow(part)) && part.ToOwn(at) &&
        part.DrawnArea(area) && area.Contains(at)) {
      return true;
    }
    return std::ranges::any_of(part.Children(), [&](auto* child) { return self(self, *child); });
  };
  return !text.display_outline && !lies_behind(lies_behind, widget);
}

/// Watches a hidden-object scene while it is played by its hints: from the moment when something
/// can be done, three quarters of what the player then aims at must answer.
class Watcher {
 public:
  Watcher(tools::Session& session, const game::SearchedScene& scene, std::set<std::string>& faults)
      : session_(session), scene_(scene), faults_(faults) {
    hint_ = session.engine().messages.Subscribe("Command_Effect_ShowHoHint",
                                                [this](const game::Value&) { Look(); });
  }

 private:
  void Look() {
    for (const game::SceneTask& task : scene_.Tasks()) {
      if (task.count == 0) continue;
      for (const auto& step : task.hint) {
        if (!game::IsPossible(session_.engine().scene, step)) continue;
        for (const std::string& object : step) Look(object);
      }
    }
  }

  void Look(const std::string& name) {
    constexpr int kParts = 8;
    const engine::Object& object = session_.engine().scene[name];
    engine::Rect area;
    if (!seen_.insert(name).second || !object.HitArea(area)) return;
    int open = 0;
    std::string above = "nothing";
    for (int i = 0; i < kParts * kParts; ++i) {
      const game::Point at = object.World()({area.x + area.w * (i / kParts + 0.5) / kParts,
                                             area.y + area.h * (i % kParts + 0.5) / kParts});
      const engine::Object* hit = session_.engine().scene.Hit(at);
      if (hit == &object) {
        ++open;
      } else if (hit) {
        above = hit->name();
      }
    }
    if (open * 4 < 3 * kParts * kParts) faults_.insert(name + ": lies below " + above);
  }

  tools::Session& session_;
  const game::SearchedScene& scene_;
  std::set<std::string>& faults_;
  std::set<std::string> seen_;
  engine::Subscription hint_;
};

class Checker {
 public:
  explicit Checker(fs::path assets) : assets_(std::move(assets)) {}

  /// The first seconds of a chapter, with every other module that lies in its folder.
  void Chapter(const std::string& module) {
    const std::string folder = fs::path(module).parent_path().string() + "/";
    const std::string chapter = fs::path(module).parent_path().filename().string();
    tools::Session session(assets_);
    session.NewPlayer("Checker", 1);
    if (chapter != "workshop") ForgetWorkshop(session.engine().strings);
    session.StartChapter(chapter);
    loaded_.insert(module);
    for (const std::string& place : session.game().chapter.room_names) {
      loaded_.insert(folder + place + "/mod_" + place.substr(place.find('_') + 1));
    }
    bool complete = true;
    for (const auto& [other, factory] : game::Registration::All()) {
      if (!other.starts_with(folder) || !loaded_.insert(other).second) continue;
      if (IsPlace(other) && !session.game().chapter.room_names.empty() && chapter != "workshop") {
        faults_.insert(other + ": isn't in the list of mod_" + chapter + ".cpp");
        complete = false;
      }
      if (session.engine().modules.Find(game::ShortName(fs::path(other).filename().string())))
        continue;
      session.game().LoadModule(other);
    }
    if (!complete) return;  // else all that is missing with such a place would be told too
    for (const std::string& fault : session.game().story->Check()) faults_.insert(fault);
    CheckNarration(session.game());
    CheckUses(session.game());
    CheckHandlers(session.game());
    if (chapter != "workshop") CheckWays(session.game());
    for (const engine::Object* object : session.engine().scene.All()) {
      const std::string& name = object->name();
      // A mask only lends its shape to an emitter.
      if (chapter != "workshop" && !name.ends_with("mask") && engine::NeedsStandIn(*object)) {
        faults_.insert(name + ": has no picture, so a stand-in would be seen");
      }
      const auto expect_text = [&](const std::string& text) {
        if (session.engine().strings.Has(text)) return;
        faults_.insert(name + ": there is no text " + text);
      };
      if (session.game().story->Gives(name)) expect_text("pop_" + name);
      constexpr std::string_view kTrophy = "obj_achievements_";
      if (name.starts_with(kTrophy)) {
        const std::string trophy = "str_achievement_" + name.substr(kTrophy.size());
        expect_text(trophy);
        expect_text(trophy + "_description");
      }
    }
    session.hand().Wait(3);
    for (const engine::Object* widget : session.engine().scene.interface_hub().Children()) {
      CheckWords(*widget, *widget);
    }
    Collect(session);
    for (const auto& [scene, searched] : session.game().finds->scenes) {
      Search(chapter, scene);
    }
    session.NewPlayer("Checker", 1);
    session.StartChapter(chapter);
    for (const std::string& fault : tools::OutOfReach(session.game())) faults_.insert(fault);
    CollectErrors(session);
  }

  /// The screens that only phones have.
  void Phone() {
    tools::Session session(assets_);
    session.device = "android";
    session.NewPlayer("Checker", 1);
    Collect(session);
  }

  /// What no chapter loads: modules without a chapter and scenes without a module.
  void Rest() {
    tools::Session session(assets_);
    session.NewPlayer("Checker", 1);
    for (const auto& [module, factory] : game::Registration::All()) {
      if (loaded_.insert(module).second) Load(module, session);
      if (!IsPlace(module) || !session.engine().FileOf(module, ".xml").empty()) continue;
      faults_.insert(module + ": is registered, but has no scene file");
    }
    for (const auto& entry : fs::recursive_directory_iterator(assets_)) {
      const fs::path file = entry.path();
      const std::string module =
          ("assets" / file.lexically_relative(assets_).replace_extension("")).generic_string();
      const bool sound = std::set<fs::path>{".ogg", ".wav", ".mp3"}.contains(file.extension());
      if (sound && !session.engine().assets.FindSound(module)) {
        faults_.insert(InSources(file.string()) + ": no asset table tells how long it is");
      }
      if (file.extension() == ".xml" && IsPlace(module) &&
          !game::Registration::All().contains(module)) {
        faults_.insert(InSources(file.string()) + ": no module is registered as " + module);
      }
      if (file.extension() == ".xml" && file.filename().string().starts_with("mod_") &&
          !module.starts_with("assets/levels/common/") && loaded_.insert(module).second) {
        engine::LoadSceneFile(file.string(), session.engine());
      }
    }
    CheckCode(session.engine().strings);
    for (const auto& [row, message] : session.game().dialogs->messages) {
      session.game().dialogs->Find("common")->Open(row);
      const engine::Object& words = session.engine().scene["txt_dialog_common"];
      if (words.disprawtext || session.engine().strings.Has(words.text)) continue;
      faults_.insert(words.name() + ": there is no text " + words.text);
    }
    for (const auto& [sound, seconds] : session.engine().assets.sounds) {
      if (!engine::SoundFile(session.engine(), sound).empty()) continue;
      const std::string cue = session.engine().assets.Heard(sound);
      faults_.insert(sound + ": would be silent, " +
                     (cue == sound ? "it has no cue" : "there is no " + cue));
    }
    Collect(session);
  }

  /// One line each: what the log or another row misses too is told with the event that needs it.
  std::set<std::string> Faults() const {
    std::set<std::string> faults = faults_;
    std::erase_if(faults, [this](const std::string& fault) {
      constexpr std::string_view kLogged = "ERROR: ";
      const std::string what = ": " + fault.substr(fault.starts_with(kLogged) ? kLogged.size() : 0);
      return std::ranges::any_of(faults_, [&](const std::string& other) {
        return other != fault && other.ends_with(what);
      });
    });
    return faults;
  }

 private:
  /// Its texts lie among the others, but no player comes there.
  void ForgetWorkshop(engine::Strings& strings) const {
    engine::Log ignored;
    for (const fs::path& file : TextsOf("workshop")) {
      engine::ReadPairs(file, ignored,
                        [&](const std::string& key, const std::string&) { strings.Forget(key); });
    }
  }

  std::vector<fs::path> TextsOf(const std::string& chapter) const {
    return engine::FilesNamed("strings.en.txt", assets_ / "levels" / chapter);
  }

  /// The code names most texts whole, and many are on a screen that no test opens. A key that ends
  /// in "_" or has a "{" is put together.
  void CheckCode(const engine::Strings& strings) {
    constexpr std::pair<const char*, const char*> kNames[] = {
        {"\"bbt_", ""}, {"\"ifo_", ""},      {"\"pop_", ""},         {"\"str_", ""},
        {"\"tsk_", ""}, {"\"need_", "bbt_"}, {"ShowBbt(\"", "bbt_"}, {"ShowBbt('", "bbt_"}};
    for (const auto& entry : fs::recursive_directory_iterator("game")) {
      if (entry.path().extension() != ".cpp" && entry.path().extension() != ".xml") continue;
      std::ifstream file(entry.path());
      const std::string code(std::istreambuf_iterator<char>(file), {});
      for (const auto& [name, before] : kNames) {
        for (size_t at = 0; (at = code.find(name, at)) != code.npos;) {
          const size_t line = code.rfind('\n', at) + 1;
          const std::string_view left = std::string_view(code).substr(line, at - line);
          const bool is_text = left.find("//") == left.npos && !left.ends_with("DefineAction(");
          at = code.find_first_of("\"'", at) + 1;
          const std::string key = before + code.substr(at, code.find(code[at - 1], at) - at);
          if (!is_text || key.ends_with('_') || key.find('{') != key.npos || strings.Has(key))
            continue;
          faults_.insert(entry.path().string() + ": there is no text " + key);
        }
      }
    }
  }

  /// What the narrator has to say of a place or an event needs one of that name.
  void CheckNarration(game::Game& game) {
    const game::Chapter& chapter = game.chapter;
    const auto check = [&](const std::string& key, const std::string&) {
      const std::string subject = game::ShortName(game::ShortName(key));
      const bool of_place = key.starts_with("bbt_opn_"), of_event = key.starts_with("bbt_after_");
      if ((of_place && !std::ranges::count(chapter.room_names, subject, game::ShortName)) ||
          (of_event && game::GetObjectPrefix(subject) &&
           !std::ranges::count(chapter.progress_names, subject))) {
        faults_.insert(key + ": there is no " + subject);
      }
    };
    engine::Log ignored;
    for (const fs::path& file : TextsOf(game.chapter.name)) engine::ReadPairs(file, ignored, check);
  }

  /// Whoever clicks the place without the item learns what is wrong there.
  void CheckUses(const game::Game& game) {
    for (const std::string& event : game.hints->All()) {
      const game::HintRecord& hint = *game.hints->Find(event);
      const engine::Object& place = game.scene.Optional(hint.use_place);
      if (hint.type != game::HintType::kUse || !place || place.on_press) continue;
      faults_.insert(event + ": a click on " + place.name() +
                     " without the item has no answer; give the row a `need`");
    }
  }

  /// A handler whose event is misspelt never runs. Phases of an event begin with its name, and what
  /// is of no kind that the story has is no progress.
  void CheckHandlers(const game::Game& game) {
    const auto& story = game.chapter.progress_names;
    for (const std::string& awaited : game.events->Names()) {
      const auto is_raised = [&](const std::string& event) {
        return (awaited + "_").starts_with(event + "_");
      };
      if (std::ranges::count(story, game::GetObjectPrefix(awaited), game::GetObjectPrefix) > 0 &&
          std::ranges::none_of(story, is_raised)) {
        faults_.insert(awaited + ": a handler waits for it, but it isn't in the story");
      }
    }
  }

  void CheckWords(const engine::Object& object, const engine::Object& widget) {
    if (object.kind() == engine::Kind::kText && IsWrittenOnTheScene(object, widget)) {
      faults_.insert(object.name() + ": is written on the bare scene without an outline");
    }
    for (const engine::Object* child : object.Children()) CheckWords(*child, widget);
  }

  /// A player finds an exit by its light, and a room that he has seen on the map. He enters a place
  /// from one before it, and can go back there.
  void CheckWays(game::Game& game) {
    const auto& lights = game.port->GetCurListGates();
    for (const engine::Object* object : game.scene.All()) {
      const std::string& name = object->name();
      if (!name.starts_with("grm_") || name.ends_with("_focus")) continue;
      const std::string light = name + "_focus";
      if (!std::ranges::count(lights, light, &game::Port::Gate::glow)) {
        faults_.insert(name + ": has no light " + light);
      }
    }
    if (!game.scene.Exists("int_map")) return;  // screens of a menu
    const auto& places = game.chapter.room_names;
    for (auto place = places.begin(); place != places.end(); ++place) {
      bool way_in = place == places.begin();
      for (auto before = places.begin(); before != place; ++before) {
        if (!game.scene.Exists(game::Places::GateName(*before, *place))) continue;
        way_in = true;
        const std::string back = game::Places::GateName(*place, *before);
        if (!game.scene.Exists(back)) faults_.insert(*place + ": there is no way back " + back);
      }
      if (!way_in) faults_.insert(*place + ": no place before it has a gate there");
    }
    for (const std::string& room : places) {
      if (!room.starts_with("rm_")) continue;
      const std::string name = game::ShortName(room);
      const std::string picture = "assets/levels/" + game.chapter.name + "/" + room + "/miniback";
      for (const auto& [there, what] :
           {std::pair<bool, std::string>{game.scene.Exists("obj_map_impl_" + name + "_spot"),
                                         "spot on the map"},
            {game.engine.assets.FindPicture(picture) != nullptr, "picture miniback"},
            {game.engine.strings.Has("pop_" + name),
             "text pop_" + name + ", its name on the map"}}) {
        if (!there) faults_.insert(room + ": has no " + what);
      }
    }
  }

  /// Another look for a widget has the objects of its usual one, and so a session of its own.
  void Load(const std::string& module, tools::Session& shared) {
    if (!module.starts_with("assets/interface/") || !module.ends_with("_impl")) {
      shared.game().LoadModule(module);
      return;
    }
    tools::Session own(assets_);
    own.NewPlayer("Checker", 1);
    own.game().LoadModule(module);
    Collect(own);
  }

  /// Plays the scene to its end. Everything that comes before it in the story is done.
  void Search(const std::string& chapter, const std::string& scene) {
    const std::string win = "win_" + scene;
    tools::Session session(assets_);
    session.NewPlayer("Checker", game::kAdvanced);  // nobody explains anything
    session.StartChapter(chapter);
    session.game().chapters->JumpTo({.breakpoint = win});
    game::SaveTable& save = session.game().save;
    if (game::Progress* opened = save.Event(save.currentprogress, "opn_" + scene)) *opened = {};
    session.game().profiles->Save();
    session.StartAgain(false);
    session.hand().Wait(1.5);

    game::Game* game = &session.game();
    const game::SearchedScene& searched = *game->finds->scenes.at(scene);
    const Watcher watcher(session, searched, faults_);
    GoTo(session, searched.place());
    try {
      tools::HintFollower follower(session);
      while (!game->flags->Done(win)) follower.Next();
    } catch (const std::runtime_error& fault) {
      faults_.insert(win + ": " + fault.what());
    }
    CollectErrors(session);
  }

  static void GoTo(tools::Session& session, const game::HintRecord& place) {
    game::Game& game = session.game();
    const bool zone = place.zz.starts_with("zz_");
    if (place.room == game::kCloseUpRoom) {
      game.places->ShowComplexItem(game::ShortName(game::ShortName(place.zz)));
    } else {
      game.navigation->GotoRoom(zone ? place.room : place.zz);
    }
    session.hand().Wait(1.5);
    if (zone) game.navigation->GotoSubRoom(place.zz);
    session.hand().Wait(1);
  }

  void CollectErrors(tools::Session& session) {
    for (const std::string& error : session.TakeErrors()) faults_.insert(InSources(error));
  }

  void Collect(tools::Session& session) {
    CollectErrors(session);
    for (const std::string& fault : engine::CheckData(session.engine())) faults_.insert(fault);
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

  const fs::path assets_;
  std::set<std::string> loaded_, faults_;
};

}  // namespace

int main(int count, char** arguments) {
  Checker checker(count > 1 ? fs::absolute(arguments[1]) : engine::AssetFolder());
  for (const auto& [module, factory] : game::Registration::All()) {
    if (IsChapter(module)) checker.Chapter(module);
  }
  checker.Phone();
  checker.Rest();
  const std::set<std::string> faults = checker.Faults();
  for (const std::string& fault : faults) std::cout << fault << '\n';
  return faults.empty() ? 0 : 1;
}
