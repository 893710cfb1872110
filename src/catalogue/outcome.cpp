#include "catalogue/outcome.h"

#include "core/format.h"
#include "core/modes.h"

namespace quorvel {

static const char* YesOrNo(bool value) { return value ? "True" : "False"; }

std::string PlayOutcome::ToString() const {
  return Format(
      "accuracy: {0}, miss {1}, rating {2}, date {3}, difficulty {4}, week {5}, game mode {6}, clear week "
      "{7}, "
      "song id {8}, pressed lane {9}, try week {10}",
      Accuracy(), MissCount(), topPercent, date.Text("MM/dd/yyyy HH:mm:ss"), NameOf(play.difficulty), Week(),
      NameOf(GetGameMode()), YesOrNo(isClearWeek), SongId(), GetPressedLaneCount(), YesOrNo(IsTryWeek()));
}

}  // namespace quorvel
