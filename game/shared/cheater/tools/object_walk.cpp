/*
 * Looks each object up by name, visits it, then recurses through its children's names; a missing
 * one ends only its own branch.
 */
#include "game/shared/cheater/tools/object_walk.h"

namespace game::cheater {

void WalkObjects(Game& game, const std::string& root, const std::function<void(Object&)>& visit) {
  Object& object = game.scene.Optional(root);
  if (!object) return game.LogTrace({"ERROR: obj not finded >> " + root});
  visit(object);
  for (const Object* child : object.Children()) WalkObjects(game, child->name(), visit);
}

}  // namespace game::cheater
