/*
 * Turns the rows in which a room tells its story into working game logic. Each Spot::Add fills in
 * the names that a row leaves out, records a hint, defines the action and subscribes the row's
 * effects to its event. An action runs its steps one after another through Perform, and Finish
 * then marks the event as done and lets the end effects follow. A load calls the bare event
 * instead, which applies the same effects without the action. Along the way Story collects all
 * that the rows mention, to set the objects' first state and to check names and order.
 */
#include "game/levels/common/story.h"

#include <algorithm>
#include <map>
#include <memory>

#include "game/levels/common/anim.h"
#include "game/levels/common/flags.h"
#include "game/levels/common/items.h"
#include "game/levels/common/library.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/narration.h"
#include "game/levels/common/places.h"
#include "game/levels/common/port.h"
#include "game/levels/common/sound.h"
#include "game/shared/events.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"

namespace game {
namespace {

std::string Without(const std::string& prefix, const std::string& text) {
  return text.starts_with(prefix) ? text.substr(prefix.size()) : text;
}

// The start value changes nothing here. Story::SetStage reads it later to bring the objects into
// the state they have before the event.
Effect Each(std::vector<std::string> objects, std::function<void(Game&, Object&)> apply,
            Effect::Start start = Effect::Start::kAsIs) {
  return {.objects = std::move(objects), .apply = std::move(apply), .start = start};
}

Effects Join(Effects effects, const Effects& more) {
  effects.insert(effects.end(), more.begin(), more.end());
  return effects;
}

/// A click zone goes when it has done its work; a prop stays.
Effect Finished(const std::string& place) {
  // The prefix "gfx_" marks a click zone, which is deleted; anything else only loses its input.
  return place.starts_with("gfx_") ? Remove(place) : Input(place, false);
}

/// The first thing in the room that the action moves. Steps that move nothing may close the zone.
std::string MovedInRoom(Scene& scene, const std::string& room, const Action& action) {
  for (const Act& act : action) {
    // A step without object, parts and sound may be a CloseZone, after which the room can move
    // again, so the search ends here.
    if (act.object.empty() && act.parts.empty() && act.sound.empty()) break;
    if (act.object.empty()) {
      const std::string part = MovedInRoom(scene, room, act.parts);
      if (!part.empty()) return part;
    } else if (act.parts.empty() && scene[act.object].HangsBelow(scene[room])) {
      return act.object;
    }
  }
  return "";
}

}  // namespace

// --- effects

void Change(Game& game, const Effects& effects) {
  // The condition is checked for each effect on its own, so one list can hold effects for
  // different states of the story.
  for (const Effect& effect : effects) {
    if (!game.flags->CheckRequirements(effect.when)) continue;
    // An effect made by Apply names no objects. It runs once, with an object that it ignores.
    if (effect.objects.empty()) effect.apply(game, game.scene[""]);
    for (const std::string& name : effect.objects) effect.apply(game, game.scene[name]);
  }
}

namespace detail {

Effect EnableAll(std::vector<std::string> objects) {
  return Each(
      std::move(objects), [](Game&, Object& o) { o.visible = o.input = o.active = true; },
      Effect::Start::kOff);
}
// Unlike EnableAll this leaves the input alone, both now and in the first state.
Effect ShowAll(std::vector<std::string> objects) {
  return Each(
      std::move(objects), [](Game&, Object& o) { o.visible = true; }, Effect::Start::kUnseen);
}
Effect HideAll(std::vector<std::string> objects) {
  return Each(std::move(objects), [](Game&, Object& o) { o.visible = false; });
}
Effect DisableAll(std::vector<std::string> objects) {
  return Each(std::move(objects), [](Game&, Object& o) { o.visible = o.input = false; });
}
Effect RemoveAll(std::vector<std::string> objects) {
  return Each(std::move(objects), [](Game&, Object& o) { o.Delete(); });
}

}  // namespace detail

// Switching input on implies that it was off before the event, so SetStage takes it away at first.
// Switching it off implies nothing about the start.
Effect Input(std::string object, bool on) {
  return Each(
      {std::move(object)}, [on](Game&, Object& o) { o.input = on; },
      on ? Effect::Start::kNoInput : Effect::Start::kAsIs);
}

Effect Alpha(std::string object, double alpha) {
  return Each({std::move(object)}, [alpha](Game&, Object& o) { o.alp = alpha; });
}

Effect LastFrame(std::string anim, std::string function) {
  return Frame(std::move(anim), std::move(function), 999);
}

Effect Frame(std::string anim, std::string function, double frame) {
  // The lambda takes its own copy of the name, so the name can be moved into the effect
  // afterwards, where Story::Check finds it.
  Effect effect =
      Each({std::move(anim)}, [function, frame](Game&, Object& o) { o.Show(function, frame); });
  effect.function = std::move(function);
  return effect;
}

Effect Loop(std::string anim, std::string function) {
  Effect effect = Each({std::move(anim)}, [function](Game&, Object& o) { o.Play(function); });
  effect.function = std::move(function);
  return effect;
}

Effect Attach(std::string object, std::string parent) {
  return Each({std::move(object)}, [parent](Game&, Object& o) { o.AttachTo(parent); });
}

// A gate can be an emitter, which has to be started as well as shown. Its light is named after it:
// "gfx_a" has "gfx_a_focus".
Effect OpenGate(std::string gate) {
  return Each(
      {std::move(gate)},
      [](Game& game, Object& o) {
        o.visible = o.input = o.active = true;
        if (o.kind() == engine::Kind::kEmitter) o.StartEmitter();
        game.port->GrmEventLightOn(o.name() + "_focus");
      },
      Effect::Start::kOff);
}

Effect Apply(std::function<void()> change) {
  return Each({}, [change = std::move(change)](Game&, Object&) { change(); });
}

// --- actions

Act Play(std::string anim, std::string function, std::string sound) {
  // The names are given a second time beside the function, because Story can't look into run and
  // checks these fields instead.
  return {
      .run = [=](Game& game,
                 Callback done) { game.anim->AnimPlay(anim, function, std::move(done), sound); },
      .object = anim,
      .function = function,
      .sound = sound};
}

Act Film(std::string video, std::string sound) {
  return {.run =
              [=](Game& game, Callback done) {
                Object& film = game.scene[video];
                film.active = film.visible = true;
                if (!sound.empty()) game.sounds->SoundSfx(sound);
                film.PlayVideo(std::move(done));
              },
          .object = video,
          .sound = sound};
}

Act Fade(std::string object, double alpha, double seconds, int ease) {
  return {.run =
              [=](Game& game, Callback done) {
                Object& o = game.scene[object];
                // The fade begins at the present alpha, so an object that is half seen doesn't
                // jump.
                o.Animate("alp", {{.a = o.alp}, {.time = seconds, .ease = ease, .a = alpha}},
                          std::move(done));
              },
          .object = object};
}

Act Wait(double seconds) {
  return {
      .run = [=](Game& game, Callback done) { game.timers->StartTimer(seconds, std::move(done)); }};
}

// The step ends as soon as the sound has begun. Where the next step should come after it, a Wait
// has to stand between them.
Act Hear(std::string sound) {
  return {.run =
              [=](Game& game, const Callback& done) {
                game.sounds->SoundSfx(sound);
                done();
              },
          .sound = sound};
}

Act Then(std::function<void()> step) {
  return {.run = [step = std::move(step)](Game&, const Callback& done) {
    step();
    done();
  }};
}

// The step has to call what it is given. Until it does, the action stands still, and the lock that
// a use or click has set stays on.
Act Until(std::function<void(Callback)> step) {
  return {.run = [step = std::move(step)](Game&, Callback done) { step(std::move(done)); }};
}

Act Together(Action acts) {
  return {.run =
              [acts](Game& game, const Callback& done) {
                // Without acts nobody would report an end, so it is reported here.
                if (acts.empty()) return done();
                const Callback ended = AfterAll(acts.size(), done);
                for (const Act& act : acts) act.run(game, ended);
              },
          .parts = acts};
}

Act CloseZone() {
  return {.run = [](Game& game, const Callback& done) {
    game.places->CloseSubRoom();
    done();
  }};
}

// Runs the steps in order, each one started by the end of the one before. The end callback comes
// after Perform has returned, even for an empty action, so a caller can finish its own work first.
void Perform(Game& game, Action action, Callback end) {
  struct Running {
    Action action;
    Callback end;
    size_t next = 0;
    bool starting = true;
  };
  auto running = std::make_shared<Running>(Running{std::move(action), std::move(end)});
  // Each step keeps the rest alive through its own end.
  const auto go_on = [&game, running](const auto& self) -> void {
    if (running->next < running->action.size()) {
      // The counter moves on before the step runs, since a step like Then calls back at once and
      // enters this function again.
      const Act& act = running->action[running->next++];
      act.run(game, [self] { self(self); });
    } else if (running->starting) {
      // This is reached while starting is still set, as with {Hear, Then}, where both steps end at
      // once. With {Wait, Hear} Perform has long returned, and the end is called directly.
      game.engine.timeline.Soon(running->end);  // nothing took time: the end still comes later
    } else {
      running->end();
    }
  };
  go_on(go_on);
  running->starting = false;
}

// --- rows

Spot::Spot(PlaceModule& owner, Game& game, std::string room, std::string zz, std::string zz_gate)
    : owner_(owner),
      game_(game),
      room_(std::move(room)),
      zz_(std::move(zz)),
      zz_gate_(std::move(zz_gate)),
      close_up_(room_ == kCloseUpRoom) {}

// Only for a spot whose zone has been defined, as the result is dereferenced unchecked.
ZoneHooks& Spot::hooks() { return *game_.zones->Hooks(zz_); }

// The middle part of the names that rows leave out. "inv_complex_box" gives "box", a zone its own
// short name, and a spot without a zone that of the room.
std::string Spot::ShortPlace() const {
  return close_up_ ? Without("inv_complex_", zz_) : ShortName(zz_.empty() ? room_ : zz_);
}

HintRecord Spot::Record(HintType type) const {
  return {.type = type, .room = room_, .zz = zz_, .zz_gate = zz_gate_};
}

// Ties the four phases to the event. A take has one event for play and load alike. A use or click
// calls "_inv" (only a use), "_beg" and "_end" while it is played, and the bare event is for a
// load.
void Spot::Subscribe(const std::string& event, bool take, bool use, Phases phases) {
  const bool zone = zz_.starts_with("zz_");
  // The callbacks keep a pointer to the game and not to the spot, because spots are passed around
  // by value and may be gone by then.
  const auto handler = [this_game = &game_](Effects effects) {
    return [this_game, effects = std::move(effects)] { Change(*this_game, effects); };
  };
  const Callback inv = handler(std::move(phases.inv)), beg = handler(std::move(phases.beg)),
                 logic = handler(std::move(phases.logic));
  const Callback end = [this_game = &game_, event, zone, gate = zz_gate_,
                        effects = std::move(phases.end)] {
    Change(*this_game, effects);
    // The way into a zone closes with the last thing that was to be done there.
    if (zone && this_game->places->ZzCompleteCheck(event)) Change(*this_game, {Disable(gate)});
  };
  // A close-up has no room that the player could be away from.
  const std::string room = close_up_ ? std::string(kInstant) : owner_.module_name();
  Events& events = *game_.events;
  // Add(Take) sets the event as done before it calls the handlers, so no check is needed here.
  if (take) {
    events.AddSubscriber(event, inv);
    events.AddSubscriber(event, beg, room);
    events.AddSubscriber(event, end, room);
    events.AddSubscriber(event, logic);
    return;
  }
  // A load also tells of what has only begun, such as a puzzle.
  const auto once_done = [this_game = &game_, event](const Callback& change) {
    return [this_game, event, change] {
      if (this_game->flags->Done(event)) change();
    };
  };
  if (use) events.AddSubscriber(event, once_done(inv));
  events.AddSubscriber(event, once_done(beg), room);
  events.AddSubscriber(event, once_done(end), room);
  events.AddSubscriber(event, once_done(logic));
  if (use) events.AddSubscriber(event + "_inv", inv, room);
  events.AddSubscriber(event + "_beg", beg, room);
  events.AddSubscriber(event + "_end", end, room);
  events.AddSubscriber(event + "_end", logic);
}

// The event is set as done first, because the "_end" handlers ask for it: React does nothing for
// an event that isn't done, and the zone's completeness may hang on it. The row's own callback
// comes last, when input is free again.
void Spot::Finish(const std::string& event, bool after_text, const Callback& then) {
  game_.flags->SetEventDone(event);
  game_.events->CallEventHandler(event + "_end");
  game_.locks->Lock(false);
  if (zz_.starts_with("zz_")) game_.places->CloseIfComplete(event);
  if (after_text) game_.narration->ShowBbtAfter(event);
  if (then) then();
}

void Spot::Bind(const std::string& object, int cursor, std::function<void()> press) {
  Object& o = game_.scene[object];
  // A missing object is passed over here; where it is required, Story::Check reports it.
  if (!o.exists()) return;
  // A handler that is set already stays. So a room can bring its own, and of two rows with the
  // same place the first one answers the click.
  if (!o.on_press) o.on_press = [press = std::move(press)](const engine::Pointer&) { press(); };
  if (!o.on_enter)
    o.on_enter = [this_game = &game_, cursor](const engine::Pointer&) {
      this_game->library->ShCur(cursor);
    };
  if (!o.on_leave)
    o.on_leave = [this_game = &game_](const engine::Pointer&) {
      this_game->library->ShCur(CURSOR_DEFAULT);
    };
}

// With the short place "yard", "get_rope" means the object "spr_yard_rope" and the item
// "inv_rope". The object and its click zone both lead to the same action.
void Spot::Add(Take row) {
  const std::string thing = Without("get_", row.event);
  if (row.object.empty()) row.object = "spr_" + ShortPlace() + "_" + thing;
  // For a part of a bigger item the inventory gets the whole item, and the parts are counted on
  // arrival, before the row's own callback.
  if (const std::string* whole = game_.items->GatheredFrom(row.event)) {
    row.item = *whole;
    row.arrived = [this_game = &game_, event = row.event, arrived = row.arrived] {
      this_game->items->ProcessGetAll(event);
      if (arrived) arrived();
    };
  }
  if (row.item.empty()) row.item = "inv_" + thing;
  const std::string click_zone = "gfx_" + ShortName(row.object);

  HintRecord record = Record(HintType::kGet);
  record.get_obj = row.object;
  record.customhint = row.customhint;
  game_.hints->Set(row.event, std::move(record));

  const Effect take = Apply([this_game = &game_, row, container = zz_gate_, close_up = close_up_] {
    this_game->iface->InventoryItemAdd(row.item, row.object, row.arrived);
    if (!row.draggable) this_game->scene[row.item].candrag = false;
    // Once everything has been taken out of a close-up, the item that it was opened from leaves
    // the inventory.
    if (close_up && this_game->places->ZzCompleteCheck(row.event))
      this_game->iface->InventoryItemRemove(container);
  });
  // The standard effects stand before those of the row, so a row can overrule them.
  Phases phases{.inv = Join({take}, row.inv),
                .beg = Join({Remove(click_zone)}, row.beg),
                .end = row.end,
                .logic = row.logic};
  // The phases have to be noted before Subscribe, which moves them away.
  Mention(row.event, phases, {});
  game_.story->Need(row.event, row.object);
  game_.story->Give(row.event, row.item);

  owner_.DefineAction(row.event, [this_game = &game_, event = row.event,
                                  inside = close_up_ || zz_.starts_with("zz_"),
                                  then = row.then](const std::string&) {
    // A second click that comes before the object has gone must not give the item twice.
    if (this_game->flags->Done(event)) return;
    this_game->flags->SetEventDone(event);
    this_game->events->CallEventHandler(event);
    if (inside) this_game->places->CloseIfComplete(event);
    if (then) then();
  });
  for (const std::string& object : {row.object, click_zone}) {
    Bind(object, CURSOR_GET, [owner = &owner_, event = row.event] { owner->Do(event); });
  }
  Subscribe(row.event, true, false, std::move(phases));
}

// With the short place "yard", "use_rope" means the item "inv_rope" and the place
// "gfx_yard_rope_zone". Dropping the item runs the row's action, while a plain click on the place
// runs "need_rope", if the row has one.
void Spot::Add(Use row) {
  const std::string name = Without("use_", row.event);
  if (row.item.empty()) row.item = "inv_" + StringDivide(name).front();
  if (row.place.empty()) row.place = "gfx_" + ShortPlace() + "_" + name + "_zone";

  HintRecord record = Record(HintType::kUse);
  record.inv_obj = row.item;
  record.use_place = row.place;
  record.customhint = row.customhint;
  game_.hints->Set(row.event, std::move(record));

  const Effect use_up = Apply([this_game = &game_, item = row.item, name] {
    this_game->items->ProcessMultiUseAll(item, name);
  });
  Phases phases{.inv = Join({use_up}, row.inv),
                .beg = Join({Finished(row.place)}, row.beg),
                .end = row.end,
                .logic = row.logic};
  Mention(row.event, phases, row.action);
  game_.story->Need(row.event, row.item);
  game_.story->Need(row.event, row.place);

  // The action holds copies of the spot and the row, since both are gone when the player gets to
  // it.
  owner_.DefineAction(row.event, [spot = *this, row](const std::string& dragged) mutable {
    Game& game = spot.game_;
    if (row.before) row.before();
    game.scene[dragged].visible = false;
    game.events->CallEventHandler(row.event + "_inv");
    game.events->CallEventHandler(row.event + "_beg");
    // The lock holds until Finish, so the player can't start anything else while the steps run.
    game.locks->Lock(true);
    Perform(game, row.action, [spot, row, dragged]() mutable {
      // The item was hidden for the action only. One that is left for a further use has to be seen
      // again.
      spot.game_.scene[dragged].visible = true;
      spot.Finish(row.event, row.after_text, row.then);
    });
  });

  if (row.need) {
    const std::string text = row.need->text.empty() ? "need_" + name : row.need->text;
    // With a replacement the text is never shown, so it isn't checked either.
    if (!row.need->instead) game_.story->Text(row.event, "bbt_" + text);
    owner_.DefineAction("need_" + name,
                        [this_game = &game_, need = *row.need, text](const std::string&) {
                          if (need.instead) return need.instead();
                          this_game->anim->Need(need.anim, need.function, text, need.sound);
                        });
    Bind(row.place, CURSOR_USE, [owner = &owner_, name] { owner->Do("need_" + name); });
  }
  Subscribe(row.event, false, true, std::move(phases));
}

void Spot::Add(Click row) {
  if (row.place.empty()) row.place = "gfx_" + ShortPlace() + "_" + row.event + "_zone";

  HintRecord record = Record(HintType::kClick);
  record.use_place = row.place;
  record.customhint = row.customhint;
  game_.hints->Set(row.event, std::move(record));

  // The place is already closed by the beg phase, before the action starts, so it can't be clicked
  // twice. There is no inv phase, as a click uses no item.
  Phases phases{.beg = Join({Finished(row.place)}, row.beg), .end = row.end, .logic = row.logic};
  Mention(row.event, phases, row.action);
  game_.story->Need(row.event, row.place);

  owner_.DefineAction(row.event, [spot = *this, row](const std::string&) mutable {
    Game& game = spot.game_;
    game.events->CallEventHandler(row.event + "_beg");
    game.locks->Lock(true);
    Perform(game, row.action,
            [spot, row]() mutable { spot.Finish(row.event, row.after_text, row.then); });
  });
  Bind(row.place, CURSOR_HAND, [owner = &owner_, event = row.event] { owner->Do(event); });
  Subscribe(row.event, false, false, std::move(phases));
}

// Something to play with that doesn't move the story on: no event is set as done and there is no
// hint. The name serves as the animation, and the animation as the place, so the defaults have to
// be filled in this order.
void Spot::Add(Touch row) {
  if (row.anim.empty()) row.anim = row.name;
  if (row.place.empty()) row.place = row.anim;
  game_.story->Note(row.name, Play(row.anim, row.function, row.sound));
  owner_.DefineAction(row.name, [this_game = &game_, row](const std::string&) {
    if (row.once) this_game->scene[row.place].input = false;
    this_game->anim->PlayCheck(row.anim, row.function, row.sound);
  });
  Bind(row.place, CURSOR_HAND, [owner = &owner_, name = row.name] { owner->Do(name); });
}

// Follows an event that another row brings about. Both names are needed: a take calls only the
// bare event, as a load does, while a use or click ends with "_end" when played.
void Spot::Add(React row) {
  Mention(row.event, {.end = row.end}, {});
  const auto react = [this_game = &game_, row] {
    if (!this_game->flags->Done(row.event)) return;  // a scene that is only started is replayed too
    Change(*this_game, row.end);
    if (row.then) row.then();
  };
  game_.events->AddSubscriber(row.event, react, owner_.module_name());
  game_.events->AddSubscriber(row.event + "_end", react, owner_.module_name());
}

void Spot::Mention(const std::string& event, const Phases& phases, const Action& action) {
  for (const Effects* effects : {&phases.inv, &phases.beg, &phases.end, &phases.logic}) {
    for (const Effect& effect : *effects) game_.story->Note(event, effect);
  }
  for (const Act& act : action) game_.story->Note(event, act);
  // While a zone is open the room behind it stands still. A step that waits for an animation there
  // would never end, so this is logged when the row is added. The objects have to hang in the room
  // by then.
  const std::string frozen = zz_.starts_with("zz_") ? MovedInRoom(game_.scene, room_, action) : "";
  if (frozen.empty()) return;
  game_.LogTrace(
      {"ERROR: " + event + " never ends: behind the open zone " + frozen + " stands still"});
}

// --- a room told in rows

Spot StoryPlace::Here() { return {*this, game_, module_name(), "", ""}; }

// The gate may lie in another room, which the options name as the owner; the gate's name is built
// from that room.
Spot StoryPlace::DefineZone(const std::string& zone, const ZoneOptions& options) {
  game_.zones->Define(zone, options);
  const std::string from = options.owner.empty() ? module_name() : options.owner;
  return {*this, game_, module_name(), zone, Places::GateName(from, zone)};
}

// For "box" the close-up is "inv_complex_box" and the gate is the item "inv_box" itself, which
// Add(Take) removes when all is taken.
Spot StoryPlace::CloseUp(const std::string& item) {
  return {*this, game_, kCloseUpRoom, "inv_complex_" + item, "inv_" + item};
}

// For what happens at the entrance: the hint names the other room, and this place stands where a
// zone would.
Spot StoryPlace::EnteredFrom(const std::string& room) {
  return {*this, game_, room, module_name(), Places::GateName(room, module_name())};
}

// --- what all rows say together

void Story::Note(const std::string& event, const Effect& effect) {
  for (const std::string& object : effect.objects) {
    mentions_.push_back(
        {.event = event,
         .object = object,
         .function = effect.function,
         .start = effect.start,
         .must_exist = effect.start != Effect::Start::kAsIs || !effect.function.empty()});
  }
  for (const std::string& other : effect.when)
    mentions_.push_back({.event = event, .other_event = other});
}

void Story::Note(const std::string& event, const Act& act) {
  if (!act.object.empty()) {
    mentions_.push_back(
        {.event = event, .object = act.object, .function = act.function, .must_exist = true});
  }
  if (!act.sound.empty()) mentions_.push_back({.event = event, .sound = act.sound});
  if (!act.text.empty()) Text(event, act.text);
  for (const Act& part : act.parts) Note(event, part);
}

void Story::Need(const std::string& event, const std::string& object) {
  mentions_.push_back({.event = event, .object = object, .must_exist = true});
}

// Also tells CheckOrder that the item can't be used before this event.
void Story::Give(const std::string& event, const std::string& item) {
  mentions_.push_back({.event = event, .object = item, .must_exist = true, .given = true});
}

void Story::Text(const std::string& event, const std::string& key) {
  mentions_.push_back({.event = event, .text = key});
}

// Pays no heed to events that are done already. It has to run before their effects are applied, or
// it would hide again what they have shown.
void Story::SetStage() {
  for (const Mention& mention : mentions_) {
    Object& object = game_.scene[mention.object];
    if (mention.start == Effect::Start::kOff || mention.start == Effect::Start::kUnseen)
      object.visible = false;
    if (mention.start == Effect::Start::kOff || mention.start == Effect::Start::kNoInput)
      object.input = false;
  }
}

std::vector<std::string> Story::Check() const {
  std::vector<std::string> faults;
  for (const Mention& mention : mentions_) CheckNames(mention, faults);
  CheckOrder(faults);
  std::sort(faults.begin(), faults.end());
  // Several rows can mention the same thing, so equal faults, which stand together after sorting,
  // are reported once.
  faults.erase(std::unique(faults.begin(), faults.end()), faults.end());
  return faults;
}

void Story::CheckNames(const Mention& m, std::vector<std::string>& faults) const {
  const auto fault = [&](const std::string& what) { faults.push_back(m.event + ": " + what); };
  const engine::Assets& assets = game_.engine.assets;
  const Object& object = game_.scene[m.object];
  // For a missing object the function isn't checked too, so one mistake gives one fault.
  if (m.must_exist && !object.exists()) {
    fault("there is no object " + m.object);
  } else if (!m.function.empty()) {
    const engine::Animation* animation = assets.FindAnimation(object.res);
    if (!animation || !animation->functions.contains(m.function)) {
      fault(m.object + " has no function \"" + m.function + "\"");
    }
  }
  if (!m.sound.empty() && !assets.FindSound(Sounds::Path(m.sound))) {
    fault("there is no sound " + m.sound);
  }
  if (!m.text.empty() && !game_.engine.strings.Has(m.text)) fault("there is no text " + m.text);
  const auto& names = game_.chapter.progress_names;
  for (const std::string& event : {m.event, m.other_event}) {
    // Names with these prefixes aren't expected in the progress list, which lets a touch be called
    // "anm_bird".
    if (event.empty() || event.starts_with("xx_") || event.starts_with("anm_")) continue;
    if (std::find(names.begin(), names.end(), event) == names.end()) {
      fault("the chapter's progress list has no " + event);
    }
  }
}

/// Nobody can click or use what only a later event brings out.
void Story::CheckOrder(std::vector<std::string>& faults) const {
  const auto& rooms = game_.chapter.room_names;
  // With only some of the rooms there, the missing row could belong to one of the others, so the
  // check for rows is left out.
  const bool all_there = std::all_of(rooms.begin(), rooms.end(),
                                     [this](const std::string& room) { return game_.Place(room); });
  std::map<std::string, size_t> position;
  for (const std::string& event : game_.chapter.progress_names) {
    // Positions count from 0 in the order of the list. A name that comes twice keeps its first
    // position.
    position.emplace(event, position.size());
    const bool needs_row = event.starts_with("get_") || event.starts_with("use_");
    if (all_there && needs_row && !game_.hints->Find(event)) {
      faults.push_back(event + ": no row tells how it happens");
    }
  }
  std::map<std::string, size_t> since;  // object or item -> the first event that brings it out
  for (const Mention& m : mentions_) {
    if (!m.given && m.start == Effect::Start::kAsIs) continue;
    size_t& first = since.try_emplace(m.object, position[m.event]).first->second;
    // Where several events bring out the same thing, the earliest one counts.
    first = std::min(first, position[m.event]);
  }
  for (const std::string& event : game_.hints->All()) {
    const HintRecord& hint = *game_.hints->Find(event);
    for (const std::string& needed : {hint.get_obj, hint.inv_obj, hint.use_place}) {
      const auto found = since.find(needed);
      // If "get_rope" stands at 3 and "use_rope" at 2, "inv_rope" is there since 3, and 3 > 2
      // makes it a fault. Equal positions are fine, since an event may bring out what it needs
      // itself.
      if (found != since.end() && found->second > position[event]) {
        faults.push_back(event + ": " + needed + " is only there later in the story");
      }
    }
    engine::Rect area;
    const Object& place = game_.scene[hint.use_place];
    // The point 0, 0 is the middle in the object's own coordinates. A zone with a hole there is
    // reported as well as one without any area.
    if (place.exists() && !(place.HitArea(area) && area.Contains({0, 0}))) {
      faults.push_back(event + ": the middle of " + hint.use_place + " can't be hit");
    }
  }
}

}  // namespace game
