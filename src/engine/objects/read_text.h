// Numbers and words from texts, the same on every device: a decimal point, nothing between the digits.
#pragma once
#include <charconv>
#include <optional>
#include <string_view>

namespace engine {

template <class Number>
std::optional<Number> ReadNumber(std::string_view text) {  // none unless the whole text is one
  Number number{};
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size()) return {};
  return number;
}

inline std::string_view Trimmed(std::string_view text) {  // without blanks and line breaks around it
  constexpr std::string_view blanks = " \t\r\n\f\v";
  const auto first = text.find_first_not_of(blanks);
  return first == text.npos ? "" : text.substr(first, text.find_last_not_of(blanks) - first + 1);
}

}  // namespace engine
