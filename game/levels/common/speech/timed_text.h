#pragma once

#include <map>
#include <string>
#include <vector>

#include "game/shared/game.h"

namespace game {

/// A line of a film: a text, a voice or both, in seconds from the start of the list.
struct Subtitle {
  std::string text, voice;
  double from = 0, until = 0;  // 0: it stays until the next one
};

/// Words that come in their own time: subtitles, and texts that write themselves.
class TimedText {
 public:
  explicit TimedText(Game& game) : game_(game) {}

  void VideoSubtitleVocStart(const std::vector<Subtitle>& list);  // in place of one that runs
  void VideoSubtitleVocStop();

  void PrintText(const std::string& object, const std::string& text, double seconds = 3,
                 Callback end = {});
  void ShowText(const std::string& object);  // the rest of it at once

 private:
  Game& game_;
  size_t subtitles_ = 0;
  std::map<std::string, Callback> print_;  // what follows, by text object
};

}  // namespace game
