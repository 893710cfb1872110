#include "surface.h"

#include <algorithm>
#include <cstring>
#include <stdexcept>

namespace art {

Box Union(const Box& a, const Box& b) {
  if (a.width == 0) return b;
  if (b.width == 0) return a;
  int x = std::min(a.x, b.x), y = std::min(a.y, b.y);
  return {x, y, std::max(a.x + a.width, b.x + b.width) - x, std::max(a.y + a.height, b.y + b.height) - y};
}

Surface::Surface(int width, int height)
    : surface_(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height)) {
  if (cairo_surface_status(Get()) != CAIRO_STATUS_SUCCESS)
    throw std::runtime_error("no picture of " + std::to_string(width) + " x " + std::to_string(height) +
                             " pixels can be made");
}

Surface Surface::ReadPng(const std::string& path) {
  Surface read;
  read.surface_.reset(cairo_image_surface_create_from_png(path.c_str()));
  if (cairo_surface_status(read.Get()) != CAIRO_STATUS_SUCCESS)
    throw std::runtime_error("cannot read the picture " + path);
  return read;
}

std::uint32_t* Surface::Row(int y) const {
  unsigned char* data = cairo_image_surface_get_data(Get());
  return reinterpret_cast<std::uint32_t*>(data + std::ptrdiff_t(y) * cairo_image_surface_get_stride(Get()));
}

Box Surface::InkedBox() const {
  cairo_surface_flush(Get());
  int left = Width(), top = Height(), right = -1, bottom = -1;
  for (int y = 0; y < Height(); ++y) {
    const std::uint32_t* row = Row(y);
    for (int x = 0; x < Width(); ++x) {
      if (row[x] >> 24 == 0) continue;
      left = std::min(left, x);
      right = std::max(right, x);
      top = std::min(top, y);
      bottom = y;
    }
  }
  if (right < 0) return {};
  return {left, top, right - left + 1, bottom - top + 1};
}

Surface Surface::Cut(const Box& box) const {
  cairo_surface_flush(Get());
  Surface part(box.width, box.height);
  for (int y = 0; y < box.height; ++y)
    std::memcpy(part.Row(y), Row(box.y + y) + box.x, std::size_t(box.width) * sizeof(std::uint32_t));
  cairo_surface_mark_dirty(part.Get());
  return part;
}

void Surface::WritePng(const std::string& path) const {
  if (cairo_surface_write_to_png(Get(), path.c_str()) != CAIRO_STATUS_SUCCESS)
    throw std::runtime_error("cannot write " + path);
}

void Brush::Put(const Surface& picture, double x, double y, double opacity) {
  cairo_set_source_surface(cairo_, picture.Get(), x, y);
  cairo_pattern_set_filter(cairo_get_source(cairo_), CAIRO_FILTER_GOOD);
  cairo_paint_with_alpha(cairo_, std::clamp(opacity, 0., 1.));
}

}  // namespace art
