/*
 * Shows where to click or drag: a glow on an inventory item or companion, or lights that gather
 * around an object in the scene. HintShowAnm chooses between the two. Both hang their emitters on
 * a holder named after the target, and that holder, while it lives, blocks a second sparkle on the
 * same target. Holders delete themselves when their fade ends; their names stay in holders_ until
 * DeleteHintFx.
 */
#include "game/levels/common/hint/sparkle.h"

#include <cmath>
#include <numbers>
#include <set>

#include "game/levels/common/motion/transitions.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/items.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"
#include "game/shared/rooms.h"
#include "game/shared/zones.h"

namespace game {
namespace {

constexpr const char* kCloseFrame = "obj_int_frame_subroom_button";
const std::string kHolder = "obj_hint_";
constexpr int kFlyers = 6;
constexpr double kFar = 500, kNear = 40;  // radius of the circles that they fly between

}  // namespace

std::vector<Point> Sparkle::GetCircleCoord(int count, double radius, double shift) {
  std::vector<Point> points;
  for (int i = 1; i <= count; ++i) {
    // With six points and no shift the first lies at 60 degrees and the last at 360; a shift of -1
    // starts them at 0. A count of zero gives an empty list, as the loop never runs.
    const double angle = 2 * std::numbers::pi / count * (i + shift);
    points.push_back({std::cos(angle) * radius, std::sin(angle) * radius});
  }
  return points;
}

void Sparkle::SetGHOMask() {
  constexpr double kAbove = 100;  // a gate reaches higher than its lights
  for (const std::string& scene : game_.chapter.room_names) {
    const HintRecord* win = game_.hints->Find("win_" + ShortName(scene));
    if (!scene.starts_with("ho_") || !win) continue;
    Object& gate = game_.scene.Optional(win->zz_gate);
    engine::Rect area;
    const std::string name = "spr_" + ShortName(win->zz_gate) + "_ghomask";
    // A gate without a hit area gets no mask, and one whose mask already exists is left alone.
    if (!gate || !gate.HitArea(area) || game_.scene.Exists(name)) continue;
    Object& mask = game_.scene.Create(name, engine::Kind::kSprite);
    mask.visible = mask.input = false;
    // The mask covers 80% of what remains below the top 100 units. A hit area of 300 by 400 gives
    // a mask of 240 by 240, placed 150 across and 250 down from the area's corner.
    mask.width = 0.8 * area.w;
    mask.height = 0.8 * (area.h - kAbove);
    mask.pos_x = area.x + area.w / 2;
    mask.pos_y = area.y + (area.h + kAbove) / 2;
    mask.AttachTo(gate);
    gate.mask = name;
  }
}

void Sparkle::HintShowAnm(const std::string& target, bool close_up_layer) {
  const auto& carried = game_.navigation->carried;
  // While something is carried, its button stands for the item itself, so the sparkle goes to the
  // item.
  if (carried && target == carried->button) return HintShowAnm(carried->item);
  Scene& scene = game_.scene;
  if (!scene.Exists(target) || scene.Optional(kHolder + target).Lives()) return;
  AskConsole(game_, "target_name", {target});
  if (target.starts_with("inv_") || game_.items->companions.contains(target)) {
    OnItem(target);
  } else {
    OnScene(target, Layer(close_up_layer));
  }
}

std::vector<std::string> Sparkle::show_hint() const {
  // holders_ can name one target several times, once for each sparkle shown since the last
  // DeleteHintFx; the set merges them and sorts the result.
  std::set<std::string> targets;
  for (const std::string& holder : holders_) {
    if (game_.scene.Optional(holder).Lives()) targets.insert(holder.substr(kHolder.size()));
  }
  return {targets.begin(), targets.end()};
}

/// The sparkle moves with what shows its target.
std::string Sparkle::Layer(bool close_up_layer) const {
  if (close_up_layer) return "int_complex_inv_impl";
  const auto zone = game_.navigation->GetCurrentSubRoom();
  if (!zone) return game_.rooms->GetCurrent();
  const char* frame = ZoneTransitions::kFrame;
  // A zone that is owned, or any zone when no frame exists, carries the sparkle itself; otherwise
  // the frame does.
  return game_.zones->IsSubRoomOwned(*zone) || !game_.scene.Exists(frame) ? *zone : frame;
}

Object& Sparkle::Holder(const std::string& target) {
  const std::string name = kHolder + target;
  game_.scene.Optional(name).Delete();  // it stands still in a place that the player has left
  Object& holder = game_.scene.Create(name, engine::Kind::kGroup);
  holder.pos_z = 1000;
  holder.input = false;
  holders_.push_back(name);
  return holder;
}

Object& Sparkle::Emitter(Object& holder, const std::string& name, const char* particles) {
  Object& emitter = game_.scene.Create(name, engine::Kind::kEmitter);
  emitter.res = std::string("assets/interface/resources/fx/hint/") + particles;
  emitter.AttachTo(holder);
  emitter.RestartEmitter();
  return emitter;
}

/// Six lights fly in from all sides and turn into a ring around the target.
void Sparkle::OnScene(const std::string& target, const std::string& layer) {
  const bool in_own_zone = game_.zones->IsSubRoomOwned(layer);
  // The flight takes 0.8 s in an owned zone, except towards its exit button, and 1 s elsewhere.
  // The lights then stay for 1.5 s and fade for 0.4 s, so the holder is gone after 2.7 or 2.9 s.
  const double fly = in_own_zone && target != game_.zones->GetSubRoomExitButton() ? 0.8 : 1;
  const double shown = fly + 1.5;

  Object& holder = Holder(target);
  if (target == kCloseFrame) {
    holder.AttachTo(target);
  } else {
    // The holder becomes a child of the layer, so the target's position is needed in the layer's
    // coordinates.
    const Point at = game_.scene[target].PositionIn(game_.scene[layer]);
    holder.pos_x = at.x;
    holder.pos_y = at.y;
    holder.AttachTo(layer);
  }
  holder.alp = 0;
  holder.Animate(
      "alp",
      {{.a = 0}, {.time = 0.4, .a = 1}, {.time = shown, .a = 1}, {.time = shown + 0.4, .a = 0}},
      [&holder] { holder.Delete(); });
  // The holder makes half a turn during the flight, which bends the straight paths of the lights
  // into a swirl.
  holder.Animate("ang", {{.a = 0}, {.time = fly, .a = -std::numbers::pi}});

  // The shift of -1 puts each start one step behind its end: the first light flies from (500, 0)
  // to about (20, 34.6).
  const auto from = GetCircleCoord(kFlyers, kFar, -1), to = GetCircleCoord(kFlyers, kNear);
  for (int i = 0; i < kFlyers; ++i) {
    Object& light =
        Emitter(holder, "pfx_hint_" + target + "_" + std::to_string(i + 1), "fx_hint01");
    light.Animate(
        "pos_xy",
        {{.a = from[i].x, .b = from[i].y}, {.time = fly, .ease = 2, .a = to[i].x, .b = to[i].y}},
        [&light] {
          light.StopEmitter();  // its last sparks still fade
          // A light goes 1.5 s after landing, just as the holder begins to fade, so it is deleted
          // before its holder.
          light.StartTimer(1.5, [&light] { light.Delete(); });
        });
  }
  // `target` is captured by value because the timer fires after this call has returned. The ring
  // appears as the lights land, or 0.2 s later after the shorter flight.
  holder.StartTimer(1, [this, &holder, target] {
    Object& ring = Emitter(holder, "pfx_hint_" + target + "_center", "fx_hint_ring");
    ring.scale_x = ring.scale_y = 1.6;
  });
}

void Sparkle::OnItem(const std::string& item) {
  game_.iface->InventoryOpen();
  game_.iface->InventoryShowObject(item);
  Object& holder = Holder(item);
  // Attached to the item itself, the glow follows it when the inventory moves.
  holder.AttachTo(item);
  holder.Animate("alp", {{.a = 1}, {.time = 2.5, .a = 1}, {.time = 2.8, .a = 0}},
                 [&holder] { holder.Delete(); });
  Object& glow = Emitter(holder, "pfx_hint_" + item, "fx_hint_inventory");
  glow.scale_x = glow.scale_y = 1.6;
}

void Sparkle::DeleteHintFx() {
  for (const std::string& holder : holders_) game_.scene[holder].Delete();
  holders_.clear();
  // The open travel dialog's event is forgotten along with the sparkles.
  dialog.clear();
}

// Reaches only holders attached directly to the zone, not those on the frame or on items. Their
// names stay in holders_, where show_hint passes over the ones that no longer live.
void Sparkle::DeleteZzHintFx(const std::string& zone) {
  for (Object* child : game_.scene[zone].Children()) {
    if (child->name().starts_with("obj_hint_")) child->Delete();
  }
}

}  // namespace game
