// Plays sampled instruments (guitar, accordion, strings ...) from a sound font.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "tones.h"

namespace sound {

class FontPlayer {
 public:
  static constexpr const char* installedFont = SOUNDFONT;  // which the build names

  explicit FontPlayer(const std::string& file);
  ~FontPlayer();

  static bool Knows(const std::string& instrument);
  void Play(const std::string& instrument, Stereo& out, const std::vector<Tone>& tones);

 private:
  struct Synth;
  std::unique_ptr<Synth> synth_;
};

}  // namespace sound
