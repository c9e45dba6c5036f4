// What lies hidden all over the house and is taken once for each player. `collectibles.txt` says
// where; a room only gives each its spot, with one line in its scene file:
//
//   <sprite name="spr_puzzle_7" at="120 -40"/>
//   <anim name="anm_simplemorphcollect_2" at="880 560" size="64 64"/>
//
// Picture, size and click come with the name.
#pragma once

#include <span>
#include <string>
#include <vector>

#include "game/shared/game.h"

namespace game {

struct Collectible {
  enum Kind { kPuzzle, kCard, kMiniature, kSimple };

  std::string object;
  Kind kind;
  int number;                       // from 1
  std::string room, zone;           // no zone: in the room itself
  std::vector<std::string> shapes;  // the two of a morphing object

  const std::string& place() const { return zone.empty() ? room : zone; }
};

class Collectibles {
 public:
  explicit Collectibles(Game& game);

  const std::vector<Collectible>& All() const { return all_; }
  /// Gives those that a scene file has just placed their look and their click.
  void Bind();

  // Before a chapter's load: zones wait for the pieces and cards in them.
  void ArrPuzzles() { Register(Collectible::kPuzzle); }
  void ArrCards() { Register(Collectible::kCard); }

  // After it: what is collected never shows again.
  void CheckPuzzles() { RemoveCollected(Collectible::kPuzzle); }
  void CheckCards() { RemoveCollected(Collectible::kCard); }
  void CheckMorphing();

  void GetPuzzle(const std::string& object) { Take(object, Collectible::kPuzzle); }
  void GetCard(const std::string& object) { Take(object, Collectible::kCard); }
  void GetMorphing(const std::string& object, bool simple);

 private:
  std::span<bool> Collected(Collectible::Kind kind) const;
  void Dress(const Collectible& collectible, Object& object);
  void Register(Collectible::Kind kind);
  void RemoveCollected(Collectible::Kind kind);
  void Take(const std::string& object, Collectible::Kind kind);
  void Dissolve(Object& object);

  Game& game_;
  std::vector<Collectible> all_;
};

}  // namespace game
