// draw FOLDER: turns the drawings on its input into PNG files in that folder. Each comes as a line
// "SOURCE TARGET WIDTH HEIGHT ZOOM", then its text, then a form feed. There are thousands, and a
// general converter spends most of its time starting up and packing tightly.
#include <librsvg/rsvg.h>
#include <malloc.h>
#include <png.h>
#include <unistd.h>

#include <cmath>
#include <cstdint>
#include <cstdio>
#include <iostream>
#include <memory>
#include <string>
#include <vector>

namespace {

template <class T, class Result>
auto Owned(T* thing, Result (*release)(T*)) {
  return std::unique_ptr<T, Result (*)(T*)>(thing, release);
}

bool Render(const std::string& svg, double width, double height, cairo_surface_t* surface) {
  RsvgHandle* drawing =
      rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), nullptr);
  if (!drawing) return false;
  rsvg_handle_set_dpi(drawing, 96);
  const auto cairo = Owned(cairo_create(surface), cairo_destroy);
  cairo_scale(cairo.get(), cairo_image_surface_get_width(surface) / width,
              cairo_image_surface_get_height(surface) / height);
  const RsvgRectangle whole{0, 0, width, height};
  const bool drawn = rsvg_handle_render_document(drawing, cairo.get(), &whole, nullptr);
  g_object_unref(drawing);
  cairo_surface_flush(surface);
  return drawn;
}

/// Cairo keeps each colour multiplied by its alpha.
void Straighten(const uint32_t* pixels, std::vector<png_byte>& row) {
  for (size_t i = 0; i < row.size(); i += 4) {
    const uint32_t pixel = *pixels++, alpha = pixel >> 24;
    for (const size_t colour : {0, 1, 2}) {
      const uint32_t value = pixel >> (16 - 8 * colour) & 255;
      row[i + colour] = alpha == 255 || alpha == 0 ? value : (value * 255 + alpha / 2) / alpha;
    }
    row[i + 3] = alpha;
  }
}

/// Where the disk is full, libpng says so and ends the program.
bool Write(cairo_surface_t* surface, const std::string& path) {
  std::FILE* file = std::fopen(path.c_str(), "wb");
  if (!file) return false;
  const int w = cairo_image_surface_get_width(surface), h = cairo_image_surface_get_height(surface);
  png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
  png_infop info = png_create_info_struct(png);
  png_init_io(png, file);
  png_set_filter(png, 0, PNG_FILTER_UP);
  png_set_compression_level(png, 1);
  png_set_IHDR(png, info, w, h, 8, PNG_COLOR_TYPE_RGBA, PNG_INTERLACE_NONE,
               PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
  png_write_info(png, info);
  const unsigned char* pixels = cairo_image_surface_get_data(surface);
  std::vector<png_byte> row(4 * size_t(w));
  for (int y = 0; y < h; ++y, pixels += cairo_image_surface_get_stride(surface)) {
    Straighten(reinterpret_cast<const uint32_t*>(pixels), row);
    png_write_row(png, row.data());
  }
  png_write_end(png, info);
  png_destroy_write_struct(&png, &info);
  return std::fclose(file) == 0;
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 2) {
    std::cerr << "usage: draw FOLDER\n";
    return 2;
  }
  std::ios::sync_with_stdio(false);
  // Else a third of the time goes into handing large surfaces back to the system.
  mallopt(M_MMAP_THRESHOLD, 32 << 20);
  mallopt(M_TRIM_THRESHOLD, 256 << 20);
  int status = 0;
  std::string source, target, svg;
  for (double width, height, zoom; std::cin >> source >> target >> width >> height >> zoom;) {
    std::getline(std::cin.ignore(), svg, '\f');
    const auto surface =
        Owned(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, int(std::lround(width * zoom)),
                                         int(std::lround(height * zoom))),
              cairo_surface_destroy);
    const std::string file = arguments[1] + ("/" + target);
    const std::string unfinished = file + "." + std::to_string(getpid());
    if (Render(svg, width, height, surface.get()) && Write(surface.get(), unfinished) &&
        std::rename(unfinished.c_str(), file.c_str()) == 0) {
      continue;
    }
    std::remove(unfinished.c_str());
    std::cerr << source << ": cannot be drawn\n";
    status = 1;
  }
  return status;
}
