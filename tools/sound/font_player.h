// Plays sampled instruments (guitar, accordion, strings ...) from a sound font.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "tones.h"

namespace sound {

class FontPlayer {
 public:
  // Where the Debian package musescore-general-soundfont-small puts it.
  static constexpr const char* installedFont = "/usr/share/sounds/sf3/MuseScore_General_Lite.sf3";

  explicit FontPlayer(const std::string& file);
  ~FontPlayer();

  static bool Knows(const std::string& instrument);
  void Play(const std::string& instrument, Stereo& out, const std::vector<Tone>& tones);

 private:
  struct Synth;
  std::unique_ptr<Synth> synth_;
};

}  // namespace sound
