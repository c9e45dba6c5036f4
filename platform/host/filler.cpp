#include "platform/host/filler.h"

#include <algorithm>

#include "platform/geometry.h"
#include "platform/host/decoder.h"

namespace engine {
namespace {

/// One side of a shape.
struct Edge {
  double x, y, at;
  bool soft;  // a pixel that it cuts through is covered in part
  double Within(double px, double py) const { return x * px + y * py + at; }  // in pixels
};

/// The picture ends at this side. Elsewhere its next part may begin, and the ground would shine
/// through two half-covered pixels; so it would between tiles that lie in rows after a quarter
/// turn.
bool IsSoft(const SDL_Vertex& a, const SDL_Vertex& b) {
  const auto border = [](float p, float q) { return p == q && (p == 0 || p == 1); };
  const float w = std::abs(a.position.x - b.position.x), h = std::abs(a.position.y - b.position.y);
  return std::min(w, h) > 1e-4f * std::max(w, h) &&
         (border(a.tex_coord.x, b.tex_coord.x) || border(a.tex_coord.y, b.tex_coord.y));
}

std::vector<Edge> EdgesOf(const Filler::Shape& shape) {
  Point middle;
  for (const SDL_Vertex& v : shape) {
    middle.x += v.position.x / double(shape.size());
    middle.y += v.position.y / double(shape.size());
  }
  std::vector<Edge> edges;
  for (size_t i = 0; i < shape.size(); ++i) {
    const SDL_Vertex &a = shape[i], &b = shape[(i + 1) % shape.size()];
    const double w = double(b.position.x) - a.position.x, h = double(b.position.y) - a.position.y;
    const double length = std::hypot(w, h);
    if (length == 0) continue;
    Edge edge{-h / length, w / length, 0, IsSoft(a, b)};
    // Reckoned from its middle, so that a neighbour's side is the same to the last digit.
    edge.at = -edge.Within((double(a.position.x) + b.position.x) / 2,
                           (double(a.position.y) + b.position.y) / 2);
    if (edge.Within(middle.x, middle.y) < 0) edge = {-edge.x, -edge.y, -edge.at, edge.soft};
    edges.push_back(edge);
  }
  return edges;
}

/// How much of a pixel the shape covers.
double Covered(const std::vector<Edge>& edges, double x, double y) {
  double share = 1;
  for (const Edge& edge : edges) {
    if (edge.soft) share -= std::clamp(0.5 - edge.Within(x, y), 0.0, 1.0);
  }
  return std::max(share, 0.0);
}

/// Some pixels of a row.
struct Span {
  int begin, end;
  /// Leaves those whose middles lie so far within the edge. What lies on it belongs to one of two
  /// neighbours.
  void Cut(const Edge& edge, double y, double within) {
    const double at = edge.Within(0, y) - within;
    if (edge.x == 0) {
      if (at < 0 || (at == 0 && edge.y < 0)) end = begin;
      return;
    }
    const int first = FirstBeyond(std::clamp(-at / edge.x, -1e6, 1e6));
    if (edge.x > 0) {
      begin = std::max(begin, first);
    } else {
      end = std::min(end, first);
    }
  }
};

// The four bytes of a pixel, each with room to be multiplied.
constexpr Uint64 kBytes = 0x00ff00ff00ff00ff, kColours = 0x000000ff00ff00ff;
Uint64 Spread(Uint32 pixel) { return (pixel & 0xff00ff) | Uint64(pixel & 0xff00ff00) << 24; }
Uint32 Joined(Uint64 bytes) { return Uint32((bytes & 0xff00ff) | (bytes >> 24 & 0xff00ff00)); }

/// So much of 256 of the second one. The fainter one counts less in the colour, so that what is
/// transparent leaves no rim.
Uint64 Mix(Uint64 p, Uint64 q, Uint64 share) {
  const auto mixed = [=](Uint64 share) { return (p * 256 + (q - p) * share) >> 8 & kBytes; };
  const Uint64 p_alpha = p >> 48, q_alpha = q >> 48;
  if (p_alpha == q_alpha) return mixed(share);
  const Uint64 alpha = p_alpha * (256 - share) + q_alpha * share;
  return alpha < 256 ? 0 : (mixed(q_alpha * share * 256 / alpha) & kColours) | alpha >> 8 << 48;
}

struct Texels {
  void* pixels;
  int pitch, w, h;

