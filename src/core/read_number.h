// Numbers from texts, the same on every device: a decimal point, nothing between the digits.
#pragma once
#include <algorithm>
#include <charconv>
#include <cmath>
#include <optional>
#include <string>
#include <string_view>

namespace quorvel {

template <class Number>
std::optional<Number> ReadNumber(std::string_view text) {  // none unless the whole text is one
  Number number{};
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size()) return {};
  return number;
}

// As people write it into charts and stages: " +1,250.5 ". One without end is none.
inline std::optional<float> ReadLooseNumber(std::string text) {
  std::erase_if(text, [](char c) { return c == ',' || c == ' ' || c == '\t' || c == '\r' || c == '\n'; });
  if (text.starts_with('+')) text.erase(0, 1);
  const auto number = ReadNumber<float>(text);
  return number && std::isfinite(*number) ? number : std::nullopt;
}
inline float ReadNumberOr(std::string text, float otherwise) {
  return ReadLooseNumber(std::move(text)).value_or(otherwise);
}

}  // namespace quorvel
