/*
 * Scales pictures by averaging areas. SharesOf works out for one axis which source pixels each
 * target pixel covers and by how much; Scaled takes it for columns and rows and sums the covered
 * pixels in a Light, which weighs colours by alpha and divides that out again on writing.
 */
#include "engine/media/bitmap.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

// How much each pixel of a line adds to one of the scaled line.
struct Share {
  int first;
  std::vector<float> weights;
};

std::vector<Share> SharesOf(int length, int scaledLength) {
  // When enlarging, step is below 1 but reach stays 1, so neighbours still blend.
  const float step = float(length) / float(scaledLength), reach = std::max(step, 1.f);
  std::vector<Share> shares;
  for (int place = 0; place < scaledLength; ++place) {
    // From 5 pixels to 2, step and reach are 2.5. Place 0 covers 0 to 2.5: pixels 0, 1 and 2 with
    // 1, 1 and 0.5, which become 0.4, 0.4 and 0.2.
    const float from = (float(place) + 0.5f) * step - reach / 2, to = from + reach;
    const int first = std::clamp(int(std::floor(from)), 0, length - 1),
              last = std::clamp(int(std::ceil(to)) - 1, first, length - 1);
    Share& share = shares.emplace_back(Share{first, {}});
    float sum = 0;
    for (int at = first; at <= last; ++at)
      sum +=
          share.weights.emplace_back(std::max(std::min(to, float(at + 1)) - std::max(from, float(at)), 0.f));
    // At the borders of an enlarged picture a part of the reach lies outside; dividing by the sum
    // keeps the edges from darkening.
    for (float& weight : share.weights) weight /= sum;
  }
  return shares;
}

// Colours count by their opacity: what cannot be seen has none.
struct Light {
  float parts[4] = {};

  void Add(const std::uint8_t* pixel, float weight) {
    const float seen = weight * float(pixel[3]) / 255;
    for (int part = 0; part < 3; ++part) parts[part] += float(pixel[part]) * seen;
    parts[3] += 255 * seen;
  }
  void Add(const Light& other, float weight) {
    for (int part = 0; part < 4; ++part) parts[part] += other.parts[part] * weight;
  }
  void Write(std::uint8_t* pixel) const {
    // Avoids dividing by 0; the pixel keeps the zeros its Bitmap was made with.
    if (parts[3] <= 0) return;
    for (int part = 0; part < 3; ++part)
      pixel[part] = std::uint8_t(std::lround(std::min(parts[part] * 255 / parts[3], 255.f)));
    pixel[3] = std::uint8_t(std::lround(std::min(parts[3], 255.f)));
  }
};

}  // namespace

Bitmap Scaled(const Bitmap& picture, int width, int height) {
  Bitmap scaled(width, height);
  if (picture.pixels.empty() || scaled.pixels.empty()) return scaled;
  const std::vector<Share> columns = SharesOf(picture.width, width), rows = SharesOf(picture.height, height);
  std::vector<Light> row(static_cast<std::size_t>(width));
  for (int y = 0; y < height; ++y) {
    std::ranges::fill(row, Light());
    for (std::size_t line = 0; line < rows[y].weights.size(); ++line)
      for (int x = 0; x < width; ++x) {
        Light light;
        for (std::size_t at = 0; at < columns[x].weights.size(); ++at)
          light.Add(picture.At(columns[x].first + int(at), rows[y].first + int(line)),
                    columns[x].weights[at]);
        row[x].Add(light, rows[y].weights[line]);
      }
    for (int x = 0; x < width; ++x) row[x].Write(scaled.At(x, y));
  }
  return scaled;
}

}  // namespace engine
