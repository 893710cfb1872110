#include "renderer.h"

#include <librsvg/rsvg.h>

#include <cmath>
#include <stdexcept>

namespace art {
namespace {

struct Unref {
  void operator()(void* object) const { g_object_unref(object); }
};
using Handle = std::unique_ptr<RsvgHandle, Unref>;

void Check(bool isDone, GError* error) {
  if (isDone) return;
  std::string reason = error ? error->message : "the drawing cannot be rendered";
  g_clear_error(&error);
  throw std::runtime_error(reason);
}

Handle Load(const std::string& svg) {
  GError* error = nullptr;
  std::unique_ptr<GInputStream, Unref> stream(
      g_memory_input_stream_new_from_data(svg.data(), gssize(svg.size()), nullptr));
  Handle handle(
      rsvg_handle_new_from_stream_sync(stream.get(), nullptr, RSVG_HANDLE_FLAG_UNLIMITED, nullptr, &error));
  Check(handle != nullptr, error);
  return handle;
}

// Filters do not change where a layer lies, but would make measuring it as slow as drawing it.
std::string WithoutFilters(std::string svg) {
  const std::string use = " filter=\"";
  for (std::size_t at = svg.find(use); at != std::string::npos; at = svg.find(use, at))
    svg.erase(at, svg.find('"', at + use.size()) + 1 - at);
  return svg;
}

bool TouchesEdge(const Box& ink, const Box& window) {
  return ink.width > 0 && (ink.x == 0 || ink.y == 0 || ink.x + ink.width == window.width ||
                           ink.y + ink.height == window.height);
}

}  // namespace

struct Renderer::Shapes {
  Handle handle;
};

Renderer::Renderer(const Svg& svg, Box page, double scale)
    : svg_(svg),
      page_(page),
      scale_(scale),
      shapes_(std::make_unique<Shapes>(Load(WithoutFilters(svg.Text(page, scale))))) {}
Renderer::~Renderer() = default;

Surface Renderer::Page() const { return Draw("", page_); }

// Nobody says how far a filter reaches beyond its shapes, so the window grows until nothing touches its edge.
Surface Renderer::Layer(const std::string& id, Box& place) const {
  constexpr int widest = 400;  // further out there can only be a shape without end
  Box shapes = Extent(id);
  for (int margin = 16;; margin *= 3) {
    Box window{shapes.x - margin, shapes.y - margin, shapes.width + 2 * margin, shapes.height + 2 * margin};
    Surface picture = Draw("#" + id, window);
    Box ink = picture.InkedBox();
    if (TouchesEdge(ink, window) && margin < widest) continue;
    place = {window.x + ink.x, window.y + ink.y, ink.width, ink.height};
    return ink.width > 0 ? picture.Cut(ink) : Surface();
  }
}

Box Renderer::Extent(const std::string& id) const {
  RsvgRectangle page{0, 0, double(page_.width), double(page_.height)}, ink{};
  GError* error = nullptr;
  Check(rsvg_handle_get_geometry_for_layer(shapes_->handle.get(), ("#" + id).c_str(), &page, &ink, nullptr,
                                           &error),
        error);
  int left = int(std::floor(ink.x)), top = int(std::floor(ink.y));
  return {left, top, int(std::ceil(ink.x + ink.width)) - left, int(std::ceil(ink.y + ink.height)) - top};
}

// Every filter gets a picture as large as the page, so the page is cut down to the window: several times
// faster.
Surface Renderer::Draw(const std::string& layer, const Box& window) const {
  Surface surface(window.width, window.height);
  Brush brush(surface);
  RsvgRectangle page{0, 0, double(window.width), double(window.height)};
  Handle handle = Load(svg_.Text(window, scale_));
  GError* error = nullptr;
  Check(rsvg_handle_render_layer(handle.get(), brush, layer.empty() ? nullptr : layer.c_str(), &page, &error),
        error);
  return surface;
}

}  // namespace art
