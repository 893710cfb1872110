// Numbers as people write them into charts and stages.
#pragma once
#include <algorithm>
#include <cmath>
#include <optional>
#include <string>
#include <string_view>

#include "core/quorvel.h"
#include "engine/objects/read_text.h"

namespace quorvel {

// " +1,250.5 "; one without end is none.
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
