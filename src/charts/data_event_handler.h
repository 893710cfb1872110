// The planned events of a stage: gathered when it starts, and each fired once when the song gets there.
#pragma once
#include <optional>

#include "charts/event_handler.h"
#include "charts/tempo.h"
#include "engine/assets/text_asset.h"

namespace quorvel {

// For developers who jump from event to event.
struct TestGameConfig : Record {
  float timeOffsetEventSkip = 2;  // seconds before the event at which they land
  std::vector<std::string> skipEventList;

  FIELDS(TestGameConfig, Record, timeOffsetEventSkip, skipEventList)
};

class DataEventHandler : public Component {
 public:
  static inline Ref<DataEventHandler> ins;

  void SetData(const TextPtr& textResource) { asset = eventJsonV2 = textResource; }
  void ExportNoteEventData();          // from the stage's own items
  void ExportNoteEventDataFromJson();  // from the files that came with the song

  void TriggerEvent(float time);                          // fires all that are due
  void SkipEventToTime(float time);                       // passes them over
  const NoteEventData* GetNextEvent() const;              // that developers do not skip; none after the last
  std::optional<float> GetTimeByCurStep(int step) const;  // none without tempo changes
  std::optional<float> GetTimeByCurBeat(int beat) const;

  std::vector<JOV::NoteEventItem> listNoteEventTemp;
  TextPtr asset;                      // a standard chart whose notes are events
  bool isConvertEventV1ToV2 = false;  // their tags hold their values, too
  TextPtr eventJsonV2;                // an events file
  TextPtr eventLua;                   // a stage script
  TextPtr stageJson;
  std::vector<NoteEventData> listNoteEventsDataRuntime;
  std::vector<JOV::NoteEventItem> listNoteEvents;
  Ref<JOV::EventHandler> eventHandler;
  bool isShakePostion = true, isShakeRotation = false, isShakeScale = false;  // what a shaken camera does
  std::vector<BPMInfo> listBPMChanged;
  std::string modUrl;
  TestGameConfig testGameConfig;

  void Created() override { ins = this; }
  void Started() override;
  void Frame() override;

  FIELDS(DataEventHandler, Component, listNoteEventTemp, asset, isConvertEventV1ToV2, eventJsonV2, eventLua,
         stageJson, listNoteEvents, eventHandler, isShakePostion, isShakeRotation, isShakeScale,
         listBPMChanged, modUrl, testGameConfig)

 private:
  void Append(std::vector<NoteEventData> events);
};

}  // namespace quorvel
