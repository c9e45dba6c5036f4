// What is drawn from: picture files, drawings made on the spot and texts, each made once and kept
// while it is in use.
#pragma once

#include <SDL.h>

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <tuple>
#include <unordered_map>
#include <vector>

#include "platform/engine.h"
#include "platform/host/canvas.h"
#include "platform/host/decoder.h"

namespace engine {

/// Nothing to draw when there is no texture. Its size is in pixels.
struct Image {
  SDL_Texture* texture = nullptr;
  int w = 0, h = 0;
};

/// A picture in just the size in which it is seen, without its empty margins.
struct Still {
  Image image;
  int x = 0, y = 0;  // where it begins in the whole picture
};

class Textures {
 public:
  Textures(SDL_Renderer* renderer, Engine& engine);
  ~Textures();
  Textures(const Textures&) = delete;

  /// The picture file of an asset, in a version that suits this many pixels of width.
  Image Picture(std::string_view asset, double pixels);

  /// The same, or a part of it in fractions, to be copied pixel by pixel. A size below 0 mirrors
  /// it. Only without a graphics card, where scaling takes most of the time, and only in its own
  /// size or in one that it has kept for a moment; else it has no texture.
  Still StillPicture(std::string_view asset, int w, int h, const Rect& part = {0, 0, 1, 1});

  /// A drawing in SVG, which is asked for only when this key is new.
  Image Drawing(const std::string& key, int w, int h, const std::function<std::string()>& svg);

  /// A white text, or its outline when that is wider than 0 pixels.
  Image Text(const std::string& text, const std::string& font, double size, double scale,
             int outline = 0);

  /// The picture will be drawn soon, so it is read meanwhile; an urgent one before the others.
  void Expect(std::string_view asset, bool urgent = false);
  void ExpectNothing();
  /// More could be expected without crowding out what was expected first.
  bool HasRoomAhead() const;

  /// Once a picture: takes over what has been read, and frees what was drawn longest ago when
  /// memory runs short.
  void Tidy();

  bool software() const { return software_; }  // there is no graphics card
  double scale = 1;  // pixels of a unit of the field; no picture is kept larger than that needs

 private:
  struct Entry {
    std::vector<Image> sizes;  // each half as large as the one before; none: there is no such thing
    Rect filled;               // the part that isn't empty, in fractions of the whole
    bool reduced = false;      // its file holds a larger size
    uint64_t used = 0;
  };
  struct Fitted {
    Still still;
    uint64_t since = 0, used = 0;
  };
  struct Hash {
    using is_transparent = void;
    size_t operator()(std::string_view s) const { return std::hash<std::string_view>{}(s); }
  };
  void Add(std::string key, SDL_Surface* surface);
  void Add(const std::string& asset, const Decoded& decoded);
  std::optional<Decoder::Job> JobFor(std::string_view asset, double pixels) const;
  Image Upload(SDL_Surface* surface, bool opaque = false);
  void Free(Entry& entry);
  Still Fit(std::string_view asset, int w, int h, const Rect& part);

  SDL_Renderer* renderer_;
  Engine& engine_;
  const bool software_;
  std::unordered_map<std::string, Entry, Hash, std::equal_to<>> entries_;
  template <typename Text>
  using Seen = std::tuple<Text, int, int, double, double, double, double>;  // size and part
  std::map<Seen<std::string>, Fitted, std::less<>> fitted_;
  std::string key_;
  uint64_t now_ = 0;
  size_t bytes_ = 0, expected_bytes_ = 0;
  Decoder decoder_;
};

}  // namespace engine