  /// What lies between the four around a point, which is given in 65536ths.
  Uint32 At(Sint64 x, Sint64 y) const {
    const int column = int(x >> 16), line = int(y >> 16);
    const int left = std::clamp(column, 0, w - 1), right = std::clamp(column + 1, 0, w - 1);
    const auto in_line = [&](int at) {
      const auto* first = static_cast<const Uint8*>(pixels) + std::clamp(at, 0, h - 1) * pitch;
      const auto* texels = reinterpret_cast<const Uint32*>(first);
      return Mix(Spread(texels[left]), Spread(texels[right]), x >> 8 & 255);
    };
    return Joined(Mix(in_line(line), in_line(line + 1), y >> 8 & 255));
  }
};
Sint64 Fixed(double texels) { return std::llround(std::clamp(texels, -1e9, 1e9) * 65536); }

/// The way from pixels to texels. False when the shape is squeezed to nothing.
bool FindTexels(const Filler::Shape& corners, const Texels& texels, Transform& way) {
  const SDL_FPoint &o = corners[0].position, &x = corners[1].position, &y = corners[3].position;
  if (!Transform{x.x - o.x, x.y - o.y, y.x - o.x, y.y - o.y, o.x, o.y}.Invert(way)) return false;
  const SDL_FPoint &first = corners[0].tex_coord, &last = corners[2].tex_coord;
  const double w = texels.w, h = texels.h;
  way = Transform{(last.x - first.x) * w, 0, 0, (last.y - first.y) * h, first.x * w - 0.5,
                  first.y * h - 0.5} *
        way;
  return true;
}

}  // namespace

void Filler::Fill(const Shape& shape, const Shape& corners, SDL_Texture* texture,
                  SDL_BlendMode mode, const SDL_Rect& box) {
  static Uint32 white = 0xffffffff;
  Texels texels{&white, 0, 1, 1};
  if (texture) SDL_QueryTexture(texture, nullptr, nullptr, &texels.w, &texels.h);
  Transform way;
  if (!FindTexels(corners, texels, way)) return;
  if (box.w > w_ || box.h > h_) {
    SDL_DestroyTexture(filled_);
    w_ = std::max(w_, box.w);
    h_ = std::max(h_, box.h);
    filled_ = SDL_CreateTexture(renderer_, kPixelFormat, SDL_TEXTUREACCESS_STREAMING, w_, h_);
  }
  const SDL_Rect filled{0, 0, box.w, box.h};
  void* pixels = nullptr;
  int pitch = 0;
  if (texture && SDL_LockTexture(texture, nullptr, &texels.pixels, &texels.pitch) != 0) return;
  if (SDL_LockTexture(filled_, &filled, &pixels, &pitch) != 0) return;

  const std::vector<Edge> edges = EdgesOf(shape);
  const Sint64 step_x = Fixed(way.a), step_y = Fixed(way.b);
  for (int row = 0; row < box.h; ++row) {
    const double y = box.y + row + 0.5;
    Span touched{box.x, box.x + box.w}, whole = touched;
    for (const Edge& edge : edges) {
      touched.Cut(edge, y, edge.soft ? -0.5 : 0);
      whole.Cut(edge, y, edge.soft ? 0.5 : 0);
    }
    // Reckoned from the left end of the screen, so that a pixel is the same in each box.
    const Point first = way({0.5, y});
    const Sint64 first_x = Fixed(first.x), first_y = Fixed(first.y);
    auto* to = reinterpret_cast<Uint32*>(static_cast<Uint8*>(pixels) + row * pitch);
    std::fill(to, to + box.w, 0);
    for (int x = touched.begin; x < touched.end; ++x) {
      Uint32 pixel = texels.At(first_x + x * step_x, first_y + x * step_y);
      if (x < whole.begin || x >= whole.end) {
        const double alpha = (pixel >> 24) * Covered(edges, x + 0.5, y);
        pixel = (pixel & 0xffffff) | Uint32(std::lround(alpha)) << 24;
      }
      to[x - box.x] = pixel;
    }
  }
  SDL_UnlockTexture(filled_);
  if (texture) SDL_UnlockTexture(texture);

  const SDL_Color& colour = shape[0].color;
  SDL_SetTextureBlendMode(filled_, mode);
  SDL_SetTextureColorMod(filled_, colour.r, colour.g, colour.b);
  SDL_SetTextureAlphaMod(filled_, colour.a);
  SDL_RenderCopy(renderer_, filled_, &filled, &box);
}

}  // namespace engine
