// The room where the teachers vote on what to tell the children. Three shards of the professor's
// ball have flown in here, and each has found somebody to guard it.

#include "game/levels/common/story/story.h"

namespace game::conferenceroom {
namespace {

// Builds the room from four zones whose steps feed one another. The crow's medallion opens the
// piano cover, under which lie the silver bullet and the gaps for two missing keys. The bag beside
// it gives the scoop that clears the fireplace, and the hearth's slingshot fires the bullet at the
// bat. Inside a zone, .logic enables the next thing to touch, so dropping one of those names would
// leave the chain stuck there.
class ConferenceRoom : public StoryPlace {
 public:
  explicit ConferenceRoom(Game& game) : StoryPlace(game, "rm_conferenceroom") {}

  void Init() override {
    // The bat moves in both views from the start. use_silverbulet later replaces both loops with
    // those of the bat knocked down.
    Here().Add(Arrival{.ambience = "aud_conferenceroom_env",
                       .end = {Loop("anm_closetwindow_anm", "static_animal"),
                               Loop("anm_conferenceroom_static_animal", "static_animal")}});
    Statuette();

    // One Spot is handed to three methods by reference, so their steps all land in the same zone.
    Spot piano = DefineZone("zz_oldpiano");
    PianoCover(piano);
    Bag(piano);
    MissingKeys(piano);

    Fireplace();

    Spot window = DefineZone("zz_closetwindow");
    Bat(window);
    Web(window);
  }

 private:
  /// A bronze crow holds on to the minutes and to a medallion.
  void Statuette() {
    Spot crow = DefineZone("zz_statuette", {.round = true});
    crow.Add(Read{.note = "spr_statuette_paper", .text = "statuette_paper", .keeps_open = true});
    // Setting the ruby and pushing it are two steps. This one enables just the zone for the push;
    // the medallion stays out of reach until clk_ruby.
    crow.Add(Use{
        .event = "use_ruby",
        .action = {Play("anm_statuette_anm", "use_ruby", "aud_use_ruby_conferenceroom")},
        .end = {LastFrame("anm_statuette_anm", "use_ruby"), Alpha("spr_conferenceroom_ruby", 1)},
        .logic = {Enable("gfx_statuette_clk_ruby_zone")},
        .need = Need{"anm_statuette_anm", "idle", "aud_xx_crow_conferenceroom"}});
    // Carries on with the same animation that use_ruby left on its last frame, and swaps the
    // closed crow in the room for the open one.
    crow.Add(
        Click{.event = "clk_ruby",
              .action = {Play("anm_statuette_anm", "use_ruby1", "aud_push_ruby_conferenceroom")},
              .end = {LastFrame("anm_statuette_anm", "use_ruby1"),
                      Remove("spr_conferenceroom_crow"), Show("spr_conferenceroom_crow_open")},
              .logic = {Enable("spr_statuette_medalionweather")}});
    crow.Add(Take{.event = "get_medalionweather",
                  .end = {Remove("spr_statuette_shadow_medalionweather",
                                 "spr_conferenceroom_medalionweather")}});
  }

  void PianoCover(Spot& piano) {
    piano.Add(Take{
        .event = "get_magicshard2",
        .end = {Hide("spr_oldpiano_shad_magicshard"), Remove("spr_conferenceroom_magicshard2")}});
    // The shard is taken for the player before the film starts, since .end removes the cover it
    // lies on. The name in Do must match the Take above. Both key gaps are enabled together, so
    // the keys may come in either order.
    piano.Add(Use{
        .event = "use_medalionweather",
        .action = {Then([this] { Do("get_magicshard2"); }),  // it lies on the cover
                   Play("anm_oldpiano_anm", "use_medallion_plumelet",
                        "aud_use_medalionweather_conferenceroom")},
        .end = {LastFrame("anm_oldpiano_anm", "use_medallion_plumelet"),
                Alpha("spr_conferenceroom_medallion_plumelet", 1),
                Remove("spr_conferenceroom_piano_cover_closed")},
        .logic = {Enable("spr_oldpiano_silverbulet", "gfx_oldpiano_whitebutton_zone",
                         "gfx_oldpiano_blackbutton_zone")},
        .need = Need{"anm_oldpiano_anm", "idle_medallion_plumelet", "aud_xx_feather_oldpiano"}});
    piano.Add(Take{
        .event = "get_silverbulet",
        .end = {Hide("spr_oldpiano_shad_silverbulet"), Remove("spr_conferenceroom_silverbulet")}});
  }

