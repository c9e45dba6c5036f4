/*
 * Swaps the HUD over to a puzzle and back. MiniGameShow notes the puzzle as the current one, hides
 * the inventory, narrows the way back and loads the skip button with the charge kept in the
 * puzzle's progress. MiniGameHide gives the inventory and the gate back and, for a started puzzle
 * that isn't done, stores the charge reached, so that the next visit goes on from there. Showing
 * has to come first, as hiding does nothing without a current puzzle.
 */
#include "game/levels/common/puzzle/minigames.h"

#include "game/levels/common/hint/hints.h"
#include "game/levels/common/hint/smart_hint.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/places.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"

namespace game {

bool Minigames::MiniGameShow(const std::string& name, bool slow_skip) {
  Iface& iface = *game_.iface;
  const std::string win = "win_" + name;
  if (!game_.navigation->IsInSubRoom() && game_.rooms->GetCurrent().starts_with("mg_") &&
      !game_.chapter.Replays()) {
    iface.StartMgAchievements(name);
  }
  game_.navigation->current_mg = name;
  iface.InventorySetInput(false);
  iface.InventorySetVisible(false, true);
  ShiftBackGate(name);

  Progress* progress = game_.save.Event(game_.chapter.progress, win);
  // Without a progress record there is no first entry: nothing is stored and the result is false.
  const bool first = progress && !progress->start;
  if (first) {
    game_.flags->SetEventStart(win);
    progress->skiptimer = 1;
    game_.sounds->SoundSfx("reserved/aud_mgenter_sfx");
  }
  if (iface.ButtonInfoFor().empty()) {
    iface.ButtonHintHide();
    iface.ButtonResetShow();
    iface.ButtonSkipShow();
  }
  iface.ButtonInfoShow(name);
  const double slow = game_.save.gamemode == kCasual ? 3.333333 : 3.5;
  // A missing charge counts as 1. The last number stretches the charging: 3.5 with slow_skip, a
  // little less in casual mode, otherwise 1.
  iface.ButtonSkipReload(progress ? progress->skiptimer.value_or(1) : 1, slow_skip ? slow : 1);
  return first;
}

bool Minigames::MiniGameHide(const std::string& name, bool win_sound) {
  if (!game_.navigation->current_mg) return false;
  Progress* progress = game_.save.Event(game_.chapter.progress, "win_" + name);
  game_.navigation->current_mg.reset();
  Iface& iface = *game_.iface;
  iface.InventorySetInput(true);
  iface.InventorySetVisible(true, true);
  RestoreBackGate();
  // The inventory and the gate are back by now in any case; the stored charge changes just for a
  // puzzle that was started and isn't done.
  if (!progress || !progress->start || progress->done) return false;
  progress->skiptimer = iface.ButtonSkipGetTime();
  iface.ButtonInfoHide();
  iface.ButtonResetHide();
  iface.ButtonSkipHide();
  iface.ButtonHintShow();
  if (win_sound) game_.sounds->SoundSfx("reserved/aud_mg_win");
  if (!game_.chapter.Replays() && !game_.navigation->IsInSubRoom() &&
      iface.GetCurrentComplexInv().empty()) {
    iface.SaveAchievementsTimers("mg_" + name);
  }
  return true;
}

/// Half of the way back gives way to the puzzle, so that nobody leaves it by mistake.
void Minigames::ShiftBackGate(const std::string& name) {
  RestoreBackGate();  // of a puzzle that was shown before and not hidden
  std::string parent;
  if (const auto link = game_.smart_hint->owner.find("mg_" + name);
      link != game_.smart_hint->owner.end()) {
    parent = link->second;
  } else if (const HintRecord* hint = game_.hints->Find("win_" + name)) {
    parent = hint->room;
  }
  Object& gate = game_.scene.Optional(Places::GateName("mg_" + name, parent));
  engine::Rect area;
  if (!gate || !gate.HitArea(area)) return;
  gate.SetInputRect(area);
  // Kept before the shift: an area at y 600 with a height of 100 moves to 650, so half of it no
  // longer reacts, and RestoreBackGate puts 600 back.
  back_gate_ = {gate.name(), area.y};
  gate.inputrect_y += area.h / 2;
}

void Minigames::RestoreBackGate() {
  if (back_gate_) game_.scene[back_gate_->gate].inputrect_y = back_gate_->inputrect_y;
  back_gate_.reset();
}

}  // namespace game
