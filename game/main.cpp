// The game in a window.
#include <iostream>
#include <optional>
#include <random>
#include <stdexcept>
#include <string>
#include <string_view>

#include "game/shared/chapters.h"
#include "game/shared/profiles.h"
#include "platform/host/folders.h"
#include "platform/host/window.h"
#include "platform/phone.h"

namespace {

// The developer options are listed under the same condition under which Read accepts them.
constexpr const char* kUsage =
    "usage: hidden-hall [OPTION VALUE]...\n"
    "  --chapter NAME     start there and not in the menu\n"
    "  --saves FOLDER     where profiles and settings are kept\n"
#if DEVELOPER
    "  --editor on        with all developer keys, and the line of versions in the options\n"
    "  --device NAME      as android, ios, android-tablet or ios-tablet; Escape is the back key,\n"
    "                     the wheel pinches and the right button moves the zoomed picture\n"
    "  --show DIALOG      the device asks for this dialog at once, such as signin or netexit\n"
#endif
    "  --language CODE    of texts, such as \"en\"\n";

struct Arguments {
  std::optional<std::string> chapter, saves, device, show;
  std::string language;
  bool editor = false;
};

/// Nothing when they can't be read.
std::optional<Arguments> Read(int count, char** words) {
  Arguments arguments;
  // Options and values come in pairs, so the step is 2, and an option left without a value makes
  // the whole line unreadable. When an option is repeated, the last value holds.
  for (int i = 1; i < count; i += 2) {
    const std::string_view option = words[i];
    if (i + 1 == count) return std::nullopt;
    if (option == "--chapter") {
      arguments.chapter = words[i + 1];
    } else if (option == "--saves") {
      arguments.saves = words[i + 1];
    } else if (option == "--language") {
      arguments.language = words[i + 1];
    } else if (DEVELOPER && option == "--editor") {
      // Any value but "on" leaves the editor off and is no error.
      arguments.editor = words[i + 1] == std::string_view("on");
    } else if (DEVELOPER && option == "--device") {
      arguments.device = words[i + 1];
    } else if (DEVELOPER && option == "--show") {
      arguments.show = words[i + 1];
    } else {
      return std::nullopt;
    }
  }
  return arguments;
}

std::filesystem::path SavesFor(const Arguments& arguments) {
  // A folder that was asked for goes before the device, and the device before the chapter: with
  // --device and the workshop, the folder is "device".
  if (arguments.saves) return *arguments.saves;
  if (arguments.device) return engine::SaveFolder() / "device";  // its settings differ
  // It keeps its progress where the main story does, so it gets players of its own.
  return arguments.chapter == "workshop" ? engine::SaveFolder() / "workshop" : engine::SaveFolder();
}

/// False when the last save has failed.
bool Play(const Arguments& arguments) {
  // Asked before any folder is touched. This and the other failures below are thrown, and main
  // turns them into a message and the exit code 1.
  if (arguments.chapter && !game::Chapters::Exists(*arguments.chapter)) {
    throw std::runtime_error("there is no such chapter");
  }
  const std::filesystem::path saves = SavesFor(arguments);
  const std::filesystem::path assets = engine::AssetFolder();
  // For a folder that doesn't exist, is_empty gives false and sets the error code, so both have to
  // be asked.
  if (std::error_code missing; std::filesystem::is_empty(assets, missing) || missing) {
    throw std::runtime_error("its pictures, sounds and texts are missing in " + assets.string());
  }
  // Declared before the engine and so released after it: the folder stays locked until the engine
  // is gone.
  const engine::FolderLock lock(saves);
  engine::Engine engine(
      {.assets = assets, .saves = saves, .language = arguments.language, .developer = DEVELOPER});
  // Asks for the language the engine has settled on, which is why the engine has to exist first.
  // For "en" the file is strings.en.txt.
  if (engine::FilesNamed("strings." + engine.strings.language + ".txt", engine.options.assets)
          .empty()) {
    throw std::runtime_error("there are no texts in the language " + engine.strings.language);
  }
  if (arguments.device && !engine.phone->Become(*arguments.device)) {
    throw std::runtime_error("there is no such device");
  }
  engine.machine.editor = arguments.editor;
  engine.random.Seed(std::random_device()());
  if (DEVELOPER) {
    engine.log.sink = [](const std::string& line) { std::cerr << line << '\n'; };
  } else {
    engine.log.ShowBrokenAssets([](const std::string& asset) {
      std::cerr << asset << " is missing or broken: the game should be installed again\n";
    });
  }
  // Window and run both refer to the engine; declared after it, they are destroyed before it.
  engine::Window window(engine, "Hidden Hall");
  game::Run run(engine);
  game::Launch(run);
  if (arguments.chapter) {
    // Read before Add, which could change the state of the list. A chapter started directly skips
    // the menu, where a player would be chosen, so one is made here if there is none. After a
    // damaged list that player begins anew.
    const bool lost = engine.profiles.state() == engine::Profiles::State::kDamagedList;
    if (!engine.profiles.current() && engine.profiles.Add("Player")) {
      game::Profiles& profiles = *run.game->profiles;
      lost ? profiles.BeginAnew("Player") : profiles.ProfileSet("Player", true);
    }
    run.game->chapters->LevelSwitch(*arguments.chapter);
  }
  if (arguments.show) {
    engine.Update(0);  // in which the chapter is loaded
    engine.services->PortEntry("dialog", "show", *arguments.show);
  }
  if (window.Run()) return true;
  std::cerr << "The game could not be saved in " << saves.string() << std::endl;
  return false;
}

}  // namespace

// The exit code is 0 after a good run or --help, 1 when the game can't run or can't save, and 2
// when the options can't be read. --help counts only when it stands alone; followed by a value it
// is an unknown option to Read.
int main(int count, char** words) {
  if (count == 2 && words[1] == std::string_view("--help")) {
    std::cout << kUsage;
    return 0;
  }
  const auto arguments = Read(count, words);
  if (!arguments) {
    std::cerr << kUsage;
    return 2;
  }
  try {
    // An exception has left Play by the time it is reported, so the engine, the window and the
    // lock are already gone.
    return Play(*arguments) ? 0 : 1;
  } catch (const std::exception& fault) {
    std::cerr << "The game can't run: " << fault.what() << std::endl;
    return 1;
  }
}
