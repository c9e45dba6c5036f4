/*
 * Swaps the map's legend for a preview of a room and runs that room's name around the rim, letter
 * by letter. Showing a room first leaves the one before and keeps the new one in shown_, which
 * leaving needs to undo it; a timer leaves after two seconds. Preview pictures and letters are
 * made on first use and later found again in the scene by name. Letters must be made in order,
 * since each takes its place from its neighbour.
 */
#include "game/interface/int_map/magnifier.h"

#include <cmath>
#include <numbers>

#include "game/levels/common/motion/anim.h"
#include "game/levels/common/timers.h"
#include "game/shared/interface/looks.h"
#include "game/shared/interface/travel.h"
#include "game/shared/navigation.h"

namespace game::int_map {
namespace {

constexpr const char* kPreviewTimer = "tmr_map_port_click";
constexpr const char* kRippleOut = "tmr_location_name_show_animator_1";
constexpr const char* kRippleIn = "tmr_location_name_show_animator_2";
constexpr double kPreviewStays = 2, kPreviewFade = 0.3, kLegendFade = 0.35;
constexpr double kLens = 208;  // across; the rim hides the corners of the picture
constexpr double kRadius = 156, kLetterGap = 0.01, kLetterPause = 0.025, kLetterTime = 0.25;

std::vector<std::string> Characters(const std::string& text) {
  std::vector<std::string> characters;
  for (const char byte : text) {
    // A UTF-8 byte of the form 10xxxxxx belongs to the character already begun. At the very start
    // there is none to join, so even such a byte opens a character and back() has something to
    // refer to.
    const bool goes_on = (byte & 0xC0) == 0x80 && !characters.empty();
    if (!goes_on) characters.emplace_back();
    characters.back() += byte;
  }
  return characters;
}

std::string LetterName(const std::string& key, int n) {
  return "txt_map_magnifier_letter_" + key + "_" + std::to_string(n);
}

/// The angle between two neighbours on the rim. Widths and kerning count in half pixels.
double Step(const Object& before, const Object& letter) {
  const auto narrow = [](const Object& one) { return one.text == "i" || one.text == "'"; };
  double widths = 2 * (before.DrawnSize().w + letter.DrawnSize().w) - 2;
  if (narrow(before)) widths -= before.text == "i" ? 6 : 4;
  if (narrow(letter)) widths -= 4;
  // Neighbours lie half of each width apart. Two letters 20 wide give 2 * 40 - 2 = 78, and 78 /
  // 624 + 0.01 is about 0.135 radians.
  return widths / (4 * kRadius) + kLetterGap;
}

void Pop(Object& letter, bool in) {
  // Both ways start from the scale and alpha the letter has now, so one caught halfway turns round
  // without a jump.
  const engine::Key now{.a = letter.scale_x, .b = letter.scale_y};
  Fade(letter, {letter.alp, in ? 1.0 : 0.0, kLetterTime, in ? 1 : 2});
  if (in) {
    letter.Animate("scale_xy", {now, {kLetterTime * 0.75, 2, 1.5, 1.15}, {kLetterTime, 1, 1, 1}});
  } else {
    letter.Animate("scale_xy", {now, {kLetterTime * 0.25, 1, 1.75, 1.15}, {kLetterTime, 2, 0, 0}});
  }
}

}  // namespace

void Magnifier::Show(const MapRoom& room) {
  // Leaving comes first, as it restores the default cursor and brings the legend back; the lines
  // below must have the last word on both.
  Leave();
  shown_ = room;
  game_.engine.ChooseCursor(CURSOR_HAND);
  Object& legend = scene["spr_map_legend"];
  Fade(legend, {legend.alp, 0, kLegendFade});
  LocationNameShow("pop_" + room.key, true, false);
  Object& preview = Preview(room);
  preview.res = Miniature(game_, "rm_" + room.key);
  Fade(preview, {0, 1, kPreviewFade, 0});
  scene[kPreviewTimer].StartTimer(kPreviewStays, [this] { Leave(); });
  game_.anim->Light(room.Highlight(), true, {.time = kLegendFade, .ease = 3});
}

void Magnifier::Leave() {
  // Emptied before anything else, so a second call, or one with nothing shown, ends on the next
  // line.
  const auto room = std::exchange(shown_, std::nullopt);
  if (!room) return;
  scene[kPreviewTimer].StopTimer();
  game_.engine.ChooseCursor(CURSOR_DEFAULT);
  Fade(Preview(*room), {1, 0, kPreviewFade, 0});
  Object& legend = scene["spr_map_legend"];
  Fade(legend, {legend.alp, 1, kLegendFade});
  LocationNameShow("pop_" + room->key, false, false);
  game_.anim->Light(room->Highlight(), false, {.time = kLegendFade, .ease = 3});
}

Object& Magnifier::Preview(const MapRoom& room) {
  const std::string name = room.Highlight() + "_magnifier";
  if (scene.Exists(name)) return scene[name];
  Object& preview = scene.Create(name, engine::Kind::kSprite);
  preview.pos_x = 801;
  preview.pos_y = 606;
  preview.pos_z = 7;
  preview.input = false;
  // 208 high makes about 277 wide. The crop is the square from -104 to 104 around the middle,
  // which takes some 35 off either side.
  preview.width = kLens * 4 / 3;
  preview.height = preview.croprect_w = preview.croprect_h = kLens;
  preview.croprect_x = preview.croprect_y = -kLens / 2;
  preview.croprect_on = true;
  preview.AttachTo("obj_map_general");
  return preview;
}

// --- the name

void Magnifier::LocationNameShow(const std::string& key, bool show, bool replay) {
  Timers& timers = *game_.timers;
  int n = 0;
  for (const std::string& character : Characters(game_.engine.strings.Find(key))) {
    Object& letter = LocationLeterGet(key, n + 1, character);
    // Each letter starts 0.025 seconds after the one before: with ten letters the last starts at
    // 0.225 and is done at 0.475.
    timers.StartTimer(n++ * kLetterPause, [&letter, show] { Pop(letter, show); });
  }
  if (show) {
    // The name goes out and comes back every four seconds or so: the call that brings it in starts
    // both timers anew. The second wave sets out 0.15 seconds after the first, while a letter
    // needs 0.25 to go, so each is caught on its way out.
    timers.StartTimer(kRippleOut, 4, [this, key] { LocationNameShow(key, false, true); });
    timers.StartTimer(kRippleIn, 4.15, [this, key] { LocationNameShow(key, true, true); });
  } else if (!replay) {
    // Only a real leave ends the ripple. The replay that hides the name must spare the timers, or
    // the one that brings it back would be gone.
    for (const char* timer : {kRippleOut, kRippleIn}) scene.Optional(timer).Delete();
  }
}

Object& Magnifier::LocationLeterGet(const std::string& key, int n, const std::string& character) {
  constexpr double kPi = std::numbers::pi;
  const std::string name = LetterName(key, n);
  // An existing letter keeps the text and place it was made with; the character passed in counts
  // only the first time.
  if (scene.Exists(name)) return scene[name];
  Object& letter = scene.Create(name, engine::Kind::kText);
  letter.CopyFrom(scene["txt_map_magnifier_letter"]);
  letter.text = character;
  letter.AttachTo("spr_map_magnifier");

  // The first letter stands at the upper left, at about 2.283 radians, which gives x = -102, y =
  // -120 and a tilt of 0.713.
  double polar = 0.73 * kPi - kLetterGap;
  if (n > 1) {
    const Object& before = scene[LetterName(key, n - 1)];
    // The neighbour's tilt plus a quarter turn gives back its polar angle. Taking the step away
    // from that leads the name clockwise over the top.
    polar = before.ang + kPi / 2 - Step(before, letter);
  }
  letter.pos_x = kRadius * std::cos(polar);
  letter.pos_y = -2 - kRadius * std::sin(polar);
  letter.ang = polar - kPi / 2;
  return letter;
}

}  // namespace game::int_map
