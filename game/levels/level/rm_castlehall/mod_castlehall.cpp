// The great hall of the castle: a bone dragon before the king's door, a leprechaun before the
// gallery's, a fountain and an altar.

#include "game/levels/common/speech/cutscenes.h"
#include "game/levels/level/rm_castlehall/emblem_board.h"

namespace game::castlehall {
namespace {

constexpr const char* kDragon = "anm_castlehall_anm_dragon";
// This is the leprechaun of the door's close-up. The one seen from the hall is
// anm_castlehall_anm_leprechaun, and both have to be changed when he leaves.
constexpr const char* kLeprechaun = "anm_gallerydoor_anm";
constexpr const char* kWater = "anm_fountain_anm_water";
constexpr const char* kBox = "anm_fountain_anm_box";

// Declares what can be done in the hall as rows of events. In a row, .action is what is played,
// .end sets the look that remains, .logic enables what comes next, and .need answers a player who
// lacks the item. Rows refer to one another by event name, so renaming an event means changing its
// mentions in When, If and .after as well.
class CastleHall : public StoryPlace {
 public:
  explicit CastleHall(Game& game) : StoryPlace(game, "rm_castlehall") {}

  void Init() override {
    // The three zones are defined before the rows, because the methods below receive them by
    // reference and add to them.
    Spot door = DefineZone("zz_gallerydoor");
    Spot altar = DefineZone("zz_altar");
    Spot fountain = DefineZone("zz_fountain");
    // The idle loops start on arrival. Grumble returns to the same static_dragon and static tracks
    // after an answer.
    Here().Add(Arrival{.ambience = "aud_castlehall_env",
                       .end = {Loop(kDragon, "static_dragon"), Loop(kLeprechaun, "static"),
                               Loop("anm_castlehall_anm_leprechaun", "static")}});
    Dragon();
    Scare(fountain);
    Fishing(fountain);
    SecretBox(fountain);
    Altar(altar);
    Leprechaun(door);
    GalleryDoor(door);
    Elsewhere();
  }

 private:
  /// The word comes first and the move after it; then he who was disturbed settles down again.
  Need Grumble(const std::string& thing, const std::string& anim, const std::string& function,
               const std::string& sound, const std::string& rest) {
    // For "sword" this says need_sword, plays the dragon's answer and goes back to its resting
    // loop. The same act is noted under use_sword and performed by the returned Need, so the two
    // cannot drift apart.
    const Act answer =
        InOrder({Say("need_" + thing), Play(anim, function, sound), Loop(anim, rest)});
    game_.story->Note("use_" + thing, answer);
    return {.instead = [this, answer] {
      // Input stays locked until the whole answer has run, and the completion callback lifts the
      // lock. A step that failed to report its end would leave the game locked.
      game_.locks->Lock(true);
      Perform(game_, {answer}, [this] { game_.locks->Lock(false); });
    }};
  }

  /// The film's last picture stays in the room as a heap of bones.
  void Dragon() {
    const std::string film = "vid_castlehall_vid_dragonkill";
    const std::string door = "spr_castlehall_door_roomking", light = door + "_sh";
    // The door's light is named after the door, with _sh added, and the two are faded in together.
    Here().Add(Use{
        .event = "use_sword",
        .action = {Hear("aud_use_sword_castlehall"), Remove(kDragon), Attach(film, module_name()),
                   Film(film), Together({Fade(door, 1, 0.3), Fade(light, 1, 0.3)})},
        .end = {Remove(kDragon), Attach(film, module_name()),
                Apply([this, film] { scene[film].SeekVideo(120); }), Alpha(door, 1),
                Alpha(light, 1)},
        .logic = {OpenGate("grm_castlehall_kingroom")},
        .need = Grumble("sword", kDragon, "idle_dragon", "aud_xx_skeleton_dragon", "static_dragon"),
        .after_text = true});
  }

