#include "surface.h"

#include <png.h>

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <stdexcept>
#include <vector>

namespace art {
namespace {

[[noreturn]] void Refuse(png_struct*, const char* reason) {
  throw std::runtime_error(std::string("cannot write a picture: ") + reason);
}

void Unmultiply(std::uint32_t color, std::uint8_t* rgba) {
  const std::uint32_t opacity = color >> 24;
  for (int part = 0; part < 3; ++part) {
    const std::uint32_t product = color >> (16 - 8 * part) & 0xff;
    rgba[part] = opacity ? std::uint8_t((product * 255 + opacity / 2) / opacity) : 0;
  }
  rgba[3] = std::uint8_t(opacity);
}

}  // namespace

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

std::vector<std::uint32_t> Surface::Pixels() const {
  std::vector<std::uint32_t> pixels{std::uint32_t(Width())};
  for (int y = 0; y < Height(); ++y) pixels.insert(pixels.end(), Row(y), Row(y) + Width());
  return pixels;
}

void Surface::Copy(const Surface& picture, int x, int y) {
  for (int row = 0; row < picture.Height(); ++row)
    std::copy_n(picture.Row(row), picture.Width(), Row(y + row) + x);
  cairo_surface_mark_dirty(Get());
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

// Drawings are flat, so their rows pack best as they are. They are also read twice as fast then as with the
// differences between neighbours that cairo writes.
void Surface::WritePng(const std::string& path) const {
  cairo_surface_flush(Get());
  std::unique_ptr<std::FILE, int (*)(std::FILE*)> file(std::fopen(path.c_str(), "wb"), std::fclose);
  if (!file) throw std::runtime_error("cannot write " + path);
  png_struct* png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, Refuse, nullptr);
  png_info* info = png_create_info_struct(png);
  png_init_io(png, file.get());
  png_set_filter(png, PNG_FILTER_TYPE_BASE, PNG_FILTER_NONE);
  png_set_compression_level(png, 9);
  png_set_IHDR(png, info, png_uint_32(Width()), png_uint_32(Height()), 8, PNG_COLOR_TYPE_RGBA,
               PNG_INTERLACE_NONE, PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
  png_write_info(png, info);
  std::vector<std::uint8_t> row(std::size_t(Width()) * 4);
  for (int y = 0; y < Height(); ++y) {
    for (int x = 0; x < Width(); ++x) Unmultiply(Row(y)[x], &row[std::size_t(x) * 4]);
    png_write_row(png, row.data());
  }
  png_write_end(png, info);
  png_destroy_write_struct(&png, &info);
  if (std::fclose(file.release()) != 0) throw std::runtime_error("cannot write " + path);  // a full disk
}

void Brush::Put(const Surface& picture, double x, double y, double opacity) {
  cairo_set_source_surface(cairo_, picture.Get(), x, y);
  cairo_pattern_set_filter(cairo_get_source(cairo_), CAIRO_FILTER_GOOD);
  cairo_paint_with_alpha(cairo_, std::clamp(opacity, 0., 1.));
}

}  // namespace art
