/*
 * Shows the companion by hanging videos below his root, and offers his actions by name to other
 * modules. At rest, SimonStaticStart alternates a base video with a random one; single videos such
 * as the return go through PlayThenIdle, which leads back to that cycle. Control passes along
 * through the end callbacks of the videos, so whoever interrupts him must stop those whose
 * callback would start something unwanted. The fields attention and voice_ remember a request or a
 * speech in progress, so that ending one that never began does nothing.
 */
#include "game/interface/int_simon/int_simon.h"

#include "game/levels/common/speech/narration.h"
#include "game/levels/common/story/flags.h"
#include "game/shared/end_action.h"
#include "game/shared/save.h"

namespace game::int_simon {
namespace {

constexpr double MOUSE_OVER_ANIM_TIME = 0.3;
constexpr const char* kPlaceholder = "obj_simon_no_simon";

}  // namespace

Simon::Simon(Game& game) : Widget(game, "int_simon") {}

void Simon::Init(double depth) {
  using std::optional, std::string;
  // The x without any shift. WideScreenUpdate subtracts Beyond() from it, so it must be read
  // before the root is first moved, or the shift would count twice.
  POSITION = root().pos_x;
  Widget::Init(depth);
  PauseWithLevel();
  BindCarrying();
  scene[kPlaceholder].on_press = [this](const auto&) { game_.narration->ShowBbt("no_simonbbt"); };

  // These names are registered twice, on the facade and on the widget itself, and lead to the same
  // methods.
  for (engine::Module* module : {&facade(), static_cast<engine::Module*>(this)}) {
    RegisterOperations(
        *module, {{"SimonGet", [this] { SimonGet(); }},
                  {"SimonFirstVid", [this] { SimonFirstVid(); }},
                  {"SimonVidStart", [this] { SimonVidStart(); }},
                  {"SimonVidEnd", [this] { SimonVidEnd(); }},
                  {"SimonJump", [this](optional<string> end) { SimonJump(EndAction(game_, end)); }},
                  {"SimonReturn", [this] { SimonReturn(); }},
                  {"SimonSetVisible", [this](Value flag) {
                     // A flag that is neither 0 nor 1 is ignored: a 2 leaves him as he is.
                     const auto number = engine::AsNumber(flag);
                     if (number == 0 || number == 1) SimonSetVisible(number == 1);
                   }}});
  }
  RegisterOperations(facade(),
                     {{"SimonWrongApply", [this] { SimonDeActiveCursor(); }},
                      {"SimonEnterZone", [this](optional<string> zone) { SimonEnterZone(zone); }},
                      {"SimonLeaveZone", [this](Value /*zone*/) { SimonLeaveZone(); }}});
  RegisterOperations(*this, {{"ShowAnim", [this](string id) { Grow(true, id); }},
                             {"HideAnim", [this](string id) { Grow(false, id); }},
                             {"EventAnimEnd", &Simon::EventAnimEnd},
                             {"SimonStaticStart", &Simon::SimonStaticStart},
                             {"SimonActiveCursor", &Simon::SimonActiveCursor},
                             {"SimonDeActiveCursor", &Simon::SimonDeActiveCursor},
                             {"SimonDrag", &Simon::SimonDrag},
                             {"SimonCursorEnterZone", [this] { OverZone(true); }},
                             {"SimonCursorLeaveZone", [this] { OverZone(false); }},
                             {"SimonCursorLoop", [] {}},
                             {"SimonVoc", &Simon::SimonVoc},
                             {"SimonVocStop", &Simon::SimonVocStop},
                             {"LoadAnotherPrg", &Simon::LoadAnotherPrg},
                             {"drag_simon", [this] { return drag_simon; }}});
  SimonStaticStart();
}

void Simon::Play(const std::string& video, Callback end) {
  Video(video).AttachTo(root());
  Video(video).PlayVideo(std::move(end));
}

// Takes videos out of sight without stopping them. Where an end callback must not come any more,
// PutAway is needed.
void Simon::Park(Videos videos) {
  for (const char* video : videos) Video(video).AttachTo(kParked);
}

void Simon::PutAway(Videos videos) {
  Park(videos);
  for (const char* video : videos) Video(video).StopVideo();
}

// The callback keeps the bare pointer until the video ends, so the name has to be a literal or
// live as long. If the video is put away earlier, the idling does not begin.
void Simon::PlayThenIdle(const char* video) {
  Play(video, [this, video] {
    Park({video});
    SimonStaticStart();
  });
}

// --- at rest. A stopped video never calls back, so there is never more than one cycle.

void Simon::SimonStaticStart() {
  // Stopping first lets this be called in any state: a cycle under way is replaced, not doubled.
  SimonStaticStop();
  Play("vid_static_1", [this] {
    PutAway({"vid_static_1"});
    // Picks one of vid_static_3 to vid_static_5. Another video would have to be added to
    // SimonStaticStop too, or it could not be interrupted.
    Play("vid_static_" + std::to_string(game_.engine.random.Whole(3, 5)),
         [this] { SimonStaticStart(); });
  });
}

void Simon::SimonStaticStop() {
  PutAway({"vid_static_1", "vid_static_3", "vid_static_4", "vid_static_5"});
}

void Simon::SimonVidStart() {
  // While he is carried his look has an alp of 1, and he must not appear in his seat as well.
  if (carried_look().alp == 1) return;
  attention = true;
  PutAway({"vid_first"});
  Park({"vid_doready", "vid_dobackready", "static"});
  Play("start", [this] {
    Park({"start"});
    Video("static").AttachTo(root());
    Video("static").PlayVideo({}, true);
  });
}

void Simon::SimonVidEnd() {
  // Only the first call after SimonVidStart plays the ending. Grow calls this at each shrinking,
  // whether he was asking or not.
  if (!std::exchange(attention, false)) return;
  PutAway({"start", "static"});  // the opening would still lead into the loop
  PlayThenIdle("end");
}

// --- here and away

void Simon::SimonGet() { root().visible = root().input = true; }

void Simon::SimonFirstVid() {
  SimonGet();
  Park({"vid_doready"});
  Play("vid_first", [this] {
    // Hung up before the old video goes, so that the seat is not empty in between.
    Video("vid_doready").AttachTo(root());
    PutAway({"vid_first"});
  });
}

// Being away means that the idling and the videos that lead back to it are stopped, and that
// SetHere puts the placeholder in his seat.
void Simon::SimonSetVisible(bool here) {
  if (here) {
    SimonStaticStart();
    Video("vid_doready").StopVideo();
  } else {
    SimonStaticStop();
    PutAway({"start", "static", "end", "vid_dobackready", "vid_doreturn"});  // or he would be back
    attention = false;
  }
  Video("vid_doready").visible = here;
  SetHere(here);
}

// Exactly one of the two is shown and takes input: the object that can be dragged, or the
// placeholder that answers a press with a line.
void Simon::SetHere(bool here) {
  scene[kCarried].visible = scene[kCarried].input = here;
  scene[kPlaceholder].visible = scene[kPlaceholder].input = !here;
}

// The root is made visible before it grows, or the growth would not be seen. With the id "show",
// input follows only in EventAnimEnd, when the full size is reached.
void Simon::Grow(bool up, const std::string& id) {
  const double to = up ? 1 : 0, from = 1 - to;
  if (up) root().visible = true;
  root().Animate("scale_xy",
                 {{.a = from, .b = from}, {.time = MOUSE_OVER_ANIM_TIME, .a = to, .b = to}},
                 [this, id] { EventAnimEnd(id); });
  if (!up) SimonVidEnd();
}

// Any other id leaves the root as it is.
void Simon::EventAnimEnd(const std::string& id) {
  if (id == "show" || id == "hide") root().visible = root().input = id == "show";
}

// --- voice and look

void Simon::SimonVoc(const std::string& video) {
  // The idling has to be stopped only for the first speech. When one follows another it is stopped
  // already, and the previous video is taken off instead.
  if (voice_.empty()) {
    SimonStaticStop();
  } else {
    scene[voice_].Detach();
  }
  root().input = false;
  voice_ = video;
  scene[video].AttachTo(root());
  scene[video].PlayVideo([this] { SimonVocStop(); });
}

void Simon::SimonVocStop() {
  // Without this check a stray call would switch the input on and restart the idling though nobody
  // was speaking.
  if (voice_.empty()) return;
  root().input = true;
  scene[std::exchange(voice_, "")].Detach();
  SimonStaticStart();
}

// True from the moment "get_mouse" is fulfilled until "use_elf_sewingtable" is too.
bool Simon::IsMouse() const {
  return game_.flags->CheckRequirements({"get_mouse"}) &&
         !game_.flags->CheckRequirements({"use_elf_sewingtable"});
}

void Simon::LoadAnotherPrg(const std::optional<std::string>& person) {
  if (game_.save.currentprogress != "std") return;
  // The name "simon" forces the elf; with no person, or another one, the story decides.
  const bool mouse = person != "simon" && IsMouse();
  const std::string folder = mouse ? "simon/mouse/" : "simon/";
  for (const char* name :
       {"static", "end", "start", "vid_dojump", "vid_doreturn", "vid_first", "vid_dobackready",
        "vid_static_3", "vid_static_4", "vid_static_5", "vid_doready", "vid_static_1"}) {
    Object& video = Video(name);
    video.res = "assets/interface/int_simon/" + folder + video.name();
    // The mouse's videos are drawn shifted by -3 and -51. The elf needs the zeros, since the same
    // objects may have held the mouse before.
    video.drawoff_x = mouse ? -3 : 0;
    video.drawoff_y = mouse ? -51 : 0;
    video.SeekVideo(0);
  }
  // Replaces the handler from Init, so that the line spoken fits the one who is away.
  scene[kPlaceholder].on_press = [this, mouse](const engine::Pointer&) {
    game_.narration->ShowBbt(mouse ? "no_mousebbt" : "no_simonbbt");
  };
}

namespace {
const Registration kModule("assets/interface/int_simon/int_simon", Make<Simon>);
}  // namespace

}  // namespace game::int_simon
