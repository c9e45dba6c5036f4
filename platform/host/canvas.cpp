/*
 * Draws a picture in two passes over the same sequence of shapes. Between Survey and Changes, Draw
 * only places, clips and sums up each shape for damage_ and remembers opaque upright ones in
 * covers_; then, for each part that Changes returns, the caller goes from Begin through the same
 * shapes to End. Shapes are numbered by shapes_, so both passes must give them in the same order.
 * On a graphics card they gather in vertices_ until Flush; in software they go out at once through
 * Copy or Fill. Fades and brightness work on a stack of layer textures.
 */
#include "platform/host/canvas.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace engine {
namespace {

Uint8 Byte(double share) { return Uint8(std::lround(std::clamp(share, 0.0, 1.0) * 255)); }

SDL_BlendMode ModeOf(Canvas::Blend blend) {
  return blend == Canvas::Blend::kAdd ? SDL_BLENDMODE_ADD : SDL_BLENDMODE_BLEND;
}

// Zero stands for no texture and for one that was never marked; Mark starts at 2, so no marked
// texture shares it.
uintptr_t MarkOf(SDL_Texture* texture) {
  return texture ? reinterpret_cast<uintptr_t>(SDL_GetTextureUserData(texture)) : 0;
}

/// Positive on the inner side of the edge from a to b.
float Side(const SDL_FPoint& a, const SDL_FPoint& b, const SDL_FPoint& p) {
  // The cross product of the edge and the way to p. With y pointing down, the inside of a
  // clockwise shape is positive: a (0, 0), b (10, 0) and p (5, 5) give 50.
  return (b.x - a.x) * (p.y - a.y) - (b.y - a.y) * (p.x - a.x);
}

SDL_Vertex Between(const SDL_Vertex& a, const SDL_Vertex& b, float share) {
  const auto mix = [share](const SDL_FPoint& p, const SDL_FPoint& q) {
    return SDL_FPoint{p.x + (q.x - p.x) * share, p.y + (q.y - p.y) * share};
  };
  // The colour is taken from a alone, which is enough because Draw gives all corners of a shape
  // the same one.
  return {mix(a.position, b.position), a.color, mix(a.tex_coord, b.tex_coord)};
}

SDL_FRect Bounds(const std::vector<SDL_Vertex>& shape) {
  float left = 1e9f, right = -1e9f, top = 1e9f, bottom = -1e9f;
  for (const SDL_Vertex& v : shape) {
    left = std::min(left, v.position.x);
    right = std::max(right, v.position.x);
    top = std::min(top, v.position.y);
    bottom = std::max(bottom, v.position.y);
  }
  return {left, top, right - left, bottom - top};
}

/// Not turned; it may be mirrored.
bool Upright(const std::vector<SDL_Vertex>& shape) {
  if (shape.size() != 4) return false;
  const SDL_FPoint &a = shape[0].position, &b = shape[1].position, &c = shape[2].position,
                   &d = shape[3].position;
  // The comparison is exact, so even a tiny turn counts as turned. A quarter turn fails too, since
  // the first edge must be level.
  return a.y == b.y && b.x == c.x && c.y == d.y && d.x == a.x;
}

/// Where an upright shape is copied to: it keeps its size wherever it is.
SDL_Rect PixelsOf(const std::vector<SDL_Vertex>& shape) {
  const SDL_FRect r = Bounds(shape);
  return {FirstBeyond(r.x), FirstBeyond(r.y), FirstBeyond(r.w), FirstBeyond(r.h)};
}

/// Cuts one side of two upright shapes. What is left is upright to the last digit.
void CutSide(std::vector<SDL_Vertex>& shape, const std::vector<SDL_Vertex>& clip,
             float SDL_FPoint::*side) {
  const auto [low, high] = std::minmax(clip[0].position.*side, clip[2].position.*side);
  // Copies, because the loop overwrites the corners it measures against. A side from 0 to 100 cut
  // at 25 has a share of 0.25 there, and the texture's coordinate moves by the same share.
  const SDL_Vertex first = shape[0], last = shape[2];
  for (SDL_Vertex& v : shape) {
    const float at = std::clamp(v.position.*side, low, high);
    const float share = (at - first.position.*side) / (last.position.*side - first.position.*side);
    v.position.*side = at;
    v.tex_coord.*side =
        first.tex_coord.*side + (last.tex_coord.*side - first.tex_coord.*side) * share;
  }
}

}  // namespace

