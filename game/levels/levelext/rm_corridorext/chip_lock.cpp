/*
 * Keeps the rules of the lock without any drawing: which slot holds what, how far the chips are
 * turned and which end of the turntable is in use. One slot is always marked as blocked, the
 * turntable's idle end, and its place has to agree with turned_. Move and TurnTable only swap
 * slots, so no chip is ever lost or doubled, and Load accepts nothing that breaks this.
 */
#include "game/levels/levelext/rm_corridorext/chip_lock.h"

#include <algorithm>
#include <utility>

namespace game::corridorext {
namespace {

// Pairs are listed once and hold both ways; FreeNeighbours checks either end.
constexpr std::array<std::pair<int, int>, 9> kGrooves{
    {{1, 2}, {2, 3}, {3, 4}, {4, 5}, {5, 6}, {6, 7}, {2, 8}, {4, 9}, {6, 10}}};

/// Whether the list has that length and holds whole numbers from 0 to the highest.
template <size_t kSize>
bool ReadNumbers(const engine::Value& list, int highest, std::array<int, kSize>& numbers) {
  if (!list.is_array() || list.size() != kSize) return false;
  for (size_t i = 0; i < kSize; ++i) {
    const double number = engine::AsNumber(list[i]).value_or(-1);
    // A missing number has become -1 and fails here, as does NaN. The range is checked before the
    // cast, and the comparison after it turns away fractions such as 2.5.
    if (!(number >= 0 && number <= highest)) return false;
    numbers[i] = static_cast<int>(number);
    if (numbers[i] != number) return false;
  }
  return true;
}

}  // namespace

void ChipLock::Solve() {
  slots_ = {0, 0, 0, 4, 1, 2, 3, kBlocked, 0, 0};
  quarters_ = {};
  turned_ = false;
}

bool ChipLock::IsWon() const { return IsHome(1) && IsHome(2) && IsHome(3); }

engine::Value ChipLock::Save() const {
  return {{"part_pos", slots_}, {"button_ang", turned_ ? 1 : 0}, {"part_ang", quarters_}};
}

void ChipLock::Load(const engine::Value& saved) {
  Reset();
  ChipLock loaded;
  const auto table = engine::AsNumber(engine::Field(saved, "button_ang"));
  loaded.turned_ = table == 1;
  const bool sound = (table == 0 || table == 1) &&
                     ReadNumbers(engine::Field(saved, "part_pos"), kBlocked, loaded.slots_) &&
                     ReadNumbers(engine::Field(saved, "part_ang"), 3, loaded.quarters_) &&
                     std::ranges::is_permutation(loaded.slots_, slots_) &&
                     loaded.At(loaded.BlockedSlot()) == kBlocked;
  if (sound && !loaded.IsWon()) *this = loaded;  // a won board is never saved
}

int ChipLock::ChipOn(int slot) const { return At(slot) == kBlocked ? 0 : At(slot); }

int ChipLock::SlotOf(int chip) const {
  return static_cast<int>(std::ranges::find(slots_, chip) - slots_.begin()) + 1;
}

std::vector<int> ChipLock::FreeNeighbours(int chip) const {
  const int from = SlotOf(chip);
  std::vector<int> slots;
  for (const auto& [one, other] : kGrooves) {
    if (one == from && At(other) == kFree) slots.push_back(other);
    if (other == from && At(one) == kFree) slots.push_back(one);
  }
  return slots;
}

void ChipLock::Move(int chip, int slot) {
  if (std::ranges::count(FreeNeighbours(chip), slot) > 0) std::swap(At(SlotOf(chip)), At(slot));
}

void ChipLock::TurnTable() {
  if (const int rider = Rider()) {
    // Three quarters forward are one back: a chip at 2 goes to 3, and on the way back (3 + 3) % 4
    // gives 2 again.
    quarters_.at(static_cast<size_t>(rider - 1)) = (quarters(rider) + (turned_ ? 3 : 1)) % 4;
  }
  // Swap before the flag changes, while both names still mean the old ends. From the start, chip 4
  // goes from slot 10 to 8 and the block from 8 to 10, which is where BlockedSlot looks once
  // turned_ is true.
  std::swap(At(LiveSlot()), At(BlockedSlot()));
  turned_ = !turned_;
}

}  // namespace game::corridorext
