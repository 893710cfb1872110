// A picture in memory: rows from the top, colours already multiplied with their opacity.
#pragma once
#include <cairo.h>

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace art {

struct Box {
  int x = 0, y = 0, width = 0, height = 0;
};
Box Union(const Box& a, const Box& b);  // an empty one adds nothing

class Surface {
 public:
  Surface() : Surface(1, 1) {}
  Surface(int width, int height);
  static Surface ReadPng(const std::string& path);

  int Width() const { return cairo_image_surface_get_width(Get()); }
  int Height() const { return cairo_image_surface_get_height(Get()); }
  std::uint32_t* Row(int y) const;
  std::vector<std::uint32_t> Pixels() const;  // its width, then row by row
  int Opacity(int x, int y) const { return Row(y)[x] >> 24; }

  Box InkedBox() const;  // the smallest box around everything that can be seen; empty for a clear picture
  Surface Cut(const Box& box) const;
  void Copy(const Surface& picture, int x, int y);  // over whatever was there
  void WritePng(const std::string& path) const;

  cairo_surface_t* Get() const { return surface_.get(); }

 private:
  struct Destroy {
    void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
  };
  std::unique_ptr<cairo_surface_t, Destroy> surface_;
};

// Draws onto a surface for as long as it lives.
class Brush {
 public:
  explicit Brush(const Surface& surface) : cairo_(cairo_create(surface.Get())) {}
  Brush(const Brush&) = delete;
  Brush& operator=(const Brush&) = delete;
  ~Brush() { cairo_destroy(cairo_); }

  void Put(const Surface& picture, double x, double y, double opacity = 1);
  operator cairo_t*() const { return cairo_; }

 private:
  cairo_t* cairo_;
};

}  // namespace art