Tint ColourOf(std::string_view text) {
  unsigned rgb = 0xffffff;
  if (text.size() == 7 && text[0] == '#')
    std::from_chars(text.data() + 1, text.data() + 7, rgb, 16);
  return {(rgb >> 16) / 255.0, (rgb >> 8 & 255) / 255.0, (rgb & 255) / 255.0, 1};
}

void Mark(SDL_Texture* texture, bool opaque) {
  static uintptr_t marks = 0;
  // Steps of two leave the lowest bit free for opaque, which IsOpaque reads back as an odd number.
  marks += 2;
  SDL_SetTextureUserData(texture, reinterpret_cast<void*>(marks + opaque));
}
bool IsOpaque(SDL_Texture* texture) { return MarkOf(texture) % 2 == 1; }

SDL_Rect TexelsOf(const Rect& part, int w, int h) {
  const auto cut = [](double from, double length, int size) {
    const int first = std::min(FirstBeyond(from * size), size - 1);
    // Both ends are rounded by the same rule, so parts that adjoin in the texture also adjoin in
    // texels. The last texel is the furthest start, and a part too thin for one still gets one.
    return std::pair(first, std::max(1, FirstBeyond((from + length) * size) - first));
  };
  const auto [x, width] = cut(part.x, part.w, w);
  const auto [y, height] = cut(part.y, part.h, h);
  return {x, y, width, height};
}

bool IsSoftware(SDL_Renderer* renderer) {
  SDL_RendererInfo info;
  return SDL_GetRendererInfo(renderer, &info) == 0 && (info.flags & SDL_RENDERER_SOFTWARE);
}

double UnitIn(const SDL_Rect& area, double width) {
  // The larger ratio wins, so the area has no empty border. A field 1024 wide in 1920 by 1080 gets
  // 1.875 rather than 1.406, and what lies below 576 units is cut off.
  return std::max(area.w / width, area.h / 768.0);
}

// Textures belong to their renderer in SDL, so the canvas has to go before the renderer does.
Canvas::~Canvas() {
  for (SDL_Texture* layer : layers_) SDL_DestroyTexture(layer);
  SDL_DestroyTexture(white_);
}

/// SDL's software renderer adds only what comes from a texture.
SDL_Texture* Canvas::White() {
  if (!white_) {
    constexpr Uint32 kWhite = 0xffffffff;
    white_ = SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, 1, 1);
    SDL_UpdateTexture(white_, nullptr, &kWhite, sizeof kWhite);
  }
  return white_;
}

// Layers are made when first asked for, in the size of area_. Null means that one couldn't be
// made; it isn't stored, so the next call tries again.
SDL_Texture* Canvas::Layer(size_t depth) {
  while (layers_.size() <= depth) {
    SDL_Texture* layer = SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_ARGB8888,
                                           SDL_TEXTUREACCESS_TARGET, area_.w, area_.h);
    if (!layer) return nullptr;
    layers_.push_back(layer);
  }
  return layers_[depth];
}

void Canvas::Survey(double width, const SDL_Rect& area, double brightness) {
  if (area.w != area_.w || area.h != area_.h) {
    for (SDL_Texture* layer : layers_) SDL_DestroyTexture(layer);
    layers_.clear();
  }
  // The sums in damage_ know places only within the area and nothing of brightness, so a change of
  // either must make everything differ. This has to be compared before the new values are stored.
  if (!SDL_RectEquals(&area, &area_) || brightness != brightness_) Forget();
  area_ = area;
  part_ = {0, 0, area.w, area.h};
  scale_ = UnitIn(area, width);
  // Field units to the left of x = 0, which keep a 1024 wide middle centred: at scale 1 in an area
  // 1366 wide, x = 0 lies at pixel 171.
  left_ = (area.w / scale_ - 1024) / 2;
  brightness_ = brightness;
  faded_ = false;
  surveying_ = true;
  damage_.Begin(area.w, area.h);
  covers_.clear();
  shapes_ = 0;
}

