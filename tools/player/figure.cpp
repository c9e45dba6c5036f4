/*
 * Turns the current scene into a JPEG with rings, arrows and labels on it. The constructor takes
 * the photograph at once; the marking methods then collect marks in field coordinates, reading
 * positions from the live scene at the time of the call. Save cuts out the part that matters,
 * scales it and draws the marks over it as SVG, with the label plates on top. The session is held
 * by reference and its typesetter writes the labels, so it must outlive the figure.
 */
#include "tools/player/figure.h"

#include <SDL_image.h>

#include <algorithm>
#include <cmath>
#include <set>
#include <sstream>
#include <stdexcept>

#include "game/levels/common/hint/hints.h"
#include "game/shared/interface/iface.h"
#include "game/shared/navigation.h"
#include "platform/host/painter.h"

namespace tools {

using engine::Object;
using engine::Point;
using engine::Rect;
using engine::Surface;

namespace {

constexpr int kQuality = 50;
constexpr double kStroke = 2.6;  // pixels
constexpr const char* kLabelFont = "assets/fonts/ptserif_bold";
constexpr const char *kYellow = "#ffe23d", *kBlue = "#6fe3ff", *kInk = "#1b1528";

// These few children of the interface hub stay in the photograph; the constructor hides the
// others.
bool BelongsToScene(const Object& widget) {
  static const std::set<std::string> kKept{"int_frame_subroom", "int_complex_inv", "int_taskpanel",
                                           "int_itempanel"};
  return kKept.contains(widget.name());
}

// Two opposite corners are carried over and put in order, since a mirrored or turned object swaps
// them. Corners at x 300 and 100 give x 100 and width 200.
Rect InField(const Object& object, const Rect& area) {
  const Point a = object.World()({area.x, area.y});
  const Point b = object.World()({area.x + area.w, area.y + area.h});
  return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(a.x - b.x), std::abs(a.y - b.y)};
}

/// Lays the shapes, whose coordinates are those of `view`, over the whole picture.
void Overlay(const std::string& shapes, const Rect& view, SDL_Surface& picture) {
  std::ostringstream svg;
  // The viewBox does the scaling: a view 512 wide on a picture 1024 wide makes each unit two
  // pixels, so shapes can be written in the units of the view.
  svg << "<svg width='" << picture.w << "' height='" << picture.h << "' viewBox='" << view.x << ' '
      << view.y << ' ' << view.w << ' ' << view.h << "'>" << shapes << "</svg>";
  // SDL reads these bytes in place, without a copy, so the string needs a name that lives until
  // the image is loaded.
  const std::string text = svg.str();
  const Surface drawn(IMG_LoadTyped_RW(SDL_RWFromConstMem(text.data(), int(text.size())), 1, "SVG"),
                      SDL_FreeSurface);
  if (!drawn) throw std::runtime_error(std::string("can't draw the marks: ") + SDL_GetError());
  SDL_BlitSurface(drawn.get(), nullptr, &picture, nullptr);
}

}  // namespace

std::string ItemName(const game::Game& game, const std::string& event) {
  const game::HintRecord* hint = game.hints->Find(event);
  if (!hint) return "";
  const bool takes = hint->type == game::HintType::kGet;
  // A taken item is named after its event, less the first four characters, which the name must
  // therefore have. get_wheel2 looks for pop_inv_wheel2 first and, without the digits at its end,
  // for pop_inv_wheel, the whole that it is a part of.
  const std::string own = takes ? "pop_inv_" + event.substr(4) : "pop_" + hint->inv_obj;
  const std::string whole = own.substr(0, own.find_last_not_of("0123456789") + 1);
  for (const std::string& key : {own, whole}) {
    if (game.engine.strings.Has(key)) return game.engine.strings.Find(key);
  }
  return "";
}

Figure::Figure(Session& session, std::string file, int width)
    : session_(session), file_(std::move(file)), width_(width) {
  game::Game& game = session.game();
  std::vector<Object*> hidden;
  for (Object* widget : game.scene.interface_hub().Children()) {
    // exchange tells whether the widget had been visible. Only those are remembered, so widgets
    // that were hidden before don't appear when the others are put back.
    if (!BelongsToScene(*widget) && std::exchange(widget->visible, false)) hidden.push_back(widget);
  }
  photo_ = engine::Photograph(session.engine());
  // Put back before the photograph is checked, so a missing one doesn't leave the session without
  // its interface.
  for (Object* widget : hidden) widget->visible = true;
  if (!photo_) throw std::runtime_error("can't draw " + file_);

  const Object& close = game.scene.Optional(
      game.navigation->GetCurrentSubRoom().value_or(game.iface->GetCurrentComplexInv()));
  // With neither a subroom nor a complex inventory item open, subject_ keeps the whole field of
  // 1024 by 768.
  if (Rect area; close && close.DrawnArea(area)) subject_ = InField(close, area);
}

// --- marks

