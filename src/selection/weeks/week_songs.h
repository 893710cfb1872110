// The songs of a week in a few lines (ui/week-song.json), each with what the player has earned in it.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace quorvel {

void ShowWeekSongs(const std::vector<Ref<Object>>& lines, int week);

}  // namespace quorvel
