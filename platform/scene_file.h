// Scene files say what lies where:
//
//   <scene>
//     <room name="rm_yard" picture="back">
//       <anim name="anm_yard_guard" at="640 430" size="180 420" plays="hello:90 idle:90:loop"/>
//       <gate name="gzz_yard_shed" at="250 380" size="120 260"/>
//     </room>
//     <zone name="zz_shed" size="760 560">
//       <sprite name="spr_shed_box" at="90 40" on_press="rm_yard.TakeBox('spr_shed_box')"/>
//     </zone>
//     <sprite name="spr_card_{n}" repeat="1..12" at="120 200" step="80 0" size="70 100"/>
//   </scene>
//
// Children hang below their parents; objects at the top wait in the storage root. Any property may
// stand under its own name, and there are shorter forms:
//
//   at="x y" size="w h" input="x y w h" crop="x y w h"
//       relative to the anchor
//   picture="back"
//       an asset of the file's folder, or from "assets/" on; one with the name of the object itself
//       is taken without saying so
//   plays="hello:90 idle:90:loop:breathe"
//       functions with their frames, a loop, an idle move
//   repeat="1..12" step="x y"
//       counts {n} in all texts of the element and its children; "m=1..6" counts {m}, for a
//       repetition inside another. Words do as well: repeat="left center right"
//   on_press="module.Operation('text', 3)"
//       also release, enter, leave, drag_start, drag, drop and return; the module must be there
//       when the file is loaded
//
// Rooms, scenes and minigames have their origin at the field's left top and their picture fills the
// field. Everything else is centred on its anchor.
#pragma once

#include <string>
#include <vector>

namespace engine {

class Engine;

/// Creates the objects of a file. A fault is logged as "FILE:LINE: what", and the game goes on
/// without that object or binding. Gives the names of the objects at the top.
std::vector<std::string> LoadSceneFile(const std::string& file, Engine& engine);

}  // namespace engine
