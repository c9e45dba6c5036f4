#include "platform/host/textures.h"

#include <SDL_image.h>

#include <algorithm>
#include <charconv>
#include <cmath>

namespace engine {
namespace {

constexpr size_t kBudget = size_t(512) << 20;
constexpr uint64_t kLongAgo = 600, kMoment = 8;  // pictures

// The order of bytes that screens have, and that SDL's software renderer mixes fastest.
constexpr Uint32 kFormat = SDL_PIXELFORMAT_BGRA32;
struct Pixel {
  Uint8 b, g, r, a;
};

Pixel* Row(SDL_Surface* surface, int y) {
  return reinterpret_cast<Pixel*>(static_cast<Uint8*>(surface->pixels) + y * surface->pitch);
}

SDL_Surface* NewSurface(int w, int h) {
  return SDL_CreateRGBSurfaceWithFormat(0, w, h, 32, kFormat);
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
        pixel = {next.b, next.g, next.r, 0};
        break;
      }
    }
  }
}

/// The part that isn't empty, in fractions of the whole.
Rect Filled(SDL_Surface* surface) {
  int left = surface->w, right = 0, top = surface->h, bottom = 0;
  for (int y = 0; y < surface->h; ++y) {
    const Pixel* row = Row(surface, y);
    int first = 0, end = surface->w;
    while (first < end && row[first].a == 0) ++first;
    while (first < end && row[end - 1].a == 0) --end;
    if (first == end) continue;
    left = std::min(left, first);
    right = std::max(right, end);
    top = std::min(top, y);
    bottom = y + 1;
  }
  const double w = surface->w, h = surface->h;
  return bottom == 0 ? Rect{} : Rect{left / w, top / h, (right - left) / w, (bottom - top) / h};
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
      to[x] = {Uint8(b / a), Uint8(g / a), Uint8(r / a), Uint8(a / 4)};
    }
  }
  SpreadEdges(half);
  return half;
}

}  // namespace

Textures::Textures(SDL_Renderer* renderer, Engine& engine) : renderer_(renderer), engine_(engine) {
  SDL_RendererInfo info;
  software_ = SDL_GetRendererInfo(renderer, &info) == 0 && (info.flags & SDL_RENDERER_SOFTWARE);
}

Textures::~Textures() {
  for (auto& [key, fitted] : fitted_) SDL_DestroyTexture(fitted.still.image.texture);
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
      if (loaded) surface = SDL_ConvertSurfaceFormat(loaded, kFormat, 0);
      SDL_FreeSurface(loaded);
      if (!surface) engine_.log.Write("ERROR: " + file.string() + " can't be read as a picture");
    }
    if (surface) SpreadEdges(surface);
    const Rect filled = surface ? Filled(surface) : Rect{};
    Add(std::string(asset), surface, true).filled = filled;
    found = entries_.find(asset);
  }
  Entry& entry = found->second;
  entry.used = now_;
  if (entry.sizes.empty()) return {};
  size_t size = 0;
  while (size + 1 < entry.sizes.size() && entry.sizes[size + 1].w >= pixels) ++size;
  return entry.sizes[size];
}

Still Textures::StillPicture(std::string_view asset, int w, int h) {
  constexpr int kLargest = 4096;
  if (!software_ || w <= 0 || h <= 0 || w > kLargest || h > kLargest) return {};
  auto found = fitted_.find(std::tuple(asset, w, h));
  if (found == fitted_.end()) {
    found = fitted_.emplace(std::tuple(std::string(asset), w, h), Fitted{.since = now_}).first;
  }
  Fitted& fitted = found->second;
  fitted.used = now_;
  if (!fitted.still.image.texture && now_ >= fitted.since + kMoment)
    fitted.still = Fit(asset, w, h);
  return fitted.still;
}

Still Textures::Fit(std::string_view asset, int w, int h) {
  SDL_Texture* source = Picture(asset, w).texture;
  if (!source) return {};
  const Rect& filled = entries_.find(asset)->second.filled;
  // A pixel more on each side, into which smooth scaling spreads the edge.
  const int left = std::max(0, int(filled.x * w) - 1), top = std::max(0, int(filled.y * h) - 1);
  const int width = std::min(w, int((filled.x + filled.w) * w) + 2) - left;
  const int height = std::min(h, int((filled.y + filled.h) * h) + 2) - top;
  SDL_Texture* copy =
      SDL_CreateTexture(renderer_, kFormat, SDL_TEXTUREACCESS_TARGET, width, height);
  if (!copy) return {};
  SDL_SetTextureScaleMode(copy, SDL_ScaleModeLinear);
  SDL_Texture* before = SDL_GetRenderTarget(renderer_);
  SDL_SetRenderTarget(renderer_, copy);
  SDL_SetTextureBlendMode(source, SDL_BLENDMODE_NONE);
  SDL_SetTextureColorMod(source, 255, 255, 255);  // it keeps the tint in which it was drawn last
  SDL_SetTextureAlphaMod(source, 255);
  const SDL_Rect whole{-left, -top, w, h};
  SDL_RenderCopy(renderer_, source, nullptr, &whole);
  SDL_SetRenderTarget(renderer_, before);
  return {{copy, width, height}, left, top};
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
  std::erase_if(fitted_, [this](const auto& entry) {
    const auto& [still, since, used] = entry.second;
    if (used + (still.image.texture ? kMoment : 0) >= now_) return false;
    SDL_DestroyTexture(still.image.texture);
    return true;
  });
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