  void Bag(Spot& piano) {
    // Works like the ruby: the clasp is fitted here, and clk_cupperclasp then pushes it to open
    // the bag.
    piano.Add(Use{.event = "use_cupperclasp",
                  .action = {Play("anm_oldpiano_bag", "use_copper_clasp_1",
                                  "aud_use_cupperclasp_conferenceroom")},
                  .end = {LastFrame("anm_oldpiano_bag", "use_copper_clasp_1"),
                          Alpha("spr_conferenceroom_copperclasp", 1)},
                  .logic = {Enable("gfx_oldpiano_clk_cupperclasp_zone")},
                  .need = Need{"anm_oldpiano_bag", "idle1_bag", "aud_xx_bagwbutterfly_oldpiano"}});
    // The room view changes as a whole: the clasp vanishes, while the open bag and the scoop
    // inside it appear.
    piano.Add(Click{
        .event = "clk_cupperclasp",
        .action = {Play("anm_oldpiano_bag", "use_copper_clasp_2",
                        "aud_push_cupperclasp_conferenceroom")},
        .end = {LastFrame("anm_oldpiano_bag", "use_copper_clasp_2"),
                Remove("spr_conferenceroom_copperclasp"), Alpha("spr_conferenceroom_bag_open", 1),
                Alpha("spr_conferenceroom_stonescoop", 1)},
        .logic = {Enable("spr_oldpiano_stonescoop")}});
    piano.Add(Take{.event = "get_stonescoop", .end = {Remove("spr_conferenceroom_stonescoop")}});
  }

  /// With the second key, whichever that is, the piano opens its front.
  void MissingKeys(Spot& piano) {
    // Both keys test this same list, so it does not matter which comes last. With white first, the
    // list is incomplete and the front stays shut; black then completes it, and the picture and
    // the gate change together.
    const std::vector<std::string> both{"use_whitebutton", "use_blackbutton"};
    // For white this gives the event use_whitebutton and the sounds
    // aud_use_whitebutton_conferenceroom and aud_xx_whitebutton_conferenceroom. The function is
    // passed in separately because black's ends in a 1 and cannot be built from the colour.
    const auto key = [&](const std::string& colour, const std::string& function) {
      const std::string anim = "anm_oldpiano_" + function;
      const std::string sound = colour + "button_conferenceroom";
      return Use{
          .event = "use_" + colour + "button",
          .action = {Play(anim, function, "aud_use_" + sound)},
          .beg = {Show(anim)},
          .end = {LastFrame(anim, function), Alpha("spr_conferenceroom_" + colour + "_button", 1),
                  Alpha("spr_conferenceroom_piano_open", 1).When(both)},
          .logic = {OpenGate("gho_conferenceroom_inpiano").When(both)},
          .need = Need{.sound = "aud_xx_" + sound}};
    };
    piano.Add(key("white", "use_white_button"));
    piano.Add(key("black", "use_black_button1"));
    // Covers a key held to the wrong gap: first inv_whitebutton on the black zone, then the
    // reverse. The pairs hold plain character pointers, so each sum needs a std::string to start
    // from.
    for (const auto& [colour, other] : {std::pair{"white", "black"}, {"black", "white"}}) {
      piano.Add(Nearly{.items = {std::string("inv_") + colour + "button"},
                       .place = std::string("gfx_oldpiano_") + other + "button_zone",
                       .text = "oldpiano_other_gap"});
    }
    // Undoes the OpenGate of the second key: once the puzzle in the piano is won, the way into it
    // is shut.
    Here().Add(React{.event = "win_inpiano", .end = {Disable("gho_conferenceroom_inpiano")}});
  }

