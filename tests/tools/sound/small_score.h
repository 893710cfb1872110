// Scores of a few lines, written to a file and read back.
#pragma once
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <string>

#include "score.h"

namespace sound {

// What every song needs, so that a test writes only what it is about. These are lines 1 to 8.
inline const std::string smallHead = R"(song  Small
week  Quay
mod   Mod
stage lantern-quay
added 2026-12-31
track bass synth bass octave 2
singer skipper opponent
singer pip player
)";

class SmallScore {
 public:
  explicit SmallScore(const std::string& text)
      : file(std::filesystem::temp_directory_path() / ("11-small-" + std::to_string(getpid()) + ".song")) {
    std::ofstream(file) << text;
  }
  ~SmallScore() { std::filesystem::remove(file); }
  Score Read() const { return ReadScore(file.string()); }

  std::filesystem::path file;
};

}  // namespace sound
