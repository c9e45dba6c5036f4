/*
 * Sets up the magic table with two separate chains. Taking the scraper clears the lid and lets the
 * secret box be taken. Placing the figure enables a zone over it, and the click there opens the
 * other box and enables the white button.
 */
#include "game/levels/level/rm_mysteryroom/mystery_room.h"

namespace game::mysteryroom {

/// A scraper lies on one box, and the other opens only when Justice stands on it.
void MysteryRoom::MagicTable() {
  Spot table = DefineZone("zz_magictable");
  const std::string box = "anm_magictable_anm_femida", from_afar = "spr_mysteryroom_magictable_";

  table.Add(Take{.event = "get_scraper",
                 .beg = {Remove("spr_magictable_scraper_shad", "obj_magictable_lid_bbt")},
                 .end = {Remove(from_afar + "scraper")},
                 .logic = {Input("spr_magictable_secretbox")}});

  table.Add(Take{.event = "get_secretbox",
                 .draggable = false,
                 .beg = {Remove("spr_magictable_secretbox_shad")},
                 .end = {Remove(from_afar + "secretbox")}});

  table.Add(Use{.event = "use_femidafigure",
                .action = {Play(box, "use_femida", "aud_use_femidafigure_mysteryroom")},
                .end = {LastFrame(box, "use_femida"), Show(from_afar + "femidafigure")},
                .logic = {Enable("gfx_magictable_clk_femidafigure_zone")},
                .need = Need{box, "idle_femida", "aud_xx_femidabox_mysteryroom"}});

  // The figure is first placed and then pushed, two events on one animation object. The button and
  // its shadow appear together here, and get_whitebutton removes the shadow again.
  table.Add(Click{
      .event = "clk_femidafigure",
      .action = {Play(box, "use_open", "aud_push_femidafigure_mysteryroom")},
      .end = {LastFrame(box, "use_open"), Show(from_afar + "openbox", from_afar + "whitebutton")},
      .logic = {Enable("spr_magictable_whitebutton"), Show("spr_magictable_whitebutton_sh")}});

  table.Add(Take{.event = "get_whitebutton",
                 .beg = {Remove("spr_magictable_whitebutton_sh")},
                 .end = {Remove(from_afar + "whitebutton")}});
}

}  // namespace game::mysteryroom
