/*
 * Finds the first numbered name that neither the disk nor the engine's list of screenshots holds,
 * and asks the engine for that picture.
 */
#include "game/shared/cheater/tools/screenshot.h"

#include <algorithm>
#include <filesystem>

namespace game::cheater {

void RequestScreenshot(engine::Engine& engine, const std::string& name) {
  const std::filesystem::path folder = engine.options.saves / "screenshots";
  std::error_code ignored;
  // An error is ignored, so a folder that cannot be made does not throw here.
  std::filesystem::create_directories(folder, ignored);
  for (int number = 1;; ++number) {
    const std::string file = (folder / (name + "_" + std::to_string(number) + ".png")).string();
    if (!std::filesystem::exists(file, ignored) && !std::ranges::count(engine.screenshots, file)) {
      return engine.Screenshot(file);
    }
  }
}

}  // namespace game::cheater
