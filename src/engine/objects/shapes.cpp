#include "shapes.h"

#include <charconv>

namespace engine {

std::optional<Color> Color::FromText(std::string_view text) {
  bool hasAlpha = text.size() == 9;
  if (!text.starts_with('#') || (text.size() != 7 && !hasAlpha)) return {};
  std::uint32_t bits = 0;
  auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), bits, 16);
  if (error != std::errc() || end != text.data() + text.size()) return {};
  if (!hasAlpha) bits = bits << 8 | 0xFF;
  auto part = [&](int shift) { return float(bits >> shift & 0xFF) / 255; };
  return Color(part(24), part(16), part(8), part(0));
}

}  // namespace engine
