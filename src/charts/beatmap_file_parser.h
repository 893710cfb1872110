// Reads a beatmap's text, line by line.
#pragma once
#include "charts/beatmap_file.h"

namespace quorvel {

// What does not belong to any rule is passed over. Throws a runtime_error where the file makes no sense.
class BeatmapFileParser {
 public:
  BeatmapFileParser(std::string path, BeatmapFile& file, bool readHitObjects);

  void ParseFile();
  void ParseText(std::string_view text);

  // ---- lines ----
  void ParseLine(const std::string& line);
  void ParseKeyValue(const std::string& line);
  void ParseBackground(const std::string& line);
  void ParseVideo(const std::string& line);
  void ParseBreak(const std::string& line);
  void ParseTimingPoint(const std::string& line);
  void ParseHitObject(const std::string& line);

  // ---- values: what is none reads as 0 ----
  static double ParseNumber(std::string_view text);
  static double ParseDifficultyValue(std::string_view text);
  static int ParseInteger(std::string_view text);
  static bool ParseFlag(std::string_view text);

  TimingPoint InheritedTimingPointAt(int time) const;  // that gives sliders their speed; else the first one

 private:
  HitSlider ParseSlider(const std::vector<std::string_view>& pieces, bool isHold) const;

  std::string path_;
  BeatmapFile& file_;
  std::string section_ = "version";
};

}  // namespace quorvel
