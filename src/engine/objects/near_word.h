// For messages about misspelt names.
#pragma once
#include <span>
#include <string>
#include <string_view>

namespace engine {

// "; did you mean showTime?", or nothing when no known word is near.
std::string DidYouMean(std::string_view word, std::span<const std::string_view> known);

}  // namespace engine
