#pragma once

#include <SDL.h>

#include <filesystem>
#include <stdexcept>
#include <string>

namespace engine {

inline std::filesystem::path Taken(char* sdl_path, const std::string& what) {
  if (!sdl_path) throw std::runtime_error("there is no folder " + what);
  const std::filesystem::path path = sdl_path;
  SDL_free(sdl_path);
  return path;
}

/// The assets that were built beside this program.
inline std::filesystem::path AssetFolder() {
  return Taken(SDL_GetBasePath(), "of this program") / "assets";
}

/// In the user's data folder, "~/.local/share/hidden-hall" unless XDG_DATA_HOME says otherwise.
inline std::filesystem::path SaveFolder() {
  return Taken(SDL_GetPrefPath("", "hidden-hall"), "for the saves; name one with --saves");
}

}  // namespace engine
