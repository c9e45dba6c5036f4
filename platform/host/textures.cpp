#include "platform/host/textures.h"

#include <SDL_image.h>

#include <algorithm>
#include <charconv>
#include <cmath>

namespace engine {
namespace {

constexpr size_t kBudget = size_t(512) << 20;
constexpr uint64_t kLongAgo = 600;  // pictures

struct Pixel {
  Uint8 r, g, b, a;
};

Pixel* Row(SDL_Surface* surface, int y) {
  return reinterpret_cast<Pixel*>(static_cast<Uint8*>(surface->pixels) + y * surface->pitch);
}

SDL_Surface* NewSurface(int w, int h) {
  return SDL_CreateRGBSurfaceWithFormat(0, w, h, 32, SDL_PIXELFORMAT_RGBA32);
}

/// Fully transparent pixels take the colour of a neighbour: smooth scaling mixes it in at the
/// edges.
void SpreadEdges(SDL_Surface* surface) {
  for (int y = 0; y < surface->h; ++y) {
    for (int x = 0; x < surface->w; ++x) {
      Pixel& pixel = Row(surface, y)[x];
      if (pixel.a != 0) continue;
      const int around[][2] = {{x - 1, y}, {x + 1, y}, {x, y - 1}, {x, y + 1}};
      for (const auto& [at_x, at_y] : around) {
        if (at_x < 0 || at_y < 0 || at_x >= surface->w || at_y >= surface->h) continue;
        const Pixel& next = Row(surface, at_y)[at_x];
        if (next.a == 0) continue;
        pixel = {next.r, next.g, next.b, 0};
        break;
      }
    }
  }
}

/// Half as large. Transparent pixels don't count in the colour, so that no edge gets dark.
SDL_Surface* Half(SDL_Surface* from) {
  SDL_Surface* half = NewSurface(from->w / 2, from->h / 2);
  if (!half) return nullptr;
  for (int y = 0; y < half->h; ++y) {
    const Pixel *upper = Row(from, 2 * y), *lower = Row(from, 2 * y + 1);
    Pixel* to = Row(half, y);
    for (int x = 0; x < half->w; ++x) {
      int r = 0, g = 0, b = 0, a = 0;
      for (const Pixel& p : {upper[2 * x], upper[2 * x + 1], lower[2 * x], lower[2 * x + 1]}) {
        r += p.r * p.a;
        g += p.g * p.a;
        b += p.b * p.a;
        a += p.a;
      }
      if (a == 0) continue;
      to[x] = {Uint8(r / a), Uint8(g / a), Uint8(b / a), Uint8(a / 4)};
    }
  }
  SpreadEdges(half);
  return half;
}

}  // namespace

Textures::Textures(SDL_Renderer* renderer, Engine& engine) : renderer_(renderer), engine_(engine) {}

Textures::~Textures() {
  for (auto& [key, entry] : entries_) Free(entry);
}

void Textures::Free(Entry& entry) {
  for (const Image& image : entry.sizes) {
    SDL_DestroyTexture(image.texture);
    bytes_ -= size_t(image.w) * size_t(image.h) * 4;
  }
}

Image Textures::Upload(SDL_Surface* surface) {
  SDL_Texture* texture = SDL_CreateTextureFromSurface(renderer_, surface);
  if (!texture) return {};
  SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
  bytes_ += size_t(surface->w) * size_t(surface->h) * 4;
  return {texture, surface->w, surface->h};
}

Textures::Entry& Textures::Add(std::string key, SDL_Surface* surface, bool smaller_too) {
  Entry& entry = entries_[std::move(key)];
  entry.used = now_;
  while (surface) {
    if (const Image image = Upload(surface); image.texture) entry.sizes.push_back(image);
    const bool more = smaller_too && std::min(surface->w, surface->h) >= 16;
    SDL_Surface* next = more ? Half(surface) : nullptr;
    SDL_FreeSurface(surface);
    surface = next;
  }
  return entry;
}

Image Textures::Picture(std::string_view asset, double pixels) {
  if (asset.empty()) return {};
  auto found = entries_.find(asset);
  if (found == entries_.end()) {
    SDL_Surface* surface = nullptr;
    if (const auto file = engine_.FileOf(asset, ".png"); !file.empty()) {
      SDL_Surface* loaded = IMG_Load(file.string().c_str());
      if (loaded) surface = SDL_ConvertSurfaceFormat(loaded, SDL_PIXELFORMAT_RGBA32, 0);
      SDL_FreeSurface(loaded);
      if (!surface) engine_.log.Write("ERROR: " + file.string() + " can't be read as a picture");
    }
    if (surface) SpreadEdges(surface);
    Add(std::string(asset), surface, true);
    found = entries_.find(asset);
  }
  Entry& entry = found->second;
  entry.used = now_;
  if (entry.sizes.empty()) return {};
  size_t size = 0;
  while (size + 1 < entry.sizes.size() && entry.sizes[size + 1].w >= pixels) ++size;
  return entry.sizes[size];
}

Image Textures::Drawing(const std::string& key, int w, int h,
                        const std::function<std::string()>& svg) {
  auto found = entries_.find(key);
  if (found == entries_.end()) {
    const std::string text = svg();
    SDL_RWops* source = SDL_RWFromConstMem(text.data(), int(text.size()));
    Add(key, IMG_LoadSizedSVG_RW(source, w, h), false);
    SDL_RWclose(source);
    found = entries_.find(key);
  }
  found->second.used = now_;
  return found->second.sizes.empty() ? Image{} : found->second.sizes[0];
}

Image Textures::Text(const std::string& text, const std::string& font, double size, double scale,
                     int outline) {
  char numbers[48];
  char* end = std::to_chars(numbers, numbers + 16, float(size * scale)).ptr;
  *end++ = ' ';
  end = std::to_chars(end, end + 16, outline).ptr;
  *end++ = ' ';
  key_.assign(numbers, end).append(font).append(" ").append(text);
  auto found = entries_.find(key_);
  if (found == entries_.end()) {
    Add(key_, engine_.typesetter.Render(text, font, size * scale, outline), false);
    found = entries_.find(key_);
  }
  found->second.used = now_;
  return found->second.sizes.empty() ? Image{} : found->second.sizes[0];
}

void Textures::Tidy() {
  ++now_;
  if (bytes_ < kBudget || now_ % 60 != 0) return;
  for (auto it = entries_.begin(); it != entries_.end();) {
    if (it->second.used + kLongAgo < now_) {
      Free(it->second);
      it = entries_.erase(it);
    } else {
      ++it;
    }
  }
}

}  // namespace engine
