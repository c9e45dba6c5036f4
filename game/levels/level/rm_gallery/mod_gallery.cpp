// The king's gallery: the company that he painted for himself, a model of his castle, a clock
// without a face, and the cabinet that waits for three portraits.
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/speech/cutscenes.h"

namespace game::gallery {
namespace {

// Sets up the gallery as chains that cross between its three close-ups. A handle from the castle
// model opens the medal's box, the medal frees the spire at the clock, and the spire opens the
// model. Apart from that, three portraits open the cabinet with the dial, and the dial frees the
// crown. A change to one event name can therefore break a step in another close-up. The steps also
// update the small pictures in the room, so that both views agree.
class Gallery : public StoryPlace {
 public:
  explicit Gallery(Game& game) : StoryPlace(game, "rm_gallery") {}

  // The zones are defined here once and lent to the methods by reference. The collection serves
  // two of them, MedalBox and Portraits, which both add to the same zone.
  void Init() override {
    Spot collection = DefineZone("zz_collection");
    Spot clock = DefineZone("zz_clock");
    Spot layout = DefineZone("zz_castlelayout");
    Scare();
    CastleLayout(layout);
    Clock(clock);
    MedalBox(collection);
    Portraits(collection);
    GreenhouseGate();
  }

 private:
  /// The portraits have their say first.
  std::string DueFilm() const override { return Unseen("clk_anmscare6"); }
  // The flag is ignored because this room hides no widgets before its film.
  void Wake(bool) override { game_.sounds->SoundEnv("aud_gallery_env"); }

  void Scare() {
    Spot room = Here();
    room.Add(Arrival{});
    // The film belongs to a click event, and DueFilm asks for that event by the same name.
    // FilmIsOver is a step of its own after Watch, so it comes when the film has ended.
    room.Add(Click{.event = "clk_anmscare6",
                   .action = {Watch({.video = "vid_gallery_vid_animscare_6",
                                     .sound = "aud_clk_anmscare6_gallery",
                                     .subtitles = {{"str_gallery_anmscare6_1", "", 4.4},
                                                   {"str_gallery_anmscare6_2", "", 7.2, 10}}}),
                              Then([this] { FilmIsOver(); })},
                   .after_text = true});
  }

  /// The doll lets go of Greta's portrait once she has a face; the model opens once it is whole.
  void CastleLayout(Spot& layout) {
    // Taken here but needed in the collection, where "use_boxhandle" fits it to the box.
    layout.Add(Take{.event = "get_boxhandle",
                    .end = {Remove("spr_castlelayout_boxhandle_shad",
                                   "spr_gallery_zz_castlelayout_boxhandle")}});

    const std::string doll = "anm_castlelayout_anm_mask";
    // The mask changes the doll in the close-up and three pictures in the room: the mask appears
    // and the closed hand gives way to the open one. Those pictures are called zz_clock although
    // the doll belongs to the castle model, so the name doesn't tell which method changes them.
    layout.Add(
        Use{.event = "use_maskdoll",
            .action = {Play(doll, "use_mask", "aud_use_maskdoll_gallery")},
            .end = {LastFrame(doll, "use_mask"), Alpha("spr_gallery_zz_clock_mask_part_2", 1),
                    Remove("spr_gallery_zz_clock_handclosed"),
                    Alpha("spr_gallery_zz_clock_handopen", 1)},
            .logic = {Enable("spr_castlelayout_portraitgreta")},
            .need = Need{doll, "idle_mask", "aud_xx_doll_castlelayout"}});
    layout.Add(Take{.event = "get_portraitgreta",
                    .end = {Hide("spr_castlelayout_portraitgreta_shad"),
                            Remove("spr_gallery_zz_clock_portraitgreta")}});

    const std::string castle = "anm_castlelayout_anm";
    // Play and LastFrame must name the same animation, "use_sheild", while the still door uses
    // "idle_shield". These strings are looked up as they are, so the spelling has to stay.
    layout.Add(
        Use{.event = "use_spire",
            .action = {Play(castle, "use_sheild", "aud_use_spire_gallery")},
            .end = {LastFrame(castle, "use_sheild"), Remove("spr_gallery_zz_castlelayout_door"),
                    Alpha("spr_gallery_zz_castlelayout_opendoor", 1),
                    Alpha("spr_gallery_zz_castlelayout_gorvanekey", 1)},
            .logic = {Enable("spr_castlelayout_gorvanekey")},
            .need = Need{castle, "idle_shield", "aud_xx_castledoor_castlelayout"}});
    layout.Add(Take{.event = "get_gorvanekey",
                    .end = {Hide("spr_castlelayout_gorvanekey_shad"),
                            Remove("spr_gallery_zz_castlelayout_gorvanekey")}});
  }