  /// Nothing in the fountain can be touched before the face has looked out of it.
  void Scare(Spot& fountain) {
    // Opening the fountain runs the scare's event, and that row's .logic is what enables the
    // mosaic part, the zones for chain and hook, and the two stands.
    fountain.hooks().Open = [this] { Do("clk_anmscare5"); };
    fountain.Add(
        Click{.event = "clk_anmscare5",
              .action = {Watch({.video = "vid_fountain_animscare_5",
                                .sound = "aud_clk_anmscare5_castlehall",
                                .voice = "aud_vid_animscare_5_voc"})},
              .logic = {Enable("spr_fountain_mosaicpart4", "gfx_fountain_chain_fountain_zone",
                               "gfx_fountain_hook_zone", "gfx_fountain_kingfigurine_zone",
                               "gfx_fountain_princessfigurine_zone")},
              .after_text = true});
    fountain.Add(Take{.event = "get_mosaicpart4",
                      .beg = {Remove("spr_fountain_shadow_mosaicpart4")},
                      .end = {Remove("spr_castlehall_mosaicpart4")}});
  }

  /// With both in place, in either order, the hook hangs on the chain and can be let down.
  static Use Tackle(Use row) {
    // The condition names the row's own event as well as the other one. With the hook placed
    // first, use_hook finds use_chain_fountain missing and changes nothing here;
    // use_chain_fountain then finds both and enables the click zone. An event therefore has to
    // count as done by the time its .end and .logic are applied.
    const std::vector<std::string> both{"use_chain_fountain", "use_hook"};
    row.end.push_back(LastFrame(kWater, "hang_hook").When(both));
    row.end.push_back(Hide("spr_castlehall_hook_lies").When(both));
    row.end.push_back(Show("spr_castlehall_hook_hangs").When(both));
    // This replaces whatever .logic and .need the caller has set, while .end is added to. A row
    // passed in should therefore leave those two fields empty.
    row.logic = {Enable("gfx_fountain_clk_chainhook_zone").When(both)};
    row.need = Need{kWater, "idle1", "aud_clk_water_zz_fountane"};
    return row;
  }

  static void Fishing(Spot& fountain) {
    const std::string chain = "anm_fountain_anm_water_chain", hook = "anm_fountain_anm_water_hook";
    // Both branches of the next row use this act, so the chain's clip and sound are the same
    // whether or not the hook is there already.
    const Act hang = Play(chain, "use_chain", "aud_use_chain_castlehall");
    // If the hook came first, the water's track has to follow with hang_hook to lift it on to the
    // chain. Otherwise the chain is simply hung. The clip's own object is removed at the end, and
    // still sprites take its place.
    fountain.Add(Tackle({.event = "use_chain_fountain",
                         .action = {If({"use_hook"}, {hang, Play(kWater, "hang_hook")}, {hang})},
                         .end = {Show("spr_fountain_chain", "spr_fountain_chain_tr",
                                      "spr_fountain_chain_sh", "spr_castlehall_chain3"),
                                 Remove(chain)}}));
    // It goes where the water's track leads: on the rim, or to the end of the chain.
    fountain.Add(
        Tackle({.event = "use_hook",
                .action = {If({"use_chain_fountain"}, {LastFrame(kWater, "hang_hook")}),
                           Play(hook, "use_hook", "aud_use_hook_castlehall")},
                .end = {Show("spr_fountain_hook", "spr_fountain_hook_sh", "spr_castlehall_hook"),
                        Remove(hook)}}));
    // The chain is accepted on the hook's zone too and does what it would do on its own.
    fountain.Add(Nearly{
        .items = {"inv_chain"}, .place = "gfx_fountain_hook_zone", .use = "use_chain_fountain"});
    // Two tracks play one after the other on the same object, so .end needs the last frame of the
    // second alone. In the hall, the separate chain and hook sprites give way to a single tackle
    // sprite, and the sunken amulet to the one brought up. The amulet can be taken only after this
    // click has enabled it.
    fountain.Add(Click{.event = "clk_chainhook",
                       .action = {Play(kWater, "use_hook1", "aud_use_chainhook_castlehall"),
                                  Play(kWater, "use_chain_hook")},
                       .end = {LastFrame(kWater, "use_chain_hook"),
                               Remove("spr_fountain_ratamulet_sunk", "spr_castlehall_chain2",
                                      "spr_castlehall_hook", "spr_castlehall_chain3",
                                      "spr_castlehall_ratamulet_water"),
                               Show("spr_fountain_ratamulet_sh", "spr_castlehall_tackle",
                                    "spr_castlehall_ratamulet")},
                       .logic = {Enable("spr_fountain_ratamulet")}});
    fountain.Add(Take{.event = "get_ratamulet",
                      .beg = {Alpha("spr_fountain_ratamulet_sh", 0)},
                      .end = {Remove("spr_castlehall_ratamulet")}});
  }

