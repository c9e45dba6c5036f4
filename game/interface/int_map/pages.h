// The rooms on the map, and the arrows between its pages.
#pragma once

#include <string>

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
