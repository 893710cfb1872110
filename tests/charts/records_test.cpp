#include "charts/battle_notes.h"
#include "charts/data_event_handler.h"
#include "charts/map_tuning.h"
#include "charts/stage_records.h"
#include "song.h"

using namespace quorvel;

// A record that forgets a field says so at its first use, which may be in the middle of a song.
TEST(Records, ListAllThatTheyHold) {
  for (const ClassInfo* info :
       {&LevelSong::Class(), &Level::Class(), &Note::Class(), &BPMInfo::Class(), &NoteMappingItem::Class(),
        &MapDataConfig::Class(), &MapDataConfigV2::Class(), &MapConfig::Class(), &JOV::NoteEventItem::Class(),
        &AutoEvent::Class(), &TestGameConfig::Class(), &GameValueChangeEventData::Class(),
        &MappingKey::Class(), &NoteCollection::Class(), &NoteMilestone::Class(), &RecordingNote::Class()})
    EXPECT_NO_THROW((void)info->Fields()) << info->name;
}

TEST(Records, ANoteIsJudgedByItsScore) {
  RecordingNote note;
  for (auto [score, state] : {std::pair(9, 0), {3, 0}, {2, 1}, {1, 2}, {0, 3}}) {
    note.rewardScore = score;
    EXPECT_EQ(note.BoxState(), state) << score;
  }
}
