// Songs that players share, as servers have them that only stand in for real ones: ours, with the names of
// friends on them. How often each is sung and liked, somebody may count (tools/serve does).
#pragma once
#include "online/client/application_server.h"

namespace quorvel {

// What somebody does with a song. Each player may like and dislike it once.
struct SongOpinion : Record {
  std::string playerId, songId;
  int like = 0, dislike = 0, played = 0;  // one of them is 1; none of them: the player only asks

  bool OnlyAsks() const { return like == 0 && dislike == 0 && played == 0; }

  FIELDS(SongOpinion, Record, playerId, songId, like, dislike, played)
};
struct SongCount : Record {
  std::string songId;
  int like = 0, dislike = 0, played = 0;

  FIELDS(SongCount, Record, songId, like, dislike, played)
};
struct SongCounts : Record {
  std::vector<SongCount> songs;

  FIELDS(SongCounts, Record, songs)
};
using CountSongs =
    std::function<void(const SongOpinion&, const ThenTake<SongCounts>& onSuccess, const Then& onFailed)>;

void ShareSongs(IApplicationServer& server, CountSongs count);
void ShareSongsInAnEvent(IEventServer& server, const SongCharacter& prize);
std::string HostOfSharedFiles();

}  // namespace quorvel
