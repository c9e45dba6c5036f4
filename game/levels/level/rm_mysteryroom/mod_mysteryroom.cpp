/*
 * Builds the room's own story as a set of events that lead on to each other by name: the film that
 * ends the first act, the way into the picture, the return, and the closing film with the credits.
 * Init adds them all, along with the zones set up by the other methods. Films go through Screen,
 * which stills the ambient videos, and gifts through HandsOver. Widgets, animation loops and press
 * boxes are handed from one step to the next, so what one step shows a later one often has to
 * remove.
 */
#include <array>

#include "game/levels/common/library.h"
#include "game/levels/common/port/port.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/places.h"
#include "game/levels/common/timers.h"
#include "game/levels/level/rm_mysteryroom/mystery_room.h"
#include "game/shared/menu_commands.h"
#include "game/shared/navigation.h"

namespace game::mysteryroom {
namespace {

// Constructed during static initialisation, which ties the room's maker to this path without any
// call from the room itself.
const Registration kModule("assets/levels/level/rm_mysteryroom/mod_mysteryroom", Make<MysteryRoom>);

constexpr const char* kProfessor = "anm_mysteryroom_anm_professor";
constexpr const char* kFallenBall = "spr_mysteryroom_fallenball";
constexpr const char* kPaint = "anm_mysteryroom_anm_give";
constexpr const char* kAmbience = "aud_mysteryroom_env";
// Each hiding and showing of the widgets in this room passes this one key.
constexpr const char* kWidgets = "DialogVideoShow";
constexpr std::array kAmbientVideos{"vid_mysteryroom_vid_tube_glow_72",
                                    "vid_mysteryroom_vid_bubbles_75"};

}  // namespace

void MysteryRoom::Init() {
  Here().Add(Arrival{});
  EndOfFirstAct();
  IntoThePicture();
  Homecoming();
  Finale();
  Library();
  StoneGorvane();
  MagicTable();
  Aquarium();
  LatticeWall();
  ClosedDoor();
}

// The first film goes before everything else. Once it is done the result stays empty until
// win_newspellho, is clk_outro3 from then on, and is empty again when that has been seen.
std::string MysteryRoom::DueFilm() const {
  const Flags& flags = *game_.flags;
  if (!flags.Done("clk_outro1")) return "clk_outro1";
  return flags.Done("win_newspellho") && !flags.Done("clk_outro3") ? "clk_outro3" : "";
}

void MysteryRoom::PreOpen() {
  for (const char* video : kAmbientVideos) scene[video].PlayVideo({}, true);
  // Until the first film is done the widgets stay hidden; Wake shows them again when it is told
  // that a film has just ended.
  if (!game_.flags->Done("clk_outro1")) game_.places->SetWidgetsVisible(kWidgets, false);
}

void MysteryRoom::Wake(bool after_film) {
  game_.sounds->SoundEnv(kAmbience);
  if (after_film) game_.places->SetWidgetsVisible(kWidgets, true);
}

Act MysteryRoom::Screen(const Cutscene& film) {
  const auto ambient = [this](bool on) {
    return Then([this, on] {
      for (const char* video : kAmbientVideos) scene[video].active = on;
    });
  };
  // The ambient videos come back last, after the film's own video is paused. The video name is
  // captured by itself because film refers to an argument that may be gone by the time this act
  // runs.
  return InOrder({ambient(false), Watch(film),
                  Then([this, video = film.video] { scene[video].PauseVideo(); }), ambient(true)});
}

// The animation name is put together from the dialogue, so "professor2" plays on
// "anm_mysteryroom_professor2". The gift comes at phrase 3, so the Talk that uses it needs at
// least three phrases.
Gift MysteryRoom::HandsOver(const std::string& dialogue, const std::string& event) {
  return {.phrase = 3,
          .take = {.event = event, .draggable = false},
          .wait = 0,
          .with = [this, dialogue] { scene["anm_mysteryroom_" + dialogue].Play("static_2"); }};
}

/// The raven takes Zaveze, and the professor's magic ball breaks.
void MysteryRoom::EndOfFirstAct() {
  Spot room = Here();

  // This is the event DueFilm names first. Voice and theme are stopped before Screen starts the
  // film's own, and FilmIsOver comes only after Screen has brought the ambient videos back.
  room.Add(Click{.event = "clk_outro1",
                 .action = {Then([this] {
                              game_.sounds->SoundVoiceStop();
                              game_.sounds->SoundThemeStop();
                            }),
                            Screen({.video = "vid_mysteryroom_vid_outro",
                                    .sound = "aud_outro_sfx",
                                    .voice = "aud_vid_outro_voc",
                                    .theme = "aud_outro_mus",
                                    .subtitles = {{"str_mysteryroom_outro1_1", "", 0.6},
                                                  {"str_mysteryroom_outro1_2", "", 4.5},
                                                  {"str_mysteryroom_outro1_3", "", 9, 14}}}),
                            Then([this] { FilmIsOver(); })},
                 .end = {Loop(kProfessor, "waits")},
                 .after_text = true});

  Gift ball = HandsOver("professor2", "get_brokenball");
  // Adds to the gift's callback rather than replacing it. The old one is copied into the capture
  // before the assignment; a lambda that called ball.with itself would end up calling itself
  // without end. The fallen ball vanishes at the moment it is handed over.
  ball.with = [this, gives = ball.with] {
    gives();
    scene[kFallenBall].visible = false;
  };
  room.Add(Talk{.event = "dlg_mysteryroom_professor2",
                .phrases = 3,
                .anchor = kProfessor,
                .sound = "aud_clk_dlg_professor2_mysteryroom",
                .hands_over = {ball},
                .beg = {Loop("anm_mysteryroom_professor2", "static_1")},
                .end = {Remove(kFallenBall), Input("obj_mysteryroom_professor_listens_bbt")}});

  // It is his, so he answers for it.
  Object& fallen = scene[kFallenBall];
  game_.library->BindCursor(fallen, CURSOR_TALK);
  // A press on the ball starts the dialogue above instead of taking it, so the broken ball always
  // comes through the gift at phrase 3.
  fallen.on_press = [this](const engine::Pointer&) { Do("dlg_mysteryroom_professor2"); };
}

/// With the ball mended he holds the frame open. The widgets return on the other side.
void MysteryRoom::IntoThePicture() {
  // The dialogue brings the widgets back as it closes, so they go a moment later.
  const Act hide_widgets = Meanwhile(
      {Wait(0), Then([this] { game_.places->SetWidgetsVisible(kWidgets, false, true); })});
  Spot room = Here();
  // The hiding of the widgets and the fade of the room run beside the film instead of holding it
  // up. The professor is left in his "holds" loop with a press box to match, and Homecoming later
  // undoes both.
  room.Add(
      Talk{.event = "dlg_mysteryroom_professor3",
           .anchor = kProfessor,
           .sound = "aud_clk_dlg_professor3_mysteryroom",
           .action = {hide_widgets, Meanwhile({Fade(module_name(), 0, 0.5)}),
                      Screen({.video = "vid_mysteryroom_vid_transition",
                              .sound = "aud_transition_sfx_mysteryroom",
                              .theme = "aud_transition_mysteryroom"}),
                      Then([this] { scene["obj_int_dialog_video_input"].on_press = {}; })},
           .beg = {Loop("anm_mysteryroom_professor3", "static_1")},
           .end = {Remove("obj_mysteryroom_picture_bbt", "obj_mysteryroom_professor_listens_bbt"),
                   Loop(kProfessor, "holds"), Input("obj_mysteryroom_professor_holds_bbt")},
           .logic = {OpenGate("grm_mysteryroom_behindpicture")},
           .then = [this] {
             game_.navigation->GotoRoom("rm_behindpicture");
             // The room was faded to 0 before the film and would still be invisible on the way
             // back. Its alpha is restored a second after the change of room is asked for, not
             // while the player is leaving.
             game_.timers->StartTimer(1, [this] { scene[module_name()].alp = 1; });
           }});
}

/// The paint climbs the professor's arms, as the mirror shows, until the children are back.
void MysteryRoom::Homecoming() {
  Spot room = Here();

  room.Add(React{.event = "clk_framemirror", .end = {Show(kPaint)}});
  // This hint is tied to the box of the professor holding the frame, which clk_movingreality
  // removes. From then on the amulet has its real use.
  room.Add(Nearly{.items = {"inv_deathamulet"},
                  .place = "obj_mysteryroom_professor_holds_bbt",
                  .text = "mysteryroom_professor_paint"});

  // Turns the room over to the return: the gate opened by IntoThePicture is disabled, the box of
  // the professor at the frame goes, and the children appear with boxes of their own. The leak
  // shown here stays until use_spellpotion.
  room.Add(React{
      .event = "clk_movingreality",
      .end = {Disable("grm_mysteryroom_behindpicture"),
              Remove("obj_mysteryroom_professor_holds_bbt", "obj_mysteryroom_fish_bbt",
                     "obj_mysteryroom_grille_bbt"),
              Input("obj_mysteryroom_zaveze_bbt"), Input("obj_mysteryroom_greta_bbt"),
              Input("obj_mysteryroom_randolph_bbt"),
              Show("obj_mysteryroom_children", "spr_mysteryroom_leak")},
      .then = [this] { game_.port->GrmEventLightOff("grm_mysteryroom_behindpicture_focus"); }});

  // Removes the paint that clk_framemirror showed and puts the professor back from "holds" to
  // "waits". The dialogue follows by itself through the next event, and its zone is enabled too.
  room.Add(Use{.event = "use_deathamulet_mysteryroom",
               .action = {Play(kPaint, "give", "aud_use_deathamulet_mysteryroom")},
               .end = {Remove(kPaint), Loop(kProfessor, "waits")},
               .logic = {Enable("gfx_mysteryroom_dlg_mysteryroom_professor6_zone")},
               .need = Need{.sound = "aud_xx_deathamulet_mysteryroom0"},
               .next = {"dlg_mysteryroom_professor6"}});

  // Three phrases are needed for the bundle, which HandsOver gives at the third. The box enabled
  // at the end is where Finale accepts the potion.
  room.Add(Talk{.event = "dlg_mysteryroom_professor6",
                .phrases = 3,
                .anchor = kProfessor,
                .sound = "aud_clk_dlg_professor3_mysteryroom",
                .hands_over = {HandsOver("professor6", "get_professorbundle")},
                .beg = {Loop("anm_mysteryroom_professor6", "static_1")},
                .end = {Input("obj_mysteryroom_professor_guards_bbt")}});
}

/// The potion wakes the spell that closes the picture. When that is done, it is morning.
void MysteryRoom::Finale() {
  Spot room = Here();

  // Clears what Homecoming left behind, the leak and the box of the guarding professor, and
  // enables the game whose win DueFilm waits for.
  room.Add(Use{.event = "use_spellpotion",
               .action = {Screen({.video = "vid_mysteryroom_vid_lindberg_and_picture",
                                  .sound = "aud_use_spellpotion_mysteryroom",
                                  .subtitles = {{"str_mysteryroom_potion_1", "", 4},
                                                {"str_mysteryroom_potion_2", "", 8.5, 12.5}}})},
               .end = {Input("obj_mysteryroom_professor_bbt"),
                       Remove("spr_mysteryroom_leak", "obj_mysteryroom_professor_guards_bbt"),
                       Show("spr_mysteryroom_signs")},
               .logic = {Enable("gho_mysteryroom_newspellho")},
               .need = Need{.sound = "aud_xx_spellpotion_mysteryroom"},
               .after_text = true});
  // Giving the potion to the professor counts as the use itself, where the amulet's entry in
  // Homecoming only answers with a text.
  room.Add(Nearly{.items = {"inv_spellpotion"},
                  .place = "obj_mysteryroom_professor_guards_bbt",
                  .use = "use_spellpotion"});

  room.Add(React{.event = "win_newspellho", .end = {Disable("gho_mysteryroom_newspellho")}});

  const std::string dawn = "vid_mysteryroom_vid_outro3";
  // DueFilm names this event once win_newspellho is done. The room is switched off before the film
  // starts, and its own action list plays the video by the same name that Screen pauses
  // afterwards.
  room.Add(Click{.event = "clk_outro3",
                 .action = {Then([this] { scene[module_name()].active = false; }),
                            Screen({.video = dawn,
                                    .sound = "aud_clk_outro3_mysteryroom",
                                    .voice = "aud_outro3_professor1_voc",
                                    .subtitles = {{"str_mysteryroom_outro3_1", "", 0.8},
                                                  {"str_mysteryroom_outro3_2", "", 6.5},
                                                  {"str_mysteryroom_outro3_3", "", 13},
                                                  {"str_mysteryroom_outro3_4", "", 19.5, 26}},
                                    .action = {Wait(0), Film(dawn)},
                                    .skip_delay = 0})},
                 .then = [this] {
                   // The widgets and the room are put out of sight, and the room out of reach of
                   // input, before the credits are opened over them.
                   game_.places->SetWidgetsVisible(kWidgets, false, true);
                   Object& self = scene[module_name()];
                   self.visible = self.input = false;
                   MenuCredits(game_);
                 }});
}

/// The door can be looked at closely for as long as it is shut or keeps its bookmark.
void MysteryRoom::ClosedDoor() {
  Spot room = Here();
  // The two events can come in either order, so both carry this effect. At the first its condition
  // does not hold yet; at the second it does, and the close view is disabled.
  const Effect finished =
      Disable("gmg_mysteryroom_closeddoor").When({"win_closeddoor", "get_bookmark"});
  room.Add(React{.event = "get_bookmark", .end = {finished, Remove("spr_mysteryroom_bookmark")}});
  // The way to the conference room opens with the door alone, whether or not the bookmark has been
  // taken.
  room.Add(React{.event = "win_closeddoor",
                 .end = {finished, OpenGate("grm_mysteryroom_conferenceroom"),
                         Alpha("spr_mysteryroom_door_open", 1)}});
}

}  // namespace game::mysteryroom
