/*
 * Turns picture files, SVG drawings and rendered text into SDL textures and keeps them in one map
 * under string keys. A picture comes either ahead of its use, when Expect asks the decoder and
 * Tidy uploads what is ready, or at once, when Picture finds no entry and takes it from the
 * decoder itself. For a software renderer a second map holds copies already scaled. Uses are
 * stamped with now_, which Tidy moves on, so Tidy belongs once after each drawn picture. Callers
 * only borrow the textures they get, since Tidy or a reload may destroy them.
 */
#include "platform/host/textures.h"

#include <SDL_image.h>

#include <algorithm>
#include <charconv>
#include <cmath>

namespace engine {
namespace {

constexpr size_t kBudget = size_t(130) << 20;
constexpr uint64_t kMoment = 8;  // pictures
constexpr double kAnyWidth = 1e9;

}  // namespace

Textures::Textures(SDL_Renderer* renderer, Engine& engine)
    : renderer_(renderer), engine_(engine), software_(IsSoftware(renderer)) {}

Textures::~Textures() {
  for (auto& [key, fitted] : fitted_) SDL_DestroyTexture(fitted.still.image.texture);
  for (auto& [key, entry] : entries_) Free(entry);
}

// The entry still holds the destroyed textures afterwards, so the caller has to overwrite or erase
// it at once, or they would be freed and counted off twice.
void Textures::Free(Entry& entry) {
  for (const Image& image : entry.sizes) {
    SDL_DestroyTexture(image.texture);
    bytes_ -= size_t(image.w) * size_t(image.h) * 4;
  }
}

Image Textures::Upload(SDL_Surface* surface, bool opaque) {
  const int w = surface->w, h = surface->h;
  SDL_Texture* texture =
      software_ ? SDL_CreateTexture(renderer_, kPixelFormat, SDL_TEXTUREACCESS_STREAMING, w, h)
                : SDL_CreateTextureFromSurface(renderer_, surface);
  if (!texture) return {};
  if (software_) {  // for Filler::Fill, which reads it
    void* pixels = nullptr;
    int pitch = 0;
    SDL_LockTexture(texture, nullptr, &pixels, &pitch);
    SDL_ConvertPixels(w, h, surface->format->format, surface->pixels, surface->pitch, kPixelFormat,
                      pixels, pitch);
    SDL_UnlockTexture(texture);
  }
  Mark(texture, opaque);
  SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
  bytes_ += size_t(w) * size_t(h) * 4;
  return {texture, w, h};
}

// Takes over the surface and frees it. The entry is made even for a null surface, so a rendering
// that failed is not tried again at each use.
void Textures::Add(std::string key, SDL_Surface* surface) {
  Entry& entry = entries_[std::move(key)];
  if (!surface) return;
  if (const Image image = Upload(surface); image.texture) entry.sizes.push_back(image);
  SDL_FreeSurface(surface);
}

void Textures::Add(const std::string& asset, const Decoded& decoded) {
  if (decoded.sizes.empty()) {
    engine_.log.Write("ERROR: " + asset + " can't be read as a picture", asset);
  }
  Entry fresh{.filled = decoded.filled, .reduced = decoded.reduced, .used = now_};
  for (const Surface& size : decoded.sizes) {
    const Image image = Upload(size.get(), decoded.opaque);
    if (image.texture) fresh.sizes.push_back(image);
  }
  Free(entries_[asset]);
  entries_[asset] = std::move(fresh);
  for (auto& [key, fitted] : fitted_) {  // or what was made of a smaller size would stay blurred
    if (std::get<0>(key) != asset) continue;
    SDL_DestroyTexture(fitted.still.image.texture);
    fitted = {.since = now_, .used = now_};
  }
}

std::optional<Decoder::Job> Textures::JobFor(std::string_view asset, double pixels) const {
  auto file = engine_.FileOf(asset, ".png");
  if (file.empty()) file = engine_.FileOf(asset, ".jpg");
  if (file.empty()) return std::nullopt;
  const engine::Picture* picture = engine_.assets.FindPicture(asset);
  // Half a pixel less, for a width that is rounded when the file is drawn.
  const double usual = picture ? picture->size.w * scale - 0.5 : kAnyWidth;
  // A picture 100 wide at scale 1.5 is asked for with at least 149.5 pixels, or with more if the
  // caller needs more.
  return Decoder::Job{std::string(asset), std::move(file), std::max(pixels, usual), software_};
}

void Textures::ExpectNothing() {
  decoder_.Forget();
  expected_bytes_ = 0;
}

bool Textures::HasRoomAhead() const { return expected_bytes_ < kBudget * 3 / 4; }

void Textures::Expect(std::string_view asset, bool urgent) {
  if (const engine::Picture* picture = engine_.assets.FindPicture(asset); picture && !urgent) {
    constexpr double kBytes = 4 * 4.0 / 3;  // of a pixel, with its smaller sizes
    expected_bytes_ += size_t(picture->size.w * picture->size.h * scale * scale * kBytes);
  }
  if (const auto found = entries_.find(asset); found != entries_.end()) {
    found->second.used = now_;
  } else if (auto job = JobFor(asset, 0)) {
    decoder_.Ask(std::move(*job), urgent);
  }
}

Image Textures::Picture(std::string_view asset, double pixels) {
  if (asset.empty()) return {};
  auto found = entries_.find(asset);
  if (found == entries_.end()) {
    // The empty entry goes in first, so a picture without a file is looked for and logged once,
    // not at each draw, as long as the entry stays.
    found = entries_.emplace(asset, Entry{}).first;
    const engine::Picture* picture = engine_.assets.FindPicture(asset);
    if (const auto job = JobFor(asset, pixels)) {
      Add(job->asset, decoder_.Take(*job));
    } else if (picture && picture->colour.empty()) {
      engine_.log.Write("WARNING: no picture file for " + found->first, found->first);
    }
  }
  Entry& entry = found->second;
  if (entry.reduced && !entry.sizes.empty() && pixels > 1.1 * entry.sizes[0].w) {
    // Without a card a larger size of a whole screen takes too long for a camera that moves in.
    const engine::Picture* picture = software_ ? engine_.assets.FindPicture(asset) : nullptr;
    const bool will_do =
        picture && picture->size.w > 1000 && picture->size.w * scale <= 1.1 * entry.sizes[0].w;
    // What is there serves until the larger one has come. A change of place drops what was asked.
    if (auto job = will_do ? std::nullopt : JobFor(asset, kAnyWidth)) {
      decoder_.Ask(std::move(*job), true);
    }
  }
  entry.used = now_;
  if (entry.sizes.empty()) return {};
  // Sizes run from wide to narrow, and the walk stops at the narrowest that is still wide enough:
  // of 800, 400 and 200, a wish for 300 gets 400. If even the first is too narrow, it has to
  // serve.
  size_t size = 0;
  while (size + 1 < entry.sizes.size() && entry.sizes[size + 1].w >= pixels) ++size;
  return entry.sizes[size];
}

// An empty result means that there is no copy, or none yet, and the caller has to draw the picture
// in another way. A negative w or h asks for a mirrored copy and has a key of its own.
Still Textures::StillPicture(std::string_view asset, int w, int h, const Rect& part) {
  constexpr int kLargest = 4096;
  if (!software_ || w == 0 || h == 0 || std::max(std::abs(w), std::abs(h)) > kLargest) return {};
  const Seen<std::string_view> seen(asset, w, h, part.x, part.y, part.w, part.h);
  auto found = fitted_.find(seen);
  if (found == fitted_.end()) {
    found = fitted_.emplace(Seen<std::string>(seen), Fitted{.since = now_}).first;
  }
  Fitted& fitted = found->second;
  fitted.used = now_;
  if (fitted.still.image.texture) return fitted.still;
  // In its own size it is likely to stay.
  const engine::Picture* picture = engine_.assets.FindPicture(asset);
  const bool own_size = picture && std::abs(w) == std::lround(picture->size.w * scale);
  // A size first seen at 100 gets its copy at 108 if each picture between asks for it, since Tidy
  // drops a record without a copy once a picture goes by without it. While something grows, each
  // new size is a new key, so no copies are wasted on it.
  if (own_size || now_ >= fitted.since + kMoment) fitted.still = Fit(asset, w, h, part);
  return fitted.still;
}

Still Textures::Fit(std::string_view asset, int w, int h, const Rect& part) {
  const bool mirrored = w < 0, upside_down = h < 0;
  w = std::abs(w);
  h = std::abs(h);
  // This is the width of the whole picture: if 200 pixels show a part of 0.5, it needs 400.
  const Image source = Picture(asset, w / part.w);
  if (!source.texture) return {};
  Rect filled = part.w == 1 && part.h == 1 ? entries_.find(asset)->second.filled : Rect{0, 0, 1, 1};
  if (mirrored) filled.x = 1 - filled.x - filled.w;
  if (upside_down) filled.y = 1 - filled.y - filled.h;
  // A pixel more on each side, into which smooth scaling spreads the edge.
  const int left = std::max(0, int(filled.x * w) - 1), top = std::max(0, int(filled.y * h) - 1);
  // With w 200 and a filled part from 0.25 to 0.75, left is 49 and the right end 152, so the copy
  // is 103 wide. The limits keep it within the picture.
  const int width = std::min(w, int((filled.x + filled.w) * w) + 2) - left;
  const int height = std::min(h, int((filled.y + filled.h) * h) + 2) - top;
  SDL_Texture* copy =
      SDL_CreateTexture(renderer_, kPixelFormat, SDL_TEXTUREACCESS_TARGET, width, height);
  if (!copy) return {};
  SDL_SetTextureScaleMode(copy, SDL_ScaleModeLinear);
  SDL_Texture* before = SDL_GetRenderTarget(renderer_);
  SDL_SetRenderTarget(renderer_, copy);
  // Colour and alpha are copied as they are; blending would mix them with the undefined content of
  // the new target.
  SDL_SetTextureBlendMode(source.texture, SDL_BLENDMODE_NONE);
  SDL_SetTextureColorMod(source.texture, 255, 255, 255);  // it keeps the tint it was drawn in last
  SDL_SetTextureAlphaMod(source.texture, 255);
  const SDL_Rect texels = TexelsOf(part, source.w, source.h), whole{-left, -top, w, h};
  const int flip = (mirrored ? SDL_FLIP_HORIZONTAL : 0) | (upside_down ? SDL_FLIP_VERTICAL : 0);
  SDL_RenderCopyEx(renderer_, source.texture, &texels, &whole, 0, nullptr, SDL_RendererFlip(flip));
  SDL_SetRenderTarget(renderer_, before);
  Mark(copy, IsOpaque(source.texture));
  return {{copy, width, height}, left, top};
}

Image Textures::Drawing(const std::string& key, int w, int h,
                        const std::function<std::string()>& svg) {
  // The size counts only while the key is new, so a key has to stand for one size.
  auto found = entries_.find(key);
  if (found == entries_.end()) {
    const std::string text = svg();
    // SDL reads the text in place without copying it, so the string has to live until the source
    // is closed.
    SDL_RWops* source = SDL_RWFromConstMem(text.data(), int(text.size()));
    Add(key, IMG_LoadSizedSVG_RW(source, w, h));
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
  // Size and scale go in as their product, so size 20 at scale 1.5 and size 30 at scale 1 share
  // one image, whose key begins with "30 0" without an outline.
  key_.assign(numbers, end).append(font).append(" ").append(text);
  auto found = entries_.find(key_);
  if (found == entries_.end()) {
    Add(key_, engine_.typesetter.Render(text, font, size * scale, outline));
    found = entries_.find(key_);
  }
  found->second.used = now_;
  return found->second.sizes.empty() ? Image{} : found->second.sizes[0];
}

void Textures::Tidy() {
  std::erase_if(fitted_, [this](const auto& entry) {
    const auto& [still, since, used] = entry.second;
    // A copy last used at 92 is kept at 100 and goes at 101.
    if (used + (still.image.texture ? kMoment : 0) >= now_) return false;
    SDL_DestroyTexture(still.image.texture);
    return true;
  });
  // A few a picture, since a large one takes some milliseconds.
  constexpr size_t kAtOnce = size_t(4) << 20;
  // The limit is checked before each upload, so a single picture above it still gets through.
  for (const size_t before = bytes_; bytes_ < before + kAtOnce;) {
    const auto ready = decoder_.TakeReady();
    if (!ready) break;
    Add(ready->first, ready->second);
  }
  while (bytes_ > kBudget) {
    const auto oldest =
        std::ranges::min_element(entries_, {}, [](const auto& entry) { return entry.second.used; });
    // What was used lately stays even above the budget, or it would be made anew for the next
    // picture. At 100 an entry stamped 92 is freed, while one stamped 93 ends the loop, as the
    // others are no older.
    if (oldest->second.used + kMoment > now_) break;
    Free(oldest->second);
    entries_.erase(oldest);
  }
  // This comes last, so that the checks above still see the stamps of the picture just drawn as
  // equal to now_.
  ++now_;
}

}  // namespace engine
