#include "game/levels/common/story/seams.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "game/levels/common/motion/moves.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/places.h"
#include "game/shared/names.h"

namespace game {
namespace {

constexpr double kSetOut = 0.35;  // seconds from the hand to the way of a move
constexpr double kFade = 0.2;     // the longest in which the picture from the hand leaves

/// What a function moves about and has this picture, or is named after the item, if one is given. A
/// part may hold it alone.
Object* Carried(const Object& mover, const engine::Function& function, const std::string& picture,
                const std::string& item = "") {
  for (Object* part : mover.DrawOrder()) {
    if (!part->visible || !function.tags.contains(part->anim_tag)) continue;
    if (part->DrawOrder().size() == 1) part = part->DrawOrder().front();
    if (!part->res.empty() && part->res == picture) return part;
    if (!item.empty() && part->name().ends_with("_" + ShortName(item))) return part;
  }
  return nullptr;
}

double SizeOnScreen(const Object& object) {
  const engine::Transform place = object.World();
  return std::max(object.DrawnSize().w, object.DrawnSize().h) * std::hypot(place.a, place.b);
}

/// From where it was held, and as large as there; after a moment it is on its own way.
void SetOut(Object& thing, const Object& held) {
  const engine::Properties way = thing;
  const double larger = SizeOnScreen(held) / SizeOnScreen(thing);
  thing.scale_x *= larger;
  thing.scale_y *= larger;
  thing.ang += std::remainder(held.ang - thing.World().angle(), 2 * std::numbers::pi);
  Point hand{held.pos_x, held.pos_y};
  thing.ToOwn(hand);
  const auto turned = engine::Transform::Of({}, thing.ang, thing.scale_x, thing.scale_y);
  const Point shift = turned({hand.x - thing.drawoff_x, hand.y - thing.drawoff_y});
  thing.pos_x += shift.x;
  thing.pos_y += shift.y;
  for (const auto& [name, property] : {std::pair{"pos_x", &engine::Properties::pos_x},
                                       {"pos_y", &engine::Properties::pos_y},
                                       {"ang", &engine::Properties::ang},
                                       {"scale_x", &engine::Properties::scale_x},
                                       {"scale_y", &engine::Properties::scale_y}}) {
    thing.Animate(name, {{.a = thing.*property}, {.time = kSetOut, .ease = 3, .a = way.*property}});
  }
}

void Vanish(Object& picture, double from, double to) {
  picture.Animate("alp", {{.a = 1}, {.time = from, .a = 1}, {.time = to, .a = 0}},
                  [&picture] { picture.Delete(); });
}

}  // namespace

// --- what leaves the hand

void Seams::LetGo(const std::string& item) {
  Object &thing = game_.scene[item], &front = game_.scene.drag_layer();
  if (!thing.HangsBelow(front)) return;
  Object& picture = game_.scene.Clone(thing, front, " let go");
  const engine::Transform place = thing.World();
  Put(picture, {place.x, place.y});
  picture.ang = place.angle();
  picture.scale_x = picture.scale_y = std::hypot(place.a, place.b);
  picture.bake = true;
  item_ = item;
  held_ = picture.name();
  Vanish(picture, 0, kFade);
}

/// A move takes it along, or shows it with its next picture.
void Seams::TakeOver(const Object& mover, const engine::Function& function) {
  Object& held = game_.scene[held_];
  Object* carried = Carried(mover, function, held.res, item_);
  if (carried && SizeOnScreen(*carried) > 1) {  // else it comes out of nothing, as a picture does
    SetOut(*carried, held);
    held_.clear();
    return carried->res == held.res ? held.Delete() : Vanish(held, 0, kFade);
  }
  const auto [from, whole] = function.FirstChange();
  const double to = std::min(whole, from + kFade);
  const double gone = game_.engine.timeline.now() + to;
  if (gone >= gone_) return;  // the row shows it before that
  gone_ = gone;
  Vanish(held, from, to);
}

// --- the moves

/// Of an action as it will be played now.
const Act* Seams::LastMoveIn(const Act& act) const {
  if (!act.function.empty()) return &act;
  if (!act.choice.empty()) {
    return LastMoveIn(act.parts[game_.flags->CheckRequirements(act.choice) ? 0 : 1]);
  }
  for (size_t i = act.awaited ? act.parts.size() : 0; i > 0; --i) {
    if (const Act* move = LastMoveIn(act.parts[i - 1])) return move;
  }
  return nullptr;
}

const Act* Seams::LastMove(const Action& action) const {
  for (size_t i = action.size(); i > 0; --i) {
    if (const Act* move = LastMoveIn(action[i - 1])) return move;
    if (!action[i - 1].object.empty()) return nullptr;  // a film or a fade shows the rest
  }
  return nullptr;
}

void Seams::Watch(const Act& act) {
  if (act.begun) {
    *act.begun = [seams = weak_from_this(), &act] {
      if (const auto watching = seams.lock()) watching->Begun(act);
    };
  }
  for (const Act& part : act.parts) Watch(part);
}

void Seams::Follow(const Effects& beg, const Action& action) {
  const auto shows = [](const Effect& effect) { return (effect.gives & Effect::kSeen) != 0; };
  if (std::ranges::any_of(beg, shows)) gone_ = game_.engine.timeline.now() + kFade;
  last_ = LastMove(action);
  for (const Act& act : action) Watch(act);
}

void Seams::Begun(const Act& move) {
  const Object& mover = game_.scene[move.object];
  const engine::Animation* animation = game_.engine.assets.FindAnimation(mover.res);
  if (!animation || !animation->functions.contains(move.function)) return;
  const engine::Function& function = animation->functions.at(move.function);
  if (game_.scene.Exists(held_)) TakeOver(mover, function);
  if (last_ && move.begun == last_->begun && coming_.empty()) BringOut(mover, function);
}

// --- what the row brings out

std::map<Object*, Seams::Look> Seams::Afterwards() const {
  std::map<Object*, Look> looks;
  for (const Effect& effect : outcome_) {
    std::vector<std::string> others = effect.when;
    std::erase(others, event_);
    if (!game_.flags->CheckRequirements(others)) continue;
    for (const std::string& name : effect.objects) {
      Object& thing = game_.scene[name];
      Look& look = looks.try_emplace(&thing, Look{thing.visible, thing.alp}).first->second;
      if ((effect.gives | effect.takes) & Effect::kSeen) look.seen = effect.gives != 0;
      if (effect.alpha) look.alp = *effect.alpha;
    }
  }
  return looks;
}

/// With the last picture of the last move, if both are in one place: nothing that is opened stands
/// empty. What the move itself carries to its place is seen there already.
void Seams::BringOut(const Object& mover, const engine::Function& function) {
  const auto [from, to] = function.LastChange();
  const std::string place = game_.places->GetOwnerPlace(mover.name());
  for (const auto& [thing, look] : Afterwards()) {
    const Look before{thing->visible, thing->alp};
    if (!look.Shows() || before.Shows() || thing->moving()) continue;
    if (Carried(mover, function, thing->res)) continue;
    if (game_.places->GetOwnerPlace(thing->name()) != place) continue;
    coming_[thing] = before;
    thing->visible = true;
    thing->Animate("alp", {{.a = 0}, {.time = from, .a = 0}, {.time = to, .a = look.alp}});
  }
}

void Seams::End() {
  for (const auto& [thing, before] : coming_) {
    thing->StopAnimation("alp");
    thing->visible = before.seen;
    thing->alp = before.alp;
  }
}

}  // namespace game
