// What a file says about the animated picture in it, found without unpacking any of its pictures.
#pragma once
#include <string_view>

namespace engine {

struct GifFacts {
  int width = 0, height = 0;
  int pictures = 0;
  double length = 0;  // seconds of one round
};

// Throws a runtime_error that says what is wrong with the file: another kind, damaged or cut off.
GifFacts ReadGifFacts(std::string_view file);

}  // namespace engine
