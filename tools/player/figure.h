// A picture for the guide: what the player sees at one moment, without the buttons around it, and
// marks on what he is to do there.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "platform/host/decoder.h"
#include "tools/player/session.h"

namespace tools {

/// Of the item that is taken or used in the event, or of which that is a part; else empty.
std::string ItemName(const game::Game& game, const std::string& event);

class Figure {
 public:
  /// Takes the picture now. Of an open zone or close-up it keeps no more than that.
  Figure(Session& session, std::string file, int width);

  /// Each throws std::runtime_error when there is no such thing.
  void MarkEvent(const std::string& event);  // a ring where it happens, with the name of its item
  void Ring(const std::string& object);
  void Label(engine::Point at, const std::string& text);  // labels of one spot are joined
  void Arrow(engine::Point from, engine::Point to);

  /// What the hand does, a click or a drag, is marked in this way.
  enum class Trace { kOff, kRings, kNumbers } trace = Trace::kOff;
  void Witness(engine::Point from, engine::Point to);

  void Save() const;  // as a JPEG file

 private:
  struct Mark {
    engine::Point at;
    engine::Size ring;  // its radii; none: only the label stands there
    std::string label;
    bool use = false;  // an item goes there
  };
  Mark RingOn(const engine::Object& object) const;
  engine::Rect Shown() const;
  std::string Lines(double stroke) const;
  SDL_Rect DrawLabel(const Mark& mark, const engine::Rect& shown,
                     const std::vector<SDL_Rect>& taken, SDL_Surface& picture) const;

  Session& session_;
  const std::string file_;
  const int width_;
  engine::Surface photo_{nullptr, SDL_FreeSurface};
  engine::Rect subject_{0, 0, 1024, 768};
  std::vector<Mark> marks_;
  std::vector<std::pair<engine::Point, engine::Point>> arrows_;
  int moves_ = 0;
};

}  // namespace tools
