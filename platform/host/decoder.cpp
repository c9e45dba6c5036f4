/*
 * Reads picture files into chains of ever smaller surfaces, on worker threads or, when one is
 * needed at once, on the caller's. A job moves from waiting_ to begun_ to ready_, all guarded by
 * mutex_, which is let go while a picture is decoded. Ask queues jobs, and TakeReady or Take hands
 * each result out once. New and finished work are both announced through changed_, so whoever
 * wakes must check its own condition.
 */
#include "platform/host/decoder.h"

#include <SDL_image.h>
#include <malloc.h>

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

struct Pixel {
  Uint8 b, g, r, a;
};

Pixel* Row(SDL_Surface* surface, int y) {
  return reinterpret_cast<Pixel*>(static_cast<Uint8*>(surface->pixels) + y * surface->pitch);
}

SDL_Surface* NewSurface(int w, int h) {
  return SDL_CreateRGBSurfaceWithFormat(0, w, h, 32, kPixelFormat);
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
        // Alpha stays 0, so a pixel coloured here never serves as the source for another, and the
        // colour spreads by one pixel only.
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

bool Opaque(SDL_Surface* surface) {
  for (int y = 0; y < surface->h; ++y) {
    const Pixel* row = Row(surface, y);
    if (!std::all_of(row, row + surface->w, [](const Pixel& p) { return p.a == 255; }))
      return false;
  }
  return true;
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
      // Stays as SDL cleared it, which also avoids a division by zero. SpreadEdges then gives it
      // the colour of a visible neighbour, if it has one.
      if (a == 0) continue;
      // One opaque pixel with red 200 beside three transparent ones gives 200 * 255 / 255 = 200
      // for red and 255 / 4 = 63 for alpha.
      to[x] = {Uint8(b / a), Uint8(g / a), Uint8(r / a), Uint8(a / 4)};
    }
  }
  SpreadEdges(half);
  return half;
}

Surface Narrowed(SDL_Surface* from, int w) {
  Surface narrow(NewSurface(w, int(std::lround(double(from->h) * w / from->w))), SDL_FreeSurface);
  if (narrow && SDL_SoftStretchLinear(from, nullptr, narrow.get(), nullptr) != 0) narrow.reset();
  return narrow;
}

Decoded Decode(const Decoder::Job& job) {
  const Surface loaded(IMG_Load(job.file.c_str()), SDL_FreeSurface);
  Surface size(loaded ? SDL_ConvertSurfaceFormat(loaded.get(), kPixelFormat, 0) : nullptr,
               SDL_FreeSurface);
  if (!size) return {};
  Decoded decoded{.opaque = Opaque(size.get())};
  if (!decoded.opaque) SpreadEdges(size.get());
  decoded.filled = Filled(size.get());
  const auto halves = [&] { return size && std::min(size->w, size->h) >= 16; };
  // For 400 pixels, a width of 2000 goes to 1000 and 500 and stops there, since 250 would be too
  // small. An exact job then narrows 500 to 400.
  while (halves() && size->w / 2 >= job.pixels) {
    size.reset(Half(size.get()));
    decoded.reduced = true;
  }
  if (job.exact && halves() && size->w > job.pixels + 1) {
    size = Narrowed(size.get(), int(std::ceil(job.pixels)));
    decoded.reduced = true;
  }
  while (size) {
    // Halving ends once the shorter side is under 16: 400 by 400 gives 400, 200, 100, 50, 25 and
    // 12. A half that can't be made just ends the chain.
    Surface half(halves() ? Half(size.get()) : nullptr, SDL_FreeSurface);
    decoded.sizes.push_back(std::exchange(size, std::move(half)));
  }
  return decoded;
}

}  // namespace

Decoder::~Decoder() {
  {
    const std::lock_guard lock(mutex_);
    ending_ = true;
  }
  changed_.notify_all();
  // Joined without the lock, which the workers need to finish. A picture being decoded is
  // completed first; jobs still waiting are dropped.
  for (std::thread& worker : workers_) worker.join();
}

void Decoder::Ask(Job job, bool urgent) {
  constexpr size_t kWorkers = 2;
  if (workers_.empty()) {
    IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG);  // which the threads must not do side by side
    mallopt(M_ARENA_MAX, 1);  // else each of them keeps as much memory as it has ever needed
    // A large picture takes the memory of one that was freed, which is faster than fresh pages.
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
    mallopt(M_TRIM_THRESHOLD, 64 << 20);
  }
  while (workers_.size() < kWorkers) workers_.emplace_back([this] { Work(); });
  const std::lock_guard lock(mutex_);
  if (begun_.contains(job.asset) || ready_.contains(job.asset)) return;
  const auto asked = std::ranges::find(waiting_, job.asset, &Job::asset);
  if (asked != waiting_.end()) {
    if (!urgent) return;
    // An urgent repeat replaces the waiting job, its wanted size included, and goes to the front.
    waiting_.erase(asked);
  }
  waiting_.insert(urgent ? waiting_.begin() : waiting_.end(), std::move(job));
  changed_.notify_all();
}

void Decoder::Forget() {
  const std::lock_guard lock(mutex_);
  waiting_.clear();
}

Decoded Decoder::Take(const Job& job) {
  std::unique_lock lock(mutex_);
  // Removed under the lock, so that no worker can begin it meanwhile. One that is already begun is
  // waited for instead of being decoded twice, and comes in the size that its own job named.
  std::erase_if(waiting_, [&](const Job& each) { return each.asset == job.asset; });
  changed_.wait(lock, [&] { return !begun_.contains(job.asset); });
  if (auto ready = ready_.extract(job.asset)) return std::move(ready.mapped());
  lock.unlock();
  return Decode(job);
}

std::optional<std::pair<std::string, Decoded>> Decoder::TakeReady() {
  const std::lock_guard lock(mutex_);
  if (ready_.empty()) return std::nullopt;
  auto ready = ready_.extract(ready_.begin());
  return std::pair(std::move(ready.key()), std::move(ready.mapped()));
}

void Decoder::Work() {
  std::unique_lock lock(mutex_);
  while (true) {
    changed_.wait(lock, [this] { return ending_ || !waiting_.empty(); });
    if (ending_) return;
    const Job job = std::move(waiting_.front());
    waiting_.pop_front();
    // Marked in the same hold of the lock that took it off the queue, so that Ask and Take never
    // miss an asset between the two.
    begun_.insert(job.asset);
    lock.unlock();
    Decoded decoded = Decode(job);
    lock.lock();
    begun_.erase(job.asset);
    ready_[job.asset] = std::move(decoded);
    changed_.notify_all();
  }
}

}  // namespace engine
