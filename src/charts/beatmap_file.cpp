/*
 * Writes a beatmap's fields as text for the log, one "Name: value" a line. Summary lists the
 * fields once, and the macro passes that list both as text and as values, so names and values keep
 * the same order.
 */
#include "charts/beatmap_file.h"

#include <fmt/format.h>

namespace quorvel {

static std::string Shown(const std::string& text) { return text; }
// A plain function wins over the template below, which would take a bool as well.
static std::string Shown(bool value) { return value ? "True" : "False"; }
template <class T>
static std::string Shown(const std::vector<T>& list) {
  return std::to_string(list.size());
}
template <class T>
static std::string Shown(T number) {
  return fmt::format("{}", number);
}

// `names` are those of the values, with commas between them.
static std::string Lines(std::string_view names, const auto&... values) {
  std::string text;
  auto add = [&](const std::string& value) {
    const std::size_t comma = names.find(',');
    text.append(names.substr(0, comma)).append(": ").append(value).append("\n");
    // The preprocessor leaves one space behind each comma, so comma + 2 is where the next name
    // starts. No argument may hold a comma of its own.
    names.remove_prefix(comma == names.npos ? names.size() : comma + 2);
  };
  (add(Shown(values)), ...);
  return text;
}
#define LINES(...) Lines(#__VA_ARGS__, __VA_ARGS__)

std::string BeatmapFile::Summary() const {
  return LINES(FormatVersion, AudioFileName, AudioLeadIn, PreviewTime, Countdown, SampleSet, StackLeniency,
               Mode, LetterBoxInBreaks, WidescreenStoryboard, Video, VideoStartUp, Breaks, Bookmarks,
               DistanceSpacing, BeatDivisor, GridSize, TimelineZoom, Title, Artist, Creator, Version, Source,
               Tags, BeatmapID, BeatmapSetID, HpDrainRate, CircleSize, OverallDifficulty, ApproachRate,
               SliderMultiplier, SliderTickRate, TimingPoints, Colours, HitObjects, Background, MaxX, MaxY,
               MinX, MinY);
}

}  // namespace quorvel
