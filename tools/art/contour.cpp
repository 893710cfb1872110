#include "contour.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace art {
namespace {

constexpr float far = 1e9f;
constexpr int fine = 2;  // the contour is found on a denser grid, so that its edge comes out smooth

// Squared distances along one line: the lower envelope of the parabolas that stand on its points
// (Felzenszwalb and Huttenlocher), exact and in linear time.
class Envelope {
 public:
  explicit Envelope(int longest) : roots_(longest), bounds_(longest + 1), result_(longest) {}

  // Replaces each of the `count` values, `stride` apart, by its distance to the nearest low value.
  void Spread(float* line, int count, int stride) {
    int last = 0;
    roots_[0] = 0;
    bounds_[0] = -far * far;
    for (int point = 1; point < count; ++point) {
      float from = Meet(line, stride, roots_[last], point);
      while (last > 0 && from <= bounds_[last]) from = Meet(line, stride, roots_[--last], point);
      roots_[++last] = point;
      bounds_[last] = from;
    }
    bounds_[last + 1] = far * far;

    int lowest = 0;
    for (int point = 0; point < count; ++point) {
      while (bounds_[lowest + 1] < float(point)) ++lowest;
      float away = float(point - roots_[lowest]);
      result_[point] = away * away + line[roots_[lowest] * stride];
    }
    for (int point = 0; point < count; ++point) line[point * stride] = result_[point];
  }

 private:
  // Where the parabolas over two points cross.
  static float Meet(const float* line, int stride, int left, int right) {
    float a = line[left * stride] + float(left) * float(left);
    float b = line[right * stride] + float(right) * float(right);
    return (b - a) / float(2 * (right - left));
  }

  std::vector<int> roots_;
  std::vector<float> bounds_, result_;
};

std::uint32_t Tinted(std::uint32_t colour, float opacity) {
  std::uint32_t alpha = std::uint32_t(opacity * 255 + .5f);
  auto part = [&](int shift) { return (colour >> shift & 255) * alpha / 255 << shift; };
  return alpha << 24 | part(16) | part(8) | part(0);
}

// The silhouette on a grid `fine` times as dense, with room for the contour round it: each point's squared
// distance to the shape, before the distances have spread.
std::vector<float> Seeds(const Surface& silhouette, int margin, int width, int height) {
  Surface enlarged(width, height);
  Brush brush(enlarged);
  cairo_scale(brush, fine, fine);
  cairo_set_source_surface(brush, silhouette.Get(), margin, margin);
  cairo_pattern_set_filter(cairo_get_source(brush), CAIRO_FILTER_BILINEAR);
  cairo_paint(brush);
  cairo_surface_flush(enlarged.Get());

  std::vector<float> seeds(std::size_t(width) * height, far);
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x)
      if (enlarged.Opacity(x, y) > 127) seeds[std::size_t(y) * width + x] = 0;
  return seeds;
}

}  // namespace

int ContourMargin(double radius) { return int(std::ceil(radius)) + 1; }

Surface Contour(const Surface& silhouette, double radius, std::uint32_t colour) {
  int margin = ContourMargin(radius);
  Surface contour(silhouette.Width() + 2 * margin, silhouette.Height() + 2 * margin);
  int width = contour.Width() * fine, height = contour.Height() * fine;
  std::vector<float> distance = Seeds(silhouette, margin, width, height);

  Envelope envelope(std::max(width, height));
  for (int x = 0; x < width; ++x) envelope.Spread(&distance[x], height, width);
  for (int y = 0; y < height; ++y) envelope.Spread(&distance[std::size_t(y) * width], width, 1);

  auto covered = [&](int x, int y) {
    float inside = float(radius * fine) + .5f - std::sqrt(distance[std::size_t(y) * width + x]);
    return std::clamp(inside, 0.f, 1.f);
  };
  for (int y = 0; y < contour.Height(); ++y)
    for (int x = 0; x < contour.Width(); ++x) {
      float sum = 0;
      for (int dy = 0; dy < fine; ++dy)
        for (int dx = 0; dx < fine; ++dx) sum += covered(x * fine + dx, y * fine + dy);
      contour.Row(y)[x] = Tinted(colour, sum / (fine * fine));
    }
  cairo_surface_mark_dirty(contour.Get());
  return contour;
}

void AddContours(Sheet& sheet) {
  std::vector<Part> parts;
  for (const Part& part : sheet.parts) {
    if (part.ink <= 0) continue;
    double radius = part.ink * sheet.scale;
    Part contour;
    contour.name = part.name + inkEnding;
    contour.picture = Contour(part.picture, radius);
    contour.offsetX = part.offsetX - ContourMargin(radius);
    contour.offsetY = part.offsetY - ContourMargin(radius);
    parts.push_back(std::move(contour));
  }
  std::move(sheet.parts.begin(), sheet.parts.end(), std::back_inserter(parts));
  sheet.parts = std::move(parts);
}

}  // namespace art
