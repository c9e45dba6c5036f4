// Hidden-object scenes, each told in one row: what lies hidden in the picture, what must be done
// before some of it can be found, and what the player gets.
//
//   EnteredFrom("rm_class").Add(
//       Search{.things = {{"moth", 2}, {"bell"}, {"eye"}},
//              .unlocks = {{.thing = "eye",
//                           .parts = 1,
//                           .action = {Play("anm_cabinet_unmark_eye", "open", "aud_eye")},
//                           .end = {Remove("anm_cabinet_unmark_eye")}}},
//              .reward = "inv_lens"});
//
// The same row in a zone or a close-up makes a scene that is played there. From it come the list,
// clicks, drops and hints, how things start and what a load brings back, the music, the dialog at
// the end and the way out. A scene's objects are named after it, here "cabinet":
//   spr_cabinet_bell, spr_cabinet_moth_1    the things
//   spr_cabinet_win                         the reward
//   gfx_cabinet_unmark_eye_zone             where a thing is freed, with a click, or with ...
//   spr_cabinet_eye_part_1, ..._part_1_sh   ... loose parts and their shadows (or "..._shadow")
//   spr_cabinet_eye_part_1_put              one of several parts in its place
//   gfx_cabinet_win_cabinet_zone            all of a scene in a zone or close-up: hints lead there
//                                           once it takes input
//   itm_cabinet_bell                        a picture of the list, which waits in obj_cabinet_items
//   spr_cabinet_key_mul_1                   a piece of a thing that is found piece by piece
//   obj_cabinet_taskpanel                   a list of the scene's own
#pragma once

#include <string>
#include <vector>

#include "game/levels/common/story/story.h"

namespace game {

/// One line of the list.
struct Thing {
  std::string name;
  int count = 1;
  std::vector<std::string> objects = {};  // where their names don't follow from the thing's
  int pieces = 0;  // it is found with the last of them; for lists of pictures
  // The room itself finds it, without a line in the list; these lead there.
  std::vector<std::vector<std::string>> hint = {};
  Effects end = {};  // what changes once all of it is found
};

/// What must be done before a thing can be found: a click on a zone, unless the row says otherwise.
/// Event "cabinet_unmark_eye"; the room itself can do it with the action "unmark_eye", which a
/// scene in a zone calls "cabinet_unmark_eye".
struct Unlock {
  std::string thing;
  int parts = 0;                       // dropped on the zone, and stirred by a click on it
  int finds = 0;                       // it happens by itself after so many finds
  std::vector<std::string> hint = {};  // the room does it; these lead there
  std::string part = {}, zone = {};    // where its name doesn't follow from the thing's
  std::string object = {};             // that comes out, when the thing has several
  bool seen = false;                   // it lies there from the start, out of reach
  Action action = {};
  std::string sound = {};  // of each part, when there are several
  Effects end = {};        // the look that the action leaves behind
};

struct Search {
  std::vector<Thing> things;
  std::vector<Unlock> unlocks = {};
  std::string after = {};   // in a zone or close-up: the event that opens the scene
  bool pictures = false;    // the list shows pictures instead of words
  std::string reward = {};  // an item, also one that is gathered and gets a part here
  bool draggable = true;    // the reward
  Effects end = {};         // what winning changes besides
  std::string ambience = {}, tutorial = {};
};

}  // namespace game
