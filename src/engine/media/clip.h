// A whole sound in memory, ready to be mixed.
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/reflect.h"

namespace engine {

class Clip : public Asset {
 public:
  static constexpr int rate = 48000;  // samples a second, of every clip

  std::string name;  // "menuTheme"
  int channels = 1;  // 1 or 2, interleaved
  std::vector<std::int16_t> samples;

  std::int64_t Frames() const { return std::int64_t(samples.size()) / channels; }
  double Length() const { return double(Frames()) / rate; }
};
using ClipPtr = std::shared_ptr<Clip>;

// Any usual sound file, or the sound of a video. Songs are decoded whole, because seeking and loops then cost
// nothing: a song of three minutes takes half a second and 35 MB, so do it in the background.
// Throws a runtime_error that says what is wrong with the file.
ClipPtr DecodeSound(std::string_view file, double maxSeconds = 20 * 60);

}  // namespace engine
