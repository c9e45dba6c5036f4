// What the rows of a chapter come down to in play: its scenes wait for the story, whoever comes too
// early gets an answer, and a lost record is made good from the others.
#include <algorithm>
#include <utility>

#include "game/levels/common/library.h"
#include "game/levels/common/speech/narration.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/places.h"
#include "game/levels/common/story/story.h"
#include "game/shared/events.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"
#include "game/shared/save.h"

namespace game {

void Story::SetStage() {
  for (const auto& [what, position] : BroughtOut()) {
    Object& object = game_.scene[what.first];
    (what.second == Effect::kSeen ? object.visible : object.input) = false;
  }
  // Find() isn't tested for null, so this may be asked only about events from StepsBefore(), which
  // all have a hint record.
  const auto is_use = [this](const std::string& event) {
    return game_.hints->Find(event)->type == HintType::kUse;
  };
  for (const std::string& event : game_.hints->All()) {
    const HintRecord& hint = *game_.hints->Find(event);
    const bool worked = hint.type == HintType::kClick || hint.type == HintType::kWin;
    if (worked && hint.zz.starts_with("zz_") &&
        std::ranges::any_of(StepsBefore(hint.use_place), is_use)) {
      StandIn(hint.use_place, event, true);
    }
  }
  // A gate or an area to click ("gfx_"), but not for who or what comes by itself.
  const auto is_there = [this](const std::string& object) {
    return object.starts_with("g") && object.find("_dlg_") == std::string::npos &&
           object.find("_clk_") == std::string::npos &&
           game_.places->GetOwnerPlace(object).starts_with("rm_");
  };
  for (const Mention& m : mentions_) {
    if (!(m.gives & Effect::kInput) || !is_there(m.object)) continue;
    const std::vector<std::string> steps = StepsBefore(m.object);
    const auto first = std::ranges::find_if(
        steps, [&](const std::string& step) { return IsTold(step) || is_use(step); });
    if (first != steps.end() && IsTold(*first)) StandIn(m.object, m.event, false);
  }
}

void Story::StandIn(const std::string& object, const std::string& until, bool hover) {
  const std::string name = "early_" + object;
  const Object& place = game_.scene[object];
  engine::Rect area;
  if (game_.scene.Exists(name) || !place.parent() || !place.HitArea(area)) return;

  Object& early = game_.scene.Create(name, engine::Kind::kGroup);
  early.AttachTo(*place.parent());
  early.pos_x = place.pos_x;
  early.pos_y = place.pos_y;
  early.pos_z = -1;  // behind all that can be used
  early.SetInputRect(area);
  early.on_press = [&game = game_, object](const engine::Pointer&) {
    game.story->AnswerEarly(object);
  };
  if (hover) {
    early.on_enter = [&game = game_, object](const engine::Pointer&) {
      if (!game.story->Awaits(object).empty()) game.library->ShCur(CURSOR_HAND);
    };
    early.on_leave = [&game = game_](const engine::Pointer&) {
      game.library->ShCur(CURSOR_DEFAULT);
    };
  }
  for (const std::string& raised : {until, until + "_end"}) {
    game_.events->AddSubscriber(raised, [this, until, name] {
      if (game_.flags->Done(until)) Change(game_, {Remove(name)});
    });
  }
}

bool Story::AnswerEarly(const std::string& object) const {
  const std::string first = Awaits(object);
  if (first.empty()) return false;
  // Awaits() returns told steps and uses only, so an untold one is a use, and the press goes on to
  // its own place.
  if (!IsTold(first)) {
    game_.engine.input.PassOn(game_.scene[game_.hints->Find(first)->use_place]);
  } else if (!game_.narration->ShowBbtIfExist("before_" + first)) {
    game_.narration->ShowBbt("talk_first");
  }
  return true;
}

// Takes the first step that isn't done and can be reached from the object's place: its target is
// enabled there or, for a told step, the gate of its zone is. An empty result makes AnswerEarly()
// return false.
std::string Story::Awaits(const std::string& object) const {
  const std::string place = game_.places->GetOwnerPlace(object);
  for (const std::string& event : StepsBefore(object)) {
    const HintRecord& step = *game_.hints->Find(event);
    const bool told = IsTold(event);
    if (game_.flags->Done(event) || (step.type != HintType::kUse && !told)) continue;
    const bool here = game_.places->GetOwnerPlace(step.use_place) == place;
    const bool in_zone = told && step.room == place;  // that can be opened from here
    if ((here && Enabled(game_.scene[step.use_place])) ||
        (in_zone && Enabled(game_.scene[step.zz_gate]))) {
      return event;
    }
  }
  return "";
}

/// What lets each of them answer is followed back to the start.
std::vector<std::string> Story::StepsBefore(const std::string& object) const {
  // The list of awaited objects grows while it is walked, so the nearest steps come first. Say
  // use_key opens a gate, and clk_cloth enables the box where use_key is used: the gate yields
  // use_key and adds the box, the box yields clk_cloth, and the result is {use_key, clk_cloth}.
  std::vector<std::string> steps, awaited{object};
  for (size_t i = 0; i < awaited.size(); ++i) {
    const auto add = [&](const std::string& event) {
      const HintRecord* step = game_.hints->Find(event);
      const bool worked =
          step && (step->type == HintType::kUse || step->type == HintType::kClick || IsTold(event));
      // Each event is taken once, which also ends the walk when steps depend on each other in a
      // ring.
      if (!worked || std::ranges::count(steps, event) > 0) return;
      steps.push_back(event);
      awaited.push_back(step->use_place);
    };
    for (const Mention& m : mentions_) {
      if (m.object != awaited[i] || !(m.gives & Effect::kInput)) continue;
      add(m.event);
      std::ranges::for_each(m.when, add);
    }
  }
  return steps;
}

bool Story::IsTold(const std::string& event) const {
  return event.starts_with("dlg_") || game_.engine.strings.Has("bbt_before_" + event);
}

// --- damaged saves

bool Story::Needs(const HintRecord& later, const std::string& event) const {
  if (event == "opn_" + ShortName(later.room) || event == "opn_" + ShortName(later.zz)) return true;
  return std::ranges::any_of(mentions_, [&](const Mention& m) {
    if (m.event != event || !(m.item || m.gives)) return false;
    // A gate leads to the room its name ends with: "grm_yard_attic" is a way into "rm_attic".
    const bool way_in = m.object.starts_with("grm_") && Postfix(m.object) == ShortName(later.room);
    return way_in || m.object == later.inv_obj || m.object == later.get_obj ||
           m.object == later.use_place || m.object == later.zz_gate;
  });
}

// Walks the story backwards, so that an event made good counts as done for those before it. Take
// done, lost, done, open, lost, done, all with hint records: the second is restored because it
// comes before the first open one, the fifth only if the sixth needs it. A lost event with nothing
// done after it stays undone.
void Story::RecoverLostFlags() {
  const auto& story = game_.chapter.progress_names;
  auto& records = game_.save.progress[game_.chapter.progress].events;
  const auto done = [&](const std::string& event) { return records[event].done; };
  // Has to come before done() is first called, since records[event] would add a missing record
  // without the lost mark.
  for (const std::string& event : story) records.try_emplace(event, Progress{.lost = true});
  const auto first_open = std::ranges::find_if_not(
      story, [&](const std::string& event) { return done(event) || records[event].lost; });

  std::vector<const HintRecord*> later;  // that are done
  for (auto event = story.end(); event != story.begin();) {
    Progress& record = records[*--event];
    const auto needs_it = [&](const HintRecord* hint) { return Needs(*hint, *event); };
    // The exchange stands first so that the mark is cleared on every record, whatever the other
    // tests say.
    if (std::exchange(record.lost, false) && !later.empty() &&
        (event < first_open || std::ranges::any_of(later, needs_it))) {
      record.done = true;
      game_.LogTrace({"WARNING: the record of " + *event + " was lost; it must have been done"});
    }
    // Only what is won begins before it is done; a load would take the scene's thing away.
    if (!record.done && !event->starts_with("win_")) record.start = false;
    const HintRecord* hint = game_.hints->Find(*event);
    if (hint && record.done) later.push_back(hint);
  }
}

}  // namespace game
