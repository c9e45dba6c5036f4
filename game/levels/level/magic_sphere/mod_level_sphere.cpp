/*
 * Runs a call by the magic ball in two events, the arrival and the dialogue. AddCall registers
 * both: the arrival places the ball, puts it in the inventory and shuts the way back and the map,
 * and the dialogue opens them again. While the professor speaks, SwitchFrase changes the videos of
 * a sphere that the rooms share, so it is attached to the dialogue for the talk and detached
 * afterwards. The flags of the two events tell which stage the room is in, also when it is opened
 * again.
 */
#include "game/levels/common/locks.h"
#include "game/levels/common/port/port.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/speech/cutscenes.h"
#include "game/levels/common/speech/narration.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/level/magic_sphere/magic_sphere.h"
#include "game/shared/interface/dialog_character.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/inventory.h"
#include "game/shared/names.h"
#include "game/shared/rooms.h"

namespace game {
namespace {

constexpr const char* kBall = "vid_magicball";
constexpr const char* kSphere = "obj_level_magic_sphere_root";
constexpr const char* kWakes = "vid_level_magic_sphere_start";
constexpr const char* kShines = "vid_level_magic_sphere_static";
constexpr const char* kDims = "vid_level_magic_sphere_end";
constexpr const char* kHum = "common/audio/aud_clk_dlg_professor4_rocks";

/// Brings the objects that the rooms share.
struct MagicSphere : engine::Module {
  explicit MagicSphere(Game& game) : Module(game.engine.modules, "level_sphere") {}
};

const Registration kMagicSphere("assets/levels/level/magic_sphere/mod_level_sphere",
                                Make<MagicSphere>);

Object& BringOut(Object& video) {
  video.visible = video.active = true;
  return video;
}

// The fade is stopped before alp is set, or it could go on changing the value. With alp back at 1
// the video is opaque when it is next brought out.
void PutAway(Object& video) {
  video.StopVideo();
  video.StopAnimation("alp");
  video.visible = video.active = false;
  video.alp = 1;
}

}  // namespace

// call_ has to be filled first, because AddArrival and AddDialogue build their events and zone
// names from it.
void CalledPlace::AddCall(BallCall call) {
  call_ = std::move(call);
  AddArrival();
  AddDialogue();
  // If the room is opened between arrival and dialogue, the map is locked and the ball put in the
  // inventory again. Before the first event and after the second there is nothing to restore.
  game_.rooms->steps.ZRMeventAdd(When::kAfter, Step::kPreOpen, module_name(), [this] {
    if (!game_.flags->Done(call_.arrival) || game_.flags->Done(call_.dialogue)) return;
    game_.iface->ButtonMapLock();
    HoldBall();
  });
}

// --- the ball arrives

void CalledPlace::AddArrival() {
  // The arrival counts as done from the moment the ball begins to appear, not from the end of the
  // animation. BallArrives relies on this when it finds the flag already set.
  const Act appear = Until([this](Callback done) {
    game_.flags->SetEventDone(call_.arrival);
    HoldBall();
    PlaceBall();
    Object& ball = scene[kBall];
    // PlaceBall has just made the ball visible, so it is set to nothing at once. The channels stay
    // at 0 until 0.3 and reach 1 at 0.8, which is also how long the step waits.
    for (const char* channel : {"scale_x", "scale_y", "alp"}) {
      ball.Set(channel, 0);
      ball.Animate(channel, {{.a = 0}, {.time = 0.3, .a = 0}, {.time = 0.8, .a = 1}});
    }
    Perform(game_, {Wait(0.8)}, std::move(done));
  });
  // The ball is placed once more, so its position here doesn't depend on the animation having run.
  const Effect hover = Apply([this] {
    PlaceBall();
    scene[kBall].alp = 1;
    scene[kBall].PlayVideo({}, true);
  });
  Here().Add(Click{.event = call_.arrival,
                   .action = {appear},
                   .end = {hover},
                   .logic = {Enable(BallZone()), Disable(call_.way_back), Apply([this] {
                               game_.port->GrmEventLightOff(call_.way_back + "_focus");
                             })},
                   .after_text = true,
                   .then = [this] {
                     game_.iface->ButtonMapLock();
                     // arrived_ is emptied before it is called, so a waiting action goes on just
                     // once. It is empty when the arrival wasn't started by BallArrives.
                     if (const Callback arrived = std::exchange(arrived_, {})) arrived();
                   }});
}

Act CalledPlace::BallArrives() {
  return Until([this](Callback done) {
    if (game_.flags->Done(call_.arrival)) {  // the program ended while it appeared
      game_.narration->ShowBbtAfter(call_.arrival);
      return done();
    }
    // The callback has to be stored before the event starts, since the end of the arrival is what
    // picks it up.
    arrived_ = std::move(done);
    Do(call_.arrival);
  });
}

std::string CalledPlace::BallZone() const {
  return "gfx_" + ShortName(module_name()) + "_" + call_.dialogue + "_zone";
}

// This runs at the arrival and again when the room is opened before the talk, hence the check that
// keeps a second ball out of the inventory.
void CalledPlace::HoldBall() {
  const std::string item = "inv_magicball";
  if (!game_.iface->InventoryHas(item)) game_.iface->InventoryItemAdd(item);
  scene[item].candrag = false;
  if (Inventory* bar = game_.iface->inventory) bar->ForceShow();
}

// The zone of the dialogue gives the position, so the ball hovers where the player has to click.
void CalledPlace::PlaceBall() {
  const Object& zone = scene[BallZone()];
  Object& ball = BringOut(scene[kBall]);
  ball.pos_x = zone.pos_x;
  ball.pos_y = zone.pos_y;
  ball.AttachTo(module_name());
}

// --- he speaks

std::string CalledPlace::DialogueId() const { return StringDivide(call_.dialogue).back(); }

// Numbers count from 1 within a call: with clip 3, Clip(1) is professor_3 and Clip(2) is
// professor_4.
std::string CalledPlace::Clip(int number) const {
  return "vid_level_magic_sphere_professor_" + std::to_string(call_.clip + number - 1) + "_voc";
}

// Opening the gate is added to a copy of the room's own effects, so both follow from the same
// event and call_ stays as it was given.
void CalledPlace::AddDialogue() {
  const std::string voice = "aud_" + ShortName(call_.dialogue);
  Effects logic = call_.logic;
  logic.push_back(OpenGate(call_.way_back));
  const Effect ball_gone = Apply([this] {
    PutAway(scene[kBall]);
    scene[kBall].Detach();
  });
  // The first and last phrases have no voice; they belong to the waking and the dimming of the
  // sphere.
  Here().Add(Talk{.event = call_.dialogue,
                  .phrases = 4,
                  .voices = {"", voice + "_2_voc", voice + "_3_voc", ""},
                  .action = {Then([this] { ClearSphere(); })},
                  .end = {ball_gone},
                  .logic = logic,
                  .then = [this] { game_.iface->ButtonMapUnLock(); }});
}

/// With the first phrase the sphere wakes and with the last it dims; those two go on by themselves.
void CalledPlace::SwitchFrase(const std::string& dialogue, int number) {
  // The room may hold other dialogues, whose phrases must leave the sphere alone.
  if (dialogue != DialogueId()) return;
  switch (number) {
    case 1:
      // The lock lasts until Continue, which this phrase reaches through two callbacks: the waking
      // video ends, then the professor fades in. Without that call the game would stay locked.
      game_.locks->Lock(true);
      scene[kBall].visible = false;  // it has come close
      scene[kSphere].AttachTo(call_.dialogue);
      BringOut(scene[kWakes]).PlayVideo([this] {
        game_.sounds->tracks.PlayAudio("sfx", kHum, true);
        Object& professor = BringOut(scene[Clip(1)]);
        professor.alp = 0;
        professor.Animate("alp", {{.a = 0}, {.time = 0.2, .a = 1}}, [this] { Continue(); });
      });
      break;
    case 2:
    case 3:
      // Phrase 2 replaces the waking video and plays Clip(1), which phrase 1 left faded in. Phrase
      // 3 puts Clip(1) away and plays Clip(2).
      PutAway(scene[number == 2 ? kWakes : Clip(1)]);
      BringOut(scene[kShines]).PlayVideo({}, true);
      BringOut(scene[Clip(number - 1)]).PlayVideo();
      break;
    case 4:
      PutAway(scene[Clip(2)]);
      PutAway(scene[kShines]);
      game_.locks->Lock(true);
      game_.sounds->tracks.StopAudio("sfx", kHum, 0.5);
      BringOut(scene[kDims]).PlayVideo([this] { Continue(); });
      break;
  }
}

// It unlocks first and then clicks on to the next phrase in the player's place.
void CalledPlace::Continue() {
  game_.locks->Lock(false);
  game_.iface->dialog_character->ContinueClick();
}

/// Also after a skip, or his next call would begin with the end of this one.
void CalledPlace::ClearSphere() {
  for (Object* video : scene[kSphere].Children()) PutAway(*video);
  scene[kSphere].Detach();
  game_.sounds->tracks.StopAudio("sfx", kHum, 0.5);
}

}  // namespace game
