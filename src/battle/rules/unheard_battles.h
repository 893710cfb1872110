// How battles have ended of which the server has not answered yet. They are kept with the player's data and
// told until it does, however often the game ends meanwhile. It counts each battle once.
#pragma once
#include <set>

#include "online/client/application_server.h"

namespace quorvel {

struct UnheardBattle : Record {
  bool isWon = false;
  SongTrophy song;  // its room is the battle's id

  FIELDS(UnheardBattle, Record, isWon, song)
};

class UnheardBattles {
 public:
  static bool Any();  // until they are heard, nobody knows how many trophies there are
  static void Tell(bool isWon, const SongTrophy& song, const ThenTake<BattleResultResponse>& take,
                   const Then& onFailed);
  static void TellAgain();  // all for whose answer nobody waits

  static inline Event<> heard;                                  // one of them
  static inline Event<int /*trophies won or lost*/> heardLate;  // after another try

 private:
  static void Ask(const UnheardBattle& battle, const ThenTake<BattleResultResponse>& take,
                  const Then& onFailed);
  static inline std::set<std::string> asked_;  // by their rooms
};

}  // namespace quorvel