  static void SecretBox(Spot& fountain) {
    // Each call names the figurine and its partner, and the second call has them the other way
    // round. Each stand has its own object and track.
    fountain.Add(Figurine("king", "princess", "anm_fountain_anm_box_1", "use_figurine"));
    fountain.Add(Figurine("princess", "king", "anm_fountain_anm_box_2", "use_figurine1"));
    for (const std::string who : {"king", "princess"}) {
      fountain.Add(Nearly{.items = {"inv_kingfigurine", "inv_princessfigurine"},
                          .place = "gfx_fountain_" + who + "figurine_zone",
                          .text = "fountain_other_stand"});
    }
    fountain.Add(Take{.event = "get_telescopering",
                      .beg = {Alpha("spr_fountain_shadow_telescopering", 0)},
                      .end = {Remove("spr_castlehall_telescopering")}});
  }

  /// Whichever of the two comes second opens the box between them.
  static Use Figurine(const std::string& who, const std::string& partner, const std::string& stand,
                      const std::string& function) {
    // Only the partner's event is tested, as this row's own is the one happening. With the king
    // first, use_princessfigurine is missing, so he just takes his stand. The princess then finds
    // use_kingfigurine done, and her row opens the box, shows the ring's shadow, removes the cover
    // in the hall and enables the ring.
    const std::string event = "use_" + who + "figurine", other = "use_" + partner + "figurine";
    return {.event = event,
            .action = {Play(stand, function, "aud_" + event + "_castlehall"),
                       If({other}, {Play(kBox, "open", "aud_open_secret_castlehall")})},
            .end = {LastFrame(stand, function), LastFrame(kBox, "open").When({other}),
                    Show("spr_fountain_shadow_telescopering").When({other}),
                    Remove("spr_castlehall_cover_fountain").When({other}),
                    Show("spr_castlehall_" + who + "figurine")},
            .logic = {Enable("spr_fountain_telescopering").When({other})},
            .need = Need{kBox, "idle", "aud_xx_secret_stoneslide"}};
  }

  static void Altar(Spot& altar) {
    const std::string doors = "anm_altar_anm";
    // The book and the bracelet are independent, so either can come first.
    altar.Add(Take{.event = "get_foliant",
                   .draggable = false,
                   .beg = {Remove("spr_altar_foliant_sh")},
                   .end = {Remove("spr_castlehall_folio")}});
    // The hall's closed-door sprite is swapped for the open one along with the gate. Elsewhere
    // disables that gate again once win_behindaltar is done.
    altar.Add(
        Use{.event = "use_braceletraven",
            .action = {Play(doors, "use_braceletraven", "aud_use_braceletraven_castlehall")},
            .end = {LastFrame(doors, "use_braceletraven"), Show("spr_castlehall_zz_altar_dooropen"),
                    Remove("spr_castlehall_zz_altar_doorclosed")},
            .logic = {OpenGate("gho_castlehall_behindaltar")},
            .need = Need{doors, "idle_doors", "aud_xx_stonecrowdoor_castlehall"}});
  }

