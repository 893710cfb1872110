// A chart that a tool has made, on its way to a file and back. The file is one of the standard format, which
// LevelData plays.
#pragma once
#include "charts/level_song.h"
#include "engine/objects/background.h"

namespace quorvel {

struct ChartSong {
  std::string song;  // its title
  float speed = 1;
  bool needsVoices = false;
  std::string player2, player1;
  std::vector<Note> sections;

  // The result throws what is wrong with the file.
  static Background<ChartSong> LoadAsync(const std::string& path);
  static ChartSong Read(std::string text);
};

class ChartJsonWriter {
 public:
  explicit ChartJsonWriter(ChartSong chart) : chart_(std::move(chart)) {}

  // Four beats without notes stand before the first section. No text in it keeps its blanks.
  std::string Text() const;
  std::string Write(const std::string& path) const;  // what went wrong; empty when nothing did

 private:
  ChartSong chart_;
};

}  // namespace quorvel
