#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "game/shared/game.h"

namespace game {

class PlayedBoard;

/// What a puzzle in a zone brings along.
struct PuzzleOptions {
  std::string sfx_zoom_in, sfx_zoom_out;
  std::string off_event;  // nothing is set up once this is done; the puzzle's own win unless given
  std::function<void(Callback)> anim_open, anim_close;
  Callback reset;
  // Steps of the room, in the order they come.
  Callback preopen, open, preclose, close;
  bool fast = false;  // opens with its zone
};

/// A small puzzle inside a zoom zone: its overlay fades in over the zone and out again.
class PuzzleZoom {
 public:
  explicit PuzzleZoom(Game& game) : game_(game) {}

  void mmgZoomInit(const std::string& event, PuzzleOptions options = {});
  void mmgZoomInitFast(const std::string& event);  // of one that is set up
  /// For steps that a puzzle sets late, such as what follows its win.
  PuzzleOptions* Find(const std::string& event);
  void mmgZoomShow(const std::string& event);  // opens a closed one, closes an open one
  bool IsOpen(const std::string& event) const;
  bool PutAway();  // closes the one that is open; false: there is none

  std::map<std::string, std::shared_ptr<PlayedBoard>> boards;  // by event
  PlayedBoard* Board() const;  // of the place that the player looks at, until it is won

  /// What a found object does: lifted to the top, it sparkles and fades.
  void FxAnmObj(const std::string& object, const std::string& particles = "", Callback end = {});
  /// The click and the sparkles of that alone, for a find that goes its own way.
  Object& Glitter(const std::string& object, const std::string& particles,
                  const std::string& parent);

 private:
  Object& Overlay(const std::string& event) const;
  Object& ClickZone(const std::string& event) const;
  void SetOpen(const std::string& event, bool open);
  void Moved(const std::string& event, bool open);
  void Reset(const std::string& event);
  void ResetFast(const std::string& event);

  Game& game_;
  std::map<std::string, PuzzleOptions, std::less<>> puzzles_;
};

}  // namespace game
