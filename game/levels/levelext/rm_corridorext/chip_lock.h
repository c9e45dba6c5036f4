#pragma once

#include <array>
#include <vector>

#include "platform/value.h"

namespace game::corridorext {

/// The lock of Agnes's door: four chips in a groove of seven slots with three sidings. Two of the
/// sidings are the ends of a turntable, which turns the chip that it carries. Chips 1, 2 and 3 have
/// to stand upright on the last three slots. Chips and slots are counted from 1; 0 is no chip.
class ChipLock {
 public:
  static constexpr int kChips = 4, kSlots = 10, kBolts = 3;
  static constexpr int HomeOf(int chip) { return chip + 4; }

  void Reset() { *this = {}; }
  void Solve();
  bool IsWon() const;
  engine::Value Save() const;
  void Load(const engine::Value& saved);  // the start, if that is no state of this lock

  int ChipOn(int slot) const;
  int SlotOf(int chip) const;
  int quarters(int chip) const { return quarters_.at(static_cast<size_t>(chip - 1)); }
  bool IsHome(int chip) const { return SlotOf(chip) == HomeOf(chip) && quarters(chip) == 0; }
  bool turned() const { return turned_; }
  int Rider() const { return ChipOn(LiveSlot()); }

  std::vector<int> FreeNeighbours(int chip) const;
  void Move(int chip, int slot);  // nothing, unless that is a free neighbour
  void TurnTable();

 private:
  static constexpr int kFree = 0, kBlocked = 5;

  int LiveSlot() const { return turned_ ? 8 : 10; }
  int BlockedSlot() const { return turned_ ? 10 : 8; }
  int& At(int slot) { return slots_.at(static_cast<size_t>(slot - 1)); }
  int At(int slot) const { return slots_.at(static_cast<size_t>(slot - 1)); }

  std::array<int, kSlots> slots_{2, 0, 1, 0, 0, 0, 0, kBlocked, 3, 4};
  std::array<int, kChips> quarters_{1, 2, 0, 2};
  bool turned_ = false;
};

}  // namespace game::corridorext
