#pragma once

#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "game/shared/game.h"

namespace game {

/// What happens when an item is dropped or a gate is clicked.
class Items {
 public:
  explicit Items(Game& game) : game_(game) {}

  /// Makes an item below the hub of each picture "inv_NAME" in the asset folder, unless a scene
  /// file has an object of that name.
  void DefinePlain(const std::string& folder, const std::string& hub);

  /// The drop of a dragged item: the action of the use that waits there, the way into a closed zone
  /// that holds one, another reaction of the chapter, a word of what comes before its use, or a
  /// shrug.
  void UseItem(const std::string& item);

  void UseItemWrong(const std::string& item);  // the shrug

  /// Let go on the icon of a complex item: what belongs into it opens it, as a click there does.
  bool PutInto(const std::string& item, const std::string& complex_item);

  /// The item leaves the inventory when every other use of it is done.
  bool ProcessMultiUseAll(const std::string& item, const std::string& except = "");

  /// Answers of a chapter to drops that aren't uses.
  struct Reaction {
    std::string target;
    std::string text;   // narration, or ...
    Callback callback;  // ... this
    std::string zz;     // the close-up it belongs to
    std::string gate;   // that leads to the target while its zone is closed
  };
  std::map<std::string, std::vector<Reaction>, std::less<>> use_add;

  // --- items that are gathered part by part
  /// By item the events that bring its parts, in the order of their pictures on its icon.
  std::map<std::string, std::vector<std::string>, std::less<>> parts;
  const std::string* GatheredFrom(std::string_view event) const;  // the item, if it is one
  /// A part has reached the inventory. Only the last one makes the item usable.
  void ProcessGetAll(const std::string& event);
  /// The item can be used when all of it is there, with the part that this event brings.
  void ProcessDragChecker(const std::string& item, const std::string& arriving);

  /// Objects that are carried to places like items but lie in no inventory; one that can't be seen
  /// is away.
  std::set<std::string, std::less<>> companions;

  bool UseItemLock = false;  // a puzzle or note is open: drops are refused

  // --- gates lead to zones, rooms, scenes and minigames
  void Gate_MDown(const std::string& gate, std::optional<Point> begin = std::nullopt);
  void Gate_MEnter(const std::string& gate, std::optional<int> cursor = std::nullopt);
  void Gate_MLeave(const std::string& gate, std::optional<int> cursor = std::nullopt);
  /// Binds gates and inventory items of a loaded scene that the scene itself leaves unbound.
  void Bind(const std::vector<std::string>& objects);

 private:
  bool TryUse(const std::string& item, bool by_edge);
  bool TryReactions(const std::string& item, bool by_edge);
  bool TryContainers(const std::string& item, bool by_edge);
  bool TryEarly(const std::string& item, bool by_edge);
  bool AreAllThere(const std::string& item, const std::string& arriving) const;
  bool LiesOn(const std::string& item, const std::string& target, bool in_zone,
              const std::string& close_up, bool by_edge) const;
  void Bind(Object& object);

  Game& game_;
  /// What gathered items did as the pointer came and went, before they were whole.
  std::map<std::string, std::pair<engine::Handler, engine::Handler>> hover_;
};

}  // namespace game