  /// The medal opens the door below the dial, and the dial the cage above it.
  void Clock(Spot& clock) {
    // The wrench lies in the clock's close-up, yet its small picture in the room is named after
    // the collection. Both it and the shadow must go, or a taken wrench would still be seen.
    clock.Add(Take{.event = "get_wrench",
                   .end = {Remove("spr_clock_shad_wrench", "spr_gallery_zz_collection_wrench")}});

    const std::string door = "anm_clock_use_medal";
    // The medal and the dial are independent and may come in either order; each enables its own
    // find.
    clock.Add(Use{.event = "use_medalrandolph",
                  .action = {Play(door, "use_medal", "aud_use_medalrandolph_gallery")},
                  .end = {LastFrame(door, "use_medal"), Remove("spr_gallery_zz_clock_cover")},
                  .logic = {Enable("spr_clock_spire")},
                  .need = Need{door, "idle_medal", "aud_xx_door_under_clock_zz_clock"}});
    clock.Add(Take{.event = "get_spire",
                   .end = {Hide("spr_clock_shad_spire"), Remove("spr_gallery_zz_clock_spire")}});

    const std::string works = "anm_clock_use_magicdial";
    // The room has two pictures of the crown. The first is removed and the second shown when the
    // cage opens, and "get_crown" then removes the second.
    clock.Add(
        Use{.event = "use_magicdial",
            .action = {Play(works, "use_magicdial", "aud_use_magicdial_gallery")},
            .end = {LastFrame(works, "use_magicdial"), Alpha("spr_gallery_zz_clock_magicdial", 1),
                    Remove("spr_gallery_zz_clock_crown1"), Alpha("spr_gallery_zz_clock_crown2", 1)},
            .logic = {Enable("spr_clock_crown")},
            .need = Need{works, "idle_magicdial", "aud_xx_clock_zz_clock"}});
    clock.Add(Take{.event = "get_crown",
                   .end = {Remove("spr_clock_shad_crown", "spr_gallery_zz_clock_crown2")}});
  }

  /// The box in the cabinet loses its handle at the first pull.
  void MedalBox(Spot& collection) {
    const std::string box = "anm_collection_use_handle";
    // The old handle has to break before a new one fits: this click is what enables the zone for
    // "use_boxhandle".
    collection.Add(
        Click{.event = "clk_boxhandlebroke",
              .action = {Play(box, "idle_cover", "aud_break_knob_zz_collection")},
              .end = {LastFrame(box, "idle_cover"), Remove("spr_gallery_zz_collection_han")},
              .logic = {Enable("gfx_collection_boxhandle_zone")}});
    // Catches the found handle when it is tried on the old one, which is why the place is the
    // click's zone and not the one for the new handle.
    collection.Add(Nearly{.items = {"inv_boxhandle"},
                          .place = "gfx_collection_clk_boxhandlebroke_zone",
                          .text = "collection_old_handle"});
    // The medal's shadow waits 1 and fades in over 0.4, so it is full at 1.4 while the handle is
    // still a step of its own. The end sets it to 1 in any case and doesn't depend on the fade.
    collection.Add(
        Use{.event = "use_boxhandle",
            .action = {Meanwhile({Wait(1), Fade("spr_collection_medalrandolph_sh", 1, 0.4)}),
                       Play(box, "use_handle", "aud_use_boxhandle_gallery")},
            .end = {Alpha("spr_gallery_zz_collection_open_cover", 1),
                    Alpha("spr_gallery_zz_collection_medalrandolph", 1),
                    LastFrame(box, "use_handle"), Alpha("spr_collection_medalrandolph_sh", 1)},
            .logic = {Enable("spr_collection_medalrandolph")},
            .need = Need{box, "idle_cover1", "aud_xx_boxhandle_gallery"}});
    collection.Add(Take{.event = "get_medalrandolph",
                        .end = {Hide("spr_collection_medalrandolph_sh"),
                                Remove("spr_gallery_zz_collection_medalrandolph")}});
  }

