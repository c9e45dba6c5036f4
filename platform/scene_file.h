// Scene files say what lies where:
//
//   <scene>
//     <room name="rm_yard" picture="back">
//       <anim name="anm_yard_guard" at="640 430" size="180 420" plays="hello:90:loop idle:90:loop"/>
//       <gate name="gzz_yard_shed" at="250 380" size="120 260"/>
//     </room>
//     <zone name="zz_shed" size="760 560">
//       <sprite name="spr_shed_box" at="90 40" size="80 60" on_press="rm_yard.TakeBox('spr_shed_box')"/>
//     </zone>
//     <sprite name="spr_card_{n}" repeat="1..12" at="120 200" step="80 0" size="70 100"/>
//   </scene>
//
// Children hang below their parents; objects at the top wait in the storage root. `at`, `size`,
// `input`, `crop` are short for the properties they set, and any property may stand under its own
// name.
#pragma once

#include <string>
#include <vector>

namespace engine {

class Engine;

/// Creates the objects of a file. A fault is logged as "FILE:LINE: what", and the game goes on
/// without that object or binding. Gives the names of the objects at the top.
std::vector<std::string> LoadSceneFile(const std::string& file, Engine& engine);

}  // namespace engine
