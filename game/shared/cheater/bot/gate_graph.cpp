/*
 * Works out which place leads to which from the gate objects that exist in the scene, and finds
 * the next place on a way. BotMakeGateConnections has to run first, because it clears the graph
 * and with it any zones joined so far. Zones are added when a way is asked for, and a depth-first
 * search then walks children and parents.
 */
#include "game/shared/cheater/bot/gate_graph.h"

#include "game/levels/common/story/places.h"
#include "game/shared/names.h"
#include "game/shared/zones.h"

namespace game::bot {

std::string GateGraph::BotMakeGate(const std::string& from, const std::string& to) {
  return Places::GateName(from, to);
}

// The direction counts: a gate from one place to another says nothing about a gate back.
bool GateGraph::HasGate(const std::string& from, const std::string& to) const {
  return from != to && game_.scene.Exists(BotMakeGate(from, to));
}

void GateGraph::BotMakeGateConnections() {
  const auto& places = game_.chapter.room_names;
  const auto link = [this](const std::string& from, const std::string& to) {
    BotGateConnection[from].childs.push_back(to);
    BotGateConnection[to].parent = from;
  };
  BotGateConnection.clear();
  for (const std::string& room : places) {
    if (!room.starts_with("rm_")) continue;
    // The reference survives the insertions made by link, since std::map keeps its elements in
    // place.
    Node& node = BotGateConnection[room];
    for (const std::string& other : places) {
      if (HasGate(room, other) && BotIsRoomChild(room, other)) link(room, other);
      if (HasGate(other, room) && BotIsRoomChild(other, room)) node.parent = other;
    }
  }
  for (const std::string& scene : places) {
    // Scenes the rooms did not link are attached to every place with a gate to them, whatever the
    // order of opening. With several such places, the last becomes the parent.
    if (!scene.starts_with("ho_") || BotGateConnection.contains(scene)) continue;
    for (const std::string& other : places) {
      if (HasGate(other, scene)) link(other, scene);
    }
  }
}

bool GateGraph::LinkZone(const std::string& from, const std::string& zone) {
  if (!HasGate(from, zone)) return false;
  BotGateConnection[zone].parent = from;
  auto& childs = BotGateConnection[from].childs;
  // Put in front, so the search tries zones before the rooms linked earlier.
  childs.insert(childs.begin(), zone);
  return true;
}

void GateGraph::BotMakeZzGateConnections(const std::string& zone) {
  if (!zone.starts_with("zz") || BotGateConnection.contains(zone)) return;
  for (const std::string& room : game_.chapter.room_names) {
    // The first room with a gate to the zone becomes its parent, and the search ends there.
    if (room.starts_with("rm") && LinkZone(room, zone)) return;
  }
  // A zone within a zone: the owner is joined first, so that rm_x, zz_a and zz_b form an unbroken
  // chain.
  if (const auto owner = game_.zones->GetSubRoomOwner(zone)) {
    BotMakeZzGateConnections(*owner);
    LinkZone(*owner, zone);
  }
}

void GateGraph::BotMakeSubZzGateConnections(const std::string& zone, const std::string& inner) {
  BotMakeZzGateConnections(zone);
  // An existing link is kept; only a missing gate is logged.
  if (BotGateConnection.contains(inner) || LinkZone(zone, inner)) return;
  BotLog(game_,
         "BotMakeSubZzGateConnections: '" + BotMakeGate(zone, inner) + "' - subzz gate not exist");
}

bool GateGraph::BotIsParentRoom(const std::string& place, const std::string& parent) const {
  const auto node = BotGateConnection.find(place);
  return node != BotGateConnection.end() && node->second.parent == parent;
}

bool GateGraph::BotIsRoomChild(const std::string& room, const std::string& other) const {
  const std::string own = "opn_" + ShortName(room), others = "opn_" + ShortName(other);
  // Whichever opening event comes first in the story decides. With opn_hall before opn_attic,
  // rm_attic is the child of rm_hall and not the reverse. If neither event exists, both directions
  // give false.
  for (const std::string& event : game_.chapter.progress_names) {
    if (event == own || event == others) return event == own;
  }
  return false;
}

std::optional<std::string> GateGraph::BotGetConnectedZRM(const std::string& wanted,
                                                         const std::string& start) {
  // BotTryGoTo passes the present room as `wanted` and its goal as `start`, so the search runs
  // backwards. For rm_a, rm_b, rm_c in a row and a trip from rm_a to rm_c, it begins at rm_c and
  // returns rm_b, the next room to enter.
  if (wanted == start) return start;
  BotMakeZzGateConnections(wanted);
  BotMakeZzGateConnections(start);
  std::set<std::string> visited;
  return Search(wanted, start, visited);
}

std::optional<std::string> GateGraph::Search(const std::string& wanted, const std::string& start,
                                             std::set<std::string>& visited) const {
  const auto node = BotGateConnection.find(start);
  if (node == BotGateConnection.end()) return std::nullopt;
  std::vector<std::string> neighbours = node->second.childs;
  if (!node->second.parent.empty()) neighbours.push_back(node->second.parent);
  for (const std::string& neighbour : neighbours) {
    // Keeps loops between parents and children from recursing forever. The way found is the first
    // one, not necessarily the shortest.
    if (!visited.insert(neighbour).second) continue;
    if (neighbour == wanted) return start;
    if (auto found = Search(wanted, neighbour, visited)) return found;
  }
  return std::nullopt;
}

}  // namespace game::bot
