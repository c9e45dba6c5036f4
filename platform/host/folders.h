#pragma once

#include <SDL.h>

#include <filesystem>

namespace engine {

inline std::filesystem::path Taken(char* sdl_path) {
  const std::filesystem::path path = sdl_path ? sdl_path : ".";
  SDL_free(sdl_path);
  return path;
}

/// The assets that were built beside this program.
inline std::filesystem::path AssetFolder() { return Taken(SDL_GetBasePath()) / "assets"; }

/// In the user's data folder, "~/.local/share/hidden-hall" unless XDG_DATA_HOME says otherwise.
inline std::filesystem::path SaveFolder() { return Taken(SDL_GetPrefPath("", "hidden-hall")); }

}  // namespace engine
