// What the map shows on which page.
#pragma once

#include <string>
#include <vector>

namespace game::int_map {

struct MapRoom {
  std::string key;  // the room's name without "rm_"
  int page;
  bool lock = false;

  std::string Picture() const { return "spr_map_impl_" + key; }
  std::string Highlight() const { return Picture() + "2"; }
  std::string Mark(const std::string& kind) const { return Picture() + "_pointer_screen_" + kind; }
  std::string Marks() const { return "obj_map_impl_" + key + "_pointers"; }
};

inline std::vector<MapRoom> MapRooms() {
  const std::vector<std::vector<std::string>> pages{
      {"entrypoint", "corridor", "zavezegretaroom", "class"},
      {"teacheroffice", "tower", "mysteryroom"},
      {"conferenceroom"},
      {"behindpicture", "rocks", "nearcastle", "antechamber"},
      {"dungeon", "castlecorridor", "castlehall", "kingroom"},
      {"gallery", "greenhouse"},
      {"entrypointext", "corridorext", "agnessroomext", "hallext", "classext"},
      {"laboratoryext", "basementext", "teacherofficeext", "nearschoolext"}};
  std::vector<MapRoom> rooms;
  for (int page = 1; page <= std::ssize(pages); ++page) {
    for (const std::string& key : pages[page - 1]) rooms.push_back({key, page});
  }
  return rooms;
}

struct MapArrow {
  int from, to;
  const char* reveal;  // it shows once this room has been entered

  std::string Name() const {
    return "anm_map_arrow_" + std::to_string(from) + "_" + std::to_string(to);
  }
};

/// None leads through the picture or the trap door: there is no way back.
inline constexpr MapArrow map_arrows[] = {{1, 2, "teacheroffice"},  {2, 1, "teacheroffice"},
                                          {2, 3, "conferenceroom"}, {3, 2, "conferenceroom"},
                                          {5, 6, "castlehall"},     {6, 5, "castlehall"},
                                          {7, 8, "laboratoryext"},  {8, 7, "laboratoryext"}};

}  // namespace game::int_map
