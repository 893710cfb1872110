// Words that the chart puts on the stage.
#pragma once
#include "charts/note_events.h"

namespace quorvel {

class MapData;

// Value 1 may name the text of the stage that shows them, value 3 their colour: FF9F93.
void ShowLyric(MapData& stage, const JOV::NoteEventItem& lyric);

}  // namespace quorvel
