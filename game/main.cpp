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

namespace {

constexpr const char* kUsage =
    "usage: hidden-hall [OPTION VALUE]...\n"
    "  --chapter NAME     start there and not in the menu\n"
    "  --saves FOLDER     where profiles and settings are kept\n"
    "  --language CODE    of texts, such as \"en\"\n";

struct Arguments {
  std::optional<std::string> chapter;
  engine::Options options{.developer = DEVELOPER};
};

/// Nothing when they can't be read.
std::optional<Arguments> Read(int count, char** words) {
  Arguments arguments;
  for (int i = 1; i < count; i += 2) {
    const std::string_view option = words[i];
    if (i + 1 == count) return std::nullopt;
    if (option == "--chapter") {
      arguments.chapter = words[i + 1];
    } else if (option == "--saves") {
      arguments.options.saves = words[i + 1];
    } else if (option == "--language") {
      arguments.options.language = words[i + 1];
    } else {
      return std::nullopt;
    }
  }
  return arguments;
}

void Play(const Arguments& arguments) {
  engine::Engine engine(arguments.options);
  if (engine::FilesNamed("strings." + engine.strings.language + ".txt", engine.options.assets)
          .empty()) {
    throw std::runtime_error("there are no texts in the language " + engine.strings.language);
  }
  engine.random.Seed(std::random_device()());
  if (DEVELOPER) engine.log.sink = [](const std::string& line) { std::cerr << line << '\n'; };
  engine::Window window(engine, "Hidden Hall");
  game::Run run(engine);
  game::Launch(run);
  if (arguments.chapter) {
    const bool lost = engine.profiles.state() == engine::Profiles::State::kDamagedList;
    if (!engine.profiles.current() && engine.profiles.Add("Player")) {
      game::Profiles& profiles = *run.game->profiles;
      lost ? profiles.BeginAnew("Player") : profiles.ProfileSet("Player", true);
    }
    run.game->chapters->LevelSwitch(*arguments.chapter);
    if (!engine.loading_screen) throw std::runtime_error("there is no such chapter");
  }
  window.Run();
}

}  // namespace

int main(int count, char** words) {
  if (count == 2 && words[1] == std::string_view("--help")) {
    std::cout << kUsage;
    return 0;
  }
  auto arguments = Read(count, words);
  if (!arguments) {
    std::cerr << kUsage;
    return 2;
  }
  arguments->options.assets = engine::AssetFolder();
  if (arguments->options.saves == engine::Options().saves) {
    arguments->options.saves = engine::SaveFolder();
    // It keeps its progress where the main story does, so it gets players of its own.
    if (arguments->chapter == "workshop") arguments->options.saves /= "workshop";
  }
  try {
    Play(*arguments);
  } catch (const std::exception& fault) {
    std::cerr << "The game can't run: " << fault.what() << std::endl;
    return 1;
  }
  return 0;
}
