// The servers that the game asks, as those who ask know them. Whoever can reach one hangs its client in here;
// where none hangs, every question fails at once.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "core/modes.h"

namespace quorvel {

using Then = std::function<void()>;

// ---- the time ----

struct GetServerTimeResponse {
  std::string utcTime;  // 2026-12-24T18:00:00.000Z
  std::int64_t utcTimestamp = 0;
};

class IServerTimeClient {
 public:
  virtual ~IServerTimeClient() = default;
  virtual void GetServerTime(std::function<void(const GetServerTimeResponse&)> /*onSuccess*/, Then onFailed) {
    onFailed();
  }
};

// ---- the boards on which players compare themselves: of songs, modes, events and performance points ----

struct PostSongScoreRequest {
  std::string songId;
  GameMode gameMode;
  int score;
};
struct GetLeaderboardRequest {  // of an event
  std::string eventId;
};
struct PostLeaderboardRequest {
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
struct GetPlayerPPLeaderboardRequest {  // the songs of one player
  std::string table, playerId;          // no id: one's own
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

struct GetLeaderboardResponse {
  LeaderboardPlayers board, playerPosition;  // the best ones, and those around the player
};

struct LeaderboardSongPP {
  std::string songId;
  int score = 0;
};

class ILeaderboardClient {
 public:
  using ThenPlayers = std::function<void(LeaderboardPlayers)>;
  using ThenEvent = std::function<void(const GetLeaderboardResponse&)>;
  using ThenSongs = std::function<void(const std::vector<LeaderboardSongPP>&)>;

  virtual ~ILeaderboardClient() = default;
  // clang-format off
  virtual void PostSongScore(const PostSongScoreRequest&, Then /*onSuccess*/, Then onFailed) { onFailed(); }
  virtual void GetLeaderboard(const GetLeaderboardRequest&, ThenEvent /*onSuccess*/, Then onFailed) { onFailed(); }
  virtual void PostLeaderboard(const PostLeaderboardRequest&, Then /*onSuccess*/, Then onFailed) { onFailed(); }
  virtual void PostPlayerPP(const PostPlayerPPRequest&, Then /*onSuccess*/, Then onFailed) { onFailed(); }
  virtual void PostTotalPP(const PostTotalPPRequest&, Then /*onSuccess*/, Then onFailed) { onFailed(); }
  virtual void GetPlayerPPLeaderboard(const GetPlayerPPLeaderboardRequest&, ThenSongs /*onSuccess*/, Then onFailed) { onFailed(); }
  virtual void PostGameModeScore(const PostGameModeScoreRequest&, Then /*onSuccess*/, Then onFailed) { onFailed(); }
  virtual void GetGameModeLeaderboard(const GetGameModeLeaderboardRequest&, ThenPlayers /*onSuccess*/, Then onFailed) { onFailed(); }
  // clang-format on
};

// ---- what others see of a player ----

ENUM(PlayerInfoRowType, TotalPP, MaxPPOfSong, FavoriteSong, FavoriteCharacterBF, FavoriteCharacterGF)

struct PlayerInfoRowData {
  PlayerInfoRowType type = PlayerInfoRowType::TotalPP;
  std::string subData;  // of which song or character
  int score = 0;
};

struct GetPlayerInfoRequest {
  std::string playerId;  // none: one's own
};

class IPlayerInfoClient {
 public:
  using ThenRows = std::function<void(const std::vector<PlayerInfoRowData>&)>;

  virtual ~IPlayerInfoClient() = default;
  virtual void GetPlayerInfo(const GetPlayerInfoRequest&, ThenRows /*onSuccess*/, Then onFailed) {
    onFailed();
  }
  virtual void PostPlayerInfo(const PlayerInfoRowData&, Then /*onSuccess*/, Then onFailed) { onFailed(); }
};

class ApplicationClient {
  template <class Client>
  static Client& The(const std::unique_ptr<Client>& hung) {
    static Client nobody;
    return hung ? *hung : nobody;
  }

 public:
  static IServerTimeClient& ServerTimeClient() { return The(serverTimeClient); }
  static ILeaderboardClient& LeaderboardClient() { return The(leaderboardClient); }
  static IPlayerInfoClient& PlayerInfoClient() { return The(playerInfoClient); }

  static inline std::unique_ptr<IServerTimeClient> serverTimeClient;
  static inline std::unique_ptr<ILeaderboardClient> leaderboardClient;
  static inline std::unique_ptr<IPlayerInfoClient> playerInfoClient;
};

}  // namespace quorvel
