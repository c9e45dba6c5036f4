// The corridor itself: the evil eye and its captives.

#include "game/levels/common/library.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/motion/static_videos.h"
#include "game/levels/common/motion/transitions.h"
#include "game/levels/common/speech/cutscenes.h"
#include "game/levels/level/rm_castlecorridor/castlecorridor.h"
#include "game/shared/navigation.h"

namespace game::castlecorridor {
namespace {

constexpr const char* kEyeWatches = "vid_castlecorridor_vid_evileye_static";
constexpr const char* kEyeAttacks = "vid_castlecorridor_vid_evileye_anger";
constexpr const char* kEyeMelts = "vid_castlecorridor_vid_destroy_evileye";
// Used twice: as the place where the smoke is used and as the point the zoom aims at.
constexpr const char* kEyePlace = "gfx_castlecorridor_poisonsmoke_zone";
constexpr const char* kCage = "spr_castlecorridor_cage";

constexpr const char* kCaptives = "obj_castlecorridor_dialog_anm";
constexpr const char* kTalkZones = "obj_castlecorridor_dlg_castlecorridor_randolphgreta_zone";
constexpr const char* kRandolphZone = "gfx_castlecorridor_dlg_castlecorridor_randolphgreta_zone";
constexpr const char* kGretaZone = "gfx_castlecorridor_dlg_castlecorridor_randolphgreta_zone2";
constexpr const char* kRandolphRemark = "obj_castlecorridor_randolph_bbt";
constexpr const char* kGretaRemark = "obj_castlecorridor_greta_bbt";
// The Talk row, its voices and speakers, and the limit in SwitchFrase all follow this count.
constexpr int kPhrases = 4;

// Odd phrases are Randolph's and even ones Greta's, so he speaks 1 and 3 and she speaks 2 and 4.
// The hand-overs in Captives fit this: he gives at phrase 3, she at phrase 4.
std::string SpeakerOf(int phrase) { return phrase % 2 == 1 ? "randolph" : "greta"; }

/// Lets a second click zone answer as the one that the row knows.
void AnswerAlike(Object& second, const Object& first) {
  // The handlers are copied as they are now. If the first zone gets new ones later, the second
  // keeps the old.
  second.on_press = first.on_press;
  second.on_enter = first.on_enter;
  second.on_leave = first.on_leave;
}

const Registration kModule("assets/levels/level/rm_castlecorridor/mod_castlecorridor",
                           Make<Corridor>);

}  // namespace

Corridor::Corridor(Game& game) : StoryPlace(game, "rm_castlecorridor") {
  // Registers by name the operations that answer for the taps and the runes. clk_niche_check only
  // reads the state of runes_ and changes nothing.
  RegisterOperations(*this, {{"need_valve", &Corridor::NeedValve},
                             {"clk_niche_m_down", &Corridor::PressRune},
                             {"clk_niche_check", [this] { return runes_.IsWon(); }}});
}

void Corridor::Init() {
  Here().Add(Arrival{
      .ambience = "aud_castlecorridor_env",
      .end = {Loop("anm_castlecorridor_flame", "burn"), Loop("anm_torch_flame", "burn"),
              Loop("anm_castlecorridor_randolph", "wait"), Loop("anm_castlecorridor_greta", "wait"),
              Loop("anm_watertaps_water_static", "drip")}});
  Eye();
  Captives();
  WaterTaps();
  Niche();
  Hatch();
  Torch();
}

void Corridor::ShowsCursor(const std::string& object, int cursor) {
  // Replaces the enter and leave handlers the object had, so it must not be used on an object
  // whose handlers are still needed.
  scene[object].on_enter = [this, cursor](const engine::Pointer&) { game_.library->ShCur(cursor); };
  scene[object].on_leave = [this](const engine::Pointer&) { game_.library->ShCur(CURSOR_DEFAULT); };
}

// --- the eye

void Corridor::Eye() {
  // The idle film of the eye belongs to the time between opn_dungeon and use_poisonsmoke. Attack
  // and the smoke row hide it by this same name when they put another film in its place.
  game_.static_videos->VidStaticInit({.videos = {kEyeWatches},
                                      .owners = {module_name()},
                                      .sounds = {"aud_castlecorridor_vid_evileye_static"},
                                      .when = {"opn_dungeon"},
                                      .until = {"use_poisonsmoke"}});
  Spot room = Here();
  // The zoom in has finished before the half-second wait begins, and the zoom out starts only
  // after Attack has put the idle film back.
  room.Add(Click{.event = "clk_maliceeyeanm",
                 .action = {Hear("aud_clk_maliceeyeanm_castlecorridor"), ZoomAtEye(true), Wait(0.5),
                            Attack(), ZoomAtEye(false)},
                 .logic = {Enable(kRandolphZone, kTalkZones, kGretaZone, kEyePlace)},
                 .after_text = true,
                 .follows = "opn_castlecorridor"});

  // The idle film fades out over the same time as the melting one fades in, so one blends into the
  // other.
  constexpr double kBlend = 0.35;
  // The cage waits 2.4 seconds and then fades for 1.2, so it is gone 3.6 seconds after the melting
  // film starts. A wrong try makes the eye attack.
  room.Add(Use{.event = "use_poisonsmoke",
               .action = {Then([this] { game_.static_videos->VidStaticHide(kEyeWatches, kBlend); }),
                          Attach(kEyeMelts, module_name()),
                          Together({Fade(kEyeMelts, 1, kBlend, 2),
                                    Film(kEyeMelts, "aud_use_poisonsmoke_castlecorridor"),
                                    InOrder({Wait(2.4), Fade(kCage, 0, 1.2)})})},
               .end = {Remove(kEyeWatches, kEyeMelts, kCage)},
               .logic = {OpenGate("grm_castlecorridor_castlehall")},
               .need = Need{.action = {Attack()}},
               .after_text = true});
}

Act Corridor::Attack() {
  // The idle film is hidden and shown again with a time of 0, a hard cut, because the attack film
  // takes its exact place. Both the first click and every wrong try at the eye use this sequence.
  return InOrder({Then([this] { game_.static_videos->VidStaticHide(kEyeWatches, 0); }),
                  Attach(kEyeAttacks, module_name()), Alpha(kEyeAttacks, 1),
                  Film(kEyeAttacks, "aud_xx_maliceeye_castlecorridor"), Then([this] {
                    // The idle film comes back before the attack film is made invisible, so the
                    // eye's place is never empty. Detaching and stopping the attack film undoes
                    // the Attach above and leaves it ready for the next attack.
                    game_.static_videos->VidStaticShow(kEyeWatches, 0);
                    Object& attack = scene[kEyeAttacks];
                    attack.alp = 0;
                    attack.Detach();
                    attack.StopVideo();
                  })});
}

Act Corridor::ZoomAtEye(bool in) {
  // The act ends when the transition calls done, which is what makes later steps wait for the
  // zoom.
  return Until([this, in](Callback done) {
    game_.room_transitions->Zoom(module_name(), kEyePlace, in, std::move(done), 1.45);
  });
}

// --- the captives

void Corridor::Captives() {
  Talk talk{.event = "dlg_castlecorridor_randolphgreta",
            .phrases = kPhrases,
            .anchor = kCaptives,
            .sound = "aud_clk_dlg_randolfgreta_castlecorridor",
            .hands_over = {{.phrase = 3, .take = {.event = "get_framemirror", .draggable = false}},
                           {.phrase = 4, .take = {.event = "get_snakepoison", .draggable = false}}},
            .beg = {Remove(kTalkZones)},
            .end = {Input(kRandolphRemark), Input(kGretaRemark)},
            .logic = {Enable("spr_castlecorridor_framemirror", "spr_castlecorridor_snakepoison",
                             "gzz_castlecorridor_watertaps", "gzz_castlecorridor_niche",
                             "gzz_castlecorridor_hatch", "gzz_castlecorridor_torch")}};
  // Phrases count from 1 but the lists from 0, so phrase 1 is the first entry in both. Voices and
  // speakers are filled together to keep them the same length.
  for (int phrase = 1; phrase <= kPhrases; ++phrase) {
    talk.voices.push_back("aud_castlecorridor_randolphgreta_" + std::to_string(phrase) + "_voc");
    talk.speakers.push_back(SpeakerOf(phrase));
  }
  Here().Add(std::move(talk));
  // Has to come after the Talk row is added, since the copy takes the handlers the first zone has
  // at this moment.
  AnswerAlike(scene[kGretaZone], scene[kRandolphZone]);

  Here().Add(React{.event = "use_deathamulet_greenhouse",
                   .end = {Remove(kCaptives, kRandolphRemark, kGretaRemark)}});
}

void Corridor::SwitchFrase(const std::string& dialogue, int phrase) {
  // The dialogue arrives here without the prefix that the row's event has. Phrases past the last
  // are ignored.
  if (dialogue != "randolphgreta" || phrase > kPhrases) return;
  // The next phrase's speaker is the one who now listens. At phrase 4 this asks for phrase 5,
  // which gives Randolph, so no special case is needed at the end. The first phrase places both
  // figures at once, without movement.
  ShowSpeaker(SpeakerOf(phrase), true, phrase == 1);
  ShowSpeaker(SpeakerOf(phrase + 1), false, phrase == 1);
}

/// Who speaks stands in front; the other steps outwards, into the shade.
void Corridor::ShowSpeaker(const std::string& speaker, bool forward, bool at_once) {
  Object& pose = scene["anm_castlecorridor_randolphgreta_hand_" + speaker];
  if (forward) {
    pose.Play("talk");
  } else if (pose.animfunc == "talk") {  // a hand that gives goes back by itself
    pose.Show("hand_give", 0);
  }

  Object& figure = scene["anm_castlecorridor_randolphgreta_" + speaker];
  // The position is stored on the first call for each speaker and only read after that. Reading it
  // afresh each time would add up the steps aside: from x 400 Randolph would go to 304, then to
  // 208, and never find his way back.
  const Point rest =
      resting_places_.try_emplace(speaker, Point{figure.pos_x, figure.pos_y}).first->second;
  // The sign gives both the direction of the step and the mirroring. With a rest at (400, 300),
  // Randolph steps back to (304, 348) with scale_x -0.95, and Greta to (496, 348) with 0.95.
  const double side = speaker == "randolph" ? -1 : 1;
  const Point to = forward ? rest : Point{rest.x + 96 * side, rest.y + 48};
  const double light = forward ? 1 : 0.5, scale = forward ? 1 : 0.95;
  if (at_once) {
    figure.pos_x = to.x;
    figure.pos_y = to.y;
    figure.color_r = figure.color_g = figure.color_b = light;
    figure.scale_x = scale * side;
    figure.scale_y = scale;
    return;
  }
  // Fly returns the time of the flight, and colour and scale are given the same time to keep the
  // three changes together.
  const double t = game_.anim->Fly(figure.name(), {.x = to.x, .y = to.y});
  game_.anim->ColorRGB(figure.name(), {.r = light, .g = light, .b = light, .t_scale = t});
  game_.anim->ScaleXY(figure.name(), scale * side, scale, {.t = t, .ease = 3});
}

}  // namespace game::castlecorridor
