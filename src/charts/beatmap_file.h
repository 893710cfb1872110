// A beatmap as its file has it: a text in sections, [General] to [HitObjects]. Songs of players come in this
// format, and BeatmapReader makes notes of it.
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "core/quorvel.h"

namespace quorvel {

// From here on the song goes at another tempo, or, if it is inherited, sliders at another speed.
struct TimingPoint {
  int offset = 0;        // milliseconds
  double msPerBeat = 0;  // below 0: inherited, and sliders go 100 / -msPerBeat times as fast
  int meter = 0, sampleSet = 0, sampleIndex = 0, volume = 0;
  bool uninherited = false, kiai = false;
};

struct BeatmapBreak {
  std::int64_t start = 0, end = 0;  // milliseconds
};

struct BeatmapColour {
  std::uint8_t r = 0, g = 0, b = 0;
};

// ---- what is hit ----

struct HitObject {
  float x = 0, y = 0;
  int time = 0;      // milliseconds
  int hitSound = 0;  // 2 whistle, 4 finish, 8 clap
  std::vector<int> additions;
  bool newCombo = false;
};

struct HitCircle : HitObject {};

enum class CurveType { NONE, BREZIER, CATMULL, LINEAR, PASSTHROUGH, LONGNOTE };

struct CurvePoint {
  double x = 0, y = 0;
};

struct HitSlider : HitObject {
  CurveType curveType = CurveType::NONE;  // LONGNOTE: a hold, which says itself when it ends
  std::vector<CurvePoint> curvePoints;
  int repeat = 0;
  double pixelLength = 0;
  int edgeHitSound = 0;
  std::vector<int> edgeAdditions;
  TimingPoint timingPoint;   // in force when it begins
  std::int64_t endTime = 0;  // of a hold

  static CurveType ParseCurveType(std::string_view letter);
};

struct HitSpinner : HitObject {
  int endTime = 0;
};

using AnyHitObject = std::variant<HitCircle, HitSlider, HitSpinner>;
using HitObjectPtr = std::shared_ptr<const AnyHitObject>;

inline const HitObject& Common(const AnyHitObject& object) {
  return std::visit([](auto& kind) -> const HitObject& { return kind; }, object);
}

// ---- the file ----

// Some fields have no line that fills them; they keep their values.
struct BeatmapFile {
  BeatmapFile() = default;
  // Without its hit objects it is read faster. Throws a runtime_error that says what is wrong with it.
  BeatmapFile(const std::string& path, bool readHitObjects);
  std::string Summary() const;

  std::string FormatVersion, AudioFileName;
  int AudioLeadIn = 0, PreviewTime = 0;
  bool Countdown = false;
  std::string SampleSet;
  float StackLeniency = 0;
  int Mode = 0;
  bool LetterBoxInBreaks = false, WidescreenStoryboard = false;
  std::string Video;
  std::int64_t VideoStartUp = 0;
  std::vector<BeatmapBreak> Breaks;
  std::vector<int> Bookmarks;
  float DistanceSpacing = 0;
  int BeatDivisor = 0, GridSize = 0, TimelineZoom = 0;
  std::string Title, Artist, Creator, Version, Source;
  std::vector<std::string> Tags;
  int BeatmapID = 0, BeatmapSetID = 0;
  double HpDrainRate = 0, CircleSize = 0, OverallDifficulty = 0, ApproachRate = 0, SliderMultiplier = 0,
         SliderTickRate = 0;
  std::vector<TimingPoint> TimingPoints;
  std::vector<BeatmapColour> Colours;
  std::vector<HitObjectPtr> HitObjects;
  std::string Background;
  bool readHitObjects = false;
  float MaxX = 0, MaxY = 0, MinX = 0, MinY = 0;  // of all hit objects
};

}  // namespace quorvel
