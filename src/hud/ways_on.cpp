#include "hud/ways_on.h"

#include "core/modes.h"
#include "core/values/game_config.h"
#include "economy/song_unlock.h"

namespace quorvel {

bool WayOn::IsClosed() const { return hasPrice && play.song && !SongUnlock(play).IsOpen(); }

// In the story, whoever wins goes on. Everywhere else the player may always sing again or leave. Where songs
// are chosen one by one, a closed one has its price on the way.
WaysOn::WaysOn(const PlayOutcome& sung) {
  const Play& play = sung.play;
  const Mode& way = Of(play.mode);
  const bool won = sung.IsWin();
  home = way.isFree || way.isPractice || way.isShared || !won;
  practice = !won && way.hasPractice && GameConfig.PRACTICE_MODE_ENABLE >= 1;
  again = {.isThere = home, .play = play, .hasPrice = way.isFree};
  next = {.isThere = (won || way.isPractice) && way.leadsOn && !play.standsAlone,
          .play = play.Then(sung.next),
          .hasPrice = way.isFree || way.isPractice};
}

}  // namespace quorvel
