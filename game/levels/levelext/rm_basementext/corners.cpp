// The shelving and the stove.

#include "game/levels/common/story/fit.h"
#include "game/levels/levelext/rm_basementext/basement.h"

namespace game::basementext {

Use Fit(const std::string& item, const std::string& prop, const std::string& move,
        const std::string& idle, Effects end, Effects logic) {
  return FitIn("basementext", item, prop, move, {prop, idle}, std::move(end), std::move(logic));
}

/// Harold's notes, a locked cupboard, and what has rolled under the shelves.
void Basement::Shelving(Spot shelving) {
  // The prefixes of the same things as named in the zone and in the room view; the rows change
  // both so that the two agree.
  const std::string near = "spr_shelvingext_", afar = "spr_basementext_zz_shelvingext_";
  const auto take = [&](const std::string& item, bool draggable = true) {
    return Take{.event = "get_" + item,
                .draggable = draggable,
                .beg = {Remove(near + item + "_sh")},
                .end = {Remove(afar + item)}};
  };

  // Taking the notes enables the hound's click and closes the zone, because clk_assaultcerberusext
  // follows get_haroldnotesext and belongs to the room.
  Take notes = take("haroldnotesext", false);
  notes.logic = {Enable("gfx_basementext_clk_assaultcerberusext_zone")};
  notes.then = [this] { Perform(game_, {CloseZone()}); };
  shelving.Add(std::move(notes));
  shelving.Add(take("torchbaseext", false));

  // The cap opens the door. The spoon and the bulb have rows of their own below, but wait for this
  // one to enable them.
  shelving.Add(Fit("amulethatext", "anm_shelvingext_anm_door", "use_cap", "idle_cap",
                   {Show(afar + "dooropen", afar + "spoonext", afar + "bulbext")},
                   {Enable(near + "spoonext", near + "bulbext")}));
  shelving.Add(take("spoonext"));
  shelving.Add(take("bulbext"));

  // The shelf leans by 0.12 radians, about 7 degrees. The leaves turn with it, so they are turned
  // back by as much, -0.12 + 0.12 = 0, and moved to a fixed place.
  const Effect tilt = Apply([this, afar] {
    constexpr double kTilt = 0.12;
    scene[afar + "shelf"].ang = -kTilt;
    Object& leaves = scene[afar + "shelf_tr"];  // they stay on the floor
    leaves.pos_x = -261;
    leaves.pos_y = 9;
    leaves.ang = kTilt;
  });
  shelving.Add(Fit("jackext", "anm_shelvingext_anm_shkaf", "use_shelf", "idle_shelf1",
                   {tilt, Show("spr_basementext_root_jack", afar + "fishingrodext",
                               afar + "leverext", near + "fishingrodext_sh", near + "leverext_sh")},
                   {Enable(near + "fishingrodext", near + "leverext")}));
  shelving.Add(take("fishingrodext"));
  shelving.Add(take("leverext"));
}

/// Its grate is wired shut. The torch takes the whole fire along, and leaves the ash.
void Basement::Stove(Spot stove) {
  const std::string afar = "spr_basementext_zz_bakeext_", torch = "anm_bakeext_anm_fire",
                    ash = "spr_bakeext_magicashext_full", flames = "anm_bakeext_flames";

  // Cutting the wire frees two things at once, the hour hand and the place for the torch. The
  // spoon's place has to wait for the torch.
  stove.Add(Fit("nippersext", "anm_bakeext_anm_hours", "use_nippers", "idle_nippers",
                {Remove(afar + "grate"),
                 Show(afar + "open", afar + "hourhandext", "spr_bakeext_sh_hourhandext")},
                {Enable("spr_bakeext_hourhandext", "gfx_bakeext_torchext_zone")}));
  stove.Add(Take{.event = "get_hourhandext",
                 .beg = {Remove("spr_bakeext_sh_hourhandext")},
                 .end = {Remove(afar + "hourhandext")}});

  // Built by Fit and then altered. The idle name is empty, so the need that Fit makes is replaced
  // below with a wait of 0, which shows nothing.
  Use light = Fit("torchext", torch, "use_firetorchext", "",
                  {Remove("anm_basementext_anm_static_fire", flames)},
                  {Input(torch), Enable("gfx_bakeext_spoonext_zone")});
  // Goes in front so that it runs beside the torch's animation: the flames wait 0.9 seconds, fade
  // for 0.5 and are out after 1.4. Added at the back, it would begin only when the torch had
  // finished.
  light.action.insert(light.action.begin(), Meanwhile({Wait(0.9), Fade(flames, 0, 0.5)}));
  light.need = Need{.action = {Wait(0)}};
  // The burning torch is the prop itself: its taking follows straight on, and the row below names
  // the prop as its object.
  light.next = {"get_firetorchext"};
  stove.Add(std::move(light));
  stove.Add(Take{.event = "get_firetorchext", .object = torch});

  // The spoon is chained in the same way, but what is taken is the separate ash object that its
  // logic enables.
  Use scoop = Fit("spoonext", "anm_bakeext_anm_spoon", "use_spoon", "idle_spoon",
                  {Remove(afar + "ash")}, {Enable(ash)});
  scoop.next = {"get_magicashext"};
  stove.Add(std::move(scoop));
  stove.Add(Take{.event = "get_magicashext", .object = ash});
}

}  // namespace game::basementext
