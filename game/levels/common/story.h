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
//                .then = [this] { Do("get_box"); }});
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
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "game/levels/common/hints.h"
#include "game/shared/place.h"
#include "game/shared/zones.h"

namespace game {

// --- effects

/// What an event changes at once. With `When` it only applies if all those events are done too;
/// where two can come in either order, both rows say it.
struct Effect {
  enum class Start { kAsIs, kUnseen, kNoInput, kOff };  // how its objects wait for it

  std::vector<std::string> objects;
  std::function<void(Game&, Object&)> apply;
  Start start = Start::kAsIs;
  std::string function;  // that the animated objects must have
  std::vector<std::string> when;

  Effect When(std::vector<std::string> events) && {
    when = std::move(events);
    return std::move(*this);
  }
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

template <typename... Names>
Effect Enable(Names... objects) {
  return detail::EnableAll({objects...});
}  // seen, clickable, active
template <typename... Names>
Effect Show(Names... objects) {
  return detail::ShowAll({objects...});
}  // seen
template <typename... Names>
Effect Hide(Names... objects) {
  return detail::HideAll({objects...});
}  // unseen
template <typename... Names>
Effect Disable(Names... objects) {
  return detail::DisableAll({objects...});
}  // unseen, not clickable
template <typename... Names>
Effect Remove(Names... objects) {
  return detail::RemoveAll({objects...});
}  // gone for good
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
};
using Action = std::vector<Act>;

Act Play(std::string anim, std::string function, std::string sound = "");
Act Film(std::string video, std::string sound = "");  // a video in the scene, from its start
Act Fade(std::string object, double alpha, double seconds, int ease = 0);
Act Wait(double seconds);
Act Hear(std::string sound);                         // goes on at once
Act Then(std::function<void()> step);                // goes on at once
Act Until(std::function<void(Callback done)> step);  // goes on when the step calls back
Act Together(Action acts);                           // goes on when the last one is over
Act CloseZone();

/// Runs the steps in order and calls back after the last, never inside this call.
void Perform(Game& game, Action action, Callback end);

// --- rows

/// The answer to a click on a use place without the item: a small move, then a word.
struct Need {
  std::string anim, function, sound;
  std::string text;  // narration id; "need_" and the event's name unless given
  Callback instead;  // another answer altogether
};

struct Take {
  std::string event;      // "get_rope"
  std::string object;     // "spr_PLACE_rope" unless given; flies into the inventory
  std::string item;       // "inv_rope" unless given, or what it is a part of
  bool draggable = true;  // false: a complex item, which a click opens
  Effects inv = {}, beg = {}, end = {}, logic = {};
  Callback arrived = {};  // when the item has reached the inventory
  Callback then = {};
  Callback customhint = {};
};

struct Use {
  std::string event;     // "use_rope" or "use_rope_WHERE"
  std::string item;      // "inv_rope" unless given
  std::string place;     // "gfx_PLACE_rope_zone" unless given; a click zone goes, a prop stays
  Callback before = {};  // before anything else
  Action action = {};
  Effects inv = {}, beg = {}, end = {}, logic = {};
  std::optional<Need> need = std::nullopt;
  bool after_text = false;  // the narration "after_EVENT" follows
  Callback then = {};
  Callback customhint = {};
};

/// Something to click: a prop, a person, a puzzle in a zone that is solved by clicking.
struct Click {
  std::string event;  // "clk_door"
  std::string place;  // "gfx_PLACE_clk_door_zone" unless given
  Action action = {};
  Effects beg = {}, end = {}, logic = {};
  bool after_text = false;
  Callback then = {};
  Callback customhint = {};
};

/// A small thing that moves and sounds when it is touched, and that is all.
struct Touch {
  std::string name;        // "xx_door", or that of the animated object
  std::string place = {};  // what is clicked, unless it is the animated object itself
  std::string anim = {}, function, sound;
  bool once = false;  // it stays as it is then, until the next load
};

/// What a room changes about itself when something happens elsewhere; runs when the player comes
/// by.
struct React {
  std::string event;
  Effects end = {};
  Callback then = {};
};

struct Talk;    // in scenes.h
struct Search;  // in scene_form.h
struct Puzzle;  // in board_puzzle.h

/// Where rows happen: the room itself, one of its zones, a minigame or a close-up.
class Spot {
 public:
  Spot(PlaceModule& owner, Game& game, std::string room, std::string zz, std::string zz_gate);

  void Add(Take row);
  void Add(Use row);
  void Add(Click row);
  void Add(Touch row);
  void Add(React row);
  void Add(Talk row);
  void Add(Search row);
  void Add(Puzzle row);

  ZoneHooks& hooks();  // of a zone
  const std::string& name() const { return zz_.empty() ? room_ : zz_; }

 private:
  struct Phases {
    Effects inv, beg, end, logic;
  };
  HintRecord Record(HintType type) const;
  void Mention(const std::string& event, const Phases& phases, const Action& action);
  /// Clicks and cursors for what the scene leaves unbound.
  void Bind(const std::string& object, int cursor, std::function<void()> press);
  void Subscribe(const std::string& event, bool take, bool use, Phases phases);
  void Finish(const std::string& event, bool after_text, const Callback& then);
  std::string ShortPlace() const;

  PlaceModule& owner_;
  Game& game_;
  std::string room_, zz_, zz_gate_;
  bool close_up_;
};

/// A room that is told in rows.
class StoryPlace : public PlaceModule {
 public:
  using PlaceModule::PlaceModule;

  void Reset() override;  // the puzzle that the player looks at
  void Skip() override;

 protected:
  Spot Here();  // the room itself
  Spot DefineZone(const std::string& zone, const ZoneOptions& options = {});
  Spot CloseUp(const std::string& item);  // "rope": what happens inside "inv_complex_rope"
  /// This minigame or hidden-object scene, which that room leads to.
  Spot EnteredFrom(const std::string& room);
};

/// What all rows of a chapter say about its scenes, for the start and for the checker.
class Story {
 public:
  explicit Story(Game& game) : game_(game) {}

  void Note(const std::string& event, const Effect& effect);
  void Note(const std::string& event, const Act& act);
  void Need(const std::string& event, const std::string& object);
  void Give(const std::string& event, const std::string& item);
  void Text(const std::string& event, const std::string& key);

  /// Puts everything that an event brings out later into its waiting state. Once, before the
  /// replay.
  void SetStage();

  /// What is misspelt, missing or wanted before it is there, one line each.
  std::vector<std::string> Check() const;

 private:
  struct Mention {
    std::string event, object, function, sound, text, other_event;
    Effect::Start start = Effect::Start::kAsIs;
    bool must_exist = false, given = false;
  };
  void CheckNames(const Mention& mention, std::vector<std::string>& faults) const;
  void CheckOrder(std::vector<std::string>& faults) const;

  Game& game_;
  std::vector<Mention> mentions_;
};

}  // namespace game
