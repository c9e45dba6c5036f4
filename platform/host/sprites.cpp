// Pictures, animations between pictures, stretched frames and storyboards.
#include <algorithm>
#include <cmath>
#include <functional>
#include <numbers>

#include "platform/host/drawing.h"

namespace engine {
namespace {

constexpr double kTurn = 2 * std::numbers::pi;

/// A gentle move of something that has one picture only. `share` goes from 0 to 1 and starts again.
Pose Idle(const std::string& how, double share, const Rect& area, const Pose& pose) {
  // The wave is 0 at both ends of the share, so sway, breathe and glow start again without a jump.
  // An unknown `how` leaves the pose as it was.
  Pose moved = pose;
  const double wave = std::sin(share * kTurn);
  const Point foot{area.x + area.w / 2, area.y + area.h};
  const auto about_foot = [&](double ang, double scale_x, double scale_y) {
    // Read from the right: the foot goes to the origin, is turned and scaled there, and returns.
    // So the feet stay in place, and a figure 200 high breathes up to 202.4 by its upper edge
    // alone.
    return pose.place * Transform::Of(foot, ang, scale_x, scale_y) *
           Transform{1, 0, 0, 1, -foot.x, -foot.y};
  };
  if (how == "sway") {
    moved.place = about_foot(0.03 * wave, 1, 1);
  } else if (how == "breathe") {
    moved.place = about_foot(0, 1 - 0.006 * wave, 1 + 0.012 * wave);
  } else if (how == "glow") {
    moved.tint.a *= 0.8 + 0.2 * wave;
  } else if (how == "blink") {
    // Dimmed only for the middle tenth of the round.
    moved.tint.a *= share > 0.45 && share < 0.55 ? 0.3 : 1;
  }
  return moved;
}

Rect Between(const Rect& a, const Rect& b, double t) {
  return {a.x + (b.x - a.x) * t, a.y + (b.y - a.y) * t, a.w + (b.w - a.w) * t,
          a.h + (b.h - a.h) * t};
}

/// The area of one picture of an animation, which may be smaller or larger than the whole.
Rect AreaOf(const Tools& tools, const std::string& asset, const Rect& whole) {
  // The picture keeps its own size and the centre of the whole: one of 60 by 80 in an area of 100
  // by 100 at the origin lies at 20, 10. Without a known size it takes the whole area.
  const Picture* picture = tools.engine.assets.FindPicture(asset);
  if (!picture || picture->size.w <= 0 || picture->size.h <= 0) return whole;
  const Size& size = picture->size;
  return {whole.x + (whole.w - size.w) / 2, whole.y + (whole.h - size.h) / 2, size.w, size.h};
}

/// False when the picture has to be scaled, turned or cut at an angle as it is drawn.
bool DrawStill(Tools& tools, std::string_view asset, const Rect& area, const Pose& pose,
               const Rect& part = {0, 0, 1, 1}) {
  const Transform& place = pose.place;
  // With b and c at zero the place only moves, scales and mirrors, so the picture's edges stay
  // parallel to those of the screen.
  if (place.b != 0 || place.c != 0 || !tools.canvas.ClipsUpright()) return false;
  const double scale = tools.canvas.scale();
  // Mirroring makes these negative, and StillPicture is given the sign too.
  const int w = int(std::lround(area.w * place.a * scale)),
            h = int(std::lround(area.h * place.d * scale));
  const auto [image, x, y] = tools.textures.StillPicture(asset, w, h, part);
  if (!image.texture) return false;
  // Mirrored, it begins at the other end.
  const Point end{w < 0 ? area.x + area.w : area.x, h < 0 ? area.y + area.h : area.y};
  // Only the corner is snapped; the offset and size from StillPicture are in pixels and are
  // divided by the scale to become canvas units again.
  const Point corner = tools.canvas.Snapped(place, end)(end);
  tools.canvas.Draw({},
                    {corner.x + x / scale, corner.y + y / scale, image.w / scale, image.h / scale},
                    image.texture, pose.tint, pose.blend);
  return true;
}

/// Nothing shines through the picture.
bool Covers(Tools& tools, const std::string& asset, double width) {
  SDL_Texture* texture = tools.textures.Picture(asset, width).texture;
  // A picture without a texture counts as covering.
  return !texture || IsOpaque(texture);
}

/// One picture gives way to the other as `t` goes from 0 to 1. In the middle both are whole, so
/// that nothing behind shines through.
void GiveWay(const Pose& pose, double t, const std::function<void(const Pose&)>& draw_old,
             const std::function<void(const Pose&)>& draw_new) {
  // A t of 0.4 becomes 0 and 0.6 becomes 1, so just one of the two is drawn.
  if (pose.tint.a < 1) t = std::round(t);  // two faint ones would show each other
  Pose fading = pose;
  // At t = 0.25 the old one is whole and the new one at half strength; at 0.75 it is the other way
  // round. The new one is drawn later and so lies on top.
  fading.tint.a = pose.tint.a * std::min(1.0, 2 * (1 - t));
  if (t < 1) draw_old(fading);
  fading.tint.a = pose.tint.a * std::min(1.0, 2 * t);
  if (t > 0) draw_new(fading);
}

void DrawShot(Tools& tools, const Shot& shot, double share, const Rect& area, const Pose& pose) {
  const double t = std::clamp(share, 0.0, 1.0);
  const auto mix = [t](double from, double to) { return from + (to - from) * t; };
  // The shot's picture is laid over the area, enlarged about the centre and shifted. An area of
  // 1000 by 500 at the origin with zoom 1.2 and no shift gives -100, -50, 1200, 600; what sticks
  // out is cut by the clip that DrawVideo has set.
  const double zoom = mix(shot.from_zoom, shot.to_zoom);
  const Point centre{area.x + area.w / 2, area.y + area.h / 2};
  const Rect seen{centre.x + mix(shot.from_x, shot.to_x) - area.w / 2 * zoom,
                  centre.y + mix(shot.from_y, shot.to_y) - area.h / 2 * zoom, area.w * zoom,
                  area.h * zoom};
  if (!DrawPicture(tools, shot.picture, seen, pose)) {
    DrawBackdrop(tools, shot.picture, seen, pose);
  }
}

}  // namespace

double PixelsPerUnit(const Tools& tools, const Transform& place) {
  // The root of the determinant is the mean scale of both directions: 2 across and 8 down give 4.
  // The absolute value is for mirrored places.
  return std::sqrt(std::abs(place.a * place.d - place.b * place.c)) * tools.canvas.scale();
}

bool DrawPicture(Tools& tools, std::string_view asset, const Rect& area, const Pose& pose) {
  // Three ways are tried in turn: the still picture on whole pixels, the texture under the full
  // transform, and the asset's plain colour. False means that nothing was drawn and leaves the
  // replacement to the caller.
  const Image image = tools.textures.Picture(asset, area.w * PixelsPerUnit(tools, pose.place));
  if (image.texture) {
    if (DrawStill(tools, asset, area, pose)) return true;
    tools.canvas.Draw(pose.place, area, image.texture, pose.tint, pose.blend);
    return true;
  }
  const Picture* picture = tools.engine.assets.FindPicture(asset);
  if (!picture || picture->colour.empty()) return false;
  const Tint colour = pose.tint * ColourOf(picture->colour);
  tools.canvas.Draw(pose.place, area, nullptr, colour, pose.blend);
  return true;
}

void DrawAnimation(Tools& tools, const Object& object, const Rect& area, const Pose& pose) {
  const Animation* animation = tools.engine.assets.FindAnimation(object.res);
  const Function* function = nullptr;
  if (animation) {
    const auto found = animation->functions.find(object.animfunc);
    if (found != animation->functions.end()) function = &found->second;
  }
  const double share =
      function && function->frames > 0 ? object.ShownFrame() / function->frames : 0;
  const Pose moved = function ? Idle(function->idle, share, area, pose) : pose;
  // Without pictures of its own, the function can still move the single picture that bears the
  // object's asset name.
  if (!function || function->pictures.empty()) {
    if (!DrawPicture(tools, object.res, area, moved)) DrawStandIn(tools, object, moved);
    return;
  }

  const auto& pictures = function->pictures;
  // The pictures are spread evenly over the share. With five of them, a share of 0.6 gives 2.4, so
  // the third gives way to the fourth; at a share of 1 both indices stop at the last.
  const double at = share * double(pictures.size() - 1);
  const size_t first = std::min(size_t(at), pictures.size() - 1);
  const size_t second = std::min(first + 1, pictures.size() - 1);
  double t = 0;
  if (pictures[first] != pictures[second]) {
    const auto [from, to] = function->Change(second);
    // Change tells from which second to which the step to the second picture lasts. The tiny
    // divisor turns a step without length into a sudden change.
    t = std::clamp((share * function->seconds() - from) / std::max(to - from, 1e-6), 0.0, 1.0);
  }
  // Both pictures are drawn into this one area, so a change between different sizes grows or
  // shrinks smoothly.
  const Rect shown =
      Between(AreaOf(tools, pictures[first], area), AreaOf(tools, pictures[second], area), t);
  const auto draw = [&](size_t picture) {
    // `picture` is captured by value because it is gone once the outer lambda has returned.
    return [&, picture](const Pose& fading) {
      if (!DrawPicture(tools, pictures[picture], shown, fading)) DrawStandIn(tools, object, fading);
    };
  };
  GiveWay(moved, t, draw(first), draw(second));
}

void DrawVideo(Tools& tools, const Object& object, const Rect& area, const Pose& pose) {
  const Video* video = tools.engine.assets.FindVideo(object.res);
  if (!video || video->shots.empty()) {
    if (DrawPicture(tools, object.res, area, pose)) return;
    if (area.w < 600) return DrawStandIn(tools, object, pose);
    return DrawBackdrop(tools, object.res.empty() ? object.name() : object.res, area, pose);
  }
  if (!tools.canvas.Clip(pose.place, area)) return;
  // Frames count sixtieths of a second. With shots of 3 and 4 seconds, frame 300 is second 5,
  // which is 2 seconds into the second shot. The last shot isn't left, and DrawShot holds it at
  // its final position.
  double since = object.frame / 60;
  size_t shot = 0;
  while (shot + 1 < video->shots.size() && since >= video->shots[shot].seconds) {
    since -= video->shots[shot++].seconds;
  }
  const Shot& present = video->shots[shot];
  if (shot + 1 < video->shots.size()) tools.textures.Expect(video->shots[shot + 1].picture, true);
  const auto draw = [&](const Shot& each, double share) {
    return [&, share](const Pose& fading) { DrawShot(tools, each, share, area, fading); };
  };
  // At 1 GiveWay draws the new shot alone; that holds for the first shot and after the fade.
  double t = shot > 0 && since < present.fade ? since / present.fade : 1;
  // Below 0.5 GiveWay keeps the old shot whole while the new one rises to full strength: half-way
  // through the fade, t is 0.25 and the new one is at 0.5. This suits only a new picture that
  // hides the old one, which otherwise would vanish suddenly at the end.
  if (t < 1 && Covers(tools, present.picture, area.w * PixelsPerUnit(tools, pose.place)))
    t /= 2;  // the old one needn't leave
  GiveWay(pose, t, draw(video->shots[shot > 0 ? shot - 1 : 0], 1),
          draw(present, since / std::max(present.seconds, 0.001)));
  tools.canvas.Unclip();
}

void DrawGrid(Tools& tools, const Object& object, const Pose& pose) {
  std::vector<Point> points = object.grid;
  if (points.empty()) {
    Rect area;
    if (!object.DrawnArea(area)) return;
    points = {{area.x, area.y},
              {area.x + area.w, area.y},
              {area.x, area.y + area.h},
              {area.x + area.w, area.y + area.h}};
  } else {
    for (Point& point : points) point = {point.x + object.drawoff_x, point.y + object.drawoff_y};
  }
  // Four columns, unless the third point begins the second row.
  const size_t columns = points.size() > 4 && points[2].x >= points[1].x ? 4 : 2;
  // Points that don't fill a row are left out.
  const size_t rows = points.size() / columns;
  if (rows < 2) return;

  const Picture* picture = tools.engine.assets.FindPicture(object.res);
  Image image = tools.textures.Picture(object.res, 4096);
  Size size = picture ? picture->size : Size{double(image.w), double(image.h)};
  if (!image.texture) {
    image = PanelPicture(tools, 256);
    size = {256, 256};
  }
  // What a corner is large on the screen it is on the picture too.
  const auto cuts = [](size_t count, double first, double last, double length) {
    std::vector<double> at;
    for (size_t i = 0; i < count; ++i) at.push_back(double(i) / double(count - 1));
    // With four points the outer parts keep their size: corners of 20 on a picture 200 long cut at
    // 0.1 and 0.9. Corners larger than half the picture meet in its middle. Other counts are cut
    // evenly.
    if (count == 4) {
      at[1] = std::min(first / length, 0.5);
      at[2] = std::max(1 - last / length, 0.5);
    }
    return at;
  };
  const auto x = cuts(columns, points[1].x - points[0].x,
                      points[columns - 1].x - points[columns - 2].x, size.w);
  const auto y = cuts(rows, points[columns].y - points[0].y,
                      points[(rows - 1) * columns].y - points[(rows - 2) * columns].y, size.h);
  // On whole pixels, or there are gaps between the parts.
  for (Point& point : points) point = tools.canvas.Snapped(pose.place, point)(point);
  // The points are already placed, so this pose carries no place; otherwise it would be applied
  // twice.
  const Pose own{.tint = pose.tint, .blend = pose.blend};
  for (size_t row = 0; row + 1 < rows; ++row) {
    for (size_t column = 0; column + 1 < columns; ++column) {
      const size_t i = row * columns + column;
      // Clockwise from the upper left, the order in which the canvas is given them below.
      const Point &a = points[i], &b = points[i + 1], &c = points[i + columns + 1],
                  &d = points[i + columns];
      const Rect part{x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
      const bool upright = a.y == b.y && b.x == c.x && c.y == d.y && d.x == a.x;
      if (upright && DrawStill(tools, object.res, {a.x, a.y, c.x - a.x, c.y - a.y}, own, part)) {
        continue;
      }
      tools.canvas.Draw({}, {a, b, c, d}, image.texture, pose.tint, pose.blend, part);
    }
  }
}

}  // namespace engine
