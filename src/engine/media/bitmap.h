// A picture in memory: RGBA with 8 bits each, straight alpha, top row first.
#pragma once
#include <cstdint>
#include <vector>

namespace engine {

struct Bitmap {
  int width = 0, height = 0;
  std::vector<std::uint8_t> pixels;

  Bitmap() = default;
  Bitmap(int width, int height) : width(width), height(height), pixels(std::size_t(width) * height * 4) {}
  std::uint8_t* At(int x, int y) { return &pixels[(std::size_t(y) * width + x) * 4]; }
  const std::uint8_t* At(int x, int y) const { return &pixels[(std::size_t(y) * width + x) * 4]; }
};

// As large as wanted. Each pixel is the mean of what it covers, so that nothing is lost of a large
// photograph.
Bitmap Scaled(const Bitmap& picture, int width, int height);

}  // namespace engine