/// Around the spot that a hint points at. A drop area may reach farther to one side of it.
Figure::Mark Figure::RingOn(const Object& object) const {
  Rect area;
  if (!object.HitArea(area)) throw std::runtime_error("can't mark " + object.name());
  const Point at = object.World()({0, 0});
  // The nearer edge counts, so the ring stays centred on the object's origin. An area from -40 to
  // 100 gives 40, not 100.
  const Point side = object.World()({std::min(-area.x, area.x + area.w), 0});
  const Point end = object.World()({0, std::min(-area.y, area.y + area.h)});
  const auto radius = [](double of_side, double of_end) {  // also of what has been turned
    // A fifth larger than the reach, but from 26 to 80: 40 becomes 48, 10 becomes 26 and 100
    // becomes 80. Both axes add to each radius, so a quarter turn swaps width and height as it
    // should.
    return std::clamp(1.2 * std::hypot(of_side, of_end), 26.0, 80.0);
  };
  return {at, {radius(side.x - at.x, end.x - at.x), radius(side.y - at.y, end.y - at.y)}};
}

void Figure::Ring(const std::string& object) {
  const Mark mark = RingOn(session_.engine().scene[object]);
  const auto near = [&](const Mark& other) {
    return std::hypot(other.at.x - mark.at.x, other.at.y - mark.at.y) < 25;
  };
  // A mark less than 25 units away already shows the spot, so repeated clicks on one thing leave a
  // single ring.
  if (std::ranges::none_of(marks_, near)) marks_.push_back(mark);
}

void Figure::MarkEvent(const std::string& event) {
  const game::HintRecord* hint = session_.game().hints->Find(event);
  if (!hint) throw std::runtime_error("there is no event " + event);
  const bool takes = hint->type == game::HintType::kGet;
  // The ring goes round the thing itself when it is taken, otherwise round the place of use. The
  // object must be in the scene with a hit area now, or RingOn throws.
  Mark mark = RingOn(session_.engine().scene[takes ? hint->get_obj : hint->use_place]);
  mark.use = hint->type == game::HintType::kUse;
  mark.label = ItemName(session_.game(), event);
  marks_.push_back(mark);
}

void Figure::Label(Point at, const std::string& text) {
  for (Mark& mark : marks_) {
    // Only labels without a ring are joined, and only within 12 units. Moves 3 and 5 on one spot
    // read "3,5" and keep the point of the first.
    if (mark.ring.w > 0 || std::hypot(mark.at.x - at.x, mark.at.y - at.y) > 12) continue;
    mark.label += "," + text;
    return;
  }
  marks_.push_back({.at = at, .label = text});
}

void Figure::Arrow(Point from, Point to) { arrows_.emplace_back(from, to); }

void Figure::Witness(Point from, Point to) {
  // The scene is asked as it stands at the call, so this belongs before the click or drag that may
  // change it.
  const Object* hit = session_.engine().scene.Hit(from);
  if (trace == Trace::kOff || !hit) return;
  if (hit->name().find("_int_") != std::string::npos) return;  // a button of the interface
  if (trace == Trace::kNumbers) {
    // Counted only here, after the moves without a target or on the interface have been turned
    // away, so these leave no gaps in the numbers.
    Label(from, std::to_string(++moves_));
  } else {
    Ring(hit->name());
  }
  // A click has the same point twice and gets no arrow.
  if (from != to) Arrow(from, to);
}

// --- drawing

/// The subject and all marks, in the proportions of the field and within it.
Rect Figure::Shown() const {
  constexpr double kMargin = 30;
  Point low{subject_.x, subject_.y}, high{subject_.x + subject_.w, subject_.y + subject_.h};
  for (const Mark& mark : marks_) {
    low = {std::min(low.x, mark.at.x - kMargin), std::min(low.y, mark.at.y - kMargin)};
    high = {std::max(high.x, mark.at.x + kMargin), std::max(high.y, mark.at.y + kMargin)};
  }
  // The longer side in terms of 4:3 decides. Bounds of 400 by 330 need a width of 440, which makes
  // the height 330 again.
  const double w = std::min(1024.0, std::max(high.x - low.x, (high.y - low.y) * 4 / 3));
  const double h = w * 3 / 4;
  // Centred on the bounds, then pushed back inside the field; w is at most 1024, so the upper
  // limit can't fall below 0.
  return {std::clamp((low.x + high.x - w) / 2, 0.0, 1024 - w),
          std::clamp((low.y + high.y - h) / 2, 0.0, 768 - h), w, h};
}

