#include "song.h"

#include "charts/note_events.h"

namespace quorvel {

REGISTER(TestStage)
REGISTER(TestSong)

void TestSong::HandleEvent(const JOV::NoteEventItem& item) { shown.push_back(item.name); }

}  // namespace quorvel
