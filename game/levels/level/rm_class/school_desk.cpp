/*
 * Sets up the close view of the desk as a chain in which one step enables what the next one needs.
 * Taking the chalk frees the card slot, the card opens the desk with its casket and powder, and
 * the figurines make the box ready for the click that starts the search. Changes are made twice,
 * on the desk up close and on its small picture in the room.
 */
#include "game/levels/common/library.h"
#include "game/levels/common/search/search.h"
#include "game/levels/level/rm_class/classroom.h"

namespace game::classroom {

/// The desk opens for a pupil's card. The box on it holds all that was ever confiscated, and opens
/// for three wizards.
void Classroom::SchoolDesk() {
  Spot desk = DefineZone("zz_schooldesk");
  // Prefix of the desk's sprites in the room view. A step that removes or shows something up close
  // must do the same to its match here, or the two views disagree.
  const std::string far = "spr_class_zz_scooldesk";

  desk.Add(Take{.event = "get_chalk",
                .beg = {Remove("gfx_schooldesk_slot")},
                .end = {Remove("spr_schooldesk_chalk_sh", far + "_chalk")},
                .logic = {Enable("gfx_schooldesk_learnercard_zone")}});

  desk.Add(Use{.event = "use_learnercard",
               .action = {Play("anm_schooldesk_use_card", "use_card", "aud_use_learnercard_class")},
               .end = {LastFrame("anm_schooldesk_use_card", "use_card"),
                       Show(far, far + "_bag", far + "_chest", far + "_card_cover_op")},
               .logic = {Enable("spr_schooldesk_magiccasket", "spr_schooldesk_decreasepowder")},
               .need = Need{"anm_schooldesk_use_card", "idle_schooldesk",
                            "aud_xx_locked_table_with_learnercard_schooldesk"}});
  // The slot is seen before the chalk has been taken.
  desk.Add(Nearly{.items = {"inv_learnercard"}, .place = "gfx_schooldesk_slot", .instead = [this] {
                    // The chalk has to go first: get_chalk removes this slot and enables the zone
                    // where the card is used.
                    Do("get_chalk");
                    Do("use_learnercard", "inv_learnercard");
                  }});
  game_.library->BindCursor(scene["gfx_schooldesk_slot"], CURSOR_USE);
  // Until the chalk is taken the real card zone is not enabled, so a press on the slot itself has
  // to say that a card is needed.
  scene["gfx_schooldesk_slot"].on_press = [this](const engine::Pointer&) {
    Do("need_learnercard");
  };

  desk.Add(Take{.event = "get_magiccasket",
                .draggable = false,
                .end = {Remove("spr_schooldesk_magiccasket_sh", far + "_chest")}});

  desk.Add(Take{.event = "get_decreasepowder",
                .end = {Remove("spr_schooldesk_decreasepowder_sh", far + "_bag")}});

  desk.Add(Use{.event = "use_magefigurine",
               .action = {Play("anm_schooldesk_wizard", "wizards", "aud_use_magefigurine_class")},
               .end = {LastFrame("anm_schooldesk_wizard", "wizards"),
                       Show(far + "_figur_1", far + "_figur_2", far + "_figur_3")},
               .logic = {Enable("gfx_schooldesk_clk_magefigurine_zone")},
               .need = Need{"anm_schooldesk_box", "idle_postament",
                            "aud_xx_locked_table_with_figurines_schooldesk"}});

  desk.Add(Click{.event = "clk_magefigurine",
                 .action = {Play("anm_schooldesk_box", "open_box", "aud_clk_schooldesk_class")},
                 .beg = {Remove("anm_schooldesk_wizard")},
                 .end = {LastFrame("anm_schooldesk_box", "open_box"), Show(far + "_figur_box")},
                 .logic = {Input("anm_schooldesk_box"), Enable("obj_schooldesk_miniho")}});

  // The search waits for clk_magefigurine, the click that enables obj_schooldesk_miniho. Of its
  // six things just eee has a step of its own before it can be found.
  desk.Add(Search{.things = {{"aaa"}, {"bbb"}, {"ccc"}, {"ddd"}, {"eee"}, {"fff"}},
                  .unlocks = {{.thing = "eee",  // it is folded up in paper
                               .action = {Play("anm_schooldesk_unmark_eee", "click_origamy_1",
                                               "aud_clk_paper_ho_schooldesk")},
                               .end = {LastFrame("anm_schooldesk_unmark_eee", "click_origamy_1")}}},
                  .after = "clk_magefigurine",
                  .reward = "inv_magicray"});
}

}  // namespace game::classroom
