/*
 * Declares the board that shows Bonds and plays it by mouse. BoardPuzzle drives it through the
 * overrides, while Build is called by the room. Most of its fields serve a drag or keep sounds and
 * animations from starting twice.
 */
#pragma once

#include <array>
#include <optional>
#include <string>

#include "game/levels/common/puzzle/board_puzzle.h"
#include "game/levels/levelext/rm_teacherofficeext/bonds.h"

namespace game::teacherofficeext {

class BondsBoard : public BoardPuzzle<Bonds> {
 public:
  explicit BondsBoard(Game& game) : BoardPuzzle(game, "win_handsext") {}

  void Build();  // once, and only while it can be played
  // The crackling belongs to the tangle, so a board shown in the chain stage stays silent.
  void Shown() override { Crackle(!rules_.chips()); }
  void Hidden() override { Crackle(false); }
  std::optional<std::string> GetInfoId() const override;

 private:
  void LayOut() override {}  // its lamps would sound as the room is entered; see Build
  void BeginSkip() override;
  void Show(Callback end) override { FlyAll(false, std::move(end)); }
  void ShowReset(Callback end) override;
  Object& Piece(const std::string& name, engine::Kind kind, const std::string& parent,
                const std::string& picture, double depth = 0);

  void BuildTangle();
  void ShowTangle();
  void ShowRopes();
  void ShowSparks(int rope, int other);
  void Light(int lamp, bool on);
  void Crackle(bool on);
  engine::Point Cursor() const;
  void Grab(int lamp);
  void Drag();
  void Drop();

  void BeginChain(Callback end);
  void BuildChain();
  void MoveChip(int socket);
  void Fly(int socket, double seconds, bool hop, Callback end = {});
  void FlyAll(bool hop, Callback end);

  bool built_ = false, crackles_ = false;
  // What each light shows now; ShowRopes compares it with the rules to find lamps that have just
  // come on.
  std::array<bool, Bonds::kLamps> lit_{};
  std::optional<int> dragged_;
  // From the lamp's centre to the cursor at the moment of the grab.
  engine::Point grip_;
  // The last place a drag asked for, fitting or not; Grab clears it.
  std::optional<engine::Point> tried_;
};

}  // namespace game::teacherofficeext
