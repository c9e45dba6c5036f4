// Ways to another room without walking there: the map, its button, and the offer of a hint.
#pragma once

#include <string>

#include "game/shared/interface/click_button.h"

namespace game {

/// A small picture of the room as it is now; mist for a place that has none.
std::string Miniature(Game& game, const std::string& room);

class MapButton : public ClickButton {
 public:
  explicit MapButton(Game& game);
  void Init(double depth) override;

  void Lock() { SetLocked(true); }
  void UnLock() { SetLocked(false); }

 protected:
  /// The button itself: the widget's root gets its input back with the others, as after a film.
  virtual void SetLocked(bool locked) = 0;
};

/// Keeps its look out of the scene while it is closed.
class MapOverlay : public Widget {
 public:
  explicit MapOverlay(Game& game);
  void Init(double depth) override;

  void Close() { Hide(); }
  bool is_in_map() const { return IsOpen(); }
  /// A locked room can't be travelled to. False when the map has no room with this key.
  virtual bool SetRoomLock(const std::string& key, bool locked) = 0;

 protected:
  void SetInput(bool on) override;
  void HideEnd() override;
};

/// Offers the way to the room where the next thing is to be done.
class DialogHint : public Widget {
 public:
  explicit DialogHint(Game& game);
  void Init(double depth) override;

  void Show(const std::string& room);
  void MouseDown(const std::string& room);

 protected:
  virtual void Offer(const std::string& room) = 0;
  void SetInput(bool) override { root().input = IsOpen(); }  // already while it fades in
  void HideEnd() override;
};

}  // namespace game
