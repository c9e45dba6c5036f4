// What is drawn from: picture files, drawings made on the spot and texts, each made once and kept
// while it is in use.
#pragma once

#include <SDL.h>

#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "platform/engine.h"

namespace engine {

/// Nothing to draw when there is no texture. Its size is in pixels.
struct Image {
  SDL_Texture* texture = nullptr;
  int w = 0, h = 0;
};

class Textures {
 public:
  Textures(SDL_Renderer* renderer, Engine& engine);
  ~Textures();
  Textures(const Textures&) = delete;

  /// The picture file of an asset, in a version that suits this many pixels of width.
  Image Picture(std::string_view asset, double pixels);

  /// A drawing in SVG, which is asked for only when this key is new.
  Image Drawing(const std::string& key, int w, int h, const std::function<std::string()>& svg);

  /// A white text, or its outline when that is wider than 0 pixels.
  Image Text(const std::string& text, const std::string& font, double size, double scale,
             int outline = 0);

  /// Once a picture: what hasn't been drawn for a long time goes when memory runs short.
  void Tidy();

 private:
  struct Entry {
    std::vector<Image> sizes;  // each half as large as the one before; none: there is no such thing
    uint64_t used = 0;
  };
  struct Hash {
    using is_transparent = void;
    size_t operator()(std::string_view s) const { return std::hash<std::string_view>{}(s); }
  };
  Entry& Add(std::string key, SDL_Surface* surface, bool smaller_too);
  Image Upload(SDL_Surface* surface);
  void Free(Entry& entry);

  SDL_Renderer* renderer_;
  Engine& engine_;
  std::unordered_map<std::string, Entry, Hash, std::equal_to<>> entries_;
  std::string key_;
  uint64_t now_ = 0;
  size_t bytes_ = 0;
};

}  // namespace engine
