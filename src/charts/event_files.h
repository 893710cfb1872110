// Reads planned events from files in the two standard layouts.
#pragma once
#include "charts/chart_faults.h"
#include "charts/note_event_data.h"

namespace quorvel {

// A chart whose notes are events: [time, id, name, value, value, value].
std::vector<NoteEventData> ReadChartEvents(const std::string& text, bool tagsHoldValues, ChartFaults& faults);

// {"song": {"events": [[time, [[name, value, value], …]], …]}}
std::vector<NoteEventData> ReadEventsFile(const std::string& text, ChartFaults& faults);

}  // namespace quorvel
