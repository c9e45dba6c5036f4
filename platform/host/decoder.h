// Picture files are read on threads of their own, so that no frame waits for one that was foreseen.
#pragma once

#include <SDL.h>

#include <condition_variable>
#include <deque>
#include <filesystem>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <set>
#include <string>
#include <thread>
#include <utility>
#include <vector>

#include "platform/geometry.h"

namespace engine {

// The order of bytes that screens have, and that SDL's software renderer mixes fastest.
inline constexpr Uint32 kPixelFormat = SDL_PIXELFORMAT_BGRA32;

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

struct Decoded {
  std::vector<Surface> sizes;  // each half as large as the one before; none: it can't be read
  Rect filled;                 // the part that isn't empty, in fractions of the whole
  bool opaque = false;         // nothing shines through
  bool reduced = false;        // the file holds a larger size
};

class Decoder {
 public:
  struct Job {
    std::string asset;
    std::filesystem::path file;
    double pixels;  // of width; sizes that are twice as wide are left out
    bool exact;     // and the largest is made just that wide
  };

  ~Decoder();

  void Ask(Job job, bool urgent);  // nothing when that asset is on its way
  void Forget();                   // what hasn't been begun
  Decoded Take(const Job& job);    // now, whether it was asked for or not
  std::optional<std::pair<std::string, Decoded>> TakeReady();

 private:
  void Work();

  std::mutex mutex_;
  std::condition_variable changed_;
  std::deque<Job> waiting_;
  std::set<std::string> begun_;
  std::map<std::string, Decoded> ready_;
  bool ending_ = false;
  std::vector<std::thread> workers_;  // started with the first job
};

}  // namespace engine
