#pragma once

#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "game/shared/game.h"

namespace game {

/// A creature that idles: a short film that plays again and again while the player looks at its
/// place. It is known by its first video.
struct StaticVideo {
  std::vector<std::string> videos;  // one after the other by chance
  std::vector<std::string> owners;  // a room with all its zones, or the first place and those in it
  std::vector<std::string> sounds;  // by video
  std::pair<double, double> delay;  // least and most seconds between two runs
  std::vector<std::string> when, until;    // events
  std::vector<std::string> random_sounds;  // one more with each run; "" for silence
  std::string root;                        // holds the video that plays; the place unless given
};

class StaticVideos {
 public:
  explicit StaticVideos(Game& game) : game_(game) {}

  void VidStaticInit(StaticVideo video);
  void VidStaticInitAll();  // once the links between places are known

  // By hand, whatever its events: around another film in its place, or when it goes for good.
  void VidStaticShow(const std::string& video, double seconds = 0.5,
                     std::optional<double> from_alpha = std::nullopt);
  void VidStaticHide(const std::string& video, double seconds = 0.5);
  void VidStaticAttach(const std::string& video);
  void VidStaticDetach(const std::string& video);

 private:
  struct Entry {
    StaticVideo set;
    size_t now = 0;
    bool chosen = false;  // the first run is that of the first video
    bool paused = false;
    std::string random_sound;
  };
  Entry* Find(const std::string& video);  // nothing when there is no film to show
  void Bind(Entry& entry);
  bool Wanted(const Entry& entry) const;
  Object& Now(const Entry& entry) const;
  void Hang(const Entry& entry) const;
  std::vector<std::string> Heard(const Entry& entry) const;  // paths

  void Play(Entry& entry, bool checked, bool keep = false);
  void Pause(Entry& entry);
  void Continue(Entry& entry);
  void Reset(Entry& entry);

  Game& game_;
  std::map<std::string, Entry> entries_;
};

}  // namespace game
