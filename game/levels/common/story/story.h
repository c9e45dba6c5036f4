// The story, told in rows: take this, use that here, click there; then a prop plays, things appear
// and disappear, the next step opens.
//
//   Spot shed = DefineZone("zz_shed");
//   shed.Add(Use{.event = "use_scissors",
//                .place = "gfx_shed_rope",
//                .action = {Play("anm_shed_rope", "cut", "aud_scissors")},
//                .end = {LastFrame("anm_shed_rope", "cut")},
//                .logic = {Enable("spr_shed_box")},
//                .need = Need{"anm_shed_rope", "swing", "aud_rope"},
//                .next = {"get_box"}});
//
// From a row come the hint record, the handlers of the event's phases, the action under the event's
// name, the answer to a click without the item, what a click or drop on its objects does, and the
// way those objects start. The phases of an event E:
//   inv    the item enters or leaves the inventory      at once, wherever the player is
//   beg    what the player used is gone                 in the room
//   end    the look that the action leaves behind       in the room
//   logic  what becomes possible next                   at once
// After a load the same phases of every event that is done run again, without the action between
// them. So `end` puts things where the action left them and never moves anything.
//
// An object waits unseen, or without input, when the first thing that the story does with it is to
// show it, or to give it input. Everything else starts as the scene file says.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "game/levels/common/hint/hints.h"
#include "game/shared/place.h"
#include "game/shared/zones.h"

namespace game {

// --- effects

struct Act;

/// What an event changes at once. With `When` it only applies if all those events are done too;
/// where two can come in either order, both rows say it. Each can also be a step of an action.
struct Effect {
  enum Trait { kSeen = 1, kInput = 2 };

  std::vector<std::string> objects;
  std::function<void(Game&, Object&)> apply;
  int gives = 0, takes = 0;  // traits of its objects
  std::string function;      // that the animated objects must have
  std::string parent;        // that they are to hang below
  std::optional<double> alpha;
  std::vector<std::string> when;

