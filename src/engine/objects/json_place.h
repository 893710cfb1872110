// Where something stands in a JSON text, for messages to whoever wrote it.
#pragma once
#include <span>
#include <string_view>

namespace engine {

// A step from a value into it: to what stands under a key, or at a place of a list.
struct JsonStep {
  std::string_view key;  // without data: `index` counts
  std::size_t index = 0;
};

// Where an object has a key for the second time: only one of both would count. Without one, npos.
std::size_t FindTwice(std::string_view text);

int LineAt(std::string_view text, std::size_t position);  // from 1

// The line of the key or the entry to which these steps lead from the outermost value, as far as the text has
// it.
int LineOf(std::string_view text, std::span<const JsonStep> way);

}  // namespace engine
