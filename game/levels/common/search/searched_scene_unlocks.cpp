// How things come free that can't be found from the start.

#include <algorithm>

#include "game/levels/common/locks.h"
#include "game/levels/common/search/searched_scene.h"
#include "game/levels/common/speech/narration.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/places.h"
#include "game/shared/events.h"
#include "game/shared/navigation.h"
#include "game/shared/save.h"
#include "game/shared/zones.h"

namespace game {
namespace {

constexpr double kPutTime = 0.5, kBackTime = 0.25;
constexpr double kInHand = 900;  // depth of a part that is carried
constexpr double kStir = 0.2;    // in radians

}  // namespace

// A row that names its part gets just that one, whatever the count says; with parts = 0 and no
// name there are none. For an "eye" with 2 parts the names are spr_cabinet_eye_part_1 and
// spr_cabinet_eye_part_2.
std::vector<std::string> SearchedScene::Parts(const Unlock& unlock) const {
  if (!unlock.part.empty()) return {unlock.part};
  std::vector<std::string> parts;
  for (int i = 1; i <= unlock.parts; ++i) {
    parts.push_back(Name("spr", unlock.thing + "_part_" + std::to_string(i)));
  }
  return parts;
}

std::string SearchedScene::ShadowOf(const std::string& part) const {
  const std::string shadow = part + "_shadow";
  return game_.scene.Exists(shadow) ? shadow : part + "_sh";
}

std::string SearchedScene::Action(const Unlock& unlock) const {
  return (IsInside() ? name_ + "_unmark_" : "unmark_") + unlock.thing;
}

void SearchedScene::Prepare(Unlock& unlock) {
  if (unlock.object.empty()) unlock.object = Name("spr", unlock.thing);
  // No zone is made up for a thing that comes free after a number of finds or through the room.
  if (unlock.zone.empty() && unlock.finds == 0 && unlock.hint.empty()) {
    unlock.zone = Name("gfx", "unmark_" + unlock.thing + "_zone");
  }
  Object& object = game_.scene[unlock.object];
  object.input = false;
  if (!unlock.seen) object.alp = 0;
  for (const std::string& part : Parts(unlock)) {
    MakeDraggable(unlock, part);
    game_.scene.Optional(part + "_put").alp = 0;
  }
  owner_.DefineAction(Action(unlock),
                      [this, &unlock](const std::string& part) { Unmark(unlock, part); });
  game_.events->AddSubscriber(
      name_ + "_unmark_" + unlock.thing, [this, &unlock] { Change(game_, EndOf(unlock)); }, Room());
}

/// What freeing a thing leaves behind.
Effects SearchedScene::EndOf(const Unlock& unlock) const {
  Effects end{Remove(unlock.zone)};
  for (const std::string& part : Parts(unlock)) {
    end.push_back(Remove(part));
    for (const std::string& companion : {ShadowOf(part), part + "_put"}) {
      if (game_.scene.Exists(companion)) end.push_back(Remove(companion));
    }
  }
  end.insert(end.end(), unlock.end.begin(), unlock.end.end());
  // Comes last, so the thing is shown and takes clicks whatever the row's own end did before.
  end.push_back(Apply([this, object = unlock.object] {
    Object& thing = game_.scene[object];
    thing.alp = 1;
    thing.visible = thing.input = true;
  }));
  return end;
}

bool SearchedScene::IsFree(const Unlock& unlock) const {
  return game_.flags->IsUnmarkedTask(name_, unlock.thing);
}

/// Carried in front of everything; what was dropped beside its place goes back.
void SearchedScene::MakeDraggable(const Unlock& unlock, const std::string& part) {
  Object& object = game_.scene[part];
  object.candrag = true;
  object.on_drag_start = [this, part](const engine::Pointer& pointer) {
    pointer.sender->StopAnimation("pos_xy");
    pointer.sender->pos_z = kInHand;
    game_.scene.Optional(ShadowOf(part)).alp = 0;
  };
  // Home and depth are read now, when the handler is made, so they are those of the resting part
  // and not of one carried at kInHand.
  object.on_drop = [this, &unlock, part, home = Point{object.pos_x, object.pos_y},
                    depth = object.pos_z](const engine::Pointer& pointer) {
    if (pointer.home) {
      game_.scene.Optional(ShadowOf(part)).alp = 1;
    } else {
      owner_.Do(Action(unlock), part);
    }
    Object& back = game_.scene[part];
    back.pos_z = depth;
    back.Animate("pos_xy", {{.a = back.pos_x, .b = back.pos_y},
                            {.time = kBackTime, .ease = 2, .a = home.x, .b = home.y}});
  };
}

/// It's enough that an end of the part lies there: a needle is put to a lock with its point.
bool SearchedScene::LiesOnZone(const Unlock& unlock, const std::string& part) const {
  if (std::ranges::count(Parts(unlock), part) == 0) return false;
  if (place_.room == kCloseUpRoom) return game_.places->IntersectCheck(part, unlock.zone);
  const Object& zone = game_.scene[unlock.zone];
  // The zone counts only while the player is where the scene is: in the sub-room for a scene
  // inside, out of it for one that fills the screen.
  return Enabled(zone) && !game_.zones->IsAnim() && game_.navigation->IsInSubRoom() == IsInside() &&
         game_.scene.Overlap(game_.scene[part], zone);
}

/// The answer to a click on what waits for them: those that are still loose move where they lie,
/// and the narrator may have a word for it.
void SearchedScene::StirParts(const Unlock& unlock) {
  // When the lock can't be had, the click is dropped. Otherwise it is held until the stirring
  // ends, and the callback gives it back.
  if (!open_ || !game_.locks->Lock(true)) return;
  game::Action stirs;
  for (const std::string& part : Parts(unlock)) {
    if (IsMarked(part)) continue;
    stirs.push_back(Until([&object = game_.scene[part]](Callback done) {
      const double ang = object.ang;
      object.Animate("ang",
                     {{.a = ang},
                      {.time = 0.1, .a = ang + kStir},
                      {.time = 0.3, .a = ang - kStir},
                      {.time = 0.4, .a = ang}},
                     std::move(done));
    }));
  }
  Perform(game_, {Hear("reserved/aud_get_inv"), Together(std::move(stirs))}, [this, &unlock] {
    game_.locks->Lock(false);
    game_.narration->ShowBbtIfExist(name_ + "_" + unlock.thing);
  });
}

void SearchedScene::Unmark(const Unlock& unlock, std::string part) {
  if (!open_ || IsFree(unlock)) return;
  // A single part needs no naming, so the action may be called without one.
  if (unlock.parts == 1) part = Parts(unlock).front();
  if (unlock.parts > 0) {
    if (!LiesOnZone(unlock, part)) {
      game_.scene.Optional(ShadowOf(part)).alp = 1;
      return;
    }
    Change(game_, {Remove(part)});
  }

  game_.locks->Lock(true);
  game::Action action;
  bool last = true;
  if (unlock.parts > 1) {
    // The part just dropped counts as placed although its mark is set only after the animation. Of
    // 2 parts, the first drop finds the other unmarked and last becomes false; the second leaves
    // it true, and the action of the row follows.
    for (const std::string& other : Parts(unlock)) last &= other == part || IsMarked(other);
    action = {Hear(unlock.sound), Fade(part + "_put", 1, kPutTime)};
  }
  if (last) {
    Change(game_, {Remove(unlock.zone)});
    action.insert(action.end(), unlock.action.begin(), unlock.action.end());
  }
  // Mark and freedom are recorded only when the animation is over; until then the record still has
  // the part as loose. The callback holds its own copies of part and last, as it may run after
  // this method has returned.
  Perform(game_, std::move(action), [this, &unlock, part, last] {
    game_.locks->Lock(false);
    if (unlock.parts > 1) SetMark(part);
    if (last) Free(unlock);
  });
}

void SearchedScene::Free(const Unlock& unlock) {
  // The flag goes first, so that handlers of the event already find the thing free.
  game_.flags->UnmarkTask(name_, unlock.thing);
  game_.events->CallEventHandler(name_ + "_unmark_" + unlock.thing);
}

// --- parts and pieces

std::vector<SearchedScene::Mark> SearchedScene::Marks() const {
  std::vector<Mark> marks;
  for (const Unlock& unlock : row_.unlocks) {
    const std::vector<std::string> parts = Parts(unlock);
    // A single part has no mark, since placing it frees the thing. Names count from 1 and paths
    // from 0: spr_cabinet_eye_part_1 is kept at /eye/0, while the first piece of a key is at
    // /mul/key/key_mul_1.
    for (size_t i = 0; parts.size() > 1 && i < parts.size(); ++i) {
      marks.push_back({parts[i], Value::json_pointer() / unlock.thing / i, IsFree(unlock)});
    }
  }
  for (const Thing& thing : row_.things) {
    for (int i = 0; i < thing.pieces; ++i) {
      const std::string piece = thing.name + "_mul_" + std::to_string(i + 1);
      marks.push_back({Name("spr", piece), Value::json_pointer() / "mul" / thing.name / piece,
                       Left(thing) == 0});
    }
  }
  return marks;
}

bool SearchedScene::IsMarked(const std::string& object) const {
  const Value& state = Record()->state;
  for (const Mark& mark : Marks()) {
    if (mark.object != object) continue;
    // What is free or found outranks the saved state. The contains test comes first, because a
    // missing entry can't be read with at.
    return mark.over || (state.contains(mark.path) && engine::IsSet(state.at(mark.path)));
  }
  return false;
}

bool SearchedScene::IsStuck() const {
  const std::vector<Mark> marks = Marks();
  return std::ranges::any_of(marks, [&](const Mark& mark) {
    // Marks with the same parent belong to one thing. If both parts of an "eye" are marked but it
    // isn't free, none waits, and there would be nothing left to drop on its zone.
    const auto waits = [&](const Mark& other) {
      return other.path.parent_pointer() == mark.path.parent_pointer() && !IsMarked(other.object);
    };
    return !mark.over && std::ranges::none_of(marks, waits);
  });
}

/// Writes the state anew, since a save may hold one of any shape.
void SearchedScene::SetMark(const std::string& object) {
  Value state = Value::object();
  // IsMarked still reads the old record here, so the new state replaces it only after the loop.
  // With part 1 of 2 just placed, /eye/0 becomes 1 and /eye/1 stays 0; entries that belong to no
  // mark are dropped.
  for (const Mark& mark : Marks()) {
    state[mark.path] = mark.object == object || IsMarked(mark.object) ? 1 : 0;
  }
  Record()->state = std::move(state);
}

}  // namespace game