// Ends the survey and settles how the picture is drawn; only now is it known whether anything
// fades. An empty list means that nothing has changed and nothing needs to be drawn. Otherwise
// part_ is still the whole area from Survey and serves as the single part when layers, a target
// that doesn't keep its picture, or too many parts rule out drawing piecemeal.
std::vector<SDL_Rect> Canvas::Changes(bool target_keeps) {
  constexpr size_t kMostParts = 40;
  surveying_ = false;
  const std::vector<SDL_Rect> parts = damage_.End();
  if (parts.empty()) return {};
  calls_ = 0;
  // Fading and brightness need the picture on a layer of its own, which takes time.
  layered_ = (faded_ || brightness_ != 1) && SDL_RenderTargetSupported(renderer_) && Layer(0);
  return target_keeps && !layered_ && parts.size() <= kMostParts ? parts : std::vector{part_};
}

void Canvas::Begin(const SDL_Rect& part) {
  part_ = part;
  depth_ = 0;
  shapes_ = 0;
  // Needs the new part_, because what hides one part may not hide another.
  first_seen_ = FirstSeen();
  target_ = SDL_GetRenderTarget(renderer_);
  SDL_SetRenderDrawColor(renderer_, 0, 0, 0, 255);
  const bool whole = part.w == area_.w && part.h == area_.h;
  if (whole) SDL_RenderClear(renderer_);  // with the margins around the area
  if (layered_) {
    SDL_SetRenderTarget(renderer_, Layer(0));
    SDL_RenderClear(renderer_);
    return;
  }
  // From here on coordinates count from the area's corner, as the parts do. A layer needs no
  // viewport, being exactly as large as the area.
  SDL_RenderSetViewport(renderer_, &area_);
  if (whole) return;
  // The old picture remains outside the part, so the clip must hold for all that follows, and only
  // the part itself is blackened.
  SDL_RenderSetClipRect(renderer_, &part_);
  SDL_SetRenderDrawBlendMode(renderer_, SDL_BLENDMODE_NONE);
  SDL_RenderFillRect(renderer_, &part_);
}

void Canvas::End() {
  // Waiting shapes must go out while the part's clip or the layer is still in force.
  Flush();
  if (!layered_) {
    SDL_RenderSetClipRect(renderer_, nullptr);
    SDL_RenderSetViewport(renderer_, nullptr);
    return;
  }
  SDL_SetRenderTarget(renderer_, target_);
  SDL_Texture* picture = Layer(0);
  const Uint8 dim = Byte(brightness_);
  SDL_SetTextureColorMod(picture, dim, dim, dim);
  SDL_SetTextureBlendMode(picture, SDL_BLENDMODE_NONE);
  SDL_RenderCopy(renderer_, picture, nullptr, &area_);
  if (brightness_ > 1) {  // the rest is added to itself
    // A brightness of 1.5 copies the picture in full and then adds it once more at 128 of 255.
    // Byte stops at 1, so nothing above 2 gets any brighter.
    const Uint8 more = Byte(brightness_ - 1);
    SDL_SetTextureColorMod(picture, more, more, more);
    SDL_SetTextureBlendMode(picture, SDL_BLENDMODE_ADD);
    SDL_RenderCopy(renderer_, picture, nullptr, &area_);
  }
  // BeginFade copies this layer as a background and would otherwise take over the dimming.
  SDL_SetTextureColorMod(picture, 255, 255, 255);
}

SDL_Vertex Canvas::At(const Transform& place, Point p) const {
  const Point at = place(p);
  return {{float((at.x + left_) * scale_), float(at.y * scale_)}, {255, 255, 255, 255}, {0, 0}};
}

Transform Canvas::Snapped(Transform place, Point p) const {
  // Turned, it would only bend the parts of a frame, and edges are soft anyway.
  if (software_ && (place.b != 0 || place.c != 0)) return place;
  const SDL_FPoint at = At(place, p).position;
  // The shift is found in pixels and turned back into units: a point at pixel 10.25 with scale 2
  // moves by -0.125 units.
  place.x += (std::round(at.x) - at.x) / scale_;
  place.y += (std::round(at.y) - at.y) / scale_;
  return place;
}

