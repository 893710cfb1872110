// The boards on which players compare themselves: of songs, of modes, of events, and of performance points.
// All of them stand on one server.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "core/modes.h"

namespace quorvel {

struct PostSongScoreRequest {
  std::string songId;
  GameMode gameMode;
  int score;
};
struct PostLeaderboardRequest {  // of an event
  std::string eventId;
  int value;
  int rankReward;  // that the player has been given; -1: none
};
struct PostPlayerPPRequest {  // of one song
  std::string table, songId;
  int pp, maxPP;
  Difficulty difficulty;
  float speed;
};
struct PostTotalPPRequest {
  std::string table;
  int total;
};
struct PostGameModeScoreRequest {
  GameMode gameMode;
  float score;
};
struct GetGameModeLeaderboardRequest {
  GameMode gameMode;
};

struct SongLeaderboardPlayer {
  std::string name, playerId;
  float score = 0;
};
using LeaderboardPlayers = std::vector<SongLeaderboardPlayer>;

// Without a server: nothing leaves the device, and nobody is called back.
class ILeaderboardClient {
 public:
  using Then = std::function<void()>;
  using ThenPlayers = std::function<void(LeaderboardPlayers)>;

  virtual ~ILeaderboardClient() = default;
  virtual void PostSongScore(const PostSongScoreRequest&, Then /*onSuccess*/, Then /*onFailed*/) {}
  virtual void PostLeaderboard(const PostLeaderboardRequest&, Then /*onSuccess*/, Then /*onFailed*/) {}
  virtual void PostPlayerPP(const PostPlayerPPRequest&, Then /*onSuccess*/, Then /*onFailed*/) {}
  virtual void PostTotalPP(const PostTotalPPRequest&, Then /*onSuccess*/, Then /*onFailed*/) {}
  virtual void PostGameModeScore(const PostGameModeScoreRequest&, Then /*onSuccess*/, Then /*onFailed*/) {}
  virtual void GetGameModeLeaderboard(const GetGameModeLeaderboardRequest&, ThenPlayers /*onSuccess*/,
                                      Then /*onFailed*/) {}
};

struct ApplicationClient {
  static ILeaderboardClient& LeaderboardClient() { return *leaderboardClient; }
  static inline std::unique_ptr<ILeaderboardClient> leaderboardClient =
      std::make_unique<ILeaderboardClient>();
};

}  // namespace quorvel
