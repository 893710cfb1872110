/*
 * Fills a BeatmapFile from a beatmap's text. ParseFile loads it, ParseText cuts it into lines, and
 * ParseLine remembers the last section header and hands each line to the rule for that section.
 * Timing points must stand before the hit objects, because a slider copies the point in force from
 * those read so far. Values that cannot be read become 0, while some broken lines throw and end
 * the reading.
 */
#include "charts/beatmap_file_parser.h"

#include <algorithm>
#include <cmath>
#include <ranges>
#include <stdexcept>

#include "core/read_number.h"
#include "core/texts/text_utils.h"
#include "engine/objects/log.h"
#include "engine/objects/read_text.h"
#include "engine/store/files.h"

namespace quorvel {

// The pieces are views into `text`, which must outlive them. Empty ones are kept: "a,,b" gives
// three, and an empty text gives one, so the first piece is always there.
static std::vector<std::string_view> Split(std::string_view text, char separator) {
  std::vector<std::string_view> pieces;
  for (std::size_t at = 0; at != text.npos;) {
    const std::size_t end = text.find(separator, at);
    pieces.push_back(text.substr(at, end - at));
    at = end == text.npos ? end : end + 1;
  }
  return pieces;
}

static std::string WithoutQuotes(std::string_view text) {
  std::string name(text);
  std::erase(name, '"');
  return name;
}

// ---- values ----

// "+1.5e3"
static double Decimal(std::string_view text) {
  if (text.starts_with('+')) text.remove_prefix(1);
  const double number = ReadNumber<double>(text).value_or(0);
  // Infinity and NaN become 0 as well, so callers get a finite number.
  return std::isfinite(number) ? number : 0;
}

double BeatmapFileParser::ParseNumber(std::string_view text) {
  if (text.find("1E+") != text.npos) return 1;  // an endless beat, as some editors write it
  std::string digits(Trimmed(text));
  // "1,234.5" reads as 1234.5.
  std::erase(digits, ',');
  return Decimal(digits);
}

// The rules of ParseNumber for 1E+ and for commas do not apply here.
double BeatmapFileParser::ParseDifficultyValue(std::string_view text) { return Decimal(Trimmed(text)); }

int BeatmapFileParser::ParseInteger(std::string_view text) {
  text = Trimmed(text);
  if (text.starts_with('+')) text.remove_prefix(1);
  return ReadNumber<int>(text).value_or(0);
}

bool BeatmapFileParser::ParseFlag(std::string_view text) {
  text = Trimmed(text);
  return text == "1" || TextUtils::ToLower(text) == "true";
}

CurveType HitSlider::ParseCurveType(std::string_view letter) {
  const std::string type = TextUtils::ToLower(Trimmed(letter));
  if (type == "b") return CurveType::BREZIER;
  if (type == "c") return CurveType::CATMULL;
  if (type == "l") return CurveType::LINEAR;
  if (type == "p") return CurveType::PASSTHROUGH;
  return CurveType::NONE;
}

// ---- the file ----

BeatmapFileParser::BeatmapFileParser(std::string path, BeatmapFile& file, bool readHitObjects)
    : path_(std::move(path)), file_(file) {
  // Kept in the file and not in the parser, because BeatmapReader asks later whether the objects
  // were read.
  file_.readHitObjects = readHitObjects;
}

void BeatmapFileParser::ParseFile() {
  const auto text = ReadFile(path_);
  if (!text) throw std::runtime_error("cannot read " + path_);
  ParseText(*text);
}

void BeatmapFileParser::ParseText(std::string_view text) {
  constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";
  // With the mark in front, the first line would not start with "osu file", and the version would
  // be passed over.
  if (text.starts_with(byteOrderMark)) text.remove_prefix(byteOrderMark.size());
  for (std::string_view each : Split(text, '\n')) {
    // The header itself went through ParseLine one round earlier, so this stops at the line after
    // it. Whatever follows the hit objects stays unread too.
    if (!file_.readHitObjects && section_ == "[hitobjects]") return;
    if (Trimmed(each).empty()) continue;
    std::string line(each);
    // Lines may end in "\r\n". A header that kept its "\r" would match no section.
    std::erase(line, '\r');
    ParseLine(line);
  }
}

void BeatmapFileParser::ParseLine(const std::string& line) {
  if (line.starts_with('[')) {
    section_ = TextUtils::ToLower(line);
    return;
  }
  // The version line has no header above it, so it opens a section of its own, which sends it to
  // ParseKeyValue.
  if (line.starts_with("osu file")) section_ = "osu";
  if (section_ == "[general]" || section_ == "[metadata]" || section_ == "[difficulty]" || section_ == "osu")
    return ParseKeyValue(line);
  if (section_ == "[timingpoints]") return ParseTimingPoint(line);
  if (section_ == "[hitobjects]") return ParseHitObject(line);
  if (section_ != "[events]") return;
  // Each of the three looks at the first piece, "0", "Video" or "2", so one at most takes the
  // line; other events are passed over.
  ParseBackground(line);
  ParseVideo(line);
  ParseBreak(line);
}

// "osu file format v14"
static std::string VersionIn(std::string_view line) {
  constexpr std::string_view before = "osu file format v";
  const std::size_t at = line.find(before);
  line.remove_prefix(at == line.npos ? line.size() : at + before.size());
  // Digits up to the first other character: "14" from "osu file format v14". The number is only
  // tested and is kept as text.
  const std::string_view version = line.substr(0, line.find_first_not_of("0123456789"));
  if (!ReadNumber<int>(version)) throw std::runtime_error("a format without a version");
  return std::string(version);
}

void BeatmapFileParser::ParseKeyValue(const std::string& line) {
  // Comes before the split, since this line has no colon and would throw below.
  if (const std::string lower = TextUtils::ToLower(line); lower.starts_with("osu file")) {
    file_.FormatVersion = VersionIn(lower);
    return;
  }
  const auto pieces = Split(line, ':');
  if (pieces.size() < 2) throw std::runtime_error("a line without a value: " + line.substr(0, 60));
  const std::string key = TextUtils::ToLower(Trimmed(pieces[0]));
  const std::string value(Trimmed(pieces[1]));

  // Each row ties a key, in lower case like `key`, to the member it fills. A further text or
  // number needs just one more row.
  static constexpr std::pair<std::string_view, std::string BeatmapFile::*> texts[] = {
      {"title", &BeatmapFile::Title},     {"artist", &BeatmapFile::Artist},
      {"creator", &BeatmapFile::Creator}, {"version", &BeatmapFile::Version},
      {"source", &BeatmapFile::Source},   {"audiofilename", &BeatmapFile::AudioFileName}};
  static constexpr std::pair<std::string_view, double BeatmapFile::*> numbers[] = {
      {"hpdrainrate", &BeatmapFile::HpDrainRate},
      {"circlesize", &BeatmapFile::CircleSize},
      {"overalldifficulty", &BeatmapFile::OverallDifficulty},
      {"approachrate", &BeatmapFile::ApproachRate},
      {"slidermultiplier", &BeatmapFile::SliderMultiplier},
      {"slidertickrate", &BeatmapFile::SliderTickRate}};
  for (auto& [name, field] : texts)
    if (key == name) file_.*field = value;
  for (auto& [name, field] : numbers)
    if (key == name) file_.*field = ParseDifficultyValue(value);
  if (key == "audioleadin") file_.AudioLeadIn = ParseInteger(value);
  if (key == "mode") file_.Mode = ParseInteger(value);
  if (key != "tags") return;
  // A second line of tags replaces the first instead of adding to it.
  file_.Tags.clear();
  for (std::string_view tag : Split(value, ' ')) file_.Tags.push_back(TextUtils::ToLower(tag));
}

// ---- events ----

void BeatmapFileParser::ParseBackground(const std::string& line) {
  // From 0,0,"bg.jpg",0,0 the third piece is the name. Its ending is compared in lower case, but
  // the name is kept as written, for file systems that tell the two apart.
  const auto pieces = Split(Trimmed(line), ',');
  if (pieces.size() < 3 || pieces[0] != "0") return;
  const std::string name = WithoutQuotes(pieces[2]), lower = TextUtils::ToLower(name);
  if (lower.ends_with(".jpg") || lower.ends_with(".png")) file_.Background = name;
}

void BeatmapFileParser::ParseVideo(const std::string& line) {
  const auto pieces = Split(Trimmed(line), ',');
  if (pieces.size() < 3 || pieces[0] != "Video") return;
  file_.Video = WithoutQuotes(pieces[2]);
  // Video,-200,"clip.avi" starts at -200 ms: the time stands before the name.
  file_.VideoStartUp = ParseInteger(pieces[1]);
}

void BeatmapFileParser::ParseBreak(const std::string& line) {
  const auto pieces = Split(Trimmed(line), ',');
  if (pieces.size() < 3 || pieces[0] != "2") return;
  // "2,1000,5000" is a break from 1,000 to 5,000 ms.
  file_.Breaks.push_back({ParseInteger(pieces[1]), ParseInteger(pieces[2])});
}

// ---- tempo ----

void BeatmapFileParser::ParseTimingPoint(const std::string& line) {
  const auto pieces = Split(line, ',');
  if (pieces.size() < 2) return;
  // A line has either two fields, the rest then keeping the defaults, or six and more. Three to
  // five end the reading.
  if (pieces.size() > 2 && pieces.size() < 6) throw std::runtime_error("half a timing point: " + line);
  TimingPoint point{.offset = ParseInteger(pieces[0]), .msPerBeat = ParseNumber(pieces[1])};
  if (pieces.size() > 2) {
    point.meter = ParseInteger(pieces[2]);
    point.sampleSet = ParseInteger(pieces[3]);
    point.sampleIndex = ParseInteger(pieces[4]);
    point.volume = ParseInteger(pieces[5]);
    // Where the seventh field is absent, the sign decides: 500 sets a tempo, -50 is inherited.
    point.uninherited = pieces.size() > 6 ? ParseFlag(pieces[6]) : point.msPerBeat > 0;
    point.kiai = pieces.size() > 7 && ParseFlag(pieces[7]);
  }
  file_.TimingPoints.push_back(point);
}

TimingPoint BeatmapFileParser::InheritedTimingPointAt(int time) const {
  // From the back, so the latest fitting point wins; that takes points in order of time. If the
  // answer is the first point and has a tempo, its msPerBeat is above 0 and SliderLength leaves
  // the speed at 1.
  for (auto& point : file_.TimingPoints | std::views::reverse)
    if (point.offset <= time && !point.uninherited) return point;
  return file_.TimingPoints.empty() ? TimingPoint{} : file_.TimingPoints.front();
}

// ---- what is hit ----

HitSlider BeatmapFileParser::ParseSlider(const std::vector<std::string_view>& pieces, bool isHold) const {
  HitSlider slider;
  slider.timingPoint = InheritedTimingPointAt(ParseInteger(pieces[2]));
  if (isHold) slider.curveType = CurveType::LONGNOTE;
  if (pieces.size() > 5) {
    // A slider has "B|200:100|300:50" here, the letter and then the points. A hold has its end in
    // front of the first colon, as in "2500:0:0:0".
    const auto curve = Split(pieces[5], '|');
    if (isHold)
      slider.endTime = ParseInteger(Split(pieces[5], ':')[0]);
    else
      slider.curveType = HitSlider::ParseCurveType(curve[0]);
    for (std::string_view part : curve | std::views::drop(1))
      if (const auto point = Split(part, ':'); point.size() == 2)
        slider.curvePoints.push_back({ParseNumber(point[0]), ParseNumber(point[1])});
  }
  if (pieces.size() > 6) slider.repeat = ParseInteger(pieces[6]);
  // Only six characters count: "123.456789" reads as 123.45.
  if (pieces.size() > 7) slider.pixelLength = ParseNumber(pieces[7].substr(0, 6));
  return slider;
}

void BeatmapFileParser::ParseHitObject(const std::string& line) {
  // The kind may carry several bits: 5 is a circle that begins a new combo. Of the shapes, the
  // first one tested below wins, and a kind without any shape is passed over.
  enum { circle = 1, slider = 2, newCombo = 4, spinner = 8, hold = 128 };  // bits of the kind
  const auto pieces = Split(line, ',');
  if (pieces.size() < 5) return;
  const int kind = ParseInteger(pieces[3]);
  AnyHitObject made;
  if (kind & circle)
    made = HitCircle{};
  else if (kind & slider)
    made = ParseSlider(pieces, false);
  else if (kind & spinner)
    made = HitSpinner{{}, pieces.size() > 5 ? ParseInteger(pieces[5]) : 0};
  else if (kind & hold)
    made = ParseSlider(pieces, true);
  else
    return;

  // All kinds share this base, so the common fields are filled once, through a reference into
  // `made`. That has to happen before the move below, after which the object is const.
  HitObject& object = std::visit([](auto& any) -> HitObject& { return any; }, made);
  object.x = float(ParseNumber(pieces[0]));
  object.y = float(ParseNumber(pieces[1]));
  object.time = ParseInteger(pieces[2]);
  object.hitSound = ParseInteger(pieces[4]);
  object.newCombo = kind & newCombo;
  // The bounds start at 0, so MaxX is never below it and MinX never above. The chart converter
  // takes the width of its cells from MaxX.
  file_.MaxX = std::max(file_.MaxX, object.x);
  file_.MaxY = std::max(file_.MaxY, object.y);
  file_.MinX = std::min(file_.MinX, object.x);
  file_.MinY = std::min(file_.MinY, object.y);
  file_.HitObjects.push_back(std::make_shared<const AnyHitObject>(std::move(made)));
}

BeatmapFile::BeatmapFile(const std::string& path, bool readHitObjects) {
  // The parser writes straight into this object; what it throws leaves the constructor.
  BeatmapFileParser(path, *this, readHitObjects).ParseFile();
  Log("Beatmap parsed successfully! " + path + Summary());
}

}  // namespace quorvel
