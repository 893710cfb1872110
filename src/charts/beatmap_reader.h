// Makes taps and holds on nine buttons, three by three, of a beatmap. BeatmapChartConverter gives them lanes.
#pragma once
#include <algorithm>

#include "charts/beatmap_file.h"
#include "core/quorvel.h"
#include "engine/objects/shapes.h"

namespace quorvel {

enum class BeatmapGameMode { Standard, Mania, CTB, Taiko };

// What one button does. Times are whole milliseconds.
struct GridTap {
  double start = 0;
  int button = 0;  // 97 is the lower left of the nine, 105 the upper right
  Vec2 position;   // in the file
  int hitSound = 0;
  HitObjectPtr source;
  bool newCombo = false;
  double msPerBeat = 0;
};

struct GridHold : GridTap {
  double duration = 0, end = 0;
  int repeat = 0;
};

class GridHitObject {
 public:
  explicit GridHitObject(std::variant<GridTap, GridHold> kind) : kind_(std::move(kind)) {}

  const GridTap& Tap() const {
    return std::visit([](auto& kind) -> const GridTap& { return kind; }, kind_);
  }
  const GridHold* Hold() const { return std::get_if<GridHold>(&kind_); }  // none: a tap
  int Button() const { return Tap().button; }
  void SetButton(int button) { Common().button = button; }
  void SetMsPerBeat(double length) { Common().msPerBeat = length; }
  double Start() const { return Tap().start; }
  double End() const { return Hold() && Hold()->end != 0 ? Hold()->end : Start(); }

 private:
  GridTap& Common() {
    return std::visit([](auto& kind) -> GridTap& { return kind; }, kind_);
  }
  std::variant<GridTap, GridHold> kind_;
};

struct tavrixBeatMap {
  int Id = 0;
  std::string Title, Artist, Creator, Version;
  std::vector<std::string> Tags;
  double BPM = 0;  // milliseconds from one beat to the next, whatever its name says
  std::int64_t MSPB = 0;
  std::vector<GridHitObject> HitObjects;
  std::string SongPath, Background, Video;
  std::int64_t VideoStartUp = 0;
  int SleepTime = 0;
  std::vector<BeatmapBreak> Breaks;
  std::vector<TimingPoint> TimingPoints;
  int Mode = 0;
  double SliderMultiplier = 0;
  double HPDrainRate = 0, OverallDifficulty = 0, ApproachRate = 0;
  double CircleSizeBase = 3, cs = 0;
  BeatmapGameMode Osu_Gamemode = BeatmapGameMode::Standard;
  std::string FilePath;

  double CircleSize() const { return std::max(cs, CircleSizeBase); }
  void SetCircleSize(double size) { cs = size; }

  // Whose samples, or whose tempo, hold at this millisecond.
  TimingPoint TimingPointForSamples(int time, bool forSamples) const;
};

class BeatmapReader : public tavrixBeatMap {
 public:
  // Throws a runtime_error that says what is wrong with the file.
  static BeatmapReader Read(const std::string& path, bool readHitObjects);
  static BeatmapReader Read(BeatmapFile file, const std::string& path);

  static TimingPoint UninheritedTimingPointAt(int time, const BeatmapFile& file);
  static int RandomKeyExcept(int min, int max, int except);  // `max` itself is never drawn

  BeatmapFile file;

 private:
  void CopyHead(const std::string& path);
  void PlaceObjects();
  GridHitObject Place(const HitObjectPtr& source, int button);
  double SliderLength(const HitSlider& slider, double msPerBeat);
  bool IsCloseToLast(const GridHitObject& next) const;
};

}  // namespace quorvel
