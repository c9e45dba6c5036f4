/*
 * Answers a click on the hint button. In a hidden-object scene the hint comes from the scene or
 * its panels. Elsewhere Click chooses an event, Find gets its record, FirstStep replaces that by a
 * step on the way if the place lies behind another, and PointAt compares the result with what is
 * open now to decide where to sparkle. Travel offers a dialog instead when the player is in
 * another room. The charge is spent in InScene and OnAction only.
 */
#include "game/levels/common/hint/hint_button.h"

#include "game/levels/common/hint/smart_hint.h"
#include "game/levels/common/hint/sparkle.h"
#include "game/levels/common/hud.h"
#include "game/levels/common/providence/providence.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/notes.h"
#include "game/levels/common/story/places.h"
#include "game/levels/common/timers.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"
#include "game/shared/place.h"
#include "game/shared/rooms.h"
#include "game/shared/zones.h"

namespace game {

bool HintButton::Answers() const {
  // `clicked_` holds from an accepted click until the timer in Click clears it, so quick repeated
  // clicks count once, even if the hint was not charged.
  return !clicked_ && !game_.zones->IsAnim() && !game_.iface->turns.IsJustTold();
}

void HintButton::Click(bool charged) {
  if (!Answers()) return;
  clicked_ = true;
  game_.timers->StartTimer(1, [this] { clicked_ = false; });
  game_.hud->SkipTutorialStep("tutorial_hint");
  // Asked before the charge, so a player without hints gets this dialog and not the one about
  // waiting.
  if (!game_.hud->HintsAllowed()) return game_.iface->DialogShow("str_dialog_hnt_hardcore");
  if (!charged) {
    game_.LogTrace({"Hint is not ready now."});
    return game_.iface->DialogShow("str_dialog_hnt_not_ready");
  }
  game_.sounds->SoundSfx("reserved/aud_hint_circle");
  if (game_.rooms->GetCurrent().starts_with("ho_")) return InScene();

  auto nearest = game_.smart_hint->GetNearestPrg();
  const auto& carried = game_.navigation->carried;
  // Winning the carried room's puzzle is dropped as the nearest action, so the search falls back
  // to the story's undone events.
  if (carried && nearest == "win_" + ShortName(carried->room)) nearest.reset();  // it can wait
  game_.LogTrace({"prg_smart", nearest ? Value(*nearest) : Value(false)});
  // Without an action close by, it is the first one of the story that can be shown.
  std::span<const std::string> events = game_.smart_hint->FromFirstUndone();
  // The span points at `nearest`, which must live until the loop ends. If this one event cannot be
  // shown, the story's events are not tried.
  if (nearest) events = {&*nearest, 1};
  for (const std::string& event : events) {
    // Stops at the first event with a record. If none has one, nothing sparkles and the charge is
    // kept.
    if (ShowFor(event)) return;
  }
}

bool HintButton::ShowFor(const std::string& event) {
  const auto record = Find(event);
  if (!record) return false;
  game_.LogTrace({"[ H ] Hint show for < " + event + " >."});
  PointAt(event, FirstStep(*record));
  return true;
}

void HintButton::InScene() {
  game_.notes->NoteHide();
  game_.iface->TaskHoWithoutHintFailed();
  const std::string& chapter = game_.chapter.progress;
  // The count is kept in these two chapters only, while the call above it is made in any chapter.
  if (chapter == "std" || chapter == "ext") game_.iface->CountHintHoAchievement();
  PlaceModule* scene = game_.rooms->Current();
  // True means that the scene has given its own hint, so the panels are left out; the charge is
  // spent all the same.
  if (scene && scene->clk_hint()) return Spend();
  if (const auto own = panel_hints.find(game_.rooms->GetCurrent()); own != panel_hints.end()) {
    own->second();
  } else {
    game_.iface->TaskPanelHoHintShow();
    game_.iface->ItemPanelHoHintShow();
  }
  Spend();
}

/// An undone action, or the way into a room that was never entered.
std::optional<HintRecord> HintButton::Find(const std::string& event) const {
  // A done event gives nothing, which lets Click go on to the next.
  if (game_.flags->Done(event)) return std::nullopt;
  if (const HintRecord* record = game_.hints->Find(event)) return *record;
  const std::string room = "rm_" + ShortName(event);
  const Places& places = *game_.places;
  // "opn_stairs" without a record of its own leads to "rm_stairs", but only through an available
  // gate. The parent and its gate are dereferenced below without a check, so this test has to come
  // first.
  if (!event.starts_with("opn_") || !places.GateAwailable(room).value_or(false)) {
    return std::nullopt;
  }
  return HintRecord{.type = HintType::kClick,
                    .use_place = *places.ParentGate(room),
                    .room = *places.Parent(room)};
}

/// What lies behind another place is reached through that one.
HintRecord HintButton::FirstStep(const HintRecord& record) const {
  const Places& places = *game_.places;
  const std::string& shown = game_.rooms->GetCurrent();
  const PlaceModule* room = game_.Place(record.room);
  // A zoomable room that is not shown is entered from its parent, so the hint becomes a click on
  // its gate there.
  if (shown != record.room && room && room->IsZoomable() &&
      places.GateAwailable(record.room).value_or(false)) {
    return {.type = HintType::kClick,
            .use_place = *places.ParentGate(record.room),
            .room = *places.Parent(record.room)};
  }
  const auto owner = game_.zones->GetSubRoomOwner(record.zz);
  const auto open = game_.navigation->GetCurrentSubRoom();
  // The record stands as it is if its zone lies in no other, belongs to a room not shown, or is
  // open already.
  if (!owner || shown != record.room || open == record.zz) return record;
  const std::string gate = places.OwnerGate(record.zz).value_or("");
  if (!open) return {.type = HintType::kClick, .use_place = gate, .room = record.room};
  // Say zone B lies in zone A. With nothing open, the line above points at A's gate. With A open,
  // this record makes PointAt choose B's gate; with some third zone open, that zone's exit button.
  return {.type = HintType::kClick,
          .use_place = record.zz_gate,
          .room = record.room,
          .zz = *owner,
          .zz_gate = gate};
}

void HintButton::PointAt(const std::string& event, const HintRecord& record) {
  Sparkle& sparkle = *game_.sparkle;
  const std::string close_up = game_.iface->GetCurrentComplexInv();
  // The record's zone is the close-up here. Until that one is open the hint points at its gate;
  // afterwards an open note comes before the action.
  if (record.room == kCloseUpRoom) {
    if (record.zz != close_up) return sparkle.HintShowAnm(record.zz_gate);
    if (!OnNote(true)) OnAction(record, true);
    return;
  }
  const auto& carried = game_.navigation->carried;
  // The carried room is reached through its item, so the item is shown until the player is inside.
  if (carried && record.zz == carried->room && !game_.navigation->IsInCarriedRoom()) {
    return sparkle.HintShowAnm(carried->item);
  }
  const auto here = game_.navigation->GetCurrentRoom();
  if (here != record.room && here != record.zz) return Travel(event, record.room);
  // The zone itself is the current room, so there is no gate to look for.
  if (record.zz == game_.rooms->GetCurrent() && close_up.empty()) return OnAction(record, false);

  const auto zone = game_.navigation->GetCurrentSubRoom();
  // The action lies in the room itself, and an open note is pointed at first.
  if (record.zz.empty() && !zone && OnNote(!close_up.empty())) return;
  if (!zone && !record.zz.empty() && IsProvidenceOn(game_)) {  // it has hidden the gates
    if (record.zz == kProvidence) return OnAction(record, false);
    sparkle.HintShowAnm(kProvidence);
  } else if (!close_up.empty()) {
    // The order matters from here: an open close-up has to be closed before a wrong zone can be
    // left or a gate clicked.
    sparkle.HintShowAnm("btn_int_complex_inv_impl_close", true);
  } else if (zone && zone != record.zz) {
    sparkle.HintShowAnm(game_.zones->GetSubRoomExitButton());
  } else if (!zone && !record.zz.empty()) {
    sparkle.HintShowAnm(record.zz_gate);
  } else {
    OnAction(record, false);
  }
}

bool HintButton::OnNote(bool close_up_layer) {
  const std::string& note = game_.notes->NoteOpened;
  // False tells the caller that no note is in the way and that it must give the hint itself.
  if (note.empty()) return false;
  game_.sparkle->HintShowAnm(note, close_up_layer);
  game_.sounds->SoundSfx("reserved/aud_hint");
  return true;
}

/// Only this costs the charge; what leads to it is free.
void HintButton::OnAction(const HintRecord& record, bool close_up_layer) {
  Spend();
  // A custom hint replaces everything below, including the hiding of the note, but has been paid
  // for by now.
  if (record.customhint) return record.customhint();
  game_.notes->NoteHide();
  Sparkle& sparkle = *game_.sparkle;
  if (record.type == HintType::kGet) {
    // Some objects have a separate click zone; where that exists it sparkles instead of the
    // object.
    const std::string click_zone = "gfx_" + ShortName(record.get_obj);
    sparkle.HintShowAnm(game_.scene.Exists(click_zone) ? click_zone : record.get_obj,
                        close_up_layer);
    return;
  }
  // Using an item needs two sparkles: one on the item carried and one on the place for it.
  if (record.type == HintType::kUse) sparkle.HintShowAnm(record.inv_obj);
  sparkle.HintShowAnm(record.use_place, close_up_layer);
}

/// A dialog offers to take the player there.
void HintButton::Travel(const std::string& event, const std::string& room) {
  // While a dialog is pending, further hints neither replace its event nor close anything.
  if (!game_.sparkle->dialog.empty()) return;
  game_.sparkle->dialog = event;
  // The close-up goes first, then the zone, so that the dialog appears over the bare room.
  if (!game_.iface->GetCurrentComplexInv().empty()) game_.places->HideComplexItem();
  if (game_.navigation->IsInSubRoom()) game_.places->CloseSubRoom();
  game_.iface->DialogHintShow(room);
}

void HintButton::Spend() {
  game_.iface->ButtonHintReload(1);
  game_.iface->ButtonHintSpend();
}

}  // namespace game
