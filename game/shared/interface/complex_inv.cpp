/*
 * Opens an item's close-up inside the widget and takes it through four steps, two on the way in
 * and two on the way out. Show hangs the picture in the widget's skin and holds the "complex" lock
 * until ShowEnd; Hide collects what is left before it closes. Run hands a step to the rooms and
 * lets the item module act within it. name_ ties the steps together: Show sets it and HideEnd
 * clears it.
 */
#include "game/shared/interface/complex_inv.h"

#include "game/levels/common/hint/hints.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/puzzle/minigames.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/places.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"
#include "game/shared/place.h"
#include "game/shared/save.h"
#include "game/shared/zones.h"

namespace game {
namespace {

constexpr const char* kLock = "complex";

}  // namespace

/// The player uses what he holds in the close-up, so the inventory has to lie in front of it.
void ComplexInv::Init(double depth) {
  Widget::Init(depth - 0.5);
  PauseWithLevel();
  game_.iface->complex_inv = this;
}

void ComplexInv::Show(const std::string& close_up) {
  if (state() != State::kHidden || game_.rooms->leaving()) return;
  name_ = close_up;
  Object& picture = scene[close_up];
  picture.input = false;
  picture.AttachTo(skin());
  if (game_.navigation->IsInSubRoom()) game_.navigation->CloseSubRoom();
  game_.locks->LockCustom(kLock, true);
  Widget::Show();
  Run(Step::kPreOpen, name_);
}

void ComplexInv::ShowEnd() {
  game_.locks->LockCustom(kLock, false);
  scene[name_].input = true;
  Run(Step::kOpen, name_);
}

void ComplexInv::Hide() {
  if (!IsOnScreen() || closing_) return;
  TakeTheRest();
  if (!IsOnScreen()) return;  // the last of it has closed the close-up
  // The state is still kShown during the pre-close hooks, so without this flag a hook that calls
  // Hide would start the closing over again.
  closing_ = true;
  Run(Step::kPreClose, name_);
  LeavePuzzle();
  closing_ = false;
  Widget::Hide();
}

void ComplexInv::Leave() {
  // Hide does nothing until the close-up is fully shown, so one that is still growing is first
  // brought to its end.
  if (state() == State::kShowing) Finish();
  Hide();
}

void ComplexInv::HideEnd() {
  // name_ is empty before the close hooks run, so they find no current close-up, while the copy
  // still tells which picture to detach.
  const std::string closed = std::exchange(name_, "");
  scene[closed].Detach();
  Run(Step::kClose, closed);
}

void ComplexInv::TakeTheRest() {
  PlaceModule* items = game_.places->ItemModule();
  if (!items || !game_.places->ZzCompleteCheck(name_, HintType::kGet, true)) return;
  for (const std::string& event : game_.hints->In(name_)) {
    if (!game_.flags->Done(event)) items->Do(event);
  }
}

/// A puzzle inside the close-up that isn't solved yet: its buttons go.
void ComplexInv::LeavePuzzle() {
  const auto minigame = game_.navigation->current_mg;
  if (!minigame) return;
  const Progress* progress = game_.save.Event(game_.chapter.progress, "win_" + *minigame);
  if (progress && progress->start && !progress->done) game_.minigames->MiniGameHide(*minigame);
}

/// "rope_open" of the chapter's item module for "inv_complex_rope".
void ComplexInv::Run(Step step, const std::string& close_up) {
  // The step serves as the index, so the names have to stand in the order of Step's values.
  static constexpr const char* kHooks[] = {"_preopen", "_open", "_preclose", "_close"};
  const std::string hook = ShortName(ShortName(close_up)) + kHooks[static_cast<int>(step)];
  game_.rooms->RunStep(step, close_up, [this, &hook] {
    PlaceModule* items = game_.places->ItemModule();
    if (items && items->HasAction(hook)) items->Do(hook);
  });
}

}  // namespace game
