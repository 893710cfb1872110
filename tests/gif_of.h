// A small animated picture: one plain colour after another.
#pragma once
#include <string>
#include <vector>

enum GifColor { red, green, blue, white };

// `delay` is in hundredths of a second.
inline std::string GifOf(const std::vector<GifColor>& colors, int width = 4, int height = 4, int delay = 10) {
  auto number = [](int value) { return std::string{char(value & 0xff), char(value >> 8)}; };
  std::string gif = "GIF89a" + number(width) + number(height) + std::string("\x91\0\0", 3);
  gif += std::string("\xFF\0\0\0\xFF\0\0\0\xFF\xFF\xFF\xFF", 12);
  for (GifColor color : colors) {
    gif += std::string("\x21\xF9\x04\0", 4) + number(delay) + std::string("\0\0", 2);
    gif += "\x2C" + number(0) + number(0) + number(width) + number(height) + std::string("\0\x02", 2);
    // Every two pixels the table is forgotten, so that all codes keep their three bits.
    std::string packed;
    unsigned bits = 0, held = 0;
    auto put = [&](unsigned code) {
      bits |= code << held;
      for (held += 3; held >= 8; held -= 8, bits >>= 8) packed += char(bits & 0xff);
    };
    for (int pixel = 0; pixel < width * height; ++pixel) {
      if (pixel % 2 == 0) put(4);
      put(color);
    }
    put(5);
    packed += char(bits & 0xff);
    for (std::size_t at = 0; at < packed.size(); at += 255) {
      const std::string block = packed.substr(at, 255);
      gif += char(block.size()) + block;
    }
    gif += '\0';
  }
  return gif + "\x3B";
}