std::string Figure::Lines(double stroke) const {
  std::ostringstream svg;
  const auto draw = [&](const char* colour, const auto& shape) {
    // Every shape is drawn twice, first in ink at double width and then in its colour on top. With
    // a stroke of 2.6 that leaves a dark edge of 1.3 on either side. shape() leaves its tag open,
    // and the attributes here close it.
    for (const auto& [paint, width] : {std::pair{kInk, 2 * stroke}, {colour, stroke}}) {
      shape();
      svg << " fill='none' stroke-linecap='round' stroke-linejoin='round' stroke='" << paint
          << "' stroke-width='" << width << "'/>";
    }
  };
  for (const Mark& mark : marks_) {
    if (mark.ring.w == 0) continue;
    draw(mark.use ? kBlue : kYellow, [&] {
      svg << "<ellipse cx='" << mark.at.x << "' cy='" << mark.at.y << "' rx='" << mark.ring.w
          << "' ry='" << mark.ring.h << "'";
    });
  }
  for (const auto& [from, to] : arrows_) {
    // The arrow is drawn along the x axis with its target at the origin, then turned and moved
    // there. y points down in the field as in SVG, so the angle needs no change of sign. At length
    // 100 the shaft runs from -80 to -12, clear of the marks at both ends.
    const double degrees = std::atan2(to.y - from.y, to.x - from.x) * 180 / M_PI;
    const double length = std::hypot(to.x - from.x, to.y - from.y);
    draw(kBlue, [&, at = to] {
      svg << "<path transform='translate(" << at.x << ' ' << at.y << ") rotate(" << degrees
          << ")' d='M" << 20 - length << " 0H-12M-28 -10L-12 0L-28 10'";
    });
  }
  return svg.str();
}

/// On a plate: on its spot, or below its ring. Where another plate is in the way, above that or a
/// line lower.
SDL_Rect Figure::DrawLabel(const Mark& mark, const Rect& shown, const std::vector<SDL_Rect>& taken,
                           SDL_Surface& picture) const {
  const double scale = picture.w / shown.w;
  // Small pictures get smaller letters, and longer labels smaller ones still: at a width of 432,
  // "12" is set in 18 and "1,2" in 16.
  const double size = std::min(20.0, picture.w / (mark.label.size() > 2 ? 27.0 : 24.0));
  const Surface text(session_.engine().typesetter.Render(mark.label, kLabelFont, size, 0),
                     SDL_FreeSurface);
  if (!text) throw std::runtime_error("can't write " + mark.label);
  // Never narrower than high, so a single digit sits on a round plate.
  const int h = int(size * 1.25), w = std::max(h, text->w + int(size / 2));
  const auto at = [&](int side, int lines) {
    // Counted from the middle of the ring to the middle of the plate. A radius of 40 pixels and a
    // plate 25 high give 50.5, so the plate overlaps the ring by 2 pixels. Without a ring all
    // three places are the same spot.
    const double away = mark.ring.h > 0 ? side * (mark.ring.h * scale + h * (lines + 0.5) - 2) : 0;
    const Point middle{(mark.at.x - shown.x) * scale, (mark.at.y - shown.y) * scale + away};
    return SDL_Rect{std::clamp(int(middle.x) - w / 2, 0, picture.w - w),
                    std::clamp(int(middle.y) - h / 2, 0, picture.h - h), w, h};
  };
  const auto is_free = [&](const SDL_Rect& place) {
    return std::ranges::none_of(
        taken, [&](const SDL_Rect& other) { return SDL_HasIntersection(&place, &other); });
  };
  const SDL_Rect below = at(1, 0), above = at(-1, 0);
  // The last place is taken without a test, so a crowded picture may still have plates that
  // overlap.
  const SDL_Rect area = is_free(below) ? below : is_free(above) ? above : at(1, 1);

  std::ostringstream plate;
  plate << "<rect x='" << area.x << "' y='" << area.y << "' width='" << w << "' height='" << h
        << "' rx='" << h / 2 << "' fill='" << (mark.use ? kBlue : kYellow) << "' stroke='" << kInk
        << "' stroke-width='1.5'/>";
  Overlay(plate.str(), {0, 0, double(picture.w), double(picture.h)}, picture);
  // The same colour as kInk, in bytes; the two must be changed together.
  SDL_SetSurfaceColorMod(text.get(), 0x1b, 0x15, 0x28);
  SDL_Rect place{area.x + (w - text->w) / 2, area.y + (h - text->h) / 2};
  SDL_BlitSurface(text.get(), nullptr, &picture, &place);
  return area;
}

void Figure::Save() const {
  const Rect shown = Shown();
  // Field units are used as pixels of the photograph here, so it has to be 1024 by 768.
  const SDL_Rect part{int(shown.x), int(shown.y), int(shown.w), int(shown.h)};
  // SDL's linear stretch wants 32-bit surfaces of one format, so the picture borrows that of the
  // photograph.
  const Surface picture(
      SDL_CreateRGBSurfaceWithFormat(0, width_, width_ * 3 / 4, 32, photo_->format->format),
      SDL_FreeSurface);
  SDL_SoftStretchLinear(photo_.get(), &part, picture.get(), nullptr);
  // The stroke is given in field units, so it is scaled up by what the picture shrinks. 1024 units
  // on 512 pixels make it 5.2, which comes out as 2.6 pixels.
  Overlay(Lines(kStroke * shown.w / width_), shown, *picture);
  std::vector<SDL_Rect> plates;
  for (const Mark& mark : marks_) {
    // Each plate sees those placed before it, so earlier marks get the better places.
    if (!mark.label.empty()) plates.push_back(DrawLabel(mark, shown, plates, *picture));
  }
  if (IMG_SaveJPG(picture.get(), file_.c_str(), kQuality) != 0) {
    throw std::runtime_error("can't write " + file_);
  }
}

}  // namespace tools
