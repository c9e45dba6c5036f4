#pragma once

#include <optional>
#include <string>

#include "game/levels/level/items/runes.h"
#include "game/shared/game.h"

namespace game {

/// The professor's folder opens when its eight runes are found. The eyepiece makes them visible as
/// it is carried over the leather, and each find fills the crystal in the lock a little more.
class FolderRunes {
 public:
  FolderRunes(Game& game, Callback won);

  void Open();   // the close-up comes
  void Close();  // and has gone
  void Hint();   // at one that is still hidden

 private:
  bool IsInPlay() const;
  Point Lens() const;

  void TakeFromTable();
  void PickUp();
  void Drop(bool home);
  void LayDown(bool beside, double seconds = 0);
  void HoldLens(bool up);
  void ShowRunes(std::optional<Point> lens);
  void Found(size_t rune);
  void Burst(size_t rune);
  void Win();

  void Load();
  void Save();

  Game& game_;
  Callback won_;
  Runes runes_;
  struct Pose {
    double x, y, ang, scale;
  };
  std::optional<Pose> rest_;  // of the lens as it lies in the inventory
  bool held_ = false;
  const Point beside_;  // where it lies on the table
};

}  // namespace game