  Effect When(std::vector<std::string> events) && {
    when = std::move(events);
    return std::move(*this);
  }
  operator Act() const;
};
using Effects = std::vector<Effect>;
void Change(Game& game, const Effects& effects);

namespace detail {
Effect EnableAll(std::vector<std::string> objects);
Effect ShowAll(std::vector<std::string> objects);
Effect HideAll(std::vector<std::string> objects);
Effect DisableAll(std::vector<std::string> objects);
Effect RemoveAll(std::vector<std::string> objects);
}  // namespace detail

/// Seen, clickable, active.
Effect Enable(auto... objects) { return detail::EnableAll({objects...}); }
/// Seen.
Effect Show(auto... objects) { return detail::ShowAll({objects...}); }
/// Unseen; a click still hits it.
Effect Hide(auto... objects) { return detail::HideAll({objects...}); }
/// Unseen and not clickable.
Effect Disable(auto... objects) { return detail::DisableAll({objects...}); }
/// Gone for good.
Effect Remove(auto... objects) { return detail::RemoveAll({objects...}); }
Effect Input(std::string object, bool on = true);
Effect Alpha(std::string object, double alpha);
Effect LastFrame(std::string anim, std::string function);
Effect Frame(std::string anim, std::string function, double frame = 0);
Effect Loop(std::string anim, std::string function);  // plays on and on
Effect Attach(std::string object, std::string parent);
Effect OpenGate(std::string gate);           // a way to another place: enabled, and it glows
Effect Apply(std::function<void()> change);  // what no word says; must give the same result twice

// --- actions

/// One step of an action. Steps follow each other; each says when it is over.
struct Act {
  std::function<void(Game&, Callback done)> run;
  std::string object, function, sound, text;  // what it needs
  std::vector<Act> parts;                     // what it consists of
  std::vector<Effect> effects;                // what it changes
  bool awaited = true;                        // its parts are over before the next step
  std::vector<std::string> choice;            // when all of these are done, the first of two parts
  std::shared_ptr<Callback> begun;            // of a move: called as it begins; its copies share it
};
using Action = std::vector<Act>;

Act Play(std::string anim, std::string function, std::string sound = "");
Act Film(std::string video, std::string sound = "");  // a video in the scene, from its start
Act Fade(std::string object, double alpha, double seconds, int ease = 0);
Act Wait(double seconds);
Act Until(std::function<void(Callback done)> step);  // goes on when the step calls back

// These go on at once.
Act Hear(std::string sound);
Act Music(std::string theme);  // once; then what it has interrupted comes back
Act Say(std::string text);     // a word of the narrator
Act CloseZone();               // the room behind it moves again when it has closed
Act Then(std::function<void()> step);

Act InOrder(Action acts);    // several as one
Act Together(Action acts);   // goes on when the last one is over
Act FirstOf(Action acts);    // goes on when the first one is over
Act Meanwhile(Action acts);  // they run in order, and nobody waits for them
/// By whether all those events are done, as for the second of a pair.
Act If(std::vector<std::string> events, Action then, Action otherwise = {});

/// Runs the steps in order and calls back after the last, never inside this call.
void Perform(Game& game, Action action, Callback end = {});

// --- rows

/// The answer to a click on a use place without the item: a small move, then a word.
struct Need {
  std::string anim, function, sound;
  std::string text;  // narration id; "need_" and the event's name unless given
  Action action;     // a move that is more than one function
  Callback instead;  // another answer altogether
};

struct Take {
  std::string event;       // "get_rope"
  std::string object;      // "spr_PLACE_rope" unless given; flies into the inventory
  std::string item;        // "inv_rope" unless given, or what it is a part of
  bool draggable = true;   // false: a complex item, which a click opens
  std::string first = {};  // a take that happens in its place as long as that isn't done
  Effects inv = {}, beg = {}, end = {}, logic = {};
  Callback arrived = {};               // when the item has reached the inventory
  std::vector<std::string> next = {};  // events of the room that follow by themselves
  Callback then = {};
  Callback customhint = {};
};

struct Use {
  std::string event;       // "use_rope" or "use_rope_WHERE"
  std::string item;        // "inv_rope" unless given
  std::string place;       // "gfx_PLACE_rope_zone" unless given; a click zone goes, a prop stays
  std::string early = {};  // clicked while the place sleeps; it stirs, and has "bbt_early_NAME" or
                           // nothing to say
  Callback before = {};    // before anything else
  Action action = {};
  Effects inv = {}, beg = {}, end = {}, logic = {};
  std::optional<Need> need = std::nullopt;
  bool after_text = false;  // the narration "after_EVENT" follows
  std::vector<std::string> next = {};
  Callback then = {};
  Callback customhint = {};
};

/// A good idea that doesn't work: the wrong one of two places, or the right one while something is
/// in the way that has to be clicked. It gets an answer of its own instead of the shrug.
struct Nearly {
  std::vector<std::string> items;  // "inv_key"
  std::string place;               // where they are dropped
  std::string text = {};           // narration id, or ...
  Callback instead = {};           // ... what happens, or ...
  std::string use = {};            // ... the use that was meant, for twins that look alike
};

/// Something to click: a prop, a person, a puzzle in a zone that is solved by clicking.
struct Click {
  std::string event;  // "clk_door"
  std::string place;  // "gfx_PLACE_clk_door_zone" unless given
  Action action = {};
  Effects beg = {}, end = {}, logic = {};
  bool after_text = false;
  std::vector<std::string> next = {};
  Callback then = {};
  Callback customhint = {};
  std::string follows = {};  // once that is done, it doesn't wait for a click: Story::Follow
};

/// A small thing that moves and sounds when it is touched, and that is all.
struct Touch {
  std::string name;        // "xx_door", or that of the animated object
  std::string place = {};  // what is clicked, unless it is the animated object itself
  std::string anim = {}, function, sound;
  bool once = false;       // it stays as it is then, until the next load
  std::string until = {};  // the event from which on something else answers in its place
};

/// What a room changes about itself when something happens elsewhere; runs when the player comes
/// by.
struct React {
  std::string event;
  Effects end = {};
  Callback then = {};
};

/// A note that grows to be read.
struct Read {
  std::string note;         // "spr_shed_note"
  std::string opened = {};  // "spr_shed_note_big" unless given
  std::string text = {};    // narration once it is open
  bool keeps_open = false;  // its zone is never complete, so that it can always be read again
  std::string once = {};    // the action that follows its only reading, and takes it away
};

/// Coming into the room. The first time is the event "opn_ROOM", with the narration of that name
/// where there is one.
struct Arrival {
  std::string ambience = {};
  Effects end = {}, logic = {};
  Callback then = {};  // the first time
};

struct Talk;    // in cutscenes.h
struct Search;  // in search.h
struct Puzzle;  // in board_puzzle.h

/// Where rows happen: the room itself, one of its zones, a minigame or a close-up. When nothing is
/// left to do in one of the last three, the player is led out of it.
class Spot {
 public:
  Spot(PlaceModule& owner, Game& game, std::string room, std::string zz, std::string zz_gate);

  void Add(Take row);
  void Add(Use row);
  void Add(Nearly row);
  void Add(Click row);
  void Add(Touch row);
  void Add(React row);
  void Add(Read row);
  void Add(Arrival row);
  void Add(Talk row);
  void Add(Search row);
  void Add(Puzzle row);

  ZoneHooks& hooks();  // of a zone
  const std::string& name() const { return zz_.empty() ? room_ : zz_; }

 private:
  /// What every event comes down to.
  struct Row {
    std::string event;
    HintRecord hint;
    Callback before;
    Action action;
    Effects inv, beg, end, logic;
    bool after_text = false;
    std::vector<std::string> next;
    Callback then;
    std::string first;
  };
  HintRecord Record(HintType type) const;
  void Tell(Row row);
  void Mention(const Row& row);
  void Subscribe(const Row& row);
  void Happen(const std::shared_ptr<const Row>& row, const std::string& dragged) const;
  void Conclude(const Row& row) const;
  Callback Answer(const std::string& event, Need need, bool in_words);
  /// Clicks and cursors for what the scene leaves unbound.
  void Bind(const std::string& object, int cursor, std::function<void()> press);
  static Effect Finished(const std::string& place);
  std::string ShortPlace() const;
  std::string HandlersRoom() const;

