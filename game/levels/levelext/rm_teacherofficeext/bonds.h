// What holds the player's hands: a tangle of ropes between lamps, and under it a chain with chips.
#pragma once

#include <array>
#include <optional>

#include "platform/geometry.h"
#include "platform/value.h"

namespace game::teacherofficeext {

/// Lamps, ropes and sockets count from 0. Rope i runs from lamp i to the next one in the ring.
class Bonds {
 public:
  static constexpr int kLamps = 9, kSockets = 5, kRadius = 20;
  using Chips = std::array<int, kSockets>;  // a colour from 1 to 4, or 0 for the empty socket

  Bonds() { Reset(); }

  void Reset();  // the level that is being played
  void Solve();
  bool IsWon() const;
  engine::Value Save() const;
  void Load(const engine::Value& saved);

  // --- the tangle
  static int Next(int lamp) { return (lamp + 1) % kLamps; }
  static int Previous(int lamp) { return (lamp + kLamps - 1) % kLamps; }
  engine::Point Lamp(int lamp) const { return lamps_[lamp]; }
  bool MoveLamp(int lamp, engine::Point to);  // false: off the board, or on another lamp
  void SettleLamps();                         // they are saved as they lie now
  std::optional<engine::Point> Crossing(int rope, int other) const;
  bool IsFree(int rope) const;
  bool IsUntangled() const;

  // --- the chain
  void BeginChain();
  const std::optional<Chips>& chips() const { return chips_; }  // none during the tangle
  bool CanMove(int socket) const;
  int MoveChip(int socket);  // gives the socket that it went to

 private:
  bool LoadLamps(const engine::Value& saved);
  bool Fits(int lamp, engine::Point at) const;
  int Empty() const;

  std::array<engine::Point, kLamps> lamps_;
  engine::Value settled_;
  std::optional<Chips> chips_;
};

}  // namespace game::teacherofficeext
