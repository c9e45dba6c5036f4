#pragma once

#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "game/shared/game.h"

namespace game::bot {

void BotLog(Game& game, const std::string& text);

/// Which place leads to which, by the gates that are in the scenes. Zones join when a way is first
/// looked for; close-ups never do.
class GateGraph {
 public:
  explicit GateGraph(Game& game) : game_(game) {}

  static std::string BotMakeGate(const std::string& from, const std::string& to);

  void BotMakeGateConnections();  // anew
  void BotMakeZzGateConnections(const std::string& zone);
  void BotMakeSubZzGateConnections(const std::string& zone, const std::string& inner);

  bool BotIsParentRoom(const std::string& place, const std::string& parent) const;
  bool BotIsRoomChild(const std::string& room, const std::string& other) const;  // opened before it
  /// The neighbour of `wanted` on the first way to it from `start`, children before the parent.
  std::optional<std::string> BotGetConnectedZRM(const std::string& wanted,
                                                const std::string& start);

 private:
  struct Node {
    std::vector<std::string> childs;
    std::string parent;
  };

  bool HasGate(const std::string& from, const std::string& to) const;
  bool LinkZone(const std::string& from, const std::string& zone);
  std::optional<std::string> Search(const std::string& wanted, const std::string& start,
                                    std::set<std::string>& visited) const;

  Game& game_;
  std::map<std::string, Node> BotGateConnection;
};

}  // namespace game::bot
