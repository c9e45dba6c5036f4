/*
 * Moves the player between rooms and in and out of zones by animating scene objects. A room switch
 * either goes through a black picture, with ShowBlack and later HideBlack, or through ZoomSwitch,
 * which fades the new room in while the outer room moves at its gate. Both ways may put the
 * inventory away for a running minigame; a shared flag remembers this until ReturnInventory spends
 * it. A zone grows from a point and shrinks back to it, and an outermost zone passes the same keys
 * to its frame, so that both move as one.
 */
#include "game/levels/common/motion/transitions.h"

#include <cmath>
#include <utility>

#include "game/levels/common/hint/hints.h"
#include "game/levels/common/library.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/puzzle/minigames.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/items.h"
#include "game/levels/common/story/places.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"
#include "game/shared/rooms.h"

namespace game {

// --- rooms

void RoomTransitions::Fade(double from, double to, Callback end) {
  Object& black = game_.scene[kBlack];
  black.AttachTo(game_.scene.level());
  black.pos_x = 512;
  black.pos_y = 384;
  black.scale_x = 21.3438;
  black.scale_y = 12;
  black.active = black.visible = true;
  black.Animate("alp", {{.a = from}, {.time = kFadeTime / 2, .a = to}}, std::move(end));
}

// Acts only while the puzzle is running, that is, its "win_" event has started and is not done. A
// puzzle already won leaves the inventory where it is.
void RoomTransitions::HideInventoryFor(const std::string& minigame, bool fade) {
  const std::string win = "win_" + ShortName(minigame);
  if (!game_.flags->IsEventStart(win) || game_.flags->Done(win)) return;
  inventory_waits_ = true;
  game_.iface->InventorySetInput(false);
  game_.iface->InventorySetVisible(false, fade);
}

void RoomTransitions::ReturnInventory() {
  // The flag is cleared even when a current minigame makes this return early, so one hiding is
  // answered by one call at most.
  if (!std::exchange(inventory_waits_, false) || game_.navigation->current_mg) return;
  game_.iface->InventorySetInput(true);
  game_.iface->InventorySetVisible(true, true);
}

void RoomTransitions::AskForMusic(const std::string& room) {
  if (!room.starts_with("ho_")) game_.sounds->SoundBackTheme();  // a scene has a theme of its own
}

void RoomTransitions::ShowBlack(Callback end) {
  const std::string room = game_.navigation->GetCurrentRoom().value_or("");
  if (room.starts_with("mg_") && game_.scene.Exists(room)) {
    // Remembered so that HideBlack does not hide the inventory a second time for the same
    // minigame.
    black_mg_ = room;
    HideInventoryFor(room, true);
  }
  Fade(0, 1, std::move(end));
  game_.locks->LockRm(true);
}

void RoomTransitions::HideBlack(Callback end) {
  const std::string room = game_.navigation->GetCurrentRoom().value_or("");
  if (room.starts_with("mg_") && room != black_mg_ && game_.scene.Exists(room)) {
    HideInventoryFor(room, false);
  }
  // The room is captured by name now, so the music asked for at the end is that of the room this
  // fade revealed, even if the player has moved on.
  Fade(1, 0, [this, room, end = std::move(end)] {
    Object& black = game_.scene[kBlack];
    black.active = black.visible = false;
    black.AttachTo(Rooms::kHub);
    AskForMusic(room);
    end();
    // The end may call ShowBlack again, which makes the picture active and takes the lock anew.
    // Freeing it here would then open the rooms in the middle of that fade.
    if (!black.active) game_.locks->LockRm(false);  // else the next fade to black has it
  });
}

void RoomTransitions::ZoomSwitch(const std::string& from, const std::string& to, bool inwards,
                                 Callback end) {
  constexpr const char *kScale = "obj_room_impl_scale", *kBake = "obj_room_impl_bake";
  Scene& scene = game_.scene;
  if (to.starts_with("mg_")) HideInventoryFor(to, true);

  // The room fades as one picture, inside holders that scale around the middle of the field.
  const auto place = [&scene](const std::string& name, Object& parent, Point at) {
    Object& object = scene[name];
    for (const char* channel : {"pos_xy", "scale_xy", "alp"}) object.StopAnimation(channel);
    object.AttachTo(parent);
    object.pos_x = at.x;
    object.pos_y = at.y;
    object.scale_x = object.scale_y = object.alp = 1;
  };
  place(kScale, scene.level(), {512, 384});
  // The offset cancels that of the outer holder, so at scale 1 the room stands where it would in
  // the level, yet grows and shrinks around (512, 384).
  place(to, scene[kBake], {-512, -384});
  scene[kBake].bake = true;
  scene[from].active = true;

  engine::Key shown{.time = kFadeTime / 2, .ease = 3, .a = 1};
  if (inwards) {
    game_.items->UseItemLock = true;
    // Going in, the old room grows toward the gate beneath the new one, which only fades in. Going
    // out, the old room fades while the new one shrinks to its normal size through its holder.
    Zoom(from, Places::GateName(from, to), true);
  } else if (!from.empty()) {
    scene[from].Animate("alp", {{.a = 1}, {.time = kFadeTime / 2, .ease = 1, .a = 0}});
    Zoom(kScale, Places::GateName(to, from), false);
  } else {
    shown = {.time = kFadeTime, .a = 1};
  }
  // The end hangs on the holder, which no room can pause or move.
  scene[kBake].Animate("alp", {{.a = 0}, shown}, [=, this, &scene, end = std::move(end)] {
    // Both rooms go back to the level with plain position, scale and alpha, which also undoes the
    // zoom left on the old one. This comes before the end, so that the caller finds them at rest.
    scene[kBake].bake = false;
    place(from, scene.level(), {});
    place(to, scene.level(), {});
    scene[kScale].Detach();
    if (inwards) game_.items->UseItemLock = false;
    AskForMusic(to);
    end();
  });
}

void RoomTransitions::Zoom(const std::string& room, const std::string& target, bool zoom_in,
                           Callback end, double scale) {
  Object& object = game_.scene[room];
  // The rest position is read from the object below, so an offset left by an earlier zoom in would
  // otherwise count as the place to return to. Holders keep theirs, as they do not rest at zero.
  if (!zoom_in && room.starts_with("rm_")) object.pos_x = object.pos_y = 0;

  const Point target_at = game_.scene[target].PositionIn(game_.scene[room]);
  // The share of the target's offset by which the object is moved back while it grows. For 1.1 the
  // tower comes to about 1.1118 and the share to about 0.1005: a target 300 to the right shifts
  // the object some 30 to the left, while the growth pushes the target 30 to the right, so it
  // stays almost still.
  double tower = scale;
  for (int i = 0; i < 4; ++i) tower = std::pow(scale, tower);
  const double share = 1 - 1 / tower;
  Point from{object.pos_x, object.pos_y};
  Point to{from.x - target_at.x * share, from.y - target_at.y * share};
  double from_scale = 1, to_scale = scale;
  // Zooming out is the same move run backwards, from the shifted and enlarged state to the rest.
  if (!zoom_in) {
    std::swap(from, to);
    std::swap(from_scale, to_scale);
  }
  object.Animate("pos_xy", {{.a = from.x, .b = from.y},
                            {.time = kFadeTime / 2, .ease = 2, .a = to.x, .b = to.y}});
  object.Animate("scale_xy",
                 {{.a = from_scale, .b = from_scale},
                  {.time = kFadeTime / 2, .ease = 2, .a = to_scale, .b = to_scale}},
                 std::move(end));
}

// --- zones

ZoneTransitions::ZoneTransitions(Game& game) : game_(game) {
  BindExit(game_.scene["obj_subroom_deep_input"], "",
           [this] { game_.engine.ChooseCursor(CURSOR_DOWN); });
}

void ZoneTransitions::Move(const std::string& zone, const WidgetKeys& keys, Callback done) {
  Object& object = game_.scene[zone];
  // The callback hangs on the alpha channel alone, so the alpha keys must last as long as those of
  // position and scale.
  object.Animate("alp", keys.alpha, std::move(done));
  object.Animate("pos_xy", keys.position);
  object.Animate("scale_xy", keys.scale);
}

void ZoneTransitions::FadeRoom(double from, double to) {
  game_.scene[kBlack].Animate("alp", {{.a = from}, {.time = kTime, .a = to}});
}

void ZoneTransitions::BindExit(Object& object, const std::string& focus, Callback show_cursor) {
  if (!object) return;
  object.on_press = [this](const engine::Pointer&) { game_.iface->FrameButtonCloseClick(); };
  object.on_enter = [this, show_cursor = std::move(show_cursor), focus](const engine::Pointer&) {
    show_cursor();
    if (game_.scene.Exists(focus)) game_.anim->Light(focus, true);
  };
  object.on_leave = [this, focus](const engine::Pointer&) {
    game_.engine.ChooseCursor(CURSOR_DEFAULT);
    if (game_.scene.Exists(focus)) game_.anim->Light(focus, false);
  };
}

void ZoneTransitions::Show(const std::string& zone, Point begin, Point end, bool nested,
                           Callback done) {
  const std::string name = "obj_" + ShortName(zone);
  Object& overlay = game_.scene.Optional(name + "_overlay");
  overlay.pos_z = 10;
  overlay.AttachTo(kFrame);
  if (nested) {
    Object& exit = game_.scene[name + "_exit"];
    exit.visible = true;
    exit.alp = 1;
    exit.input = true;
    exit.SetInputRect({-25, -25, 50, 50});
    BindExit(exit, name + "_exit_focus", [this] { game_.library->ShCur(CURSOR_HAND); });
  }

  // Alpha is full at half time, but its last key repeats the 1 at kTime. Without it the callback
  // would come while the zone is still growing.
  const WidgetKeys keys{
      .alpha = {{.a = 0}, {.time = kTime / 2, .ease = 2, .a = 1}, {.time = kTime, .a = 1}},
      .position = {{.a = begin.x, .b = begin.y},
                   {.time = kTime, .ease = 3, .a = end.x, .b = end.y}},
      .scale = {{.a = 0, .b = 0}, {.time = kTime, .ease = 3, .a = 1, .b = 1}}};
  Move(zone, keys, std::move(done));
  if (nested) return;
  FadeRoom(0, 0.8);
  game_.iface->ShowFrameSubroom(keys);
}

void ZoneTransitions::Hide(const std::string& zone, Point begin, bool nested, Callback done) {
  // From where it stands: it may still have been on its way in.
  const Object& object = game_.scene[zone];
  const WidgetKeys keys{.alpha = {{.a = object.alp},
                                  {.time = kTime / 2, .a = object.alp},
                                  {.time = kTime, .ease = 1, .a = 0}},
                        .position = {{.a = object.pos_x, .b = object.pos_y},
                                     {.time = kTime, .ease = 2, .a = begin.x, .b = begin.y}},
                        .scale = {{.a = object.scale_x, .b = object.scale_y},
                                  {.time = kTime, .ease = 2, .a = 0, .b = 0}}};
  // The overlay hangs on the frame and not in the zone, so it has to be taken off by itself once
  // the zone has shrunk.
  Move(zone, keys, [this, zone, done = std::move(done)] {
    game_.scene.Optional("obj_" + ShortName(zone) + "_overlay").Detach();
    done();
  });
  if (!nested) {
    FadeRoom(game_.scene[kBlack].alp, 0);
    game_.iface->HideFrameSubroom(keys);
  }
  // Runs at once and does not wait for the zone to shrink.
  LeavePuzzle();
  game_.iface->HideLipSink(zone);
}

/// The puzzle of a zone ends with it. One that fills the screen goes on when its zone closes.
void ZoneTransitions::LeavePuzzle() {
  const auto puzzle = game_.navigation->current_mg;
  if (!puzzle) return;
  const std::string win = "win_" + *puzzle;
  const HintRecord* hint = game_.hints->Find(win);
  if (hint && hint->zz.starts_with("mg_")) return;
  if (game_.flags->IsEventStart(win) && !game_.flags->Done(win)) {
    game_.minigames->MiniGameHide(*puzzle);
  }
}

}  // namespace game
