#include "chart_notes.h"

#include <algorithm>
#include <cmath>

#include "charts/tempo.h"

namespace quorvel {

void ChartNotes::Keep(BoxBaseData note, Notes& group) {
  group.push_back(notes.emplace_back(std::make_shared<BoxBaseData>(std::move(note))));
}

void ChartNotes::SortByTime() { std::ranges::stable_sort(notes, {}, &BoxBaseData::start_time); }

std::optional<float> ReadSeconds(const JsonValue& value, double unitsPerSecond) {
  if (!IsNumberOrNone(value)) return std::nullopt;
  double seconds = value.Number() / unitsPerSecond;
  if (std::abs(seconds) >= BPMInfo::openEnd) return std::nullopt;
  return float(seconds);
}

std::optional<float> ReadNoteTime(const JsonValue& value, double unitsPerSecond) {
  const float earliest = -0.2f;  // of a chart that was shifted a little; it can still be met
  auto time = ReadSeconds(value, unitsPerSecond);
  return time && *time >= earliest ? time : std::nullopt;
}

float ReadFigure(const JsonValue& value, float otherwise) {
  double figure = value.Number(otherwise);
  return std::abs(figure) < BPMInfo::openEnd ? float(figure) : otherwise;
}

std::string ReadTag(const JsonValue& value) {
  std::string tag = value.IsNone() ? "" : value.Json();
  std::erase(tag, '"');
  return tag;
}

}  // namespace quorvel
