/*
 * Leads the player through a few bubbles, one at a time, and records each as a done event of the
 * chapter. The HUD calls First with a step's name; First checks the order and shows it, and Click
 * marks it done and asks for the next. Refusing the offer marks every step done, which is what
 * keeps them from coming up later.
 */
#include "game/levels/levelscr/tutorial.h"

#include <algorithm>
#include <utility>

#include "game/levels/common/hud.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/timers.h"
#include "game/shared/interface/iface.h"
#include "game/shared/save.h"

namespace game::secretroom {

// A step may appear only once the one in `after` is done; `next` is what a click leads to. Nothing
// names "tutorial_prgbar" as its next, so it waits until First is called with it.
struct Tutorial::Step {
  const char* name;
  const char* after = nullptr;  // none: it is the one that asks whether he wants any
  const char* next = nullptr;
  Point at{500, 300};
  TutorialBubble::Arrow arrow = {};
};

const Tutorial::Step Tutorial::kSteps[] = {
    {.name = "tutorial_opnscr", .next = "tutorial_counterscr"},
    {.name = "tutorial_counterscr",
     .after = "tutorial_opnscr",
     .next = "tutorial_timerscr",
     .arrow = {{-300, -90}, 0.785, -1}},
    {.name = "tutorial_timerscr",
     .after = "tutorial_counterscr",
     .next = "tutorial_achscr",
     .arrow = {{350, 300}, 3.925, 1}},
    {.name = "tutorial_achscr",
     .after = "tutorial_timerscr",
     .at = {500, 450},
     .arrow = {{0, 150}, 3.14}},
    {.name = "tutorial_prgbar",
     .after = "tutorial_opnscr",
     .at = {500, 420},
     .arrow = {{-170, 170}, 3.14}}};

Tutorial::Tutorial(Game& game) : game_(game) {
  for (const Step& step : kSteps) {
    game.chapter.progress_names.push_back(step.name);
    // A record that the save already has is left as it is, so steps done earlier stay done.
    game.save.progress["scr"].events.try_emplace(step.name);  // the chapter is loaded already
  }
  game.hud->tutorial = {.first = [this](const std::string& step) { First(step); },
                        .click = [this] { Click(); },
                        .disable = [this] { TutorialDisable(); }};
}

/// The places that are played again ask for the steps of their story too, which aren't told here.
void Tutorial::First(const std::string& name) {
  const Step* step = std::ranges::find(kSteps, name, &Step::name);
  if (step == std::end(kSteps)) return;
  const bool offered = game_.save.HasLessons();
  if (!step->after && !offered) return TutorialDisable();
  Flags& flags = *game_.flags;
  if (flags.Done(name) || (step->after && !flags.Done(step->after))) return;
  // Without lessons a later step is passed over silently, but still counts as done for those that
  // wait on it.
  offered ? Show(*step) : flags.SetEventDone(name);
}

void Tutorial::Show(const Step& step) {
  current_ = &step;
  // The opening question locks and has no arrow. It alone gets a "no"; the other steps set an
  // empty callback, so that none is left from the question.
  TutorialBubble bubble{
      .text = std::string("str_") + step.name, .at = step.at, .lock = !step.after};
  if (step.after) bubble.arrows = {step.arrow};
  game_.hud->tutorial.click_no = step.after ? Callback() : [this] { ClickNo(); };
  game_.iface->TutorialShow(bubble);
}

void Tutorial::Click() {
  // Cleared at once, so a second click during the pause marks nothing and starts no second timer.
  const Step* step = std::exchange(current_, nullptr);
  game_.iface->TutorialHide();
  if (!step) return;
  // Must be done before First runs for the next step, which checks exactly this event.
  game_.flags->SetEventDone(step->name);
  if (step->next) game_.timers->StartTimer(0.3, [this, step] { First(step->next); });
}

void Tutorial::ClickNo() {
  game_.iface->TutorialHide();
  TutorialDisable();
}

void Tutorial::TutorialDisable() {
  for (const Step& step : kSteps) game_.flags->SetEventDone(step.name);
  // A click that still arrives finds no step and only hides the bubble.
  current_ = nullptr;
}

}  // namespace game::secretroom
