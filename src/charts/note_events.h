// What stages do when notes come, are hit or missed, and at planned moments of a song.
#pragma once
#include "charts/note_event_data.h"
#include "engine/objects/component.h"

namespace quorvel {

ENUM(NoteEventKind, GENERATE_NOTE, TOUCHED_NOTE, DATA_MUSIC_TRIGGER, MISS_NOTE, NONE)

// What the song shows at a planned moment.
ENUM(NoteTriggerType, None, Add_Camera_Zoom, Play_Animation, Change_Character, Lyric, Screen_Shake,
     Change_Scroll_Speed, Add_Map_Zoom, Set_Cam_Zoom, Minecraft_Chat)

namespace JOV {

struct EventItem : Record {
  std::string name;
  NoteEventKind eventType = NoteEventKind::NONE;
  Event<> onTrigger;    // what the stage itself does
  float delayTime = 0;  // seconds

  FIELDS(EventItem, Record, name, eventType, onTrigger, delayTime)
};

struct NoteEventItem : EventItem {
  int noteID = 0;  // it answers to notes with this id (ID_FOR_ALL_NOTE: any), this tag and this side
  std::string noteTag;
  std::string eventName, eventData1, eventData2, eventData3;            // as they are written in the chart
  std::string mappingEventData1, mappingEventData2, mappingEventData3;  // as they are shown
  std::vector<std::string> mappingEventData2List;                       // of lyrics: one for each language
  bool mustHitSection = false;
  NoteTriggerType triggerType = NoteTriggerType::None;
  bool ignoreGenerateNote = false;  // the note does not come
  std::vector<float> startTimes;    // of planned events, like the next two: in order, none twice
  std::vector<int> curSteps, curBeats;

  NoteEventItem(const NoteEventData& event, NoteEventKind kind);
  void AddStartTime(float time);
  void AddCurStep(int step);
  void AddCurBeat(int beat);
  std::string ToString() const;

  FIELDS(NoteEventItem, EventItem, noteID, noteTag, eventName, eventData1, eventData2, eventData3,
         mappingEventData1, mappingEventData2, mappingEventData3, mappingEventData2List, mustHitSection,
         triggerType, ignoreGenerateNote, startTimes, curSteps, curBeats)
};

}  // namespace JOV

// ---- data that stages and tools carry ----

// Lies in a template of its own. Animations fire it, and achievements wait for its id.
class ActionEvent : public Component {
 public:
  std::string eventId;

  FIELDS(ActionEvent, Component, eventId)
};

bool IsFlash(const std::string& nameOrTag);  // players may switch them off

ENUM(FilterConditionType, Equals, NotEquals, Contains, NotContains, StartsWith, EndsWith, IsEmpty, IsNotEmpty)

// A rule by which authors turn events of a chart into items of a stage. Songs do not read it.
struct AutoEvent : Record {
  std::string eventName;
  std::vector<JOV::NoteEventItem> mappingEventItems;
  FilterConditionType filterConditionType1 = FilterConditionType::Equals;
  FilterConditionType filterConditionType2 = FilterConditionType::Equals;
  FilterConditionType filterConditionType3 = FilterConditionType::Equals;
  std::string filterEventData1, filterEventData2, filterEventData3;

  FIELDS(AutoEvent, Record, eventName, mappingEventItems, filterConditionType1, filterConditionType2,
         filterConditionType3, filterEventData1, filterEventData2, filterEventData3)
};

class AutoEventMapping : public Component {
 public:
  std::vector<AutoEvent> autoEvents;
  JOV::NoteEventItem tempNoteEventItem;
  std::vector<JOV::NoteEventItem> tempNoteEventItems;
  std::string link;  // to what authors should know

  FIELDS(AutoEventMapping, Component, autoEvents, tempNoteEventItem, tempNoteEventItems, link)
};

}  // namespace quorvel
