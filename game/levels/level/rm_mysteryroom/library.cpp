/*
 * Sets up the library zone, where one find leads to the next. The bookmark is used on the door,
 * which makes way for the chip puzzle; solving that opens the door and enables the pipe and the
 * scraper zone. The scraper in turn frees the winder key. Door and bookmark share one animation
 * object, so the still frame left by one step is where the next begins.
 */
#include "game/levels/level/rm_mysteryroom/chips_board.h"
#include "game/levels/level/rm_mysteryroom/mystery_room.h"

namespace game::mysteryroom {

/// One of the books is a door. Its bookmark shows how the lock has to be set.
void MysteryRoom::Library() {
  Spot library = DefineZone("zz_library");

  library.Add(Take{.event = "get_blueelement",
                   .beg = {Remove("spr_library_blueelement_shad")},
                   .end = {Remove("spr_mysteryroom_library_blueelement")}});

  library.Add(
      Use{.event = "use_bookmark",
          .action = {Play("anm_library_anm", "use_bookmark", "aud_use_bookmark_mysteryroom")},
          .end = {LastFrame("anm_library_anm", "use_bookmark"),
                  Show("spr_mysteryroom_library_bookmark")},
          .need = Need{"anm_library_anm", "idle_door", "aud_xx_mmgdoor_mysteryroom"}});

  // The action below and the puzzle hold this same board, so the bookmark moves the same way from
  // either. The action's copy of the pointer keeps the board alive as well.
  const auto chips = std::make_shared<ChipsBoard>(game_);
  DefineAction("clk_mmg_bookmark", [chips](const std::string&) { chips->DrawBookmark(); });
  library.Add(
      Puzzle{.event = "win_library",
             .after = {"use_bookmark"},
             .board = chips,
             .action = {Wait(0.4),
                        Play("anm_library_anm", "use_door", "aud_open_door_mgmysteryroomlibrary")},
             .end = {LastFrame("anm_library_anm", "use_door"),
                     Remove("spr_mysteryroom_library_door_closed",
                            "spr_mysteryroom_library_bookmark", "spr_mysteryroom_library_mmg"),
                     Show("spr_mysteryroom_library_door_open")},
             .logic = {Enable("spr_library_smookingpipe", "gfx_library_scraper_zone")}});

  // The scraper gets the same hint at both places on the door, where it is of no use. Its real
  // target is the zone that win_library enables.
  for (const char* book : {"gfx_library_bookmark_zone", "gfx_library_win_library_zone"}) {
    library.Add(Nearly{.items = {"inv_scraper"}, .place = book, .text = "library_scraper"});
  }

  library.Add(Take{.event = "get_smookingpipe",
                   .beg = {Remove("spr_library_smookingpipe_sh")},
                   .end = {Remove("spr_mysteryroom_library_smookingpipe")}});

  // Runs on an animation object of its own, so the door's last frame is left alone. The key can be
  // taken only once this step has enabled it.
  library.Add(
      Use{.event = "use_scraper",
          .action = {Play("anm_library_anm_key", "use_key", "aud_use_scraper_mysteryroom")},
          .end = {LastFrame("anm_library_anm_key", "use_key"),
                  Remove("spr_mysteryroom_library_winderkey_closed"),
                  Show("spr_mysteryroom_library_winderkey")},
          .logic = {Enable("spr_library_winderkey")},
          .need = Need{"anm_library_anm_key", "idle_key", "aud_xx_keyinslime_mysteryroom"}});

  library.Add(Take{.event = "get_winderkey",
                   .beg = {Remove("spr_library_winderkey_shad")},
                   .end = {Remove("spr_mysteryroom_library_winderkey")}});
}

}  // namespace game::mysteryroom
