#include "online/client/leaderboard_client.h"

#include "catalogue/neighbours.h"

namespace quorvel {

// The catalogue stands on a lower floor and knows only what it wants to tell.
static const bool answers = [] {
  Neighbours::PostSongScore = [](const Song& song, GameMode mode, int score, Neighbours::Then onPosted) {
    ApplicationClient::LeaderboardClient().PostSongScore({song.id, mode, score}, onPosted, [] {});
  };
  Neighbours::PostEventScore = [](const std::string& event, int value, int rankReward) {
    ApplicationClient::LeaderboardClient().PostLeaderboard(
        {event, value, rankReward}, [] {}, [] {});
  };
  return true;
}();

}  // namespace quorvel
