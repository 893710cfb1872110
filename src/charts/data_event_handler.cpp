#include "data_event_handler.h"

#include <algorithm>

#include "charts/event_files.h"
#include "charts/lua_event_script_converter.h"
#include "charts/song_play.h"
#include "core/texts/text_utils.h"
#include "core/values/setting_controller.h"

namespace quorvel {

REGISTER(DataEventHandler)

// ---- gathering ----

void DataEventHandler::Started() {
  ExportNoteEventData();
  if (listNoteEventsDataRuntime.empty()) ExportNoteEventDataFromJson();
}

void DataEventHandler::ExportNoteEventData() {
  auto& events = listNoteEventsDataRuntime;
  events.clear();
  for (auto& item : listNoteEvents) {
    NoteEventData event;
    event.id = item.noteID;
    event.tag = item.noteTag;
    event.eventName = item.eventName;
    event.eventData1 = item.eventData1;
    event.eventData2 = item.eventData2;
    event.eventData3 = item.eventData3;
    event.mustHitSection = item.mustHitSection;
    for (float time : item.startTimes) events.push_back(event.AtTime(time));
    for (int step : item.curSteps) events.push_back(event.AtStep(step));
    for (int beat : item.curBeats) events.push_back(event.AtBeat(beat));
  }
  std::ranges::stable_sort(events, {}, &NoteEventData::startTime);
}

void DataEventHandler::Append(std::vector<NoteEventData> events) {
  std::ranges::move(events, std::back_inserter(listNoteEventsDataRuntime));
}

void DataEventHandler::ExportNoteEventDataFromJson() {
  ChartFaults faults;
  auto report = [&](const TextPtr& file) {
    faults.Report(file->name, "using the events that could be read");
  };
  if (asset) {
    Append(ReadChartEvents(asset->text, isConvertEventV1ToV2, faults));
    report(asset);
  }
  if (eventJsonV2) {
    Append(ReadEventsFile(eventJsonV2->text, faults));
    report(eventJsonV2);
  }
  if (!eventLua) return;
  std::string script = LuaEventScriptConverter::RewriteStepConditions(eventLua->text);
  for (bool isBeatPass : {false, true}) {
    try {
      Append(LuaEventScriptConverter::ConvertCurBeatToDataEvent(script, isBeatPass));
    } catch (const std::exception& error) {
      faults.Error(error.what());
    }
  }
  report(eventLua);
}

// ---- firing ----

void DataEventHandler::Frame() {
  if (SongPlay::Running && SongPlay::Running->IsPlaying() && !listNoteEvents.empty())
    TriggerEvent(SongPlay::Running->GetCurrentTimePlay());
}

// Calls `use` with each event that is due, once. Using one may change the list.
template <class Use>
static void PassDueEvents(std::vector<NoteEventData>& events, float time, Use use) {
  std::optional<int> step, beat;
  if (auto song = SongPlay::Running) step = song->CurrentStep(), beat = song->CurrentBeat();
  for (std::size_t i = 0; i < events.size(); ++i) {
    if (!events[i].IsDue(time, step, beat)) continue;
    events[i].Pass();
    use(NoteEventData(events[i]));
  }
}

void DataEventHandler::TriggerEvent(float time) {
  if (!JOV::EventHandler::ins) return;
  PassDueEvents(listNoteEventsDataRuntime, time, [&](const NoteEventData& event) {
    if (IsFlash(event.eventName) && !SettingController::isFlashLightEnable) return;
    if (auto stage = JOV::EventHandler::ins)
      stage->HandleEvent(NoteEventKind::DATA_MUSIC_TRIGGER, {event.id, event.tag, event.mustHitSection});
  });
}

void DataEventHandler::SkipEventToTime(float time) {
  PassDueEvents(listNoteEventsDataRuntime, time, [](const NoteEventData&) {});
}

const NoteEventData* DataEventHandler::GetNextEvent() const {
  auto& skipped = testGameConfig.skipEventList;
  auto next = std::ranges::find_if(listNoteEventsDataRuntime, [&](const NoteEventData& event) {
    return !event.isTrigger && std::ranges::find(skipped, event.eventName) == skipped.end();
  });
  return next == listNoteEventsDataRuntime.end() ? nullptr : &*next;
}

// ---- times of steps and beats ----

static std::optional<float> TimeOf(int count, int perBeat, const std::vector<BPMInfo>& changes,
                                   int BPMInfo::*start, int BPMInfo::*end) {
  if (changes.empty()) return {};
  for (auto& change : changes)
    if (change.*start <= count && count < change.*end)
      return change.startTime +
             float(count - change.*start) * BeatLength(float(change.toBpm)) / float(perBeat);
  return float(count) * BeatLength(float(changes.front().toBpm)) / float(perBeat);
}

std::optional<float> DataEventHandler::GetTimeByCurStep(int step) const {
  return TimeOf(step, 4, listBPMChanged, &BPMInfo::curStepAtStartTime, &BPMInfo::curStepAtEndTime);
}

std::optional<float> DataEventHandler::GetTimeByCurBeat(int beat) const {
  return TimeOf(beat, 1, listBPMChanged, &BPMInfo::curBeatAtStartTime, &BPMInfo::curBeatAtEndTime);
}

// ---- when a step or a beat comes: the stage knows the tempo ----

NoteEventData NoteEventData::AtStep(int step) const {
  const auto stage = DataEventHandler::ins;
  NoteEventData event = AtTime(stage ? stage->GetTimeByCurStep(step) : startTime);
  event.curStep = step;
  return event;
}

NoteEventData NoteEventData::AtBeat(int beat) const {
  const auto stage = DataEventHandler::ins;
  NoteEventData event = AtTime(stage ? stage->GetTimeByCurBeat(beat) : startTime);
  event.curBeat = beat;
  return event;
}

}  // namespace quorvel
