/*
 * Draws the scene's object tree through a canvas and has textures loaded ahead for a place that is
 * about to be shown. Each Draw walks the tree once to learn which parts of the screen have
 * changed, then again for each of those parts. On the way down a Pose gathers transform, tint and
 * bareness, and DrawOwn picks the drawing function by kind. Photograph sends a painter of its own
 * through the same path to a surface in memory.
 */
#include "platform/host/painter.h"

#include <SDL_image.h>

#include <algorithm>
#include <cmath>
#include <memory>
#include <set>

namespace engine {
namespace {

// Less than half of one step in 255: 255 / 512 is 0.498, which rounds to 0.
constexpr double kFaint = 1.0 / 512;  // alpha that no screen shows

void ExpectShown(Tools& tools, const Object& object) {
  if (!object.visible) return;
  const Assets& assets = tools.engine.assets;
  tools.textures.Expect(object.res);
  // Hidden objects are skipped with all their children, but alpha isn't looked at, so what is yet
  // to fade in is read as well.
  if (const Video* video = assets.FindVideo(object.res); video && !video->shots.empty()) {
    tools.textures.Expect(video->shots.front().picture);
  }
  if (const Animation* animation = assets.FindAnimation(object.res)) {
    const auto shown = animation->functions.find(object.animfunc);
    if (shown != animation->functions.end()) {
      for (const std::string& picture : shown->second.pictures) tools.textures.Expect(picture);
    }
  }
  for (const Object* child : object.DrawOrder()) ExpectShown(tools, *child);
}

}  // namespace

Painter::Painter(SDL_Renderer* renderer, Engine& engine)
    : canvas_(renderer), textures_(renderer, engine), tools_{engine, canvas_, textures_} {
  // The handler keeps this, so the painter must not move while it is subscribed.
  prepare_ = engine.messages.Subscribe(
      "Command_Place_Prepare",
      [this, &engine](const Value& record) {
        Prepare(engine.scene.Optional(ToText(Field(record, "object"))));
      },
      Lifetime::kRun);
}

/// What it shows at first is read before all else; then how its films begin, the interface, and the
/// rest of its folder, where its close-ups lie. The later shots of a film are read while it plays.
void Painter::Prepare(const Object& place) {
  const Assets& assets = tools_.engine.assets;
  textures_.ExpectNothing();
  ExpectShown(tools_, place);
  // "assets/hall/room" gives "assets/hall/". Without a slash, npos + 1 wraps to 0 and home is
  // empty, which must not count as a prefix of everything.
  const std::string home = place.res.substr(0, place.res.rfind('/') + 1);
  std::set<std::string_view> shots;
  for (const auto& [name, video] : assets.videos) {
    if (home.empty() || !name.starts_with(home) || video.shots.empty()) continue;
    textures_.Expect(video.shots.front().picture);
    for (const Shot& shot : video.shots) shots.insert(shot.picture);
  }
  const auto expect = [&](const std::string& folder, double largest) {
    // The map is sorted, so names with the same beginning lie together and the first one without
    // it ends the search.
    for (auto each = assets.pictures.lower_bound(folder);
         each != assets.pictures.end() && each->first.starts_with(folder); ++each) {
      const auto& [asset, picture] = *each;
      if (shots.contains(asset) || picture.size.w * picture.size.h > largest) continue;
      // Only these extras depend on room; what the place shows at first and how its films begin
      // are expected regardless.
      if (textures_.HasRoomAhead()) textures_.Expect(asset);
    }
  };
  expect("assets/interface/", 200'000);  // its large pictures would crowd the place out
  if (!home.empty()) expect(home, INFINITY);
}

bool Painter::Draw(const SDL_Rect& area, double brightness) {
  Engine& engine = tools_.engine;
  canvas_.Survey(engine.scene.width(), area, brightness);
  textures_.scale = canvas_.scale();
  // The survey must come before Changes, which reports what this walk has found. As the tree is
  // walked several times in a frame, drawing must not change what the next walk would draw.
  Draw(engine.scene.application(), {});
  const std::vector<SDL_Rect> parts = canvas_.Changes(software());
  for (const SDL_Rect& part : parts) {
    canvas_.Begin(part);
    Draw(engine.scene.application(), {});
    canvas_.End();
  }
  textures_.Tidy();
  engine.machine.draw_calls = canvas_.calls();
  return !parts.empty();
}

void Painter::Draw(const Object& object, const Pose& outer) {
  if (!object.visible || object.alp * outer.tint.a < kFaint) return;
  Pose pose = outer;
  pose.place = object.Within(outer.place);
  pose.tint = outer.tint * Tint{object.color_r, object.color_g, object.color_b, object.alp};
  if (object.croprect_on && !canvas_.Clip(pose.place, {object.croprect_x, object.croprect_y,
                                                       object.croprect_w, object.croprect_h})) {
    // Returns without Unclip, which belongs only to a Clip that succeeded.
    return;
  }
  const double alpha = std::min(pose.tint.a, 1.0);
  // The group is faded as one picture, so that overlapping children don't show through each other:
  // two at 0.5 would cover 0.75 where they meet. Alpha is then 1 for the children, or it would
  // count twice. If BeginFade refuses, each child fades by itself.
  const bool fades = object.bake && alpha < 1 && !object.DrawOrder().empty() && canvas_.BeginFade();
  if (fades) pose.tint.a = 1;

  pose.blend = object.blendmode == 2 ? Canvas::Blend::kAdd : Canvas::Blend::kNormal;
  // Comes before the children, both to lie beneath them and because it may set pose.bare, which
  // they inherit.
  DrawOwn(object, pose);
  for (const Object* child : object.DrawOrder()) Draw(*child, pose);

  if (fades) canvas_.EndFade(alpha);
  if (object.croprect_on) canvas_.Unclip();
}

void Painter::DrawOwn(const Object& object, Pose& pose) {
  Rect area;
  switch (object.kind()) {
    case Kind::kText:
    case Kind::kEdit:
      return DrawText(tools_, object, pose);
    case Kind::kEmitter:
      return DrawParticles(tools_, object, pose);
    case Kind::kGrid:
      return DrawGrid(tools_, object, pose);
    case Kind::kTimer:
      return;
    case Kind::kAnim:
      if (object.DrawnArea(area)) DrawAnimation(tools_, object, area, pose);
      return;
    case Kind::kVideo:
      if (object.DrawnArea(area)) DrawVideo(tools_, object, area, pose);
      return;
    case Kind::kGroup:
    case Kind::kSprite:
    case Kind::kList:
      break;
  }
  const bool pictured = object.DrawnArea(area) && DrawPicture(tools_, object.res, area, pose);
  if (!pictured) DrawStandIn(tools_, object, pose);
  if (IsPlace(object)) pose.bare = !pictured;
}

// --- pictures without a display

Surface Photograph(Engine& engine) {
  // Drawn twice as large and made smaller, which smooths all edges.
  constexpr int kFine = 2;
  const int w = int(std::lround(engine.scene.width())), h = 768;
  const auto surface = [](int width, int height) {
    return Surface(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_ARGB8888),
                   SDL_FreeSurface);
  };
  const Surface fine = surface(w * kFine, h * kFine);
  Surface picture = surface(w, h);
  // Declared after the surface it draws on, and so destroyed before it.
  const std::unique_ptr<SDL_Renderer, decltype(&SDL_DestroyRenderer)> renderer(
      fine ? SDL_CreateSoftwareRenderer(fine.get()) : nullptr, SDL_DestroyRenderer);
  if (!renderer || !picture) return {nullptr, SDL_FreeSurface};
  Painter(renderer.get(), engine).Draw({0, 0, fine->w, fine->h});
  // SDL may hold drawing commands back; they must reach the surface before its pixels are read.
  SDL_RenderFlush(renderer.get());
  if (SDL_SoftStretchLinear(fine.get(), nullptr, picture.get(), nullptr) != 0) picture.reset();
  return picture;
}

bool SavePicture(Engine& engine, const std::string& png_file) {
  const Surface picture = Photograph(engine);
  const bool saved = picture && IMG_SavePNG(picture.get(), png_file.c_str()) == 0;
  if (!saved) engine.log.Write("ERROR: " + png_file + " can't be drawn: " + SDL_GetError());
  return saved;
}

void SaveScreenshots(Engine& engine) {
  // The list is emptied first, so that a file asked for during the event waits for the next call
  // and doesn't disturb this loop.
  for (const std::string& file : std::exchange(engine.screenshots, {})) {
    SavePicture(engine, file);
    engine.Tell("Event_Screenshot_Saved", {{"file", file}});
  }
}

}  // namespace engine
