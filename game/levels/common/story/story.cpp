/*
 * Turns the rows in which a room's story is told into hint records, event handlers, named actions
 * and mouse handlers. An Add overload fills in the names a row leaves out; for takes, uses and
 * clicks Tell then records the hint, subscribes the row's effects and defines its action. In play
 * that action runs Happen, which raises the events around the row's moves, sets its flag and ends
 * in Conclude. The effects hang on events, so a load can bring them back by raising the events
 * without playing the moves. Story starts rows that follow from others, and StoryPlace holds a
 * room dark until its film begins.
 */
#include "game/levels/common/story/story.h"

#include <algorithm>
#include <memory>

#include "game/levels/common/library.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/speech/narration.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/items.h"
#include "game/levels/common/story/notes.h"
#include "game/levels/common/story/places.h"
#include "game/levels/common/story/seams.h"
#include "game/shared/events.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"
#include "game/shared/rooms.h"

namespace game {
namespace {

// Names the lock that BeforeHook takes in one step and gives back in a later one, so both calls
// have to use the same name.
constexpr const char* kDarkLock = "dark";

// Text without the prefix comes back whole, so an event with an unusual name still yields usable
// object names.
std::string Without(const std::string& prefix, const std::string& text) {
  return text.starts_with(prefix) ? text.substr(prefix.size()) : text;
}

void Light(Object& room, bool on) { room.color_r = room.color_g = room.color_b = on; }

// The order counts: effects of the first list come before those of the second.
Effects Join(Effects first, const Effects& second) {
  first.insert(first.end(), second.begin(), second.end());
  return first;
}

}  // namespace

// --- what all rows have in common

Spot::Spot(PlaceModule& owner, Game& game, std::string room, std::string zz, std::string zz_gate)
    : owner_(owner),
      game_(game),
      room_(std::move(room)),
      zz_(std::move(zz)),
      zz_gate_(std::move(zz_gate)),
      close_up_(room_ == kCloseUpRoom) {}

// Only for a spot whose zone has been defined, as the result is followed at once.
ZoneHooks& Spot::hooks() { return *game_.zones->Hooks(zz_); }

std::string Spot::ShortPlace() const {
  // The zone goes before the room: in "zz_shed" of "rm_yard" the default names contain "shed", and
  // in "inv_complex_box" they contain "box".
  return close_up_ ? Without("inv_complex_", zz_) : ShortName(zz_.empty() ? room_ : zz_);
}

/// A close-up has no room that the player could be away from.
std::string Spot::HandlersRoom() const {
  // The module and not room_, because a spot made by EnteredFrom keeps there the room that the
  // player comes from.
  return close_up_ ? std::string(kInstant) : owner_.module_name();
}

HintRecord Spot::Record(HintType type) const {
  return {.type = type, .room = room_, .zz = zz_, .zz_gate = zz_gate_};
}

/// A click zone goes when it has done its work; a prop stays.
Effect Spot::Finished(const std::string& place) {
  // Objects named "gfx_" are the click zones; anything else stays in sight and only stops taking
  // input.
  return place.starts_with("gfx_") ? Remove(place) : Input(place, false);
}

void Spot::Tell(Row row) {
  // The secret room loads a place again, which then finds the records of its first load.
  if (game_.hints->Find(row.event) && (!game_.chapter.Replays() || owner_.HasAction(row.event))) {
    // This is only reported. The row is still told, and its record is set in the hints.
    game_.LogTrace({"ERROR: two rows tell of " + row.event});
  }
  game_.hints->Set(row.event, row.hint);
  Mention(row);
  Subscribe(row);
  // The row is moved from here on, so the rest has to use told.
  const auto told = std::make_shared<const Row>(std::move(row));
  // Spots are handed out by value and may be gone when the action runs, so it keeps a copy of the
  // spot and shares the row.
  owner_.DefineAction(told->event, [spot = *this, told](const std::string& dragged) {
    spot.Happen(told, dragged);
  });
}

void Spot::Mention(const Row& row) {
  Story& story = *game_.story;
  // The times match Subscribe, where the load handlers of inv and logic are tied to no room and
  // those of beg and end to the module's room. A close-up has no such room, so all of it counts at
  // once.
  const auto at_once = Story::Loaded::kAtOnce,
             in_room = close_up_ ? at_once : Story::Loaded::kInRoom;
  for (const std::string& object : {row.hint.get_obj, row.hint.inv_obj, row.hint.use_place}) {
    story.Need(row.event, object);
  }
  for (const Effect& effect : row.inv) story.Note(row.event, effect, at_once);
  for (const Effect& effect : row.beg) story.Note(row.event, effect, in_room);
  for (const Act& act : row.action) story.Note(row.event, act);
  for (const Effect& effect : row.end) story.Note(row.event, effect, in_room);
  for (const Effect& effect : row.logic) story.Note(row.event, effect, at_once);
  for (const std::string& next : row.next) story.Call(row.event, owner_, next);
  if (!row.first.empty()) story.Call(row.event, owner_, row.first);
  // Not every dialogue leaves something to be said.
  if (row.after_text && !row.event.starts_with("dlg_")) {
    story.Text(row.event, "bbt_after_" + row.event);
  }
  if (zz_.starts_with("zz_")) story.WarnIfFrozen(row.event, room_, row.action);
}

void Spot::Subscribe(const Row& row) {
  // The effects are copied and the game is held by reference, because these handlers outlive both
  // the row and the spot.
  const auto handler = [this](const Effects& effects) -> Callback {
    return [&game = game_, effects] { Change(game, effects); };
  };
  const Callback inv = handler(row.inv), beg = handler(row.beg), logic = handler(row.logic);
  const Callback end = [&game = game_, event = row.event, effects = row.end] {
    Change(game, effects);
    // The gate is shut in the handler itself, so a zone that was finished earlier has its gate
    // shut again after a load.
    game.places->ShutGateIfComplete(event);
  };
  const std::string room = HandlersRoom();
  const std::string& event = row.event;
  const HintType type = row.hint.type;
  // A load also tells of what has only begun, such as a puzzle. A gift is raised before it is done.
  const auto replayed = [&](const Callback& change) -> Callback {
    // A take must pass without the question, or an item that is given would bring about none of
    // its effects.
    if (type == HintType::kGet) return change;
    return [&game = game_, event, change] {
      if (game.flags->Done(event)) change();
    };
  };
  Events& events = *game_.events;
  if (!row.inv.empty()) events.AddSubscriber(event, replayed(inv));
  // Subscribed in the order in which play brings the effects about: inventory, beginning, end,
  // logic.
  events.AddSubscriber(event, replayed(beg), room);
  events.AddSubscriber(event, replayed(end), room);
  events.AddSubscriber(event, replayed(logic));
  // Uses and clicks change things in stages, by the suffixed events that Happen raises. A row of
  // another type gets its whole change from the plain event; for a win, Happen raises that one at
  // the end.
  if (type != HintType::kUse && type != HintType::kClick) return;
  if (type == HintType::kUse) events.AddSubscriber(event + "_inv", inv, room);
  events.AddSubscriber(event + "_beg", beg, room);
  events.AddSubscriber(event + "_end", end, room);
  // Tied to no room, unlike the end effects, so what follows for the rest of the chapter does not
  // depend on where the player is.
  events.AddSubscriber(event + "_end", logic);
}

/// A take is over at once. Everything else holds the input until its action has ended.
void Spot::Happen(const std::shared_ptr<const Row>& row, const std::string& dragged) const {
  const std::string& event = row->event;
  const HintType type = row->hint.type;
  // A second press on something that is already done has no effect.
  if (game_.flags->Done(event)) return;
  // The call is spent on the other row. This one stays undone and has to be called again.
  if (!row->first.empty() && !game_.flags->Done(row->first)) return owner_.Do(row->first);
  if (type == HintType::kGet) {
    // The flag comes before the event: the handlers ask whether the zone is complete, and this
    // take has to count.
    game_.flags->SetEventDone(event);
    game_.events->CallEventHandler(event);
    return Conclude(*row);
  }
  const std::string item = type == HintType::kUse ? dragged : "";
  const auto seams = std::make_shared<Seams>(game_, event, Join(row->end, row->logic));
  // The picture is copied from the item while it is still in the hand, so this comes before the
  // item is hidden and before "_inv" may use it up.
  seams->LetGo(item);
  if (row->before) row->before();
  game_.scene[item].visible = false;
  if (type == HintType::kUse) game_.events->CallEventHandler(event + "_inv");
  game_.events->CallEventHandler(event + "_beg");
  game_.locks->Lock(true);
  // After "_beg", since what the beginning shows decides how soon the picture from the hand
  // leaves.
  seams->Follow(row->beg, row->action);
  // The closure keeps the row and the seams alive until the moves are over; the seams' own
  // watchers hold them only weakly.
  Perform(game_, row->action, [spot = *this, row, item, seams] {
    Game& game = spot.game_;
    // First of all, because it puts back how things looked before. Run after the end effects, it
    // would undo what they show.
    seams->End();
    // An item that is still in the inventory after this use has to be seen again.
    game.scene[item].visible = true;
    // As with a take, the flag is set before the event, whose end handler shuts the gate only if
    // this row counts as done.
    game.flags->SetEventDone(row->event);
    game.events->CallEventHandler(row->event + (row->hint.type == HintType::kWin ? "" : "_end"));
    // Released before Conclude, since the rows that come next may take the lock themselves.
    game.locks->Lock(false);
    spot.Conclude(*row);
  });
}

void Spot::Conclude(const Row& row) const {
  // Only what is taken out of a close-up ends it.
  if (!close_up_ || row.hint.type == HintType::kGet) game_.places->CloseIfComplete(row.event);
  if (row.after_text) game_.narration->ShowBbtAfter(row.event);
  // The names are looked up in this spot's own module, so a row can go on only to actions defined
  // there.
  for (const std::string& next : row.next) owner_.Do(next);
  if (row.then) row.then();
  // Last, when flags, places and further rows have settled what the waiting turns depend on.
  game_.iface->turns.Look();
}

void Spot::Bind(const std::string& object, int cursor, std::function<void()> press) {
  Object& o = game_.scene.Optional(object);
  // Each handler is set only if there is none yet, so the first to bind an object keeps it. A row
  // that wants its own press on a shared object has to be added earlier.
  if (!o.on_press) o.on_press = [press = std::move(press)](const engine::Pointer&) { press(); };
  if (!o.on_enter) {
    o.on_enter = [&game = game_, cursor](const engine::Pointer&) { game.library->ShCur(cursor); };
  }
  if (!o.on_leave) {
    o.on_leave = [&game = game_](const engine::Pointer&) { game.library->ShCur(CURSOR_DEFAULT); };
  }
}

// --- the rows

void Spot::Add(Take row) {
  const std::string thing = Without("get_", row.event);
  // In "rm_yard" the event "get_rope" stands for the object "spr_yard_rope" and, further down, for
  // the item "inv_rope".
  if (row.object.empty()) row.object = "spr_" + ShortPlace() + "_" + thing;
  // When the take is one piece of a larger item, that item replaces even one named in the row. The
  // pieces are processed on arrival, before the row's own callback.
  if (const std::string* whole = game_.items->GatheredFrom(row.event)) {
    row.item = *whole;
    row.arrived = [&game = game_, event = row.event, arrived = row.arrived] {
      game.items->ProcessGetAll(event);
      if (arrived) arrived();
    };
  }
  if (row.item.empty()) row.item = "inv_" + thing;

  HintRecord hint = Record(HintType::kGet);
  hint.get_obj = row.object;
  hint.customhint = row.customhint;
  const Effect take = Apply([&game = game_, event = row.event, item = row.item, object = row.object,
                             draggable = row.draggable, arrived = row.arrived,
                             container = close_up_ ? zz_gate_ : ""] {
    game.iface->InventoryItemAdd(item, object, arrived);
    if (!draggable) game.scene[item].candrag = false;
    // In a close-up the gate slot holds the item that was opened. It leaves the inventory with the
    // last thing to be done in it, and this take already counts because Happen has set its flag.
    if (!container.empty() && game.places->ZzCompleteCheck(event)) {
      game.iface->InventoryItemRemove(container);
    }
  });
  const Callback press = [&owner = owner_, event = row.event] { owner.Do(event); };
  Bind(row.object, CURSOR_GET, press);
  // What is small or thin may have a click zone of its own.
  const std::string click_zone = "gfx_" + ShortName(row.object);
  // For "spr_yard_rope" this is "gfx_yard_rope". It is optional, so the scene is asked first.
  if (game_.scene.Exists(click_zone)) {
    Bind(click_zone, CURSOR_GET, [&scene = game_.scene, object = row.object, press] {
      if (Enabled(scene[object])) press();  // not before the story has brought it out
    });
    // Put in front of the row's beginning, so the zone goes with the object and is also gone after
    // a load.
    row.beg = Join({Remove(click_zone)}, row.beg);
  }
  game_.story->Give(row.event, row.item);
  Tell({.event = row.event,
        .hint = hint,
        .inv = Join({take}, row.inv),
        .beg = row.beg,
        .end = row.end,
        .logic = row.logic,
        .next = row.next,
        .then = row.then,
        .first = row.first});
}

void Spot::Add(Use row) {
  const std::string name = Without("use_", row.event);
  // The event "use_key" in "zz_shed" gives the item "inv_key" and the place "gfx_shed_key_zone".
  // Of a longer name only the front part makes the item, while the place contains all of it.
  if (row.item.empty()) row.item = "inv_" + StringDivide(name).front();
  if (row.place.empty()) row.place = "gfx_" + ShortPlace() + "_" + name + "_zone";

  Effects beg = Join({Finished(row.place)}, row.beg);
  if (!row.early.empty()) {
    // What can be touched too early answers like the place itself but with its own text, and says
    // it only if the strings have it. An instead callback still replaces all of this.
    Need stir = row.need.value_or(Need{});
    stir.text = "early_" + name;
    const bool in_words = game_.engine.strings.Has("bbt_" + stir.text);
    Bind(row.early, CURSOR_HAND, Answer(row.event, stir, in_words));
    // Once the item is used, there is nothing left to be early for.
    beg.push_back(Remove(row.early));
  }

  HintRecord hint = Record(HintType::kUse);
  hint.inv_obj = row.item;
  hint.use_place = row.place;
  hint.customhint = row.customhint;
  // Runs ahead of the row's own inventory effects, which therefore find the item already
  // processed.
  const Effect use_up =
      Apply([&game = game_, item = row.item, name] { game.items->ProcessMultiUseAll(item, name); });
  Tell({.event = row.event,
        .hint = hint,
        .before = row.before,
        .action = row.action,
        .inv = Join({use_up}, row.inv),
        .beg = beg,
        .end = row.end,
        .logic = row.logic,
        .after_text = row.after_text,
        .next = row.next,
        .then = row.then});
  if (!row.need) return;

  // The answer is an action with a name, so other rows can call for it as well as a press on the
  // place.
  const std::string need = "need_" + name;
  owner_.DefineAction(
      need, [answer = Answer(row.event, *row.need, true)](const std::string&) { answer(); });
  Bind(row.place, CURSOR_USE, [&owner = owner_, need] { owner.Do(need); });
}

Callback Spot::Answer(const std::string& event, Need need, bool in_words) {
  // A callback of the row's own replaces animation, text and lock alike.
  if (need.instead) return need.instead;
  if (need.action.empty()) need.action = {Play(need.anim, need.function, need.sound)};
  // "use_key" becomes "need_key", the same name that the action gets above.
  if (need.text.empty()) need.text = "need_" + Without("use_", event);
  if (in_words) need.action.push_back(Say(need.text));
  // Told to the story now, while the rows are being read, and not when the player presses.
  Mention({.event = event, .action = need.action});
  return [&game = game_, action = need.action] {
    // Input is held until the last part of the answer has ended, so impatient clicks cannot start
    // it twice.
    game.locks->Lock(true);
    Perform(game, action, [&game] { game.locks->Lock(false); });
  };
}

void Spot::Add(Nearly row) {
  if (!row.use.empty()) game_.story->Call("", owner_, row.use);
  for (const std::string& item : row.items) {
    if (!row.use.empty()) {
      // Each item gets its own callback with its own name in it; it takes the place of any
      // callback in the row. The use then happens as if this item had been dropped on the right
      // spot.
      row.instead = [&owner = owner_, use = row.use, item] { owner.Do(use, item); };
    }
    game_.items->use_add[item].push_back({.target = row.place,
                                          .text = row.text,
                                          .callback = row.instead,
                                          .zz = close_up_ ? zz_ : "",
                                          .gate = close_up_ ? "" : zz_gate_});
  }
}

void Spot::Add(Click row) {
  // The event goes in whole, without losing a prefix as in a use: "open" in "zz_shed" gives
  // "gfx_shed_open_zone".
  if (row.place.empty()) row.place = "gfx_" + ShortPlace() + "_" + row.event + "_zone";

  HintRecord hint = Record(HintType::kClick);
  hint.use_place = row.place;
  hint.customhint = row.customhint;
  Tell({.event = row.event,
        .hint = hint,
        .action = row.action,
        .beg = Join({Finished(row.place)}, row.beg),
        .end = row.end,
        .logic = row.logic,
        .after_text = row.after_text,
        .next = row.next,
        .then = row.then});
  Bind(row.place, CURSOR_HAND, [&owner = owner_, event = row.event] { owner.Do(event); });
  // The row can then also begin by itself, once the one it follows is done. Either way it runs the
  // same action, and only once.
  if (!row.follows.empty()) game_.story->Follow(row.follows, row.event, owner_);
}

void Spot::Add(Touch row) {
  // The order matters, as the place falls back on the animation, which may itself have just been
  // taken from the name.
  if (row.anim.empty()) row.anim = row.name;
  if (row.place.empty()) row.place = row.anim;
  game_.story->Need("", row.place);
  game_.story->Note("", Play(row.anim, row.function, row.sound));
  owner_.DefineAction(row.name, [&game = game_, row](const std::string&) {
    // Before the animation, so that a quick second click finds nothing. No flag is set, so a touch
    // leaves no trace in the story.
    if (row.once) game.scene[row.place].input = false;
    game.anim->PlayCheck(row.anim, row.function, row.sound);
  });
  Bind(row.place, CURSOR_HAND, [&owner = owner_, name = row.name] { owner.Do(name); });
  if (!row.until.empty()) Add(React{.event = row.until, .end = {Remove(row.place)}});
}

void Spot::Add(React row) {
  Mention({.event = row.event, .end = row.end});
  const auto react = [&game = game_, row] {
    if (!game.flags->Done(row.event)) return;  // a scene that is only started is replayed too
    Change(game, row.end);
    if (row.then) row.then();
  };
  const std::string room = HandlersRoom();
  // Both names are needed: uses and clicks raise "_end" in play, while takes, wins and loads raise
  // the plain event.
  game_.events->AddSubscriber(row.event, react, room);
  game_.events->AddSubscriber(row.event + "_end", react, room);
}

void Spot::Add(Read row) {
  Notes& notes = *game_.notes;
  notes.NoteInit(row.note, row.opened.empty() ? row.note + "_big" : row.opened, {.text = row.text});
  // A note with a closing action is handled by that action alone, and keeps_open has no say then.
  if (!row.once.empty()) {
    game_.story->Call("", owner_, row.once);
    notes.NoteRemovable(row.note, [&owner = owner_, action = row.once] { owner.Do(action); });
  } else if (!row.keeps_open) {
    notes.NoteRelaseLock(row.note);
  }
}

void Spot::Add(Arrival row) {
  // An arrival becomes an event such as "opn_yard", with effects that are told and subscribed like
  // those of other rows.
  const std::string event = "opn_" + ShortPlace();
  const Row first{.event = event, .end = row.end, .logic = row.logic};
  Mention(first);
  Subscribe(first);
  game_.story->Note(event, Hear(row.ambience));
  StepHandlers& steps = game_.rooms->steps;
  if (!row.ambience.empty()) {
    // Set on each visit, unlike the event below, because the sound has to change whenever the
    // player comes back.
    steps.ZRMeventAdd(
        When::kBefore, Step::kPreOpen, name(),
        [&game = game_, ambience = row.ambience] { game.sounds->SoundEnv(ambience); });
  }
  steps.ZRMeventAdd(When::kBefore, Step::kOpen, name(),
                    [&game = game_, event, room = name(), then = row.then] {
                      // Only the first visit counts. The flag is set before the event is raised,
                      // since a React row does nothing for an event that is not done.
                      if (game.flags->Done(event)) return;
                      game.flags->SetEventDone(event);
                      game.events->CallEventHandler(event);
                      game.narration->ShowBbtOpn(room);
                      if (then) then();
                    });
}

// --- what begins by itself

void Story::Follow(const std::string& cause, const std::string& event, PlaceModule& room) {
  // Tells the story that the event hangs on its cause, though no row calls it by name.
  Note(event, Effect{.when = {cause}});
  sequels_.push_back({cause, event, room.module_name()});
  // The moment is right when the room is shown and takes input, nothing covers it and no lock is
  // held. A sequel whose cause ends elsewhere waits for that.
  const auto in_sight = [&game = game_, &shown = game_.scene[room.module_name()]] {
    const Turns& turns = game.iface->turns;
    return shown.input && shown.Lives() && turns.IsInRoom() && !turns.IsCovered() &&
           !game.locks->locked();
  };
  const auto wait = [=, &flags = *game_.flags, &turns = game_.iface->turns, &room] {
    // Also raised on a load, where a sequel that has been seen must not begin again and one that
    // was cut short must.
    if (!flags.Done(cause) || flags.Done(event)) return;
    turns.When(event, in_sight, [&room, event] { room.Do(event); });
  };
  // The plain name covers takes, wins and loads, the suffix uses and clicks.
  for (const std::string& raised : {cause, cause + "_end"}) {
    game_.events->AddSubscriber(raised, wait);
  }
}

bool Story::IsGoingOn() const {
  // Only sequels of the current room count, from the end of their cause until they are done
  // themselves, so the time spent waiting is included.
  return std::ranges::any_of(sequels_, [this](const Sequel& sequel) {
    return sequel.room == game_.rooms->GetCurrent() && game_.flags->Done(sequel.cause) &&
           !game_.flags->Done(sequel.event);
  });
}

// --- a room told in rows

void StoryPlace::BeforeHook(Step step) {
  if (step == Step::kPreOpen) {
    // Decided before the room opens, so that it is not seen lit for a moment ahead of its film.
    // Without a film the room wakes right here.
    dark_ = !DueFilm().empty();
    if (!dark_) return Wake(false);
    game_.sounds->SoundEnvStop();
    Light(scene[module_name()], false);
    game_.locks->LockCustom(kDarkLock, true);
  } else if (step == Step::kOpen && dark_) {
    // The lock goes before the film starts, as the film's row takes its own.
    game_.locks->LockCustom(kDarkLock, false);
    // Asked again, because the answer may have changed between the two steps. With no film left
    // the room has to be lit at once, or it would stay black.
    const std::string film = DueFilm();
    film.empty() ? FilmIsOver() : Do(film);
  }
}

std::string StoryPlace::Unseen(const std::string& done) const {
  // Gives the name back only while it is still to be seen, which suits DueFilm, where an empty
  // name means no film.
  return game_.flags->Done(done) ? "" : done;
}

void StoryPlace::FilmIsOver() {
  dark_ = false;
  Light(scene[module_name()], true);
  // The argument tells whether a film came before; BeforeHook passes false when there was none.
  Wake(true);
}

// Without a zone the names are built from the room, and no gate is ever shut for it.
Spot StoryPlace::Here() { return {*this, game_, module_name(), "", ""}; }

Spot StoryPlace::DefineZone(const std::string& zone, const ZoneOptions& options) {
  game_.zones->Define(zone, options);
  for (const std::string& object : {zone, options.owner}) game_.story->Need("", object);
  // A zone inside another is entered from there: "zz_box" with the owner "zz_shed" gets the gate
  // "gzz_shed_box", though its room remains the module's.
  const std::string from = options.owner.empty() ? module_name() : options.owner;
  return {*this, game_, module_name(), zone, Places::GateName(from, zone)};
}

Spot StoryPlace::CloseUp(const std::string& item) {
  // The item stands where other spots keep their gate, since it is what opens the close-up.
  // Add(Take) relies on this to remove it when it is empty.
  return {*this, game_, kCloseUpRoom, "inv_complex_" + item, "inv_" + item};
}

Spot StoryPlace::EnteredFrom(const std::string& room) {
  // Here the module itself is the zone, as with a minigame: "mg_lock" entered from "rm_yard" has
  // the gate "gmg_yard_lock".
  return {*this, game_, room, module_name(), Places::GateName(room, module_name())};
}

}  // namespace game
