/*
 * Sets up the professor's table as two independent chains of the same shape, one for the skull and
 * one for the chest. In each, an item is put in by a Use, which enables a click zone; the click
 * plays the second animation and enables two things to take. Neither chain refers to the other's
 * events, so they can be played in either order or in turns. The note is separate from both.
 */
#include "game/levels/level/rm_teacheroffice/office.h"

namespace game::teacheroffice {

/// A skull guards the cupboard of the desk, and a sea chest stands on top. Either may come first.
void Office::Table() {
  Spot table = DefineZone("zz_professortable");
  const std::string skull = "anm_professortable_anm_use_keychain";
  const std::string chest = "anm_professortable_anm_use_trident";

  // It shows how the cups are to stand.
  table.Add(Read{
      .note = "spr_professortable_magictip", .text = "professortable_note", .keeps_open = true});

  // The skull stops on a frame of use_keychain2, ready for the click that plays it. The keychain
  // also appears in the room, and stays there until that click removes it.
  table.Add(Use{.event = "use_keychain",
                .action = {Play(skull, "use_keychain", "aud_use_keychain_teacheroffice")},
                .end = {Frame(skull, "use_keychain2"), Show("spr_teacheroffice_keychain")},
                .logic = {Enable("gfx_professortable_clk_keychain_zone")},
                .need = Need{skull, "idle_keychain", "aud_xx_skulldoor_zz_professortable"}});
  // The pills and the button are shown before the door moves, so they are there as it opens, and
  // can be taken only once the logic enables them. Their small copies in the room appear at the
  // end, with the open door.
  table.Add(Click{
      .event = "clk_keychain",
      .action = {Show("spr_professortable_sleepingpills", "spr_professortable_clockbutton"),
                 Play(skull, "use_keychain2", "aud_use_pre_keychain_teacheroffice")},
      .end = {LastFrame(skull, "use_keychain2"),
              Remove("spr_teacheroffice_keychain", "spr_teacheroffice_door_closed"),
              Show("spr_teacheroffice_door_open", "spr_teacheroffice_clockbutton",
                   "spr_teacheroffice_sleepingpills")},
      .logic = {Enable("spr_professortable_sleepingpills", "spr_professortable_clockbutton")}});
  // Each take removes just its own copy in the room, so the two can be taken in either order.
  table.Add(Take{.event = "get_sleepingpills", .end = {Remove("spr_teacheroffice_sleepingpills")}});
  table.Add(Take{.event = "get_clockbutton", .end = {Remove("spr_teacheroffice_clockbutton")}});

  // The same two steps as for the skull, with the trident left in the lock between them.
  table.Add(Use{.event = "use_trident",
                .action = {Play(chest, "use_trident", "aud_use_trident_teacheroffice")},
                .end = {Frame(chest, "use_trident2"), Show("spr_teacheroffice_trident")},
                .logic = {Enable("gfx_professortable_clk_trident_zone")},
                .need = Need{chest, "idle_trident", "aud_xx_tridentdoor_zz_professortable"}});
  // The closed box and the trident in the room give way together to the open box and its contents,
  // so the room never shows a trident in an open chest.
  table.Add(
      Click{.event = "clk_trident",
            .action = {Show("spr_professortable_professorspell", "spr_professortable_bigkey"),
                       Play(chest, "use_trident2", "aud_use_pre_trident_teacheroffice")},
            .end = {LastFrame(chest, "use_trident2"),
                    Remove("spr_teacheroffice_box_closed", "spr_teacheroffice_trident"),
                    Show("spr_teacheroffice_box_open", "spr_teacheroffice_professorspell",
                         "spr_teacheroffice_bigkey")},
            .logic = {Enable("spr_professortable_professorspell", "spr_professortable_bigkey")}});
  table.Add(
      Take{.event = "get_professorspell", .end = {Remove("spr_teacheroffice_professorspell")}});
  table.Add(Take{.event = "get_bigkey", .end = {Remove("spr_teacheroffice_bigkey")}});
}

}  // namespace game::teacheroffice
