/*
 * Makes hits on a grid of nine buttons out of a parsed beatmap. Read takes the file over, CopyHead
 * copies its head data, and PlaceObjects goes through the objects in the file's order, choosing a
 * button while Place works out start, length and end. BPM holds milliseconds per beat here, and
 * users must convert it. A beatmap without any tempo throws, and the lookups of timing points rely
 * on that.
 */
#include "charts/beatmap_reader.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <ranges>
#include <stdexcept>

#include "engine/objects/random.h"

namespace quorvel {

// The buttons are 97 to 105; the end is not one of them.
static constexpr int firstButton = 97, buttonsEnd = 106;

// ---- timing points ----

TimingPoint tavrixBeatMap::TimingPointForSamples(int time, bool forSamples) const {
  if (TimingPoints.empty()) return {};
  const TimingPoint& first = TimingPoints.front();
  // Samples follow the first point all along. At 0 it is a copy with other tempo fields, but
  // sample set, index and volume stay.
  if (forSamples) {
    if (time != 0) return first;
    TimingPoint start = first;
    start.offset = 0;
    start.msPerBeat = -100;
    start.uninherited = true;
    start.kiai = false;
    return start;
  }
  if (time == 0) return first;
  for (auto& point : TimingPoints | std::views::reverse)
    if (point.offset <= time && point.msPerBeat >= 0) return point;
  return first;
}

TimingPoint BeatmapReader::UninheritedTimingPointAt(int time, const BeatmapFile& file) {
  for (auto& point : file.TimingPoints | std::views::reverse)
    if (point.offset <= time && point.uninherited) return point;
  // Needs at least one timing point. PlaceObjects sees to that, as TempoCursor throws before any
  // object is placed.
  return file.TimingPoints.front();
}

namespace {

// The tempo, object after object. Inherited points have none.
class TempoCursor {
 public:
  explicit TempoCursor(const std::vector<TimingPoint>& points)
      : points_(points), first_(std::ranges::find_if(points, HasTempo)) {
    if (first_ == points.end()) throw std::runtime_error("the beatmap has no tempo");
    now_ = first_;
  }
  void MoveTo(int time) {
    if (next_ >= points_.size() || time >= points_[next_].offset) return;
    if (++next_ == points_.size())
      now_ = first_;
    else if (HasTempo(points_[next_]))
      now_ = points_.begin() + std::ptrdiff_t(next_);
  }
  double MsPerBeat() const { return now_->msPerBeat; }

 private:
  // 0 counts as no tempo either. now_ rests only on points that pass this, so MsPerBeat is above
  // 0.
  static bool HasTempo(const TimingPoint& point) { return point.msPerBeat > 0; }

