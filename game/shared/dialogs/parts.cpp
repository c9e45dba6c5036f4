/*
 * Turns the bare sprites of a dialog's scene into working controls. A recursive pass below the
 * window picks out objects by name, cuts the button or check from that name, adds glow, caption
 * and light as children, and sets handlers that report clicks to the dialogs. The names are the
 * wiring: a part is created under one and found again by it later, so both sides must build it
 * alike. A slider works apart from this pass: an unseen handle catches the pointer, while the
 * knob's position on the rail is the value itself.
 */
#include "game/shared/dialogs/parts.h"

#include <algorithm>

#include "game/levels/common/library.h"
#include "game/shared/dialogs/dialogs.h"
#include "game/shared/interface/looks.h"
#include "game/shared/navigation.h"

namespace game {
namespace {

constexpr engine::Size kCorner{60, 60};
constexpr std::string_view kPrefix = "dialog_";

/// Something in a button or beside a box that only is to be seen.
Object& Part(Object& owner, const std::string& name, engine::Kind kind, const char* picture = "") {
  Object& part = owner.scene().Create(name, kind);
  part.res = picture;
  // Without input the part doesn't take the pointer away from its owner, which has the handlers.
  part.input = false;
  part.AttachTo(owner);
  return part;
}

/// The owner's text becomes a caption of its own, since only that changes its colour.
Object& Caption(Game& game, Object& owner, const std::string& name) {
  Object& caption = Part(owner, name, engine::Kind::kText);
  // The owner's text is emptied as it is taken, or the words would be drawn twice.
  caption.text = std::exchange(owner.text, "");
  caption.fontsize = owner.fontsize;
  game.library->SetButtonTextColor({{name, std::nullopt}}, {.outline = 1});
  return caption;
}

/// `thing` is "dialog_profile_button_left", also for a zone "spr_dialog_...".
void FurnishButton(Game& game, Object& zone, const std::string& dialog, const std::string& thing) {
  // "dialog_playchoice_std_button_play" in the dialog "playchoice" gives the button "play", the
  // group "playchoice_std" and `which` "std". For "dialog_profile_button_left" the group is the
  // dialog itself and `which` stays empty. Furnish has made sure that the prefix and the mark are
  // there.
  constexpr std::string_view kMark = "_button_";
  const size_t mark = thing.rfind(kMark);
  const std::string button = thing.substr(mark + kMark.size());
  // Of one of several alike: "playchoice_std".
  const std::string group = thing.substr(kPrefix.size(), mark - kPrefix.size());
  const std::string which =
      group.size() > dialog.size() ? group.substr(dialog.size() + 1) : std::string();

  Object& glow = Part(zone, "spr_" + thing + "_focus", engine::Kind::kSprite,
                      "assets/interface/parts/button_focus");
  engine::Rect area;
  // Measured before Caption empties the zone's text, for the text may be what gives the zone its
  // size.
  zone.DrawnArea(area);
  glow.width = area.w + 40;
  glow.height = area.h + 40;
  glow.alp = 0;
  Caption(game, zone, "txt_" + thing);

  zone.on_press = [&game, dialog, button, which](const engine::Pointer&) {
    game.dialogs->ButtonMouseDown(dialog, button, which);
  };
  zone.on_enter = [&game, dialog, group, button](const engine::Pointer&) {
    game.library->DialogButtonMouseEnter(group, button, false, dialog);
  };
  zone.on_leave = [&game, dialog, group, button](const engine::Pointer&) {
    game.library->DialogButtonMouseLeave(group, button, false, dialog);
  };
}

void FurnishCheck(Game& game, Object& zone, const std::string& dialog, const std::string& thing) {
  // With the dialog "options", "dialog_options_perfmode_check" begins at 15; of its 29 signs, 15
  // and the 6 of "_check" go, which leaves the 8 of "perfmode".
  const size_t begin = kPrefix.size() + dialog.size() + 1;
  const std::string check =
      thing.substr(begin, thing.size() - begin - std::string("_check").size());
  const std::string glow = "spr_" + thing + "_focus";
  Part(zone, glow, engine::Kind::kSprite, "assets/interface/dialogs/check_focus").alp = 0;
  Part(zone, "spr_" + thing + "_light", engine::Kind::kSprite,
       "assets/interface/dialogs/check_light");
  Object& caption = Part(zone, "txt_" + thing, engine::Kind::kText);
  caption.text = std::exchange(zone.text, "");
  caption.fontsize = zone.fontsize;
  caption.pos_x = 34;
  caption.align = 0;
  engine::Rect words;
  caption.DrawnArea(words);
  // An input area from the scene file wins. Otherwise box and words are clicked as one: for words
  // 100 wide the area is 164 wide and ends at 140, a little past the caption that starts at 34.
  if (!zone.inputrect_on) zone.SetInputRect({-24, -22, 64 + words.w, 44});

  zone.on_press = [&game, dialog, check](const engine::Pointer&) {
    game.dialogs->ButtonMouseDown(dialog, "check", check);
  };
  GlowUnderPointer(game, zone, glow);
}

void Furnish(Game& game, Object& object, const std::string& dialog) {
  // Children go first, so the parts that are added to this object below aren't walked through in
  // their turn.
  for (Object* child : object.Children()) Furnish(game, *child, dialog);
  std::string thing = object.name();
  if (thing.starts_with("spr_")) thing.erase(0, 4);
  // The underscore at the end keeps a dialog from taking things of another whose name merely
  // starts the same. The children have been visited even if the object itself is passed over here.
  if (!object.input || !thing.starts_with(std::string(kPrefix) + dialog + "_")) return;
  if (thing.ends_with("_check")) {
    FurnishCheck(game, object, dialog, thing);
  } else if (thing.find("_button_") != thing.npos) {
    FurnishButton(game, object, dialog, thing);
  }
}

}  // namespace

void FurnishDialog(Game& game, const std::string& name) {
  const Object& frame = game.scene["grd_dialog_" + name];
  FrameBox{.corner = kCorner}.FrameGridSet(game.scene, "dialog_" + name,
                                           {frame.width, frame.height});
  Furnish(game, game.scene["wnd_dialog_" + name], name);
}

void GlowUnderPointer(Game& game, Object& zone, const std::string& light) {
  // The light is looked up by name at the event, so it needn't exist yet when this is set.
  zone.on_enter = [&game, light](const engine::Pointer&) { game.library->Focus(light, true); };
  zone.on_leave = [&game, light](const engine::Pointer&) { game.library->Focus(light, false); };
}

// The handlers hold `this`, so a slider must stay at its address for as long as its handle can be
// used.
Slider::Slider(Game& game, const std::string& name, double width,
               std::function<void(double x)> moved)
    : game_(game),
      handle_("dialog_" + name + "_scroll_slider"),
      knob_("spr_dialog_" + name + "_scroll_slider"),
      width_(width),
      moved_(std::move(moved)) {
  Object& rail = game.scene["dialog_" + name + "_scroll"];
  Object& knob = Part(rail, knob_, engine::Kind::kSprite, "assets/interface/dialogs/knob");
  Part(knob, knob_ + "_focus", engine::Kind::kSprite, "assets/interface/dialogs/knob_focus").alp =
      0;
  Object& handle = game.scene.Create(handle_, engine::Kind::kGroup);
  handle.candrag = handle.realdrag = true;
  handle.AttachTo(rail);
  GlowUnderPointer(game, handle, knob_ + "_focus");

  handle.on_press = [this](const engine::Pointer& pointer) {
    Point at = pointer.at;
    // The press is turned into the rail's own measure, in which the knob is placed. If that can't
    // be done, nothing moves.
    if (!pointer.sender->parent()->ToOwn(at)) return;
    Move(at.x);
    PutHandle();
  };
  handle.on_drag = [this](const engine::Pointer& pointer) {
    game_.engine.ChooseCursor(CURSOR_HAND);
    // The engine drags the handle freely and Move clamps it: a handle at 200 on a rail of 158
    // leaves the knob at 158.
    Move(pointer.sender->pos_x);
    if (dragged) dragged();
  };
  handle.on_drop = [this](const engine::Pointer&) {
    game_.engine.ChooseCursor(CURSOR_DEFAULT);  // it may have been let go far from the rail
    // The handle returns to the knob before the last value is reported, and `dropped` runs after
    // both.
    PutHandle();
    Move(x());
    if (dropped) dropped();
  };
}

double Slider::x() const { return game_.scene[knob_].pos_x; }

void Slider::Put(double x) {
  game_.scene[knob_].pos_x = std::clamp(x, 0.0, width_);
  PutHandle();
}

void Slider::Move(double x) {
  x = std::clamp(x, 0.0, width_);
  game_.scene[knob_].pos_x = x;
  moved_(x);
}

/// Wherever the handle is, the whole rail can be clicked.
void Slider::PutHandle() {
  Object& handle = game_.scene[handle_];
  handle.pos_x = x();
  handle.pos_y = 0;
  // The area is relative to the handle, so it shifts back by x. At 79 on a rail of 158 it starts
  // at -95 and is 190 wide, which on the rail is -16 to 174, the same as for other positions.
  handle.SetInputRect({-x() - 16, -18, width_ + 32, 36});
}

}  // namespace game