  /// With all three children on it, in any order, the cabinet's cover can be lifted.
  void Portraits(Spot& collection) {
    const std::string cover = "anm_collection_open_big_cover";
    // Child names the event, the sound and the place; sitter names the animation, and the two can
    // differ. For "randolph" and "boy" the event is "use_portraitrandolph", the animation
    // "use_portrait_boy" and its object "anm_collection_use_portrait_boy". Mixing them up gives
    // names that don't exist.
    const auto hang = [&](const std::string& child, const std::string& sitter,
                          const std::string& from_afar) {
      const std::string event = "use_portrait" + child, function = "use_portrait_" + sitter;
      const std::string portrait = "anm_collection_" + function;
      // The three portraits carry the same condition, so whichever is hung last enables the cover.
      // The order doesn't matter, but a fourth child would have to be added to this list as well.
      collection.Add(Use{
          .event = event,
          .action = {Show(portrait), Play(portrait, function, "aud_" + event + "_gallery")},
          .end = {Show(portrait), LastFrame(portrait, function),
                  Attach(portrait, "obj_collection_portraits"), Alpha(from_afar, 1)},
          .logic = {Enable("gfx_collection_clk_portraits_zone")
                        .When({"use_portraitzaveze", "use_portraitgreta", "use_portraitrandolph"})},
          .need = Need{cover, "idle_portrait_cover", "aud_xx_gass_for_portraits"}});
      // A portrait held to another child's place gets a hint. The list is the same for each place.
      collection.Add(
          Nearly{.items = {"inv_portraitzaveze", "inv_portraitgreta", "inv_portraitrandolph"},
                 .place = "gfx_collection_portrait" + child + "_zone",
                 .text = "collection_other_place"});
    };
    // The last name is the small picture in the room, and its number runs against the order of
    // these calls: 3, 2, 1.
    hang("zaveze", "zaveze", "spr_gallery_zz_collection_portr_3");
    hang("greta", "gretta", "spr_gallery_zz_collection_portr_2");
    hang("randolph", "boy", "spr_gallery_zz_collection_portr_1");

    // The small portraits go together with the cover they hang on. The three names here are those
    // handed to hang above, so a change there has to be made here too.
    collection.Add(Click{
        .event = "clk_portraits",
        .action = {Play(cover, "open_big_cover", "aud_open_portraitsdoor")},
        .end = {Remove("spr_gallery_zz_collection_big_cover", "spr_gallery_zz_collection_portr_1",
                       "spr_gallery_zz_collection_portr_2", "spr_gallery_zz_collection_portr_3"),
                LastFrame(cover, "open_big_cover")},
        .logic = {Enable("spr_collection_magicdial")}});
    collection.Add(Take{.event = "get_magicdial",
                        .end = {Hide("spr_collection_magicdial_sh"),
                                Remove("spr_gallery_zz_collection_magicdial")}});
  }

  void GreenhouseGate() {
    Spot room = Here();
    // After a load the gate itself shows its stars only once it has been visited.
    for (const std::string star : {"1", "2"}) {
      // For star "1" the event "use_magicstar1" lights "spr_gallery_star_1". The gate's own steps
      // aren't repeated; the room only follows them.
      room.Add(
          React{.event = "use_magicstar" + star, .end = {Alpha("spr_gallery_star_" + star, 1)}});
    }
    // A won gate swaps the way in: the puzzle's entrance is disabled and its object removed, and
    // the passage to the greenhouse opens in its place.
    room.Add(
        React{.event = "win_greenhousegate",
              .end = {Disable("gmg_gallery_greenhousegate"), OpenGate("grm_gallery_greenhouse"),
                      Alpha("spr_gallery_open_door", 1), Remove("obj_gallery_mg")}});
  }
};

// Ties the module's path to the maker of this class, which is otherwise not named outside its own
// body.
const Registration kModule("assets/levels/level/rm_gallery/mod_gallery", Make<Gallery>);

}  // namespace
}  // namespace game::gallery
