/*
 * Shows how a game of pairs stands: outlines of what is open, lights for what is found, and the
 * number left. The rules decide and this panel follows: they send an outline for each thing
 * opened, clear the outlines after a mismatch and let them meet after a match. The number found is
 * read from the progress record each time, so a pair must be recorded before the panel is told of
 * it. The outlines and the text of what is left take turns.
 */
#include "game/interface/int_panelhopair/int_panelhopair.h"

#include <algorithm>

#include "game/levels/common/locks.h"
#include "game/levels/common/timers.h"
#include "game/shared/interface/looks.h"
#include "game/shared/save.h"

namespace game::int_panelhopair {
namespace {

constexpr SlidingPanel kPanel{};
constexpr std::pair<const char*, double> kSlots[] = {{"1", -170}, {"2", 170}};  // and their x
constexpr double kMeet = 0.4, kGone = 0.8, kTextBack = 1.3;  // seconds after a pair is found

void Burst(Object& emitter) {
  emitter.active = true;
  emitter.RestartEmitter();
  emitter.StartTimer(0.4, [&emitter] { emitter.StopEmitter(); });
}

const Registration kModule("assets/interface/int_panelhopair/int_panelhopair", Make<PairPanel>);

}  // namespace

void PairPanel::Init(double depth) {
  Widget::Init(depth);
  // Starts out hidden, so that the first slide has somewhere to come from.
  root().pos_y = kPanel.hidden;
  rules.Install(facade());
}

void PairPanel::ShowAnim(Callback end) { kPanel.Slide(root(), true, std::move(end)); }

void PairPanel::HideAnim(Callback end) {
  // Outlines go before the panel does, so none is left over when it slides in again.
  ClearTask();
  kPanel.Slide(root(), false, std::move(end));
}

// --- outlines

void PairPanel::SendTask(const std::string& scene_name, const std::string& task,
                         std::optional<int> instance) {
  const bool wins = engine::Field(rules.Record(scene_name).more, "wintask") == task;
  // The rules count a thing as open before they send it, so the first lands in slot 1 and the
  // second in slot 2. The win task has a slot of its own.
  const std::string slot = wins ? "wintask" : std::to_string(rules.open_count());
  // Whoever plays a scene again outside its story finds it in the main one.
  const std::string& type = game_.save.currentprogress;
  const std::string chapter = type == "std" || type == "ext" ? game_.chapter.name : "level";

  Part("spr", slot).Delete();
  Object& outline = scene.Create("spr_int_panelhopair_" + slot, engine::Kind::kSprite);
  // For a task "vase", instance 2 gives "vase2_contour", and no instance gives "vase_contour".
  outline.res = "assets/levels/" + chapter + "/ho_" + scene_name + "/" + task +
                (instance ? std::to_string(*instance) : "") + "_contour";
  outline.input = false;
  outline.alp = 0;
  outline.AttachTo(Part("obj", slot));
  Fade(outline, {0, 1, 0.2, 0});
  ShowRemaining(false);
}

void PairPanel::ClearTask() {
  for (const char* slot : {"1", "2", "wintask"}) Part("spr", slot).Delete();
  ShowRemaining(true);
}

void PairPanel::CompliteTask(const std::string& scene_name, bool association) {
  // Locked until CompliteTask_end, 0.8 seconds later. The slots reach the middle at 0.4, the
  // outlines have faded by 0.8, and the text is back at 1.3.
  game_.locks->Lock(true);
  AnimLights(scene_name);
  for (const auto& [slot, x] : kSlots) {
    Part("obj", slot).Animate("pos_x", {{.a = x}, {.time = kMeet, .a = 0}});
    Part("spr", slot).Animate("alp", {{.a = 1}, {.time = kMeet, .a = 1}, {.time = kGone, .a = 0}});
  }
  // By the clock, since the pictures may be cleared away or stand in the third slot.
  game_.timers->StartTimer(kMeet, [this] { Burst(Part("fx", "complite")); });
  game_.timers->StartTimer(kGone, [this] { CompliteTask_end(); });
  remaining().Animate("alp", {{.a = 0}, {.time = kGone, .a = 0}, {.time = kTextBack, .a = 1}});
  WriteRemaining(scene_name, association);
}

void PairPanel::CompliteTask_end() {
  game_.locks->Lock(false);
  for (const auto& [slot, x] : kSlots) {
    // The slots were left in the middle and must be back in place before the next outline is
    // attached.
    Part("obj", slot).pos_x = x;
    Part("spr", slot).Delete();
  }
}

// --- the count

int PairPanel::Found(const std::string& scene_name) const {
  // Capped, so that a longer record neither asks for a light that isn't there nor makes the number
  // left negative.
  return std::min(static_cast<int>(rules.Record(scene_name).found.size()), kPairs);
}

void PairPanel::AnimLights(const std::string& scene_name) {
  // The new pair is already counted, so the count is also the number of its light: the third pair
  // lights number 3.
  Object& light = Light(Found(scene_name));
  Fade(light, {0, 1, 0.5, 0});
  Object& sparks = scene["fx_panelhopair_fx_light"];
  sparks.pos_x = light.pos_x;
  sparks.pos_y = light.pos_y;
  Burst(sparks);
}

void PairPanel::LoadLights(const std::string& scene_name, bool association) {
  for (int number = 1; number <= kPairs; ++number) Light(number).alp = number <= Found(scene_name);
  WriteRemaining(scene_name, association);
}

void PairPanel::WriteRemaining(const std::string& scene_name, bool association) {
  const int left = kPairs - Found(scene_name);
  const char* key = association ? "str_int_panelhopair_associations" : "str_int_panelhopair";
  // With nothing left the text is emptied rather than showing a zero.
  remaining().text = left > 0 ? key : "";
  remaining().param0 = std::to_string(left);
}

void PairPanel::ShowRemaining(bool on) {
  // The fade begun by CompliteTask may still be running, and would go on to overwrite the alpha
  // set below.
  remaining().StopAnimation("alp");
  remaining().alp = on;
}

}  // namespace game::int_panelhopair
