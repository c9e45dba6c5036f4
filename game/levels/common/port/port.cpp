/*
 * Answers the game's questions about the device and adapts places to touch: it blocks taps for a
 * while, turns hovering into tapping, lights the exits and switches pinch zoom. Delays run on
 * scene timers that delete themselves, while the tap blocker and the popup timer are single
 * objects shared by their callers. LoadGates has to come before the light methods, which work on
 * the list it fills. Several methods keep a mark of what was done, so that a repeated call for the
 * same thing does nothing.
 */
#include "game/levels/common/port/port.h"

#include <algorithm>

#include "game/levels/common/story/places.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"
#include "game/shared/place.h"
#include "game/shared/rooms.h"
#include "platform/phone.h"

namespace game {
namespace {

constexpr const char* kBlocker = "obj_port_tap_down";
constexpr const char* kPopupTimer = "tmr_port_show_popup";
const std::vector<std::string> RoomNoZoom{"rm_intro",        "rm_menu",   "rm_collectable",
                                          "rm_achievements", "rm_sequel", "rm_extra",
                                          "rm_credits"};

void ClearHover(Object& object) { object.on_enter = object.on_leave = nullptr; }

}  // namespace

// The blocker and the popup timer must already be in the scene. They are hung on the level, and
// the blocker starts without input, or it would take taps from the beginning.
Port::Port(Game& game) : game_(game) {
  Object& blocker = game.scene[kBlocker];
  blocker.input = false;
  blocker.AttachTo(game.scene.level());
  game.scene[kPopupTimer].AttachTo(game.scene.level());
}

// --- the device

int Port::inDevices() const { return game_.engine.phone->present(); }

int Port::isTablet() const { return game_.engine.machine.tablet; }

std::string Port::ios_lang() const {
  const std::string& language = game_.engine.strings.language;
  const auto known = {"en", "ru", "de", "fr"};
  // A language outside the four falls back to "en".
  return std::find(known.begin(), known.end(), language) == known.end() ? "en" : language;
}

// --- blocked taps and delays

/// A timer of its own under a free name.
void Port::After(const std::string& prefix, double seconds, Callback callback) {
  std::string name;
  // Draws again until the name is free, since several delays may run at once.
  do {
    name = prefix + std::to_string(game_.engine.random.Whole(10, 9000));
  } while (game_.scene.Exists(name));
  Object& timer = game_.scene.Create(name, engine::Kind::kTimer);
  timer.AttachTo(game_.scene.level());
  // The timer goes after the callback, so a callback that asks for another delay finds this name
  // still taken and gets a different one.
  timer.StartTimer(seconds, [&timer, callback = std::move(callback)] {
    callback();
    timer.Delete();
  });
}

void Port::TapDownLocker(bool on) { game_.scene[kBlocker].input = on; }

void Port::TapDownEnd() { TapDownLocker(false); }

void Port::TapDown(double seconds) {
  TapDownLocker(true);
  After("port_tap_down_", seconds, [this] { TapDownEnd(); });
}

void Port::TapDownTimer(double seconds, Callback callback) {
  TapDownLocker(true);
  After("port_tap_down_timer_", seconds, [this, callback = std::move(callback)] {
    // Unblocked before the callback runs, so a callback that blocks taps again keeps its block.
    TapDownEnd();
    if (callback) callback();
  });
}

void Port::callFuncTimer(double seconds, Callback callback) {
  // Without a callback the delay has no purpose, so no timer is made. TapDownTimer does accept an
  // empty one, as its block is useful alone.
  if (!callback) return game_.LogTrace({"ERROR: callFuncTimer has nothing to call"});
  After("port_call_func_timer_", seconds, std::move(callback));
}

// --- utilities

bool Port::topParentIsStorage(const std::string& object) const {
  // False as well for an object that doesn't exist or has no parent.
  const Object& found = game_.scene[object];
  return found.exists() && found.parent() && found.HangsBelow(game_.scene.storage());
}

/// A video that plays at half the size of its pictures grows to that size, once.
void Port::VideoResizeInRoom(const std::string& room) {
  // Inventory rooms share the folder "/items/"; "rm_hall" would look in "/rm_hall/".
  const std::string folder = room.ends_with("_inv") ? "/items/" : "/" + room + "/";
  const engine::Assets& assets = game_.engine.assets;
  for (const auto& [path, film] : assets.videos) {
    if (film.shots.empty() || path.find(folder) == path.npos) continue;
    const engine::Picture* picture = assets.FindPicture(film.shots.front().picture);
    // Exactly twice the width is asked for: a film 512 wide with pictures 1024 wide grows, other
    // ratios stay.
    if (!picture || picture->size.w != 2 * film.size.w) continue;
    Object& video = game_.scene.Optional(path.substr(path.rfind('/') + 1));
    // A scale other than 1 means that it has grown already. Without this check each further visit
    // would double it again.
    if (video.scale_x != 1) continue;
    video.scale_x *= 2;
    video.scale_y *= 2;
    video.drawoff_x /= 2;
    video.drawoff_y /= 2;
  }
}

void Port::LogEvent(const std::string& event, const std::string& status, const Value& result) {
  // The same event, status and result are reported once in the life of this object. The entry is
  // made even if nothing is sent below.
  if (!logevent_array_.insert(event + status + engine::ToText(result)).second) return;
  const std::string& room = game_.rooms->GetCurrent();
  // Drops the four signs of the prefix: "clk_door" gives "door". The minimum keeps substr from
  // throwing on a shorter name, which gives an empty one.
  const std::string name = event.substr(std::min<size_t>(event.size(), 4));
  engine::Services& services = *game_.engine.services;
  if (room.starts_with("ho")) {
    services.Analytics(status == "open" ? 12 : 13, "ho_" + name);
  } else if (room.starts_with("mg") || room.starts_with("rm")) {
    if (status == "open") {
      // An opening is reported as it is, a close only with a result of true or 1. The default
      // result "close" therefore sends nothing.
      services.Analytics(5, "mg_" + name);
    } else if (result == Value(true) || result == Value(1)) {
      // The mark of a skip is used up here, so it counts for one minigame and not for the next.
      services.Analytics(std::exchange(skip_mg, false) ? 7 : 6, "mg_" + name);
    }
  }
}

/// What hovering showed is shown by a tap.
void Port::InventoryPopupInit(const std::string& object) {
  for (Object* child : game_.scene[object].Children()) {
    // Goes first, as it needs the hover handler that the next line clears.
    InventoryPopupItem(child->name());
    ClearHover(*child);
  }
}

void Port::InventoryPopupItem(const std::string& object) {
  Object& item = game_.scene[object];
  // An item without the handler is left alone. That also makes a second call harmless, since the
  // first one has cleared it.
  if (!item.on_enter) return;
  // Both handlers are copied before on_press is replaced, so the old press still runs, after the
  // popup is shown.
  item.on_press = [enter = item.on_enter, press = item.on_press](const engine::Pointer& pointer) {
    enter(pointer);
    if (press) press(pointer);
  };
  ClearHover(item);
}

void Port::ShowPopUp() {
  active_popup = true;
  game_.scene[kPopupTimer].StartTimer(2, [this] {
    active_popup = false;
    game_.iface->PopupHide();
  });
}

void Port::ShowPopUpHO(const std::string& text) {
  game_.iface->PopupShow(text);
  ShowPopUp();
}

void Port::HidePopUp() {
  // Acts just on a popup that ShowPopUp has marked; others stay.
  if (!std::exchange(active_popup, false)) return;
  game_.iface->PopupHide();
}

/// One model has a strip below the field that would stay empty.
void Port::fixUI() {
  const engine::Machine& machine = game_.engine.machine;
  // The mark is tested last, so it is set on the matching model alone, and the backdrop is made
  // once.
  if (machine.platform != "ios" || machine.model != "iPhone X" || std::exchange(backdrop_, true)) {
    return;
  }
  Object& backdrop = game_.scene.Create("spr_bottom_background_ui", engine::Kind::kSprite);
  backdrop.res = "assets/interface/resources/bottom_background";
  backdrop.pos_x = 512;
  backdrop.pos_y = 768 * 0.96 + 50 - 12;
  backdrop.pos_z = 1;
  backdrop.input = false;
  backdrop.AttachTo(game_.scene.interface_hub());
}

// --- gates

/// The light of an exit hangs in it. In rooms it burns from the start where the way is open.
void Port::LoadGates(const std::vector<std::string>& places) {
  for (const Object* glow : game_.scene.All()) {
    const std::string& name = glow->name();
    if (!name.starts_with("grm_") || !name.ends_with("_focus")) continue;
    const std::string place = game_.places->GetOwnerPlace(name);
    if (!std::ranges::count(places, place)) continue;
    // Exits of other places start unlit, as do blocked or hidden ones in rooms. GrmEventLightOn
    // lights them later.
    const bool lit = place.starts_with("rm_") && glow->parent()->input && glow->visible;
    gates_.push_back({.place = place, .glow = name, .lit = lit});
  }
}

/// Not in step with others: every start has a length of its own.
void Port::Pulse(Object& glow) {
  // With d = 2 the light rises for 1 s, stays until 2 s, is gone at 3 s and rests until 3.6 s.
  const double d = 1.5 + game_.engine.random.Unit();
  glow.Animate("alp",
               {{.time = 0, .a = 0},
                {.time = d / 2, .a = 1},
                {.time = d, .a = 1},
                {.time = 1.5 * d, .a = 0},
                {.time = 1.8 * d, .a = 0}},
               {}, true);
}

/// On a touch screen exits are found by their light, not by hovering.
void Port::GrmLightOn(const std::string& room) {
  for (const Gate& gate : gates_) {
    if (gate.place != room) continue;
    Object& glow = game_.scene.Optional(gate.glow);
    if (gate.lit) {
      ClearHover(glow);
      glow.active = glow.visible = true;
      Pulse(glow);
    }
    // Cuts "_focus" off to get the exit itself: "grm_door_focus" belongs to "grm_door". Its hover
    // goes whether the exit is lit or not.
    ClearHover(
        game_.scene.Optional(gate.glow.substr(0, gate.glow.size() - std::string("_focus").size())));
  }
}

void Port::GrmEventLightOn(const std::string& name) {
  for (Gate& gate : gates_) {
    if (gate.glow != name) continue;
    // Remembered in the list, so GrmLightOn lights the exit again on later visits.
    gate.lit = true;
    ClearHover(game_.scene[name]);
    Pulse(game_.scene[name]);
  }
}

void Port::GrmEventLightOff(const std::string& name) {
  for (Gate& gate : gates_) {
    if (gate.glow != name) continue;
    gate.lit = false;
    Object& glow = game_.scene[name];
    ClearHover(glow);
    // Starts from the present alpha, wherever the pulse stands, so the light doesn't jump before
    // it fades.
    glow.Animate("alp", {{.a = glow.alp}, {.time = 0.1, .a = 0}});
  }
}

void Port::AnimRoomGmfx(const std::string& room) {
  PlaceModule* place = game_.Place(room);
  // The mark is set last in the test, so a call that ends early for a cheater doesn't use up the
  // first visit.
  if (IsLdCheater(game_) || !place || std::exchange(place->gates_shown, true)) return;
  double pause = 0;
  for (Object* child : game_.scene[room].Children()) {
    const std::string prefix = GetObjectPrefix(child->name()).value_or("");
    if (prefix != "gzz" && prefix != "gmg" && prefix != "gfx") continue;
    // Counts matching children only, so they come one after another: the third stays dark until
    // 1.5 s and is full at 2 s.
    pause += 0.5;
    child->Animate("alp", {{.a = 0}, {.time = pause, .a = 0}, {.time = pause + 0.5, .a = 1}});
  }
}

// --- pinch zoom

/// Pictures are searched closely in hidden-object scenes; on a tablet also in those of a zone.
void Port::Scale(const std::string& room) {
  const bool scene = room.starts_with("ho_");
  // An empty name gives false on both kinds of device, which is how zoom is turned off.
  const bool zoom = isTablet() ? scene || (!room.empty() && TaskPanelActive)
                               : scene && !FindIndexAndroid(RoomNoZoom, room);
  game_.engine.phone->multi_touch = zoom;
  // The host shows the whole field again and lets two fingers zoom it from now on, or not.
  game_.engine.messages.Send("Command_Level_Zoom", {{"zoom", zoom}});
}

}  // namespace game
