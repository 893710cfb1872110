// Turns a beatmap into a chart that the game plays, with its hit sounds as the voices:
//
//   BeatmapChartConverter converter("songs/tune.osu", "charts");
//   converter.Convert("My Tune", "tune", true, 100, {});  // charts/tune.json, charts/music/Tune_Voices.ogg
//
// It may take as long as ffmpeg does, so let it work beside the game.
#pragma once
#include <filesystem>
#include <optional>

#include "charts/audio_transcoder.h"
#include "charts/beatmap_reader.h"
#include "charts/chart_song.h"
#include "charts/hit_sample_bank.h"
#include "engine/objects/random.h"

namespace quorvel {

struct ConversionOptions {
  std::string player2 = "gf", player1 = "bf";
  float speed = 1;
  bool ownFolder = false;  // chart and music go into a new folder
};

class BeatmapChartConverter {
 public:
  BeatmapChartConverter(const std::string& beatmapPath, const std::string& outputFolder);  // throws, see Read
  explicit BeatmapChartConverter(BeatmapReader beatmap) : beatmap(std::move(beatmap)) {}

  // False, with a line in the log, when the song is not there as it was wanted.
  bool Convert(const std::string& title, const std::string& songId, bool mixHitsounds, int volume,
               const ConversionOptions& options);
  int PickLane(float x, float y, int hitSound);
  static std::string Capitalize(const std::string& text);  // throws for an empty one
  std::string MixHitsounds(const std::string& instPath, const HitSamples& samples,
                           const std::string& voicesPath, const std::string& workFolder, int volume);

  // Where the last song went.
  struct Files {
    std::string chart, instrumental, voices;
  };
  Files files;

  int stepsPerSection = 16;
  std::optional<BeatmapReader> beatmap;
  std::string outputFolder, beatmapPath, songId;
  int rememberedHitSound = 0, currentLane = 0;

  ChartSong MakeChart(const std::string& title, const ConversionOptions& options);

 private:
  Note NewSection() const;
  void AddSample(int hitSound, double time);
  int FreeMoment(int wanted);
  std::string ChooseFiles(const std::string& name, bool ownFolder);  // what went wrong
  void BringMusic() const;
  std::string Make(const std::string& title, bool mixHitsounds, int volume, const ConversionOptions& options);

  Random dice_;  // of its own: whoever knows the time must not know the game's prizes
  HitSampleBank bank_;
  HitSamples samples_;
  std::map<int, int> taken_;  // rows of moments that have a sound: where each begins and ends
};

}  // namespace quorvel