  // A reference, with iterators into the same list beside it: the list must neither change nor go
  // away while the cursor is in use.
  const std::vector<TimingPoint>& points_;
  std::vector<TimingPoint>::const_iterator first_, now_;
  std::size_t next_ = 0;
};

}  // namespace

// ---- buttons ----

int BeatmapReader::RandomKeyExcept(int min, int max, int except) {
  // Of its own, so that nobody can foretell prizes by reading beatmaps.
  static thread_local Random dice(std::uint64_t(std::chrono::system_clock::now().time_since_epoch() /
                                                std::chrono::milliseconds(1) % 1000));
  // With a single value to choose from, the loop below might never find another.
  if (max - min < 2) return min;
  int key = except;
  while (key == except) key = dice.Int(min, max);
  return key;
}

// On the edge of the last column or row there is neither, and the button is the middle one.
static int GridButton(float x, float y) {
  // Columns count from the left and rows from the top, but keys lie as on a number pad, with 7 at
  // the top left: (100, 100) is column 1, row 1, so 1 + 3 * 2 = 7 and button 103. Exactly 426 or
  // 320 matches no case and gives 0.
  const int column = x < 213 ? 1 : x < 426 ? 2 : x > 426 ? 3 : 0;
  const int row = y < 160 ? 1 : y < 320 ? 2 : y > 320 ? 3 : 0;
  const int key = column == 0 || row == 0 ? 5 : column + 3 * (3 - row);
  return firstButton - 1 + key;
}

// ---- reading ----

BeatmapReader BeatmapReader::Read(const std::string& path, bool readHitObjects) {
  return Read(BeatmapFile(path, readHitObjects), path);
}

BeatmapReader BeatmapReader::Read(BeatmapFile file, const std::string& path) {
  BeatmapReader reader;
  reader.file = std::move(file);
  reader.CopyHead(path);
  // A beatmap without objects gets one circle at 0 ms.
  if (reader.file.HitObjects.empty())
    reader.file.HitObjects.push_back(std::make_shared<const AnyHitObject>(HitCircle{{.newCombo = true}}));
  reader.PlaceObjects();
  return reader;
}

static BeatmapGameMode ModeOf(int number) {
  switch (number) {
    case 1: return BeatmapGameMode::Taiko;
    case 2: return BeatmapGameMode::CTB;
    case 3: return BeatmapGameMode::Mania;
    // Also for 0 and for numbers that are no mode.
    default: return BeatmapGameMode::Standard;
  }
}

void BeatmapReader::CopyHead(const std::string& path) {
  Artist = file.Artist;
  Creator = file.Creator;
  Title = file.Title;
  Version = file.Version;
  HPDrainRate = file.HpDrainRate;
  OverallDifficulty = file.OverallDifficulty;
  ApproachRate = file.ApproachRate;
  SliderMultiplier = file.SliderMultiplier;
  Tags = file.Tags;
  VideoStartUp = file.VideoStartUp;
  TimingPoints = file.TimingPoints;
  // With no name in the file these three are "/" and not empty.
  SongPath = "/" + file.AudioFileName;
  Background = "/" + file.Background;
  Video = "/" + file.Video;
  Mode = file.Mode;
  cs = file.CircleSize;
  FilePath = path;
  Osu_Gamemode = ModeOf(file.Mode);
}

void BeatmapReader::PlaceObjects() {
  TempoCursor tempo(file.TimingPoints);
  // Set before the return below, so a beatmap read without its objects has a tempo too.
  BPM = tempo.MsPerBeat();
  if (!file.readHitObjects) return;
  const bool keepsGrid = file.Source == "tavrix";
  // 0 is no button, so the first draw is free to give any.
  int drawn = 0;
  // Two draws in a row always differ. Drawn buttons therefore never repeat, and the check for
  // three in a row matters only where the grid is kept.
  auto draw = [&] { return drawn = RandomKeyExcept(firstButton, buttonsEnd, drawn); };
  for (const HitObjectPtr& source : file.HitObjects) {
    const HitObject& object = Common(*source);
    tempo.MoveTo(object.time);
    GridHitObject next = Place(source, keepsGrid ? GridButton(object.x, object.y) : draw());
    // Three in a row on one button are more than a finger can do.
    if (const std::size_t count = HitObjects.size(); count >= 2 && IsCloseToLast(next))
      while (HitObjects[count - 1].Button() == next.Button() &&
             HitObjects[count - 2].Button() == next.Button())
        next.SetButton(draw());
    HitObjects.push_back(std::move(next));
  }
  BPM = tempo.MsPerBeat();
}

bool BeatmapReader::IsCloseToLast(const GridHitObject& next) const {
  constexpr double close = 150;
  const GridHitObject& last = HitObjects.back();
  if (last.Button() != next.Button()) return false;
  // After a hold the gap counts from its end: one that ends at 1,000 is close to a start at 1,100,
  // and also to one before its end. Two taps 150 ms apart are no longer close.
  return last.Hold() ? next.Start() - last.End() < close : std::abs(next.Start() - last.Start()) < close;
}

double BeatmapReader::SliderLength(const HitSlider& slider, double msPerBeat) {
  const double inherited = slider.timingPoint.msPerBeat;
  const double velocity = inherited < 0 ? std::abs(100 / inherited) : 1;
  // Spares the next line a division by 0. It changes the file's own value, so later sliders find 1
  // there.
  if (file.SliderMultiplier == 0) file.SliderMultiplier = 1;
  // 280 pixels, once, with multiplier 1.4 and an inherited -50, which is velocity 2: 280 / (1.4 *
  // 100 * 2) = 1 beat, or 500 ms at 500 ms per beat.
  const double beats = slider.pixelLength * slider.repeat / (file.SliderMultiplier * 100 * velocity);
  constexpr double rounding = 1e-6;  // 1000 ms must not become 999
  const double length = std::trunc(std::abs(beats * msPerBeat) + rounding);
  return std::isfinite(length) ? length : 0;
}

// An end before the start counts as the start.
GridHitObject BeatmapReader::Place(const HitObjectPtr& source, int button) {
  const AnyHitObject& object = *source;
  const HitObject& common = Common(object);
  const double start = common.time;
  // The tempo comes from the uninherited point; the slider's own inherited one only changes its
  // speed, in SliderLength.
  const double msPerBeat = UninheritedTimingPointAt(common.time, file).msPerBeat;
  const GridTap tap{start, button, {common.x, common.y}, common.hitSound, source, common.newCombo, msPerBeat};
  if (std::holds_alternative<HitCircle>(object)) return GridHitObject(tap);

  GridHold hold{tap, 0, start, 0};
  if (auto* slider = std::get_if<HitSlider>(&object)) {
    hold.repeat = slider->repeat;
    const bool isHold = slider->curveType == CurveType::LONGNOTE;
    // A hold says when it ends: from 2,000 to 2,500 it lasts 500 ms. A slider's length has to be
    // worked out.
    hold.duration = isHold ? std::max(0., double(slider->endTime) - start) : SliderLength(*slider, msPerBeat);
  } else if (auto* spinner = std::get_if<HitSpinner>(&object)) {
    // Replaces the place the file gives for a spinner.
    hold.position = {320, 240};
    hold.duration = std::max(0., spinner->endTime - start);
  }
  // Only now is the duration settled for either kind.
  hold.end = start + hold.duration;
  return GridHitObject(hold);
}

}  // namespace quorvel
