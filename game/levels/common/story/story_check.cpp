// What all rows of a chapter say together, and whether it fits.
#include <algorithm>
#include <limits>

#include "game/levels/common/sound/sound.h"
#include "game/levels/common/story/items.h"
#include "game/levels/common/story/places.h"
#include "game/levels/common/story/story.h"
#include "game/shared/names.h"
#include "game/shared/word_lists.h"

namespace game {
namespace {

// Stands for an event that is not in the progress list. It sorts behind every listed event, and
// two unlisted ones compare as equal.
constexpr size_t kNever = std::numeric_limits<size_t>::max();

size_t PositionOf(const auto& positions, const std::string& event) {
  const auto found = positions.find(event);
  return found == positions.end() ? kNever : found->second;
}

/// Looks for the first thing in the room that the action waits for. True when the search is over:
/// it is found, or a step that tells nothing of itself may have closed the zone.
bool FindMoved(const Object& room, const Action& action, std::string& moved) {
  for (const Act& act : action) {
    if (!act.parts.empty()) {
      // Stopping here leaves `moved` empty, which WarnIfFrozen takes as nothing to report. From
      // this step on it can't be told whether the zone is still in front.
      if (!act.object.empty()) return true;  // a film or a memory, in front of everything
      // Parts that nobody waits for can't hold up the action, so they are passed over.
      if (act.awaited && FindMoved(room, act.parts, moved)) return true;
    } else if (act.object.empty()) {
      if (act.sound.empty() && act.text.empty() && act.effects.empty()) return true;
    } else if (room.scene().Optional(act.object).HangsBelow(room)) {
      moved = act.object;
      return true;
    }
  }
  return false;
}

}  // namespace

// --- what the rows mention

void Story::Note(const std::string& event, const Effect& effect, Loaded loaded) {
  // The parent gets a mention without function or traits, so that its existence is checked but it
  // doesn't count as shown or hidden. Without a parent the name is empty, which IsMissing lets
  // pass. An effect on two objects thus leaves three mentions.
  mentions_.push_back({.event = event, .object = effect.parent, .when = effect.when});
  for (const std::string& object : effect.objects) {
    mentions_.push_back({.event = event,
                         .object = object,
                         .function = effect.function,
                         .when = effect.when,
                         .gives = effect.gives,
                         .takes = effect.takes,
                         .loaded = loaded});
  }
}

void Story::Note(const std::string& event, const Act& act) {
  mentions_.push_back({.event = event,
                       .object = act.object,
                       .function = act.function,
                       .sound = act.sound,
                       .text = act.text,
                       .when = act.choice});
  // Effects inside an action keep the default kNever for loads, since a load leaves out the
  // action. CheckLoadElsewhere therefore ignores them, while BroughtOut still counts what they
  // give and take.
  for (const Effect& effect : act.effects) Note(event, effect);
  for (const Act& part : act.parts) Note(event, part);
}

void Story::Need(const std::string& event, const std::string& object) {
  mentions_.push_back({.event = event, .object = object});
}

void Story::Give(const std::string& event, const std::string& item) {
  // Only mentions with this mark count as a source of the item, for Gives and for CheckItems.
  mentions_.push_back({.event = event, .object = item, .item = true});
}

void Story::Text(const std::string& event, const std::string& key) {
  mentions_.push_back({.event = event, .text = key});
}

void Story::Call(const std::string& event, const PlaceModule& module, const std::string& action) {
  // Keeps the address of the module, not a copy, so the module has to be alive whenever Check
  // runs.
  mentions_.push_back({.event = event, .action = action, .module = &module});
}

void Story::WarnIfFrozen(const std::string& event, const std::string& room,
                         const Action& action) const {
  std::string moved;
  FindMoved(game_.scene[room], action, moved);
  if (moved.empty()) return;
  game_.LogTrace(
      {"ERROR: " + event + " never ends: behind the open zone " + moved + " stands still"});
}

bool Story::Gives(const std::string& item) const {
  return std::ranges::any_of(mentions_,
                             [&](const Mention& m) { return m.item && m.object == item; });
}

std::map<std::string, std::string> Story::SeenFromAfar() const {
  static const std::set<std::string> kPictures{"spr", "anm", "obj"};
  std::map<std::string, std::string> seen;
  for (const Mention& m : mentions_) {
    const HintRecord* hint = game_.hints->Find(m.event);
    if (!hint || !hint->zz.starts_with("zz_")) continue;
    if (!kPictures.contains(GetObjectPrefix(m.object).value_or(""))) continue;
    // Only what lies in the room itself counts, not what lies inside the zone. If several zones
    // change the same thing, the gate of the first mention stays, because emplace doesn't
    // overwrite.
    if (game_.places->GetOwnerPlace(m.object) == hint->room) seen.emplace(m.object, hint->zz_gate);
  }
  return seen;
}

// --- the order of the story

Story::Positions Story::InStory() const {
  Positions positions;
  for (const std::string& event : game_.chapter.progress_names) {
    // A name that comes twice keeps its first position and uses up no number: a, b, a, c gives a
    // 0, b 1 and c 2.
    positions.emplace(event, positions.size());
  }
  return positions;
}

// Finds for each object and trait the earliest change in story order, and keeps it only if that
// change gives the trait. Something shown at 3 and hidden at 6 is brought out at 3. Something
// hidden at 2 and shown at 5 is left out, as it must have been visible from the start.
std::map<std::pair<std::string, int>, size_t> Story::BroughtOut() const {
  struct First {
    size_t position;
    bool given;
  };
  const Positions positions = InStory();
  std::map<std::pair<std::string, int>, First> firsts;
  for (const Mention& m : mentions_) {
    for (const int trait : {Effect::kSeen, Effect::kInput}) {
      if (!((m.gives | m.takes) & trait)) continue;
      First now{PositionOf(positions, m.event), (m.gives & trait) != 0};
      for (const std::string& other : m.when) {
        // An effect with conditions applies only once the last of its events is done: a row at 4
        // that also waits for an event at 7 counts from 7. An unlisted condition pushes it to
        // kNever.
        now.position = std::max(now.position, PositionOf(positions, other));
      }
      First& first = firsts.try_emplace({m.object, trait}, now).first->second;
      // The comparison is strict, so of two changes at the same position the one mentioned first
      // decides.
      if (now.position < first.position) first = now;
    }
  }
  std::map<std::pair<std::string, int>, size_t> brought_out;
  for (const auto& [what, first] : firsts) {
    if (first.given) brought_out.emplace(what, first.position);
  }
  return brought_out;
}

// --- faults

std::vector<std::string> Story::Check() const {
  // A set, so that a fault found through several mentions is reported once, and the lines come out
  // sorted.
  Faults faults;
  for (const Mention& mention : mentions_) CheckNames(mention, faults);
  CheckPlaces(faults);
  CheckItems(faults);
  CheckOrder(faults);
  CheckLoadElsewhere(faults);
  return {faults.begin(), faults.end()};
}

bool Story::IsMissing(const std::string& object) const {
  return !object.empty() && !game_.scene.Exists(object);
}

void Story::CheckNames(const Mention& m, Faults& faults) const {
  // Mentions that belong to no event are reported without a prefix.
  const auto fault = [&](const std::string& what) {
    faults.insert(m.event.empty() ? what : m.event + ": " + what);
  };
  const engine::Assets& assets = game_.engine.assets;
  if (IsMissing(m.object)) fault("there is no object " + m.object);
  // The function is only looked up on an object that exists; a missing one has already been
  // reported above. An object whose resource is no animation gets the same fault as one that lacks
  // the function.
  if (const Object& object = game_.scene.Optional(m.object); object && !m.function.empty()) {
    const engine::Animation* animation = assets.FindAnimation(object.res);
    if (!animation || !animation->functions.contains(m.function)) {
      fault(m.object + " has no function \"" + m.function + "\"");
    }
  }
  // Music may also lie under "reserved/", so a name ending in "_mus" is a fault only if neither
  // path has it.
  if (!m.sound.empty() && !assets.FindSound(Sounds::Path(m.sound)) &&
      !(m.sound.ends_with("_mus") && assets.FindSound(Sounds::Path("reserved/" + m.sound)))) {
    fault("there is no sound " + m.sound);
  }
  if (!m.text.empty() && !game_.engine.strings.Has(m.text)) fault("there is no text " + m.text);
  if (m.module && !m.module->HasAction(m.action)) {
    fault(m.module->module_name() + " has no action " + m.action);
  }
  // An empty event passes, as such mentions belong to none. The conditions go through the same
  // test, because a misspelt one would never be done.
  const auto listed = [&](const std::string& event) {
    const auto& names = game_.chapter.progress_names;
    if (event.empty() || std::ranges::find(names, event) != names.end()) return;
    fault("the chapter's progress list has no " + event);
  };
  listed(m.event);
  std::ranges::for_each(m.when, listed);
}

/// Each event has its row, and each row a place with a way into it.
void Story::CheckPlaces(Faults& faults) const {
  const std::string tasks = "assets/levels/" + game_.chapter.name + "/tasks";
  for (const auto& [task, events] : ReadWordLists(game_.engine, tasks)) {
    for (const std::string& event : events) {
      // A mention made up on the spot lets CheckNames do the work: it tests that the event is
      // listed and that the task has its text.
      CheckNames({.event = event, .text = "str_dialog_task_" + task}, faults);
    }
  }
  for (const std::string& event : game_.hints->All()) {
    const HintRecord& hint = *game_.hints->Find(event);
    if (hint.type == HintType::kNone && !game_.Place(hint.room)) continue;  // of another chapter
    for (const std::string& object : {hint.zz, hint.zz_gate}) {
      if (IsMissing(object)) faults.insert(event + ": there is no object " + object);
    }
  }
  std::set<std::string> listed;
  for (const std::string& event : game_.chapter.progress_names) {
    if (!listed.insert(event).second) faults.insert(event + ": stands twice in the progress list");
    if (event.starts_with("tutorial_"))
      CheckNames({.event = event, .text = "str_" + event}, faults);
  }
  if (game_.chapter.Replays()) return;  // its places are loaded when they are to be played
  for (const std::string& event : game_.chapter.progress_names) {
    static const std::set<std::string> kPlayed{"get", "use", "clk", "dlg", "win"};
    // Only events of these kinds must have a row with a hint record. Others, such as "opn_" or
    // "tutorial_", and those ending in "_task" may do without.
    if (kPlayed.contains(GetObjectPrefix(event).value_or("")) && !event.ends_with("_task") &&
        !game_.hints->Find(event)) {
      faults.insert(event + ": no row tells how it happens");
    }
  }
}

/// All of an item is there before it is used.
void Story::CheckItems(Faults& faults) const {
  const Positions positions = InStory();
  for (const Mention& m : mentions_) {
    if (!m.item) continue;
    for (const std::string& use : game_.hints->Uses(m.object)) {
      // Equal positions pass, so an event may use what it gives itself. An item with several
      // sources is held to all of them: given at 2 and at 9 but used at 5, it is reported for the
      // source at 9.
      if (PositionOf(positions, m.event) <= PositionOf(positions, use)) continue;
      faults.insert(use + ": " + m.object + " only comes later in the story, with " + m.event);
    }
  }
  for (const std::string& event : game_.hints->All()) {
    const std::string& item = game_.hints->Find(event)->inv_obj;
    if (!item.empty() && !Gives(item)) {
      faults.insert(event + ": nothing gives " + item);
    }
  }
  for (const auto& [item, events] : game_.items->parts) {
    for (const std::string& event : events) CheckNames({.event = event, .object = item}, faults);
  }
  for (const auto& [item, reactions] : game_.items->use_add) {
    for (const Items::Reaction& reaction : reactions) {
      // A reaction with a callback needs no text, so an empty key is passed, which CheckNames
      // skips. The event is left empty as well, since a drop like this belongs to none.
      CheckNames({.object = item, .text = reaction.callback ? "" : "bbt_" + reaction.text}, faults);
      CheckNames({.object = reaction.target}, faults);
    }
  }
}

/// Nobody can click or use what only a later event brings out, or go through such a gate.
void Story::CheckOrder(Faults& faults) const {
  const Positions positions = InStory();
  const auto brought_out = BroughtOut();
  for (const std::string& event : game_.hints->All()) {
    const HintRecord& hint = *game_.hints->Find(event);
    for (const std::string& needed : {hint.get_obj, hint.use_place, hint.zz_gate}) {
      const auto since = brought_out.find({needed, Effect::kInput});
      // The object must have its input strictly before the event. Brought out at 4 it can serve an
      // event at 5, but brought out at 5 it can't, because the event can't begin with what it
      // brings out itself. An object without an entry is not judged here.
      if (since == brought_out.end() || since->second < PositionOf(positions, event)) continue;
      faults.insert(event + ": " + needed + " is only there later in the story");
    }
    // The chapter begins in its first room, so no gate has to lead there.
    if (hint.room.empty() || hint.room == game_.chapter.room_names.front()) continue;
    const auto opens = [&](const std::string& from) {
      const std::string gate = Places::GateName(from, hint.room);
      const auto since = brought_out.find({gate, Effect::kInput});
      // A gate that no event brings out counts as the scene has it now, which is why this check
      // belongs before play has changed any input. Otherwise it must have been opened at an
      // earlier position than the event.
      return since == brought_out.end() ? game_.scene.Optional(gate).input
                                        : since->second < PositionOf(positions, event);
    };
    // One open gate from any listed room is enough. Rooms that are not in the chapter's list are
    // not asked about.
    if (std::ranges::count(game_.chapter.room_names, hint.room) > 0 &&
        std::ranges::none_of(game_.chapter.room_names, opens)) {
      faults.insert(event + ": no way to " + hint.room + " is open yet");
    }
  }
}

/// After a load in another room, all `logic` has run before the first `beg` or `end` of this one.
void Story::CheckLoadElsewhere(Faults& faults) const {
  const Positions positions = InStory();
  std::map<std::string, std::vector<const Mention*>> in_room;
  for (const Mention& m : mentions_) {
    // These pointers lead into mentions_, which must not grow while they are in use.
    if (m.loaded == Loaded::kInRoom) in_room[m.object].push_back(&m);
  }
  for (const Mention& late : mentions_) {
    if (late.loaded != Loaded::kAtOnce) continue;
    for (const Mention* early : in_room[late.object]) {
      // The two are opposed when one gives a trait that the other takes. Giving seen and input (3)
      // against taking seen (1) shares bit 1 and counts; giving seen (1) against taking input (2)
      // shares nothing.
      const bool opposed = (early->gives & late.takes) || (early->takes & late.gives);
      // If the effect in the room comes later in the story, running last is right. If it comes
      // first, the load turns the order round: hidden in `end` at 3 and shown in `logic` at 6, the
      // object is shown and then hidden again, and stays so.
      if (!opposed || PositionOf(positions, early->event) > PositionOf(positions, late.event))
        continue;
      faults.insert(late.event + ": after a load elsewhere " + early->event + " undoes this for " +
                    late.object + "; say it in `end`");
    }
  }
}

}  // namespace game
