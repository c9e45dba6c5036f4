// The dungeon below the throne. Greta has waited here since last night, politely.

#include "game/levels/common/search/search.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/speech/cutscenes.h"
#include "game/levels/level/rm_dungeon/skulls_board.h"
#include "game/shared/interface/iface.h"

namespace game::dungeon {
namespace {

// The room's steps form chains that cross its zones. The file from the door cuts the chain, and
// the chain brings down the crate. The chisel frees the stone spider from beside the skeleton, the
// spider opens the cupboard, and the flame there lights up the second skull. With Greta's skull it
// wakes the lock of the door. The parts don't call each other: they meet through event names,
// items and enabled objects, so renaming one means following it through the other methods.
class Dungeon : public StoryPlace {
 public:
  explicit Dungeon(Game& game) : StoryPlace(game, "rm_dungeon") {}

  void Init() override {
    Fall();
    Greta();
    Crate();
    Door();
    Chains();
    Barrel();
    Skeleton();
  }

 private:
  /// He has yet to land.
  std::string DueFilm() const override { return Unseen("clk_outro2"); }
  // The argument is ignored, so the ambience is requested on every wake, whatever its value.
  void Wake(bool) override { game_.sounds->SoundEnv("aud_dungeon_env"); }

  void Fall();
  void Greta();
  void Crate();
  void Door();
  void Chains();
  void Barrel();
  void Skeleton();
};

/// Through the throne, and the raven takes the professor's ball.
void Dungeon::Fall() {
  Spot room = Here();
  room.Add(Arrival{
      .end = {Loop("anm_dungeon_anm_torches", "burn"), Loop("anm_dungeon_anm_greta", "greta")}});
  // DueFilm() asks about this same event, so the two names must stay equal. FilmIsOver() is called
  // after Watch, as the last step of the action. The ball is taken from the inventory in logic,
  // apart from the film's own steps.
  room.Add(Click{.event = "clk_outro2",
                 .action = {Watch({.video = "vid_dungeon_vid_outro2",
                                   .sound = "aud_outro2_vid",
                                   .voice = "aud_outro2_zaveze_voc",
                                   .subtitles = {{"str_dungeon_outro2_1", "", 0.6},
                                                 {"str_dungeon_outro2_2", "", 4.4},
                                                 {"str_dungeon_outro2_3", "", 8.2, 12}}}),
                            Then([this] { FilmIsOver(); })},
                 .logic = {Apply([this] { game_.iface->InventoryItemRemove("inv_magicball"); })},
                 .after_text = true});
}

void Dungeon::Greta() {
  Spot room = Here();
  // The skull comes with the fourth and last phrase, so the talk has to be heard out. Her talk
  // zone is removed at the beginning and her other click area is switched on at the end, which
  // keeps the two from answering at once. The four zones of the dungeon open together.
  room.Add(Talk{.event = "dlg_dungeon_greta1",
                .phrases = 4,
                .anchor = "anm_dungeon_anm_greta",
                .sound = "aud_clk_dlg_greta1_dungeon",
                .hands_over = {{.phrase = 4, .take = {.event = "get_skull1"}}},
                .beg = {Remove("obj_dungeon_dlg_dungeon_greta1_zone"),
                        Loop("anm_dungeon_greta1_hand", "talk")},
                .end = {Input("obj_dungeon_greta_bbt")},
                .logic = {Enable("gzz_dungeon_skeleton", "gzz_dungeon_barrel", "gzz_dungeon_chains",
                                 "gzz_dungeon_dungeondoor")}});
  // Greta leaves when the castle corridor is opened, the place whose gate the win in Door()
  // unlocks. Her click area must go with her.
  room.Add(React{.event = "opn_castlecorridor",
                 .end = {Remove("anm_dungeon_anm_greta", "obj_dungeon_greta_bbt")}});
}

/// It stands too high to be searched, until the chain pulls it down.
void Dungeon::Crate() {
  const std::string fall = "vid_dungeon_vid_drop_crate_86";
  Spot room = Here();
  // The film stands in for the crate while it falls. It is shown as the first crate is removed,
  // and the crate on the floor is shown before the film goes, so there is a crate to see
  // throughout.
  room.Add(Use{.event = "use_chain_dungeon",
               .action = {Film(fall, "aud_use_chain_dungeon")},
               .beg = {Show(fall), Remove("spr_dungeon_start_crate")},
               .end = {Show("spr_dungeon_end_crate"), Remove(fall)},
               .logic = {Enable("gho_dungeon_inboxho")},
               .need = Need{}});
  // Undoes the enabling by use_chain_dungeon: the crate can be searched between these two events
  // and no longer after the win.
  room.Add(React{.event = "win_inboxho", .end = {Disable("gho_dungeon_inboxho")}});
}

/// Two skulls, in either order, wake the fourteen of the lock.
void Dungeon::Door() {
  Spot door = DefineZone("zz_dungeondoor");

  door.Add(
      Take{.event = "get_file",
           .end = {Hide("spr_dungeondoor_shad_file"), Remove("spr_dungeon_zz_dungeondoor_file")}});

  // Builds the use of one skull from its number. For "1" the event is use_skull1 and the function
  // use_skull_1 on anm_dungeondoor_anm_skull_1. The room's picture is passed in because its names
  // don't follow the number: the first has no suffix, the second ends in _2.
  const auto skull = [](const std::string& n, const std::string& in_room) {
    const std::string anim = "anm_dungeondoor_anm_skull_" + n;
    return Use{.event = "use_skull" + n,
               .action = {Play(anim, "use_skull_" + n, "aud_use_skull" + n + "_dungeon")},
               .end = {Show("spr_dungeondoor_skull_" + n), Remove(anim), Alpha(in_room, 1)},
               .need = Need{"anm_dungeondoor_anm", "idle_door", "aud_xx_dungeondoor_dungeon"}};
  };
  door.Add(skull("1", "spr_dungeon_zz_dungeondoor_sc"));
  door.Add(skull("2", "spr_dungeon_zz_dungeondoor_sc_2"));
  // The loop variable is a std::string so that the names below can be joined with +, which two
  // character pointers don't allow. Both skulls are listed for both niches.
  for (const std::string niche : {"1", "2"}) {
    door.Add(Nearly{.items = {"inv_skull1", "inv_skull2"},
                    .place = "gfx_dungeondoor_skull" + niche + "_zone",
                    .text = "dungeondoor_other_niche"});
  }

  // Waits for both skulls, whichever comes first. The board is constructed with the same event
  // name, win_dungeondoor, so a change here must be made there too. Its ShowWin() puts the door on
  // frame 0 of use_door, which is where the action here starts to play.
  door.Add(Puzzle{.event = "win_dungeondoor",
                  .after = {"use_skull1", "use_skull2"},
                  .board = std::make_shared<SkullsBoard>(game_),
                  .action = {Play("anm_dungeondoor_anm", "use_door")},
                  .end = {LastFrame("anm_dungeondoor_anm", "use_door"),
                          Remove("spr_dungeon_zz_dungeondoor_sc", "spr_dungeon_zz_dungeondoor_sc_2",
                                 "spr_dungeon_zz_dungeondoor_shut"),
                          Alpha("spr_dungeon_zz_dungeondoor", 1)},
                  .logic = {OpenGate("grm_dungeon_castlecorridor")}});
}

/// A chain on the wall, and beside it the spider's cupboard, which is dark inside.
void Dungeon::Chains() {
  Spot chains = DefineZone("zz_chains");

  // The room shows the chain in two states: the file swaps the first picture for
  // spr_dungeon_zz_chains_2, and get_chain removes that one. The shadow is raised here and hidden
  // by the take in the same way.
  chains.Add(
      Use{.event = "use_file_chains",
          .action = {Play("anm_chains_use_rasp", "use_rasp", "aud_use_file_dungeon")},
          .end = {LastFrame("anm_chains_use_rasp", "use_rasp"), Alpha("spr_chains_shadow_chain", 1),
                  Remove("spr_dungeon_zz_chains_tr"), Show("spr_dungeon_zz_chains_2")},
          .logic = {Enable("spr_chains_chain")},
          .need = Need{"anm_chains_use_rasp", "idle1", "aud_xx_chain_dungeon"}});
  chains.Add(Take{.event = "get_chain",
                  .end = {Hide("spr_chains_shadow_chain"), Remove("spr_dungeon_zz_chains_2")}});

  // One animation object serves both steps at the cupboard. It goes from idle through use_spider
  // to idle2 and then use_twinkle, so the two Need entries name different idle functions.
  const std::string cell = "anm_chains_use_spider";
  // Opening the cupboard raises the shadow over its inside and enables the flame's zone, which is
  // what lets use_flame follow.
  chains.Add(
      Use{.event = "use_stonespider",
          .action = {Play(cell, "use_spider", "aud_use_stonespider_dungeon")},
          .end = {LastFrame(cell, "use_spider"), Alpha("spr_dungeon_zz_chains_cover_op", 1),
                  Remove("spr_dungeon_zz_chains_cover"), Alpha("spr_dungeon_zz_chains_shadow", 1)},
          .logic = {Enable("gfx_chains_flame_zone")},
          .need = Need{cell, "idle", "aud_xx_spidercell_dungeon"}});
  // These tools and the flame below are tried at the same place but get different answers, hence
  // two entries.
  chains.Add(Nearly{.items = {"inv_file", "inv_chisel"},
                    .place = "gfx_chains_stonespider_zone",
                    .text = "chains_web"});
  chains.Add(Nearly{
      .items = {"inv_flame"}, .place = "gfx_chains_stonespider_zone", .text = "chains_flame"});
  // The shadow raised by use_stonespider is exchanged for the shine, and the two things inside
  // become available together.
  chains.Add(
      Use{.event = "use_flame",
          .action = {Play(cell, "use_twinkle", "aud_use_flame_dungeon")},
          .end = {LastFrame(cell, "use_twinkle"), Alpha("spr_dungeon_zz_chains_twinkle", 1),
                  Remove("spr_dungeon_zz_chains_shadow"), Alpha("spr_dungeon_zz_chains_shine", 1)},
          .logic = {Enable("spr_chains_skull2", "spr_chains_metallever")},
          .need = Need{cell, "idle2", "aud_xx_thngs_inthedark"}});
  // The event and both pictures end in the same word: skull2 gives get_skull2,
  // spr_chains_shadow_skull2 and spr_dungeon_zz_chains_skull2. A further thing must keep to this
  // pattern to join the list.
  for (const std::string thing : {"skull2", "metallever"}) {
    chains.Add(Take{
        .event = "get_" + thing,
        .end = {Hide("spr_chains_shadow_" + thing), Remove("spr_dungeon_zz_chains_" + thing)}});
  }
}

/// The water in which the king rinses his brushes, and what has sunk in it.
void Dungeon::Barrel() {
  // The zone's own objects are spelled barrel and the room's pictures barell. Both spellings are
  // object names, so neither can be changed here alone.
  Spot barrel = DefineZone("zz_barrel");

  barrel.Add(
      Take{.event = "get_brokenjug",
           .draggable = false,
           .end = {Remove("spr_barrel_shadow_brokenjug", "spr_dungeon_zz_barell_brokenjug")}});

  // The two things fade in side by side over half a second. Run after the wait of 1.8 seconds
  // below, they are fully visible 2.3 seconds into the spiral's animation.
  const Act washed_out = Together({Fade("spr_barrel_shadow_printraven", 1, 0.5),
                                   Fade("spr_barrel_shadow_mirrorpart4", 1, 0.5)});
  // The Alpha calls in end repeat the values that the fades arrive at, so the final state is
  // written out in full and doesn't rest on the animation alone.
  barrel.Add(Use{
      .event = "use_metalspiral",
      .action = {Together({Play("anm_barrel_anm", "use_spiral", "aud_use_metalspiral_dungeon"),
                           InOrder({Wait(1.8), washed_out})})},
      .end = {LastFrame("anm_barrel_anm", "use_spiral"), Alpha("spr_barrel_shadow_printraven", 1),
              Alpha("spr_barrel_shadow_mirrorpart4", 1), Remove("spr_dungeon_zz_barell_bung"),
              Show("spr_dungeon_zz_barell_puddle"), Alpha("spr_dungeon_zz_barell_mirrorpart4", 1),
              Alpha("spr_dungeon_zz_barell_printraven", 1)},
      .logic = {Enable("spr_barrel_printraven", "spr_barrel_mirrorpart4")},
      .need = Need{"anm_barrel_anm", "idle", "aud_xx_barrel_dungeon"}});
  barrel.Add(Nearly{.items = {"inv_chisel", "inv_file"},
                    .place = "gfx_barrel_metalspiral_zone",
                    .text = "barrel_cork"});
  // The brush gets the same answer at the cork and at the king's brushes.
  for (const char* brushes : {"gfx_barrel_metalspiral_zone", "obj_barrel_brushes_bbt"}) {
    barrel.Add(Nearly{.items = {"inv_brush"}, .place = brushes, .text = "barrel_brush"});
  }
  // Both things were enabled by use_metalspiral. They can be taken in either order, since each
  // take touches just its own shadow and picture.
  for (const std::string thing : {"printraven", "mirrorpart4"}) {
    barrel.Add(Take{
        .event = "get_" + thing,
        .end = {Hide("spr_barrel_shadow_" + thing), Remove("spr_dungeon_zz_barell_" + thing)}});
  }
}

/// Copied from the one in the classroom. It minds a chest, and a spider that is set in stone.
void Dungeon::Skeleton() {
  Spot skeleton = DefineZone("zz_skeleton");

  skeleton.Add(
      Take{.event = "get_nameplate",
           .end = {Hide("spr_skeleton_shad_plate"), Remove("spr_dungeon_zz_sceleton_plate")}});

  const std::string stone = "anm_skeleton_anm_spider";
  // Breaking the stone swaps one spider picture in the room for another and leaves the broken
  // stone beside it. It also enables the spider that get_stonespider takes and Chains() uses.
  skeleton.Add(
      Use{.event = "use_chisel",
          .action = {Play(stone, "use_chisel", "aud_use_chisel_dungeon")},
          .end = {LastFrame(stone, "use_chisel"), Remove("spr_dungeon_zz_sceleton_spider_2"),
                  Alpha("spr_dungeon_zz_sceleton_spider", 1),
                  Alpha("spr_dungeon_zz_sceleton_stone", 1)},
          .logic = {Enable("spr_skeleton_stonespider")},
          .need = Need{stone, "idle_spider", "aud_spider_stones_dungeon"}});
  // The file is refused here with a text of its own, while in Chains() it is the right tool for
  // the chain.
  skeleton.Add(
      Nearly{.items = {"inv_file"}, .place = "gfx_skeleton_chisel_zone", .text = "skeleton_file"});
  skeleton.Add(Take{.event = "get_stonespider",
                    .end = {Hide("spr_skeleton_shad_spider_1", "spr_skeleton_shad_spider_2"),
                            Remove("spr_dungeon_zz_sceleton_spider")}});

  const std::string chest = "anm_skeleton_anm";
  // The chest opens in two steps on one animation. Placing the amulet plays use_amulet_1 and
  // enables the click zone; the click then plays use_amulet_2 and lifts the cover. The amulet's
  // picture in the room exists between the two.
  skeleton.Add(
      Use{.event = "use_boneamulet",
          .action = {Play(chest, "use_amulet_1", "aud_use_boneamulet_dungeon")},
          .end = {LastFrame(chest, "use_amulet_1"), Alpha("spr_dungeon_zz_sceleton_amulet", 1)},
          .logic = {Enable("gfx_skeleton_clk_boneamulet_zone")},
          .need = Need{chest, "idle_cover", "aud_xx_chest_dungeon"}});
  skeleton.Add(Click{
      .event = "clk_boneamulet",
      .action = {Play(chest, "use_amulet_2", "aud_clk_mmg_skeleton_dungeon")},
      .end = {LastFrame(chest, "use_amulet_2"), Remove("spr_dungeon_zz_sceleton_amulet"),
              Alpha("spr_dungeon_zz_sceleton_cover_op", 1), Alpha("spr_dungeon_zz_sceleton_ho", 1)},
      .logic = {Enable("gfx_skeleton_win_skeleton_zone")}});
  // The search waits for the click that opens the chest, the same event that enables its zone. Its
  // names must match those of the click above.
  skeleton.Add(Search{.things = {{"aaa"}, {"bbb"}, {"ccc"}, {"ddd"}, {"eee"}, {"fff"}},
                      .after = "clk_boneamulet",
                      .reward = "inv_dragonscales"});
}

// Stands below the class because Make<Dungeon> needs the complete type, which is defined in this
// same namespace.
const Registration kModule("assets/levels/level/rm_dungeon/mod_dungeon", Make<Dungeon>);

}  // namespace
}  // namespace game::dungeon