bool Canvas::Touches(const Shape& shape, const SDL_Rect& area) {
  const SDL_FRect r = Bounds(shape);
  return r.w > 0 && r.h > 0 && r.x + r.w > float(area.x) && r.x < float(area.x + area.w) &&
         r.y + r.h > float(area.y) && r.y < float(area.y + area.h);
}

int Canvas::FirstSeen() const {
  if (faded_) return 0;  // some shapes then only appear when they are drawn
  // Searched from the last cover, since the latest one that holds the whole part hides the most.
  // Its number is returned, so it is itself still drawn; 0 leaves nothing out.
  for (size_t i = covers_.size(); i-- > 0;) {
    SDL_Rect both;
    if (SDL_IntersectRect(&covers_[i].area, &part_, &both) && SDL_RectEquals(&both, &part_)) {
      return covers_[i].shape;
    }
  }
  return 0;
}

void Canvas::Note(SDL_Texture* texture, Blend blend) {
  const std::string_view corners(reinterpret_cast<const char*>(shape_.data()),
                                 shape_.size() * sizeof(SDL_Vertex));
  const uint64_t sum =
      std::hash<std::string_view>{}(corners)*31 + MarkOf(texture) * 2 + uint64_t(blend);
  const SDL_FRect r = Bounds(shape_);
  // The bounds are widened by at least a pixel where the area allows, as rounding and soft edges
  // can reach past the exact shape. From 10.5 to 15.5 becomes 9 to 17.
  const auto within = [](float at, int size) { return int(std::clamp(at, 0.0f, float(size))); };
  const int left = within(r.x - 1, area_.w), top = within(r.y - 1, area_.h);
  damage_.Add(
      {left, top, within(r.x + r.w + 2, area_.w) - left, within(r.y + r.h + 2, area_.h) - top},
      sum);
}

void Canvas::NoteCover(SDL_Texture* texture, Blend blend) {
  if (blend != Blend::kNormal || shape_[0].color.a != 255 || !Upright(shape_)) return;
  if (texture && !IsOpaque(texture)) return;
  covers_.push_back({PixelsOf(shape_), shapes_});
}

// Leaves in shape what lies inside clip, possibly nothing. Two upright shapes are cut by clamping,
// which keeps them upright for Copy. Otherwise each edge of the clip in turn cuts off what lies on
// its outer side, which needs a convex clip that runs clockwise.
void Canvas::Cut(Shape& shape, const Shape& clip) {
  if (Upright(shape) && Upright(clip)) {
    CutSide(shape, clip, &SDL_FPoint::x);
    CutSide(shape, clip, &SDL_FPoint::y);
    const SDL_FPoint &a = shape[0].position, &c = shape[2].position;
    // A shape wholly beside the clip has been clamped onto one of its edges and has no extent
    // left.
    if (a.x == c.x || a.y == c.y) shape.clear();
    return;
  }
  Shape kept;
  for (size_t i = 0; i < clip.size() && !shape.empty(); ++i) {
    const SDL_FPoint &a = clip[i].position, &b = clip[(i + 1) % clip.size()].position;
    kept.clear();
    for (size_t j = 0; j < shape.size(); ++j) {
      const SDL_Vertex &from = shape[j], &to = shape[(j + 1) % shape.size()];
      const float s = Side(a, b, from.position), t = Side(a, b, to.position);
      if (s >= 0) kept.push_back(from);
      if ((s >= 0) == (t >= 0)) continue;
      // The edge crosses where the side value is zero: with s = 3 and t = -1 that is 3/4 of the
      // way. The signs differ here, so s - t can't be zero.
      kept.push_back(Between(from, to, s / (s - t)));
    }
    shape.swap(kept);
  }
}

