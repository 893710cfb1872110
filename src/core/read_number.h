// Numbers from texts, the same on every device: a decimal point, nothing between the digits.
#pragma once
#include <charconv>
#include <optional>
#include <string_view>

namespace quorvel {

template <class Number>
std::optional<Number> ReadNumber(std::string_view text) {  // none unless the whole text is one
  Number number{};
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size()) return {};
  return number;
}

}  // namespace quorvel
