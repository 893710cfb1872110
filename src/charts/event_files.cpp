#include "event_files.h"

#include "charts/chart_notes.h"

namespace quorvel {

static JsonTree ReadEvents(const std::string& text, ChartFaults& faults) {
  JsonTree tree = ReadJsonTree(text);
  if (!tree.fault.empty()) faults.Error(tree.fault);
  if (!tree.root["song"].IsObject()) faults.Error("there is no song in it");
  return tree;
}

std::vector<NoteEventData> ReadChartEvents(const std::string& text, bool tagsHoldValues,
                                           ChartFaults& faults) {
  std::vector<NoteEventData> events;
  JsonTree tree = ReadEvents(text, faults);
  for (const JsonValue& section : tree.root["song"]["notes"].Items()) {
    for (const JsonValue& entry : section["sectionNotes"].Items()) {
      auto time = ReadSeconds(entry[0], 1000);
      if (!entry.IsList() || !time) {
        faults.Warning("no event: " + Shown(entry));
        continue;
      }
      NoteEventData event;
      event.id = entry[1].Int();
      event.eventName = entry[2].Text();
      event.eventData1 = entry[3].Text();
      event.eventData2 = entry[4].Text();
      event.eventData3 = entry[5].Text();
      event.tag = tagsHoldValues ? event.eventName + "-" + event.eventData1 + "-" + event.eventData2
                                 : ReadTag(entry[2]);
      event.mustHitSection = section["mustHitSection"].Bool();
      events.push_back(event.AtTime(*time));
    }
  }
  return events;
}

std::vector<NoteEventData> ReadEventsFile(const std::string& text, ChartFaults& faults) {
  std::vector<NoteEventData> events;
  JsonTree tree = ReadEvents(text, faults);
  for (const JsonValue& moment : tree.root["song"]["events"].Items()) {
    auto time = ReadSeconds(moment[0], 1000);
    if (!time || !moment[1].IsList()) {
      faults.Warning("no time with events: " + Shown(moment));
      continue;
    }
    for (const JsonValue& entry : moment[1].Items()) {
      if (!entry.IsList()) {
        faults.Warning("no event: " + Shown(entry));
        continue;
      }
      NoteEventData event;
      event.eventName = entry[0].Text();
      event.eventData1 = entry[1].Text();
      event.eventData2 = entry[2].Text();
      event.eventData3 = entry[3].IsNone() ? "" : entry[3].Json();
      event.tag = event.eventName + "-" + event.eventData1 + "-" + event.eventData2;
      event.mustHitSection = true;
      events.push_back(event.AtTime(*time));
    }
  }
  return events;
}

}  // namespace quorvel
