#include "online/client/leaderboard_client.h"

#include "catalogue/scores.h"

namespace quorvel {

// The catalogue stands on a lower floor and knows only what it wants to tell.
static const auto songScores =
    Scores::PostSongScore.Answer([](const Song& song, GameMode mode, int score, Song::Then onPosted) {
      ApplicationClient::LeaderboardClient().PostSongScore({song.id, mode, score}, onPosted, [] {});
    });
static const auto eventScores =
    EventService::PostEventScore.Answer([](const std::string& event, int value, int rankReward) {
      ApplicationClient::LeaderboardClient().PostLeaderboard(
          {event, value, rankReward}, [] {}, [] {});
    });

}  // namespace quorvel