bool Canvas::Clip(const Transform& place, const Rect& r) {
  Shape clip{At(place, {r.x, r.y}), At(place, {r.x + r.w, r.y}), At(place, {r.x + r.w, r.y + r.h}),
             At(place, {r.x, r.y + r.h})};
  // A mirrored place turns the corners' order round, and Side would then take the inside for the
  // outside.
  if (place.a * place.d - place.b * place.c < 0) std::reverse(clip.begin(), clip.end());
  // What ends at the edge of the area is scaled faster than what juts out.
  const auto w = float(area_.w), h = float(area_.h);
  // Each clip is cut by the one around it, so the last one alone stands for all of them and Draw
  // needs no other.
  Cut(clip, clips_.empty() ? Shape{{{0, 0}}, {{w, 0}}, {{w, h}}, {{0, h}}} : clips_.back());
  if (!Touches(clip, {0, 0, area_.w, area_.h})) return false;
  clips_.push_back(std::move(clip));
  return true;
}

// Call it only after a Clip that returned true; a refused one has stored nothing.
void Canvas::Unclip() { clips_.pop_back(); }

bool Canvas::ClipsUpright() const { return clips_.empty() || Upright(clips_.back()); }

void Canvas::Draw(const Transform& place, const Rect& r, SDL_Texture* texture, const Tint& tint,
                  Blend blend, const Rect& part) {
  Draw(place, {{r.x, r.y}, {r.x + r.w, r.y}, {r.x + r.w, r.y + r.h}, {r.x, r.y + r.h}}, texture,
       tint, blend, part);
}

void Canvas::Draw(const Transform& place, const Point (&corners)[4], SDL_Texture* texture,
                  const Tint& tint, Blend blend, const Rect& part) {
  // Counted before any way out, so that a shape has the same number in the survey and in every
  // part.
  ++shapes_;
  if (!surveying_ && shapes_ < first_seen_) return;
  const SDL_Color colour{Byte(tint.r), Byte(tint.g), Byte(tint.b), Byte(tint.a)};
  if (colour.a == 0) return;
  const auto left = float(part.x), top = float(part.y);
  const auto right = float(part.x + part.w), bottom = float(part.y + part.h);
  const SDL_FPoint on_texture[] = {{left, top}, {right, top}, {right, bottom}, {left, bottom}};
  shape_.clear();
  for (int i = 0; i < 4; ++i) {
    shape_.push_back(At(place, corners[i]));
    shape_.back().color = colour;
    shape_.back().tex_coord = on_texture[i];
  }
  if (!Touches(shape_, part_)) return;
  // The corners before clipping are kept for Fill, which hands them to the filler along with the
  // cut shape.
  corners_ = shape_;
  if (!clips_.empty()) Cut(shape_, clips_.back());
  if (shape_.size() < 3) return;
  if (surveying_) {
    NoteCover(texture, blend);
    return Note(texture, blend);
  }

  if (software_ && !Upright(shape_)) return Fill(texture, blend);
  if (!texture && blend == Blend::kAdd) texture = White();
  if (software_) return Copy(texture, blend);
  // Only neighbours in the sequence are gathered, because a shape must not overtake one that lies
  // beneath it.
  if (texture != texture_ || blend != blend_) Flush();
  texture_ = texture;
  blend_ = blend;
  const int first = int(vertices_.size());
  vertices_.insert(vertices_.end(), shape_.begin(), shape_.end());
  // A fan around the first corner, which suits convex shapes: four corners give the triangles 0 1
  // 2 and 0 2 3.
  for (int i = 2; i < int(shape_.size()); ++i) {
    indices_.insert(indices_.end(), {first, first + i - 1, first + i});
  }
}

