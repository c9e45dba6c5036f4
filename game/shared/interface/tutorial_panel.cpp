#include "game/shared/interface/tutorial_panel.h"

#include <algorithm>

#include "game/levels/common/hud.h"
#include "game/levels/common/sound/sound.h"

namespace game {
namespace {

constexpr const char* kRetry = "tmr_int_tutorial";
constexpr double kSeen = 0.5;     // seconds until a click can be meant for it
constexpr double kNarrator = 85;  // his bar at the top, which may be there at the same time

}  // namespace

TutorialPanel::TutorialPanel(Game& game) : Widget(game, "int_tutorial") {
  RegisterOperations(*this, {{"MouseDown", &TutorialPanel::MouseDown},
                             {"ForceShowEnd", &TutorialPanel::ForceShowEnd},
                             {"ForceHideEnd", &TutorialPanel::ForceHideEnd},
                             {"IsActive", &TutorialPanel::IsActive},
                             {"GetTutorialActive", &TutorialPanel::GetTutorialActive}});
}

void TutorialPanel::Init(double depth) {
  Widget::Init(depth);
  scene[kRetry].AttachTo(Iface::kTop);  // runs while there is no bubble
  game_.iface->tutorial = this;
}

void TutorialPanel::Show(const TutorialBubble& bubble) {
  if (IsActive()) return;
  if (game_.engine.input.free_hand()) game_.engine.input.LetGo();
  scene[kRetry].StopTimer();  // a bubble that still waits is out of date
  bubble_ = bubble;
  forced_ = false;
  Object& text = scene["txt_int_tutorial"];
  text.text = bubble.text;
  FitText(text, 22, 300);
  scene["txt_int_tutorial_buttons_left"].text =
      bubble.text == "str_tutorial_question" ? "str_int_tutorial_yes" : "str_int_tutorial_ok";
  Object& skip = scene["obj_int_tutorial_buttons_center"];
  skip.visible = skip.input = bubble.skip;
  const engine::Size size = box_.GetParamsForGrid(text.DrawnSize());
  box_.FrameGridSet(scene, module_name(), size);
  skin().SetInputRect({-size.w / 2, -size.h / 2, size.w, size.h});
  skin().pos_y = std::max(bubble.at.y, kNarrator + size.h / 2);
  skin().pos_z = 1;
  root().input = true;
  reading_.Begin(bubble.text, [this] { SetInput(state() == State::kShown); });
  Widget::Show();
  WideScreenUpdate();
}

void TutorialPanel::ShowEnd() {
  whole_ = game_.engine.timeline.now();
  if (!bubble_.missed) return;
  game_.iface->turns.When(
      module_name() + " goes",
      [this] {
        const bool read = !IsUnread() && reading_.IsInTheWay();
        return state() != State::kShown || read || !bubble_.fits();
      },
      [this] {
        if (state() != State::kShown) return;
        if (!IsUnread()) return game_.hud->Tutorial_Click("empty");
        Hide();
        bubble_.missed();
      });
}

void TutorialPanel::WideScreenUpdate() {
  if (!IsOpen()) return;
  skin().pos_x = bubble_.at.x + bubble_.wide * Beyond();
  int number = 0;
  for (TutorialBubble::Arrow arrow : bubble_.arrows) {
    arrow.at.x += arrow.wide * Beyond();
    arrow.at.y += bubble_.at.y - skin().pos_y;
    ArrowShow(++number, arrow);
  }
}

void TutorialPanel::Hide() {
  if (Counted() != State::kShown) return;
  for (size_t n = 1; n <= bubble_.arrows.size(); ++n) ArrowHide(static_cast<int>(n));
  forced_ = false;
  Widget::Hide();
}

Widget::State TutorialPanel::Counted() const {
  if (forced_ && state() == State::kShowing) return State::kShown;
  if (forced_ && state() == State::kHiding) return State::kHidden;
  return state();
}

/// While it comes and goes nothing at all can be clicked. Without a lock a click beside the bubble
/// says that it was read, as soon as that can be true. Before, it does what it would do without it.
void TutorialPanel::SetInput(bool on) {
  skin().input = on;
  scene["obj_int_tutorial_input"].input = !on || bubble_.lock;
  scene["obj_int_tutorial_transpanent"].input = on && !bubble_.lock && !IsUnread();
}

void TutorialPanel::MouseDown(const std::string& button) {
  const bool seen = game_.engine.timeline.now() >= whole_ + kSeen;
  if (Counted() != State::kShown || !seen || game_.iface->turns.IsJustTold()) return;
  game_.engine.messages.Send("Event_Tutorial_Click", {{"button_id", button}});
  game_.sounds->SoundSfx("reserved/aud_click_menu");
}

bool TutorialPanel::GetTutorialActive() {
  if (Counted() != State::kShown) return false;
  MouseDown("yes");
  return true;
}

}  // namespace game
