// The seams of an action, where one picture of a thing gives way to the next. What the player lets
// go of is seen until the row shows it, and what the row brings out comes in with the last move.
//
// What was let go is, in the row:
//   - a part that a move leads on a tag, with the item's own picture or the item's name at the end
//     of its own: "spr_telescope_telescopering" for "inv_telescopering". It sets out from the hand.
//     Under another name it would only appear;
//   - else whatever `beg` shows, from the first moment;
//   - else what comes with the first change of a move's pictures. So that change has to show it,
//     and a film has to begin with it.
// The picture from the hand leaves as soon as one of these is seen, in a fifth of a second.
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
  /// `beg` has happened, and the action is about to begin.
  void Follow(const Effects& beg, const Action& action);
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
  double gone_ = INFINITY;          // when that leaves because the row shows the thing
  const Act* last_ = nullptr;       // move
  std::map<Object*, Look> coming_;  // as they were before
};

}  // namespace game
