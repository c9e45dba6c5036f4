/*
 * Sets up Harold's office as rows of story events, one method for the room's film, one for the
 * rite and one for each zone. The film enables the hands' zone and the spellbook's; winning the
 * hands puzzle enables the other four zones and unlocks the map. From there items lead from zone
 * to zone, and what a row opens is named in its logic. Flags carry the progress, and Miniature
 * turns them into the room's picture on the map.
 */
#include <memory>

#include "game/levels/common/sound/sound.h"
#include "game/levels/common/speech/cutscenes.h"
#include "game/levels/common/speech/narration.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/levelext/rm_teacherofficeext/bonds_board.h"
#include "game/shared/interface/iface.h"
#include "game/shared/navigation.h"
#include "game/shared/profiles.h"

namespace game::teacherofficeext {
namespace {

constexpr const char* kAssault = "clk_haroldassaultext";
constexpr const char* kAmbience = "aud_teacherofficeext_env";
constexpr const char* kAgnes = "anm_teacherofficeext_agnes_static";

/// What a zone holds, as it is seen from the room.
std::string Afar(const std::string& thing) { return "spr_teacherofficeext_zz_" + thing; }
std::string UseSound(const std::string& item) { return "aud_use_" + item + "_teacherofficeext"; }
std::string NeedSound(const std::string& item) { return "aud_xx_" + item + "_teacherofficeext"; }

/// Harold has begun his rite here, and binds the hands of whoever comes to stop it.
class HaroldsOffice : public StoryPlace {
 public:
  explicit HaroldsOffice(Game& game) : StoryPlace(game, "rm_teacherofficeext") {}

  // The zones depend on each other through items: the twister from under the table frees the petal
  // in the typewriter, the petal opens the cupboard with the fish, the fish opens the aquarium
  // with the mitten, the mitten gets the key from the coals, and the key opens the box with the
  // second token for the shutters. A change to one row can cut off those after it.
  void Init() override {
    Assault();
    Rite();
    Hands();
    Shutters();
    UnderTable();
    Typewriter();
    Aquarium();
  }

 private:
  std::string DueFilm() const override { return Unseen(kAssault); }
  void Wake(bool) override {
    game_.sounds->SoundEnv(kAmbience);
    // Locked again on each wake until the hands are free; the end of that puzzle unlocks it.
    if (!game_.flags->Done("win_handsext")) game_.iface->ButtonMapLock();
  }

