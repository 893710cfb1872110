/*
 * Turns a planned event of a chart into the item that a stage answers with. The constructor trims
 * the texts, finds the trigger by the event's name, and passes the moments that are set through
 * the Add methods, which keep each list sorted and without duplicates.
 */
#include "note_events.h"

#include <algorithm>

#include "core/debug_log.h"
#include "core/texts/text_utils.h"
#include "engine/objects/read_text.h"

namespace quorvel {

REGISTER(ActionEvent)
REGISTER(AutoEventMapping)

bool IsFlash(const std::string& nameOrTag) {
  return TextUtils::ToLower(nameOrTag).find("flash") != std::string::npos;
}

namespace JOV {

// "Screen Shake" is Screen_Shake.
static NoteTriggerType TriggerOf(std::string eventName) {
  std::ranges::replace(eventName, ' ', '_');
  // Counts up from 0 until a value has no name, so the values must follow each other without a
  // gap. A name that fits none gives None.
  for (int i = 0; !NameOf(NoteTriggerType(i)).empty(); ++i)
    if (NameOf(NoteTriggerType(i)) == eventName) return NoteTriggerType(i);
  return NoteTriggerType::None;
}

static bool IsChat(const std::string& eventName) {
  std::string name = TextUtils::ToLower(eventName);
  return name == "minecraftchat" || name == "chat";
}

NoteEventItem::NoteEventItem(const NoteEventData& event, NoteEventKind kind) {
  name = noteTag = event.tag;
  eventType = kind;
  noteID = event.id;
  mustHitSection = event.mustHitSection;
  eventName = Trimmed(event.eventName);
  // The shown text starts out equal to the chart's.
  mappingEventData1 = eventData1 = Trimmed(event.eventData1);
  mappingEventData2 = eventData2 = Trimmed(event.eventData2);
  mappingEventData3 = eventData3 = Trimmed(event.eventData3);
  triggerType = TriggerOf(event.eventName);
  // Has to come after TriggerOf, whose result it replaces: "Chat" matches no trigger's name and
  // would otherwise stay None.
  if (IsChat(eventName)) {
    triggerType = NoteTriggerType::Minecraft_Chat;
    DebugLog::Log("Auto set Trigger Type to Minecraft_Chat for event: ", noteTag);
  }
  if (event.startTime) AddStartTime(*event.startTime);
  if (event.curStep) AddCurStep(*event.curStep);
  if (event.curBeat) AddCurBeat(*event.curBeat);
  DebugLog::Log("NoteEventItem: ", ToString());
}

template <class Moment>
static void AddInOrder(std::vector<Moment>& moments, Moment moment) {
  // Finds the first moment that is not earlier. Inserting there keeps the order that the next
  // search relies on: 8 goes between 4 and 12, and a second 12 is dropped.
  auto place = std::ranges::lower_bound(moments, moment);
  if (place == moments.end() || *place != moment) moments.insert(place, moment);
}

void NoteEventItem::AddStartTime(float time) {
  if (time >= 0) AddInOrder(startTimes, time);
}
void NoteEventItem::AddCurStep(int step) {
  if (step > 0) AddInOrder(curSteps, step);
}
void NoteEventItem::AddCurBeat(int beat) {
  if (beat > 0) AddInOrder(curBeats, beat);
}

std::string NoteEventItem::ToString() const {
  auto yes = [](bool value) { return value ? "True" : "False"; };
  return fmt::format(
      "name = {} - eventType = {} - noteID = {} - noteTag = {} - eventName = {} - mappingEventData1 = {} - "
      "mappingEventData2 = {} - mappingEventData3 = {} - mustHitSection = {} - triggerType = {} - "
      "ignoreGenerateNote = {} - startTimes = {}",
      name, NameOf(eventType), noteID, noteTag, eventName, mappingEventData1, mappingEventData2,
      mappingEventData3, yes(mustHitSection), NameOf(triggerType), yes(ignoreGenerateNote),
      fmt::join(startTimes, ","));
}

}  // namespace JOV
}  // namespace quorvel
