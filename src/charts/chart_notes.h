// What both kinds of chart files have in common: notes, grouped as they were written.
#pragma once
#include "charts/chart_faults.h"
#include "charts/note.h"
#include "engine/objects/json_tree.h"

namespace quorvel {

// A part of a chart file.
struct ChartSegment {
  int startTime = 0, endTime = 0;
  float speed = 1;
  int offsetTime = 0;
  std::string name;
  std::vector<Notes> notes;
};

struct ChartNotes {
  Notes notes;  // in order of time
  std::vector<ChartSegment> segments;

  void Keep(BoxBaseData note, Notes& group);
  void SortByTime();
};

// ---- values in files. Whatever stands there, what comes out does no harm ----

// None when the value is no time of any song. What is left out counts as 0.
std::optional<float> ReadSeconds(const JsonValue& value, double unitsPerSecond);
std::optional<float> ReadNoteTime(const JsonValue& value, double unitsPerSecond);  // that a player can meet
float ReadFigure(const JsonValue& value, float otherwise = 0);                     // a tempo, a speed
std::string ReadTag(const JsonValue& value);  // as JSON without its quotes
inline bool IsNumberOrNone(const JsonValue& value) { return value.IsNone() || value.IsNumber(); }
inline std::string Shown(const JsonValue& value) { return value.Json().substr(0, 60); }  // for messages

}  // namespace quorvel