/// What SDL's software renderer does best. Left to itself it drops the fractions of places, sizes
/// and texels, so that neighbours don't meet.
void Canvas::Copy(SDL_Texture* texture, Blend blend) {
  const SDL_Vertex &from = shape_[0], &to = shape_[2];
  const SDL_Rect place = PixelsOf(shape_);
  if (SDL_RectEmpty(&place)) return;
  ++calls_;
  const SDL_Color& colour = from.color;
  // Only normal blending gets here without a texture, since Draw puts the white one in place for
  // adding.
  if (!texture) {
    SDL_SetRenderDrawBlendMode(renderer_, SDL_BLENDMODE_BLEND);
    SDL_SetRenderDrawColor(renderer_, colour.r, colour.g, colour.b, colour.a);
    SDL_RenderFillRect(renderer_, &place);
    return;
  }
  SDL_SetTextureBlendMode(texture, ModeOf(blend));
  SDL_SetTextureColorMod(texture, colour.r, colour.g, colour.b);
  SDL_SetTextureAlphaMod(texture, colour.a);
  int w = 0, h = 0;
  SDL_QueryTexture(texture, nullptr, nullptr, &w, &h);
  const SDL_FPoint &begin = from.tex_coord, &end = to.tex_coord;
  const SDL_Rect texels = TexelsOf({begin.x, begin.y, end.x - begin.x, end.y - begin.y}, w, h);
  // In a mirrored shape the first corner lies right of or below the third, while the target
  // rectangle has lost that order.
  int flip = (from.position.x > to.position.x ? SDL_FLIP_HORIZONTAL : 0) |
             (from.position.y > to.position.y ? SDL_FLIP_VERTICAL : 0);
  double degrees = 0;
  SDL_Rect seen;
  const bool whole = SDL_IntersectRect(&place, &part_, &seen) && SDL_RectEquals(&seen, &place);
  if (!whole && !flip && (texels.w != place.w || texels.h != place.h)) {
    // It would be cut first and then scaled, by which texels are lost or moved. What is turned is
    // scaled first; half a turn and both flips leave it as it is.
    flip = SDL_FLIP_HORIZONTAL | SDL_FLIP_VERTICAL;
    degrees = 180;
  }
  SDL_RenderCopyEx(renderer_, texture, &texels, &place, degrees, nullptr, SDL_RendererFlip(flip));
}

void Canvas::Fill(SDL_Texture* texture, Blend blend) {
  const SDL_FRect r = Bounds(shape_);
  // Rounded outwards to hold every pixel touched: 10.5 to 15.5 becomes 10 to 16.
  const int left = int(std::floor(r.x)), top = int(std::floor(r.y));
  const SDL_Rect place{left, top, int(std::ceil(r.x + r.w)) - left,
                       int(std::ceil(r.y + r.h)) - top};
  SDL_Rect seen;
  if (!SDL_IntersectRect(&place, &part_, &seen)) return;
  ++calls_;
  filler_.Fill(shape_, corners_, texture, ModeOf(blend), seen);
}

void Canvas::Flush() {
  if (vertices_.empty()) return;
  const SDL_BlendMode mode = ModeOf(blend_);
  if (texture_) {
    SDL_SetTextureBlendMode(texture_, mode);
  } else {
    // Without a texture, SDL takes the blend mode of the renderer.
    SDL_SetRenderDrawBlendMode(renderer_, mode);
  }
  SDL_RenderGeometry(renderer_, texture_, vertices_.data(), int(vertices_.size()), indices_.data(),
                     int(indices_.size()));
  ++calls_;
  vertices_.clear();
  indices_.clear();
}

bool Canvas::BeginFade() {
  faded_ = true;
  if (surveying_) {
    // The fade itself goes into every tile's sum, so a picture differs when a fade begins, ends or
    // changes its place among the shapes.
    damage_.Add(part_, 1);
    return false;  // its alpha is then noted with each of its shapes
  }
  if (!layered_ || !Layer(depth_ + 1)) return false;
  Flush();
  SDL_Texture* behind = Layer(depth_++);
  SDL_SetRenderTarget(renderer_, Layer(depth_));
  SDL_SetTextureBlendMode(behind, SDL_BLENDMODE_NONE);
  // The new layer starts as a copy of what is behind it. Laid over that at 0.25, a pixel drawn as
  // 200 on 100 ends near 125, while untouched pixels stay as they were.
  SDL_RenderCopy(renderer_, behind, nullptr, nullptr);
  return true;
}

void Canvas::EndFade(double alpha) {
  // The last shapes still belong to the faded layer and must reach it before the target changes.
  Flush();
  SDL_Texture* faded = Layer(depth_--);
  SDL_SetRenderTarget(renderer_, Layer(depth_));
  SDL_SetTextureBlendMode(faded, SDL_BLENDMODE_BLEND);
  SDL_SetTextureAlphaMod(faded, Byte(alpha));
  SDL_RenderCopy(renderer_, faded, nullptr, nullptr);
  // The layer is used again by later fades, also as a background, and must then be copied in full.
  SDL_SetTextureAlphaMod(faded, 255);
}

}  // namespace engine