  /// Once he is paid he leaves, and what he sat on stays.
  void Leprechaun(Spot& door) {
    // The mirror part and the hook are enabled by this payment. Their shadows in the close-up and
    // their sprites in the hall are shown together with it, and the two Take rows below clear them
    // again one find at a time.
    door.Add(Use{
        .event = "use_goldbag",
        .action = {Play(kLeprechaun, "use_leprechaun", "aud_use_goldbag_castlehall")},
        .end = {LastFrame(kLeprechaun, "use_leprechaun"),
                Remove("anm_castlehall_anm_leprechaun", "anm_castlehall_static_leprechaun"),
                Show("spr_gallerydoor_mirrorpart3_sh", "spr_gallerydoor_hook_sh",
                     "spr_castlehall_zz_gallerydoor_hook",
                     "spr_castlehall_zz_gallerydoor_mirrorpart")},
        .logic = {Enable("spr_gallerydoor_mirrorpart3", "spr_gallerydoor_hook")},
        .need =
            Grumble("goldbag", kLeprechaun, "idle_leprechaun", "aud_xx_clk_leprechaun", "static")});
    door.Add(Take{.event = "get_mirrorpart3",
                  .beg = {Alpha("spr_gallerydoor_mirrorpart3_sh", 0)},
                  .end = {Remove("spr_castlehall_zz_gallerydoor_mirrorpart")}});
    door.Add(Take{.event = "get_hook",
                  .beg = {Alpha("spr_gallerydoor_hook_sh", 0)},
                  .end = {Remove("spr_castlehall_zz_gallerydoor_hook")}});
  }

  void GalleryDoor(Spot& door) {
    // There is no .logic here, because the puzzle below waits for this event through its .after.
    door.Add(Use{.event = "use_emblempiece",
                 .action = {Play(kDoor, "use_mmg", "aud_use_emblempiece_castlehall")},
                 .end = {LastFrame(kDoor, "use_mmg"), Show("spr_castlehall_emblempiece")},
                 .need = Need{kDoor, "idle_door", "aud_xx_door_near_leprechaun"}});
    // The event has to be the name that EmblemBoard hands to its base class, win_gallerydoor. The
    // gate to the gallery opens through this row and not through the board.
    door.Add(Puzzle{.event = "win_gallerydoor",
                    .after = {"use_emblempiece"},
                    .board = std::make_shared<EmblemBoard>(game_),
                    .action = {Play(kDoor, "finish_mmg")},
                    .end = {LastFrame(kDoor, "finish_mmg"),
                            Remove("spr_castlehall_emblempiece_4", "spr_castlehall_emblempiece"),
                            Show("spr_castlehall_door_kingroom_sh", "spr_castlehall_door_gallery")},
                    .logic = {OpenGate("grm_castlehall_gallery")}});
  }

  void Elsewhere() {
    // These events have their own rows in other places; here they change just what the hall shows
    // of them. Winning the mosaic removes its closed door but leaves gmg_castlehall_mosaic alone.
    // That object is disabled when the gold bag is taken, so the way to the bag stays open until
    // then.
    Spot hall = Here();
    hall.Add(React{.event = "win_behindaltar",
                   .end = {Disable("gho_castlehall_behindaltar"), Remove("spr_castlehall_ho1"),
                           Show("spr_castlehall_ho2")}});
    hall.Add(React{.event = "win_mosaic",
                   .end = {Remove("spr_castlehall_mg_mosaic", "spr_castlehall_mg_doorclosed")}});
    hall.Add(React{.event = "get_goldbag",
                   .end = {Disable("gmg_castlehall_mosaic"), Remove("spr_castlehall_mg_goldbag")}});
  }
};

// Nothing refers to this object by name: its constructor does the work as the program starts,
// tying the module's path to the factory for CastleHall. The path has to stay the same as the one
// the module is asked for by.
const Registration kModule("assets/levels/level/rm_castlehall/mod_castlehall", Make<CastleHall>);

}  // namespace
}  // namespace game::castlehall