  /// The only light that the room has.
  void Fireplace() {
    Spot hearth = DefineZone("zz_fireplace");
    // Light comes before everything else at the hearth: it enables the slingshot and the coal
    // zone. The ashes are left on idle_coal, the same function that the refusal of use_stonescoop
    // plays.
    hearth.Add(Use{
        .event = "use_glowingball",
        .action = {Play("anm_fireplace_anm", "use_light", "aud_use_glowingball_conferenceroom")},
        .end = {Alpha("anm_fireplace_light_static", 1), Loop("anm_fireplace_light_static", "light"),
                Frame("anm_fireplace_anm", "idle_coal"), Show("anm_conferenceroom_static_light"),
                Loop("anm_conferenceroom_static_light", "light"),
                Remove("spr_conferenceroom_dark")},
        .logic = {Enable("spr_fireplace_slingshot", "gfx_fireplace_stonescoop_zone")},
        .need = Need{.sound = "aud_xx_glowingball_conferenceroom"}});
    hearth.Add(Take{.event = "get_slingshot", .end = {Remove("spr_conferenceroom_slingshot")}});
    // The shard and the figure lie under the coal, so they are enabled when it is cleared and may
    // then be taken in either order.
    hearth.Add(Use{
        .event = "use_stonescoop",
        .action = {Play("anm_fireplace_anm", "use_trowel", "aud_use_stonescoop_conferenceroom")},
        .end = {LastFrame("anm_fireplace_anm", "use_trowel"), Remove("spr_conferenceroom_coal")},
        .logic = {Enable("spr_fireplace_magicshard3", "spr_fireplace_femidafigure")},
        .need = Need{"anm_fireplace_anm", "idle_coal", "aud_xx_coal_fireplace"}});
    hearth.Add(Take{
        .event = "get_magicshard3",
        .end = {Hide("spr_fireplace_magicshard3_sh"), Remove("spr_conferenceroom_magicshard3")}});
    hearth.Add(Take{
        .event = "get_femidafigure",
        .end = {Hide("spr_fireplace_femidafigure_sh"), Remove("spr_conferenceroom_femidafigure")}});
  }

  /// It guards a pendant, until a shot at its curtain ring drops it on a cushion.
  void Bat(Spot& window) {
    const std::string bat = "anm_closetwindow_anm", sling = "anm_closetwindow_use_slingshot";
    // Shared by the slingshot and the bullet, as the bat is still up for both. The loop is started
    // again after the snap, or the bat would stand still on the last picture.
    const Need snaps{.action = {Play(bat, "idle_animal", "aud_xx_animal_closetwindow"),
                                Loop(bat, "static_animal")}};
    window.Add(Use{.event = "use_slingshot",
                   .action = {Play(sling, "use_slingshot", "aud_use_slingshot_conferenceroom")},
                   .end = {LastFrame(sling, "use_slingshot"), Show("spr_conferenceroom_catapult")},
                   .logic = {Enable("gfx_closetwindow_silverbulet_zone")},
                   .need = snaps});
    // The bullet needs a slingshot in place first. Offered to the empty mount, it earns a hint.
    window.Add(Nearly{.items = {"inv_silverbulet"},
                      .place = "gfx_closetwindow_slingshot_zone",
                      .text = "closetwindow_throw"});
    // The steps run one after the other: the shot is seen first, and then the bat reacts. The end
    // leaves it down in the close view and in the room, and the pendant comes within reach.
    window.Add(Use{.event = "use_silverbulet",
                   .action = {Play(sling, "use_silverbulet", "aud_use_silverbulet_conferenceroom"),
                              Play(bat, "dinamic_animal")},
                   .end = {LastFrame(sling, "use_silverbulet"), Loop(bat, "stat_animal_down"),
                           Loop("anm_conferenceroom_static_animal", "static_animal_down")},
                   .logic = {Enable("spr_closetwindow_pendantgorvane")},
                   .need = snaps});
    window.Add(Take{.event = "get_pendantgorvane",
                    .end = {Hide("spr_closetwindow_pendantgorvane_shad"),
                            Remove("spr_conferenceroom_pendantgorvane")}});
  }

  void Web(Spot& window) {
    const std::string winding = "vid_closetwindow_vid_removing_web_41";
    // The still web goes before the film starts, so that it does not show behind the web being
    // wound up. It is named again in .end, which by itself describes the finished picture.
    window.Add(
        Use{.event = "use_magicspindle",
            .action = {Remove("anm_closetwindow_web"),
                       Film(winding, "aud_use_magicspindle_conferenceroom"), Fade(winding, 0, 0.5)},
            .end = {Remove(winding, "anm_closetwindow_web", "spr_conferenceroom_web")},
            .logic = {Enable("spr_closetwindow_magicshard4")},
            .need = Need{"anm_closetwindow_web", "idle_web", "aud_xx_web_closetwindow"}});
    window.Add(Take{
        .event = "get_magicshard4",
        .end = {Remove("spr_closetwindow_shad_magicshard4", "spr_conferenceroom_magicshard4")}});
  }
};

// Constructed when the program loads, this ties the module's path to a factory. The class is local
// to this file, so the path is how the rest of the game gets at it.
const Registration kModule("assets/levels/level/rm_conferenceroom/mod_conferenceroom",
                           Make<ConferenceRoom>);

}  // namespace
}  // namespace game::conferenceroom
