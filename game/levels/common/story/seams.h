// The seams of an action, where one picture of a thing gives way to the next. What the player lets
// go of is seen until the first move shows it, and what the row brings out comes in with the last.
#pragma once

#include <cmath>
#include <map>
#include <memory>
#include <string>

#include "game/levels/common/story/story.h"

namespace game {

/// Of one action. All this is only to be looked at: nothing of it can be touched, and the row's end
/// finds everything as it was.
class Seams : public std::enable_shared_from_this<Seams> {
 public:
  Seams(Game& game, std::string event, Effects outcome)
      : game_(game), event_(std::move(event)), outcome_(std::move(outcome)) {}

  /// Before the item leaves the hand. Does nothing for one that nobody holds.
  void LetGo(const std::string& item);
  void Follow(const Action& action);
  void End();

 private:
  struct Look {
    bool seen;
    double alp;
    bool Shows() const { return seen && alp > 0; }
  };

  const Act* LastMove(const Action& action) const;
  const Act* LastMoveIn(const Act& act) const;
  void Watch(const Act& act);
  void Begun(const Act& move);
  void TakeOver(const Object& mover, const engine::Function& function);
  void BringOut(const Object& mover, const engine::Function& function);
  std::map<Object*, Look> Afterwards() const;

  Game& game_;
  const std::string event_;
  const Effects outcome_;
  std::string item_, held_;         // what was let go, and its picture
  double gone_ = INFINITY;          // when a move shows the thing itself
  const Act* last_ = nullptr;       // move
  std::map<Object*, Look> coming_;  // as they were before
};

}  // namespace game
