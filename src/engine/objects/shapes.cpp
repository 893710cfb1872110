#include "shapes.h"

#include <charconv>

namespace engine {

static constexpr std::pair<std::string_view, std::string_view> colorNames[] = {
    {"aqua", "#00FFFF"},   {"black", "#000000"},     {"blue", "#0000FF"},    {"brown", "#A52A2A"},
    {"cyan", "#00FFFF"},   {"darkblue", "#0000A0"},  {"fuchsia", "#FF00FF"}, {"green", "#008000"},
    {"grey", "#808080"},   {"lightblue", "#ADD8E6"}, {"lime", "#00FF00"},    {"magenta", "#FF00FF"},
    {"maroon", "#800000"}, {"navy", "#000080"},      {"olive", "#808000"},   {"orange", "#FFA500"},
    {"purple", "#800080"}, {"red", "#FF0000"},       {"silver", "#C0C0C0"},  {"teal", "#008080"},
    {"white", "#FFFFFF"},  {"yellow", "#FFFF00"}};

std::optional<Color> Color::FromText(std::string_view text) {
  for (auto& [name, value] : colorNames)
    if (name == text) text = value;
  if (!text.starts_with('#')) return {};
  std::string digits(text.substr(1));
  if (digits.size() == 3 || digits.size() == 4)  // each stands for two of its kind
    for (std::size_t at = digits.size(); at-- > 0;) digits.insert(at, 1, digits[at]);
  if (digits.size() == 6) digits += "FF";
  std::uint32_t bits = 0;
  auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), bits, 16);
  if (digits.size() != 8 || error != std::errc() || end != digits.data() + digits.size()) return {};
  auto part = [&](int shift) { return float(bits >> shift & 0xFF) / 255; };
  return Color(part(24), part(16), part(8), part(0));
}

}  // namespace engine