  PlaceModule& owner_;
  Game& game_;
  std::string room_, zz_, zz_gate_;
  bool close_up_;
};

/// A room that is told in rows.
class StoryPlace : public PlaceModule {
 public:
  using PlaceModule::PlaceModule;

  // Of the puzzle that the player looks at.
  void Reset() override;
  void Skip() override;
  std::optional<std::string> GetInfoId() override;
  void SmartScreenShotStep() override;

 protected:
  Spot Here();  // the room itself
  Spot DefineZone(const std::string& zone, const ZoneOptions& options = {});
  Spot CloseUp(const std::string& item);  // "rope": what happens inside "inv_complex_rope"
  /// This minigame or hidden-object scene, which that room leads to.
  Spot EnteredFrom(const std::string& room);

  // A film may greet the player. Until it covers the screen, the room is dark and silent and
  // answers nothing.
  virtual std::string DueFilm() const { return ""; }  // its event, while it is yet to be seen
  std::string Unseen(const std::string& done) const;  // this event, or "" once it is done
  /// The film's row ends with this. Without one it follows when the story passes over the film.
  void FilmIsOver();
  /// Sounds, and what else a room has when it isn't dark.
  virtual void Wake(bool /*after_film*/) {}

 private:
  void BeforeHook(Step step) final;

  bool dark_ = false;
};

/// What all rows of a chapter say about its scenes, for the start and for the checker.
class Story {
 public:
  explicit Story(Game& game) : game_(game) {}

  enum class Loaded { kNever, kAtOnce, kInRoom };  // when a load repeats an effect

  // Each for an event, or for "" where it belongs to none.
  void Note(const std::string& event, const Effect& effect, Loaded loaded = Loaded::kNever);
  void Note(const std::string& event, const Act& act);
  void Need(const std::string& event, const std::string& object);
  void Give(const std::string& event, const std::string& item);
  void Text(const std::string& event, const std::string& key);
  void Call(const std::string& event, const PlaceModule& module, const std::string& action);
  /// Tells of an action that waits for something in the room while the zone in front is open.
  void WarnIfFrozen(const std::string& event, const std::string& room, const Action& action) const;

  bool Gives(const std::string& item) const;

  /// Once the cause is done, the event begins by itself, as soon as the player stands in the room
  /// and nothing is in front of it or under way. If he is led away before, that is his next visit.
  void Follow(const std::string& cause, const std::string& event, PlaceModule& room);
  /// It begins when he has come back out of a zone; nothing else can be clicked until then.
  bool IsGoingOn() const;

  /// What a room shows of its zones: each thing in it that an event of a zone changes, with the
  /// gate of that zone.
  std::map<std::string, std::string> SeenFromAfar() const;

  /// What has to happen before the object can be worked, if that can be done now in the same place:
  /// a use, a talk, or what has a word "bbt_before_EVENT" of its own. Else "".
  std::string Awaits(const std::string& object) const;
  /// Whoever comes too early, with a thing or without, is answered by that. False: nothing is
  /// awaited.
  bool AnswerEarly(const std::string& object) const;

  /// Puts everything that an event brings out later into its waiting state. What is seen and can't
  /// be worked yet then answers for the first thing that it lacks: in a zone what lacks a part, in
  /// a room what lacks a talk. Once, before the replay.
  void SetStage();

  /// An event whose record was damaged or is missing counts as done when one that is done needs it,
  /// or when all before it and one after it are done. What can't begin before it is done hasn't.
  /// Once, before the replay.
  void RecoverLostFlags();

  /// What is misspelt, missing or wanted before it is there, one line each.
  std::vector<std::string> Check() const;

 private:
  struct Mention {
    std::string event, object, function, sound, text, action;
    const PlaceModule* module = nullptr;  // that must have the action
    std::vector<std::string> when;
    int gives = 0, takes = 0;
    Loaded loaded = Loaded::kNever;
    bool item = false;  // the object comes into the inventory
  };
  struct Sequel {
    std::string cause, event, room;
  };
  using Faults = std::set<std::string>;
  using Positions = std::map<std::string, size_t, std::less<>>;

  bool IsTold(const std::string& event) const;  // by a person, or in a word of its own
  std::vector<std::string> StepsBefore(const std::string& object) const;
  /// Something to click behind the object, until the event.
  void StandIn(const std::string& object, const std::string& until, bool hover);
  Positions InStory() const;  // of each event
  /// By object and trait, from which position on it has what it lacks at the start.
  std::map<std::pair<std::string, int>, size_t> BroughtOut() const;
  bool Needs(const HintRecord& later, const std::string& event) const;
  bool IsMissing(const std::string& object) const;
  void CheckNames(const Mention& mention, Faults& faults) const;
  void CheckPlaces(Faults& faults) const;
  void CheckItems(Faults& faults) const;
  void CheckOrder(Faults& faults) const;
  void CheckLoadElsewhere(Faults& faults) const;

  Game& game_;
  std::vector<Mention> mentions_;
  std::vector<Sequel> sequels_;
};

}  // namespace game