  Effect Miniature();
  void Assault();
  void Rite();
  void Hands();
  void Shutters();
  void UnderTable();
  void Typewriter();
  void Aquarium();
};

/// The map shows the candles burning until the rite is undone, and the way outside once it is open,
/// in either order. The hands' row tells it too: after a load, that of the rite waits until the
/// player comes by.
Effect HaroldsOffice::Miniature() {
  return Apply([this] {
    // The flags are read when the effect runs, not when the row is set up. The postfix is empty,
    // _riteext, _nearschoolext or _riteext_nearschoolext, always in this order whichever came
    // first.
    std::string postfix = game_.flags->Done("win_riteext") ? "_riteext" : "";
    if (game_.flags->CheckRequirements({"use_tokenext1", "use_tokenext2"})) {
      postfix += "_nearschoolext";
    }
    game_.profiles->SetMinibackPostfixForRoom(module_name(), postfix, game_.chapter.progress);
  });
}

void HaroldsOffice::Assault() {
  Spot room = Here();
  room.Add(Arrival{});
  // The film shows Harold's attack, and its logic is what makes the hands and the spellbook
  // available. DueFilm names the same event.
  room.Add(Click{
      .event = kAssault,
      .action = {Watch({.video = "vid_teacherofficeext_vid_harold_attack",
                        .sound = "aud_clk_haroldassaultext_teacherofficeext",
                        .voice = "aud_vid_harold_attack_voc",
                        .subtitles = {{"str_teacherofficeext_assault_1", "", 0.6},
                                      {"str_teacherofficeext_assault_2", "", 4.5, 9.5}}})},
      .logic = {Enable("gzz_teacherofficeext_handsext", "gfx_teacherofficeext_spellbookext_zone")},
      .after_text = true,
      .then = [this] { FilmIsOver(); }});
}

/// Agnes stands still in it until it is undone. Then she has a map to give.
void HaroldsOffice::Rite() {
  Spot room = Here();
  const std::string book = "anm_teacherofficeext_use_open_book",
                    gate = "gho_teacherofficeext_riteext";

  // Opens the gate to ho_riteext and goes there at once. The gate stays enabled until the win, so
  // a player who leaves the rite unfinished can return to it.
  room.Add(Use{.event = "use_spellbookext",
               .action = {Play(book, "use_open_book", UseSound("spellbookext"))},
               .end = {Remove(book), Show("spr_teacherofficeext_spellbook")},
               .logic = {Enable(gate)},
               .need = Need{.action = {Hear(NeedSound("spellbookext")), Wait(0)}},
               .then = [this] { game_.navigation->GotoRoom("ho_riteext"); }});

  // Answers the win in ho_riteext: the gate closes, the held Agnes and the flames go, and the
  // Agnes who can be spoken to takes their place. Miniature comes last, to show the undone rite on
  // the map.
  room.Add(React{.event = "win_riteext",
                 .end = {Disable(gate),
                         Remove("spr_teacherofficeext_ho_agness", "obj_teacherofficeext_held_bbt",
                                "obj_teacherofficeext_flames"),
                         Alpha(kAgnes, 1), Input(kAgnes), Loop(kAgnes, "static"),
                         Input("obj_teacherofficeext_spellbook_bbt"), Miniature()}});

  // The map is handed over at the second of the two phrases, as an event of its own, so the flag
  // get_mapbaseext tells whether the player has it.
  room.Add(
      Talk{.event = "dlg_teacherofficeext_agnesext5",
           .phrases = 2,
           .anchor = kAgnes,
           .hands_over = {{.phrase = 2, .take = {.event = "get_mapbaseext", .draggable = false}}},
           .beg = {Loop("anm_teacherofficeext_agnesext5", "talk")},
           .end = {Input("obj_teacherofficeext_agnes_bbt")}});
}

/// The scalpel cuts the cord, but not the spell under it.
void HaroldsOffice::Hands() {
  Spot zone = DefineZone("zz_handsext");
  const std::string hands = "anm_handsext_anm_hands", afar = "anm_teacherofficeext_hands_anim";
  // Shared, because the zone's hook, the scalpel's row and the puzzle hold on to the board after
  // this method has returned.
  const auto board = std::make_shared<BondsBoard>(game_);
  const Callback build = [board] { board->Build(); };
  // The board is built as the zone opens, or by the scalpel's row if the zone is open already.
  // Both may call it, since Build does its work once.
  zone.hooks().PreOpen = build;

  // Played instead of the usual hint when the scalpel is missing. The lock keeps input away while
  // the hands struggle, and must be lifted in the callback or the game would stay locked.
  const Callback struggle = [=, this] {
    game_.locks->Lock(true);
    game_.narration->ShowBbt("need_scalpelext_handsext");
    Perform(game_,
            {Play(hands, "idle_rope", "aud_xx_scalpelext_teacherofficeext3"),
             Loop(hands, "static_rope")},
            [this] { game_.locks->Lock(false); });
  };
  // The item is named apart, since this event's name also carries the zone. The cord fades while
  // the hands move, and then its pictures are removed both here and in the view from the room.
  zone.Add(
      Use{.event = "use_scalpelext_handsext",
          .item = "inv_scalpelext",
          .action = {Play(hands, "use_skalpel", "aud_use_scalpelext_teacherofficeext3"),
                     Together({Play(hands, "cklik_rope"), Fade("spr_handsext_hand_rope", 0, 0.3)})},
          .end = {Loop(hands, "static_rope"),
                  Remove("spr_handsext_hand_rope", "spr_handsext_hand_rope_sh"),
                  Loop(afar, "hand_statick1")},
          .need = Need{.instead = struggle},
          .then = build});

  // Can't be won before the cord is cut. Its logic opens the rest of the room and the way to the
  // basement, and its end undoes the map lock that Wake sets.
  zone.Add(Puzzle{
      .event = "win_handsext",
      .after = {"use_scalpelext_handsext"},
      .board = board,
      .action = {Wait(0.5), Play(hands, "end_chain", "aud_win_hands")},
      .end = {LastFrame(hands, "end_chain"), Remove(afar)},
      .logic = {Enable("gzz_teacherofficeext_aquariumext", "gzz_teacherofficeext_typewriterext",
                       "gzz_teacherofficeext_undertableext", "gzz_teacherofficeext_shuttersext"),
                OpenGate("grm_teacherofficeext_basementext"), Miniature()},
      .after_text = true,
      .then = [this] { game_.iface->ButtonMapUnLock(); }});
}

/// The way outside opens to the sun and the moon, in either order.
void HaroldsOffice::Shutters() {
  Spot zone = DefineZone("zz_shuttersext");
  // The item's shadow in the zone and its small picture in the room have to go along with it.
  zone.Add(Take{.event = "get_jackext",
                .end = {Remove("spr_shuttersext_jackext_sh", Afar("shuttersext_jackext"))}});

  // Sets up one token's row from its number. For "1" the item is tokenext1, the event
  // use_tokenext1, the socket anm_shuttersext_token1 and its animation use_token1.
  const auto token = [&](const std::string& number, const std::string& other,
                         const std::string& idle) {
    const std::string item = "tokenext" + number, socket = "anm_shuttersext_token" + number,
                      function = "use_token" + number, shutters = "anm_shuttersext_open";
    // Each row checks for the other token, so whichever comes second opens the shutters. With
    // token 1 first, its row only fills the socket; token 2 then finds use_tokenext1 done, removes
    // both sockets, plays the opening and opens the gate to the garden.
    zone.Add(Use{
        .event = "use_" + item,
        .action = {Play(socket, function, UseSound(item)),
                   If({other},
                      {Remove("anm_shuttersext_token1", "anm_shuttersext_token2"), Show(shutters),
                       Play(shutters, "open", "aud_open_window_teacherofficeext")})},
        .end = {LastFrame(socket, function), Alpha(Afar("shuttersext_tokenext_" + number), 1),
                Remove(Afar("shuttersext_tokenext_1"), Afar("shuttersext_tokenext_2"),
                       Afar("shuttersext_nib_right"))
                    .When({other}),
                Alpha(Afar("shuttersext_open"), 1).When({other})},
        .logic = {OpenGate("grm_teacherofficeext_nearschoolext").When({other}), Miniature()},
        .need = Need{socket, idle, NeedSound(item)}});
  };
  // Each call names the other token's event and the animation its own socket plays as a hint.
  token("1", "use_tokenext2", "idle");
  token("2", "use_tokenext1", "idle1");
}

/// A cupboard with a flower on its door, and a foot warmer.
void HaroldsOffice::UnderTable() {
  Spot zone = DefineZone("zz_undertableext");
  // The two names are built from the coals' own, so flames is anm_undertableext_coals_hh and
  // embers anm_undertableext_coals_static.
  const std::string door = "anm_undertableext_door", coals = "anm_undertableext_coals",
                    flames = coals + "_hh", embers = coals + "_static";
  // Sets up a take whose second picture doesn't follow the item's name: closebookext goes with
  // spr_undertableext_book. The view from the room always uses the full item name.
  const auto take = [&](const std::string& item, const std::string& shadow, bool draggable = true) {
    zone.Add(Take{.event = "get_" + item,
                  .draggable = draggable,
                  .end = {Remove("spr_undertableext_" + shadow, Afar("undertableext_" + item))}});
  };

  take("twisterext", "twister");
  take("closebookext", "book", false);

  // The two things in the cupboard get their input from this row, so they can't be taken through
  // the closed door.
  zone.Add(Use{.event = "use_goldenpetalext",
               .action = {Play(door, "open_door", UseSound("goldenpetalext"))},
               .end = {LastFrame(door, "open_door"), Remove(Afar("undertableext_door"))},
               .logic = {Input("spr_undertableext_symbolelementext3"),
                         Input("spr_undertableext_amuletfishext")},
               .need = Need{door, "hh_door", NeedSound("goldenpetalext")}});
  take("symbolelementext3", "amulet");
  take("amuletfishext", "fish");

  // Flames and embers fade in the first 0.2 seconds while the key is fetched. The key becomes
  // available through the logic, and the next row takes it.
  zone.Add(Use{.event = "use_mittenext",
               .action = {Together({Fade(flames, 0, 0.2), Fade(embers, 0, 0.2),
                                    Play(coals, "get_key", UseSound("mittenext"))})},
               .end = {Frame(coals, "coals_frame2"), Remove(flames, embers)},
               .logic = {Enable("spr_undertableext_typewriterkeyext")},
               .need = Need{flames, "coals_hh", NeedSound("mittenext")},
               .next = {"get_typewriterkeyext"}});
  zone.Add(Take{.event = "get_typewriterkeyext",
                .end = {Remove(Afar("undertableext_typewriterkeyext"))}});
}

/// It lacks a knob and a key, and has a button too many.
void HaroldsOffice::Typewriter() {
  Spot zone = DefineZone("zz_typewriterext");
  // The petal's name is written out because it lacks the zz_ that Afar would put in.
  const std::string sheet = "anm_typewriterext_typewriterext", roller = sheet + "_anim",
                    button = "anm_typewriterext_twister", box = "anm_typewriterext_box",
                    petal = "spr_teacherofficeext_goldenpetalext";

  zone.Add(Take{.event = "get_symbolelementext1",
                .end = {Remove(Afar("typewriterext_symbolelementext_1"))}});

  // The standing sheet is removed between the two animations, so the roller's second one doesn't
  // play over it. The end then swaps the papers in the view from the room and shows the petal and
  // the knob there.
  zone.Add(
      Use{.event = "use_twisterext",
          .action = {Play(roller, "use_twister", UseSound("twisterext")), Remove(sheet),
                     Play(roller, "get_goldenpetal")},
          .end = {Remove(sheet, Afar("typewriterex_paper_2")), LastFrame(roller, "get_goldenpetal"),
                  Alpha(petal, 1), Alpha(Afar("typewriterext_twister"), 1),
                  Alpha(Afar("typewriterex_paper"), 1)},
          .logic = {Enable("spr_typewriterext_goldenpetalext")},
          .need = Need{.action = {Play(roller, "hh_twister", NeedSound("twisterext")),
                                  Loop(roller, "light_typewriter")}}});
  // Just the room's picture of the petal needs removing here; it was shown by the row above.
  zone.Add(Take{.event = "get_goldenpetalext", .end = {Remove(petal)}});

  // The tweezers loosen the button, which the logic then lets the player take.
  zone.Add(Use{.event = "use_tweezersext",
               .action = {Play(button, "use_tweezers", UseSound("tweezersext"))},
               .end = {LastFrame(button, "use_tweezers")},
               .logic = {Enable("spr_typewriterext_buttonext")},
               .need = Need{button, "hh_button", NeedSound("tweezersext")},
               .next = {"get_buttonext"}});
  zone.Add(Take{.event = "get_buttonext", .end = {Remove(Afar("typewriterext_buttonext"))}});

  // Opening the box shows it open in the room with the second token inside; taking the token below
  // removes that picture but leaves the box open.
  zone.Add(Use{.event = "use_typewriterkeyext",
               .action = {Play(box, "open_box", UseSound("typewriterkeyext"))},
               .end = {LastFrame(box, "open_box"), Alpha(Afar("typewriterext_open"), 1),
                       Alpha(Afar("typewriterext_tokenext2"), 1)},
               .logic = {Enable("spr_typewriterext_tokenext2")},
               .need = Need{box, "hh_box", NeedSound("typewriterkeyext")}});
  zone.Add(Take{.event = "get_tokenext2", .end = {Remove(Afar("typewriterext_tokenext2"))}});
}

// Holds two separate puzzles: the rod brings up a symbol from the water, and the fish opens a door
// to the ink and the mitten. Neither needs the other, so they can be done in either order.
void HaroldsOffice::Aquarium() {
  Spot zone = DefineZone("zz_aquariumext");
  // The sunken symbol's name is built on the rod's and gives
  // anm_aquariumext_get_symbol1_underglass.
  const std::string rod = "anm_aquariumext_get_symbol", sunk = rod + "1_underglass",
                    door = "anm_aquariumext_open_door";

  // The symbol under the glass moves along with the rod, so both animations start together and
  // both pictures are removed at the end.
  zone.Add(Use{.event = "use_fishingrodext",
               .action = {Meanwhile({Play(sunk, "get_symbol1_underglass")}),
                          Play(rod, "get_symbol", UseSound("fishingrodext"))},
               .end = {Remove(sunk, rod)},
               .logic = {Enable("spr_aquariumext_symbolelementext2")},
               .need = Need{.action = {Hear(NeedSound("fishingrodext")), Wait(0)}},
               .next = {"get_symbolelementext2"}});

  // One door covers both things, so a single use makes the ink and the mitten available.
  zone.Add(Use{.event = "use_amuletfishext",
               .action = {Play(door, "open_door", UseSound("amuletfishext"))},
               .end = {LastFrame(door, "open_door"), Remove(Afar("aquariumext_door")),
                       Alpha(Afar("aquariumext_dooropen"), 1)},
               .logic = {Enable("spr_aquariumext_magicinkext", "spr_aquariumext_mittenext")},
               .need = Need{door, "hh_door", NeedSound("amuletfishext")}});

  zone.Add(Take{.event = "get_symbolelementext2",
                .end = {Remove(Afar("aquariumext_symbolelementext2"))}});
  // The two rows differ in the item's name alone, which also gives the names of the shadow and of
  // the picture in the room.
  for (const std::string item : {"magicinkext", "mittenext"}) {
    zone.Add(Take{.event = "get_" + item,
                  .end = {Remove("spr_aquariumext_" + item + "_sh", Afar("aquariumext_" + item))}});
  }
}

// The class is local to this file, so the rest of the game reaches it through this registration,
// under the module's path.
const Registration kModule("assets/levels/levelext/rm_teacherofficeext/mod_teacherofficeext",
                           Make<HaroldsOffice>);

}  // namespace
}  // namespace game::teacherofficeext
