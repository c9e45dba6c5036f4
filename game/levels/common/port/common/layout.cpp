/*
 * Measures, sizes and colours parts of the phone screens, and fits the whole to the device.
 * Buttons and rows are laid out from the drawn width of their parts, so captions must have their
 * text and scale before these functions are called. Nothing is remembered here: a changed caption
 * needs a new call.
 */
#include "game/levels/common/port/common/layout.h"

#include <algorithm>

#include "game/shared/interface/looks.h"
#include "platform/phone.h"

namespace game::port {
namespace {

struct ButtonShape {
  double least, corner, untouched;  // widths
};

// Eight grid points in two rows set the columns, so the corners keep their width and only the
// middle stretches. With one caption 150 wide the sum is 60 + 160 = 220, raised to a least width
// of 240. With corners of 64 the columns are -120, -56, 56 and 120, and with 70 untouched the
// touch area runs from -85 to 85.
void SizeButton(Scene& scene, const std::string& button, const ButtonShape& shape, double least) {
  constexpr double kBorder = 60, kGap = 10, kHeight = 70;
  Object& frame = scene["grd_" + button];
  double width = kBorder;
  for (const Object* part : frame.Children()) width += GetObjectDrawSizeWithScale(*part).w + kGap;
  width = std::max({width, shape.least, least});

  frame.grid.clear();
  const double edge = width / 2, inner = edge - shape.corner;
  for (const double y : {-kHeight / 2, kHeight / 2}) {
    for (const double x : {-edge, -inner, inner, edge}) frame.grid.push_back({x, y});
  }
  const double touched = width - shape.untouched;
  scene.Optional("but_" + button).SetInputRect({-touched / 2, -kHeight / 2, touched, kHeight});
}

}  // namespace

engine::Size GetObjectDrawSize(const Object& object) {
  engine::Rect area;
  object.DrawnArea(area);
  return {area.w, area.h};
}

// Counts the object's own scale, not that of its parents.
engine::Size GetObjectDrawSizeWithScale(const Object& object) {
  const engine::Size size = GetObjectDrawSize(object);
  return {size.w * object.scale_x, size.h * object.scale_y};
}

void SetObjectsCentered(Scene& scene, const std::vector<std::string>& objects, double gap) {
  // Starting at minus one gap leaves as many gaps as lie between the objects. Widths 100 and 50
  // with a gap of 15 make 165, so the centres come to -32.5 and 57.5.
  double total = -gap;
  for (const std::string& name : objects) total += GetObjectDrawSizeWithScale(scene[name]).w + gap;
  double left = -total / 2;
  for (const std::string& name : objects) {
    const double width = GetObjectDrawSizeWithScale(scene[name]).w;
    scene[name].pos_x = left + width / 2;
    left += width + gap;
  }
}

// --- buttons

void SetButtonWidth(Scene& scene, const std::string& button, double least) {
  SizeButton(scene, button, {.least = 240, .corner = 64, .untouched = 70}, least);
}

void SetButtonWhiteWidth(Scene& scene, const std::string& button, double least) {
  SizeButton(scene, button, {.least = 100, .corner = 32, .untouched = 0}, least);
}

const ButtonColor* ColorOfFrame(const std::string& picture) {
  for (const ButtonColor* color : {&colors::RED, &colors::GREEN, &colors::GRAY, &colors::BLUE}) {
    if (picture == color->frame) return color;
  }
  return nullptr;
}

void SetButtonColor(Scene& scene, const std::string& button, const ButtonColor& color) {
  scene["grd_" + button].res = color.frame;
  Object& text = scene["txt_" + button];
  text.display_shadow = text.display_outline = true;
  text.shadow_x = 1.75;
  text.shadow_y = 2.5;
  // The arrays become tuples first, because a tie takes its values from a tuple.
  std::tie(text.shadow_color_r, text.shadow_color_g, text.shadow_color_b) =
      std::tuple_cat(color.shadow);
  std::tie(text.outline_color_r, text.outline_color_g, text.outline_color_b) =
      std::tuple_cat(color.outline);
}

// --- frames

void SetDialogBackSize(Scene& scene, const std::string& dialog, engine::Size size, bool notcheck) {
  // Each side is raised by itself: 400 by 350 becomes 500 by 350.
  if (!notcheck) size = {std::max(size.w, 500.0), std::max(size.h, 300.0)};
  FrameBox{.corner = {32, 32}, .middle = {2, 2}}.FrameGridSet(scene, dialog, size);
}

void SetDecoratedDialogBackSize(Scene& scene, const std::string& dialog, engine::Size size) {
  SetDialogBackSize(scene, dialog, size);
}

// --- the device

engine::Size GetAppSize(const engine::Engine& engine) {
  const bool android = engine.machine.platform == "android";
  const auto [w, h] = android ? engine.phone->screen_size : engine.phone->app_size;
  return {std::max(w, h), std::min(w, h)};
}

Rescale GetRescaleParam(const engine::Engine& engine) {
  const bool wider = engine.machine.platform == "ios" && engine.machine.model == "iPhone X";
  const engine::Size size = GetAppSize(engine);
  // The field is stretched over the screen, and the axis stretched more is shrunk to match the
  // other. On 1920 by 1080, x is 0.533 and y 0.711, which gives scales of 0.75 and 1.
  const double x = (wider ? 1140 : 1024) / size.w, y = 768 / size.h, most = std::max(x, y);
  return {x / most, y / most};
}

void FitToDevice(const engine::Engine& engine, Object& wrapper, Object& backdrop) {
  const Rescale rescale = GetRescaleParam(engine);
  wrapper.scale_x = rescale.scale_x;
  wrapper.scale_y = rescale.scale_y;
  // One scale for both axes, taken from the longer side, so the backdrop keeps its proportions.
  backdrop.scale_x = backdrop.scale_y = GetAppSize(engine).w / 32;
}

}  // namespace game::port
