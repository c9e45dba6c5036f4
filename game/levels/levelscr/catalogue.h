// All that can be played again in the secret room, in the order of the stories.
#pragma once

#include <array>
#include <string>

#include "game/levels/common/awards/awards.h"
#include "game/shared/names.h"

namespace game::secretroom {

// The same string names the room, its object in the scene and the target of a chapter reload, so
// it can't be changed for one of them alone.
inline constexpr const char* kHub = "rm_secretroomscr";
inline constexpr const char* kHubEvent = "opn_secretroomscr";  // never done; keeps the hub's state

struct Entry {
  const char* module;
  const char* type;  // of the story that holds it

  // The names are derived, so renaming a module also renames its events, and wins saved under the
  // old names are no longer found.
  std::string Opened() const { return "opn_" + ShortName(module); }
  std::string Won() const { return "win_" + ShortName(module); }
};

// One length serves both lists, the counters and the wrap of the arrows. A list with more entries
// fails to compile, but a shorter one compiles and ends in entries whose module is a null pointer.
inline constexpr int kEntries = kAllOfAKind;
using Catalogue = std::array<Entry, kEntries>;

// The position counts from 1 and is what the save keeps, so moving an entry makes an old save
// select another game: 10 is mg_magiccacheext here.
inline constexpr Catalogue kMinigames{{{"mg_cache", "std"},
                                       {"mg_wispy", "std"},
                                       {"mg_removespels", "std"},
                                       {"mg_closeddoor", "std"},
                                       {"mg_leviathan", "std"},
                                       {"mg_throne", "std"},
                                       {"mg_mosaic", "std"},
                                       {"mg_ravenplans", "std"},
                                       {"mg_greenhousegate", "std"},
                                       {"mg_magiccacheext", "ext"},
                                       {"mg_gearsext", "ext"},
                                       {"mg_transformationext", "ext"},
                                       {"mg_oblivionext", "ext"}}};

inline constexpr Catalogue kScenes{{{"ho_understairs", "std"},
                                    {"ho_gretastory", "std"},
                                    {"ho_labcabinet", "std"},
                                    {"ho_sketches", "std"},
                                    {"ho_inpiano", "std"},
                                    {"ho_onship", "std"},
                                    {"ho_wardrobe", "std"},
                                    {"ho_inboxho", "std"},
                                    {"ho_behindaltar", "std"},
                                    {"ho_newspellho", "std"},
                                    {"ho_haroldthingsext", "ext"},
                                    {"ho_sandext", "ext"},
                                    {"ho_riteext", "ext"}}};

}  // namespace game::secretroom
