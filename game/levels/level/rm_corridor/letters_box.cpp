/*
 * Fills the zone of the letter boxes in two independent parts. Parcel is a fixed sequence: the
 * number opens the box, one click unties the parcel, another opens it, and then the wreath and the
 * letter are free. Pigeonholes adds a scarf, a key behind a grille and a screwed-down dragon,
 * which can be dealt with in any order. The coin that loosens the dragon is shared with a step
 * called use_coin_bookshelves, and whichever comes second uses it up.
 */
#include "game/levels/common/story/notes.h"
#include "game/levels/level/rm_corridor/corridor.h"
#include "game/shared/interface/iface.h"

namespace game::corridor {
namespace {

std::string FromAfar(const std::string& thing) { return "spr_corridor_zz_laterbox_" + thing; }

}  // namespace

/// In the girls' box lies a parcel that Greta never fetched. Its letter can always be read again.
void Corridor::Parcel(Spot box) {
  const std::string door = "anm_lettersbox_anm_use_ticket", letter = "spr_lettersbox_note";
  box.Add(Read{.note = letter, .text = "lettersbox_note", .keeps_open = true});

  // Leaves the door on open_box, which is the function that clk_lettersbox1 plays next.
  box.Add(Use{.event = "use_numberbox",
              .action = {Play(door, "use_ticket", "aud_use_numberbox_corridor")},
              .end = {Frame(door, "open_box"), Show(FromAfar("open")), Remove(FromAfar("close_"))},
              .logic = {Enable("gfx_lettersbox_clk_lettersbox1_zone")},
              .need = Need{door, "idle_door", "aud_xx_mailbox_corridor"}});

  box.Add(Click{.event = "clk_lettersbox1",
                .action = {Play(door, "open_box", "aud_untie_package_in_mailbox")},
                .end = {Frame(door, "open_box_1"), Remove(FromAfar("thread"))},
                .logic = {Enable("gfx_lettersbox_clk_lettersbox2_zone")}});
  box.Add(Nearly{.items = {"inv_scissors"},
                 .place = "gfx_lettersbox_clk_lettersbox1_zone",
                 .text = "lettersbox_ribbon"});

  // The last click on the parcel enables both the wreath and the letter, and in the room shows the
  // wreath and the paper instead of the parcel.
  box.Add(Click{.event = "clk_lettersbox2",
                .action = {Play(door, "open_box_1", "aud_open_package_in_mailbox")},
                .end = {LastFrame(door, "open_box_1"), Remove(FromAfar("parcel")),
                        Show(FromAfar("laurelwreath"), FromAfar("paper"))},
                .logic = {Enable("spr_lettersbox_laurelwreath", letter)}});

  // Taking the wreath brings up the letter without a further click, so the player does not miss
  // it.
  box.Add(Take{.event = "get_laurelwreath",
               .beg = {Hide("spr_lettersbox_laurelwreath_sh"), Remove(FromAfar("laurelwreath"))},
               .then = [=, this] { game_.notes->NoteMDown(letter); }});
}

/// Around it: a scarf, a key behind bars, and a dragon that has been screwed down.
void Corridor::Pigeonholes(Spot box) {
  box.Add(Take{.event = "get_zavezescarf",
               .beg = {Hide("spr_lettersbox_zavezescarf_shad"), Remove(FromAfar("zavezescarf"))}});

  const std::string grille = "anm_lettersbox_anm_use_ruler";
  // The key gets a different picture in the room once the grille is open: gretakey gives way to
  // gretakey_end, which is the one that get_gretakey has to remove.
  box.Add(Use{.event = "use_goldruler",
              .action = {Play(grille, "use_ruler", "aud_use_goldruler_corridor")},
              .end = {LastFrame(grille, "use_ruler"), Remove(FromAfar("gretakey")),
                      Show(FromAfar("gretakey_end"))},
              .logic = {Enable("spr_lettersbox_gretakey")},
              .need = Need{grille, "idle_key", "aud_xx_locked_gretakey"}});

  box.Add(Nearly{.items = {"inv_scissors"},
                 .place = "gfx_lettersbox_goldruler_zone",
                 .text = "inv_scissors_on_gfx_antidoterecipe_pot_zone"});
  box.Add(Nearly{
      .items = {"inv_cane"}, .place = "gfx_lettersbox_goldruler_zone", .text = "lettersbox_cane"});

  box.Add(Take{.event = "get_gretakey", .beg = {Remove(FromAfar("gretakey_end"))}});

  // The coin comes back while it has another screw to turn, in the girls' room.
  const std::string dragon = "anm_lettersbox_anm_idle_dragon", coin = "spr_lettersbox_coin",
                    screw = "vid_lettersbox_vid_unscrewing_bolt_61";
  // The coin leaves the inventory before the film, so it is not seen in two places. If
  // use_coin_bookshelves is already done, it fades out here for good; if not, it goes back to the
  // inventory from where it lies. .end removes its sprite under the same condition, so the two
  // tests must stay alike. The dragon and the screw are then collected through .next.
  box.Add(Use{.event = "use_coin_lettersbox",
              .action = {Then([this] { game_.iface->InventoryItemRemove("inv_coin"); }), Wait(0),
                         Film(screw, "aud_use_coin_corridor"), Remove(screw), Show(coin),
                         If({"use_coin_bookshelves"}, {Fade(coin, 0, 0.3, 2)}, {Then([=, this] {
                              game_.iface->InventoryItemAdd("inv_coin", coin);
                            })})},
              .end = {Remove(dragon, screw), Remove(coin).When({"use_coin_bookshelves"})},
              .logic = {Enable("spr_lettersbox_dragonfigure", "spr_lettersbox_screw2")},
              .need = Need{dragon, "idle_dragon", "aud_xx_dragon_near_mailbox"},
              .next = {"get_dragonfigure", "get_screw2"}});
  // Flat things that might pass for a screwdriver are turned down with a hint instead of the
  // general refusal.
  box.Add(Nearly{.items = {"inv_scissors", "inv_goldruler"},
                 .place = "gfx_lettersbox_coin_lettersbox_zone",
                 .text = "slot_of_screw"});
  box.Add(Nearly{.items = {"inv_gretamedal"},
                 .place = "gfx_lettersbox_coin_lettersbox_zone",
                 .text = "screw_medal"});

  // Has no picture in the room to clear away, unlike the dragon below.
  box.Add(Take{.event = "get_screw2"});
  box.Add(Take{.event = "get_dragonfigure", .beg = {Remove(FromAfar("dragonfigure"))}});
}

}  // namespace game::corridor
