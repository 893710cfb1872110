// Boards on which players compare themselves: of songs, ways to play, events and performance points, and the
// one on which each player's own statistics stand.
#pragma once
#include <optional>

#include "core/difficulty.h"
#include "core/servers/server_records.h"

namespace quorvel {

enum class GameMode;

// ---- who stands there ----

// A board keeps one text of each player: "device_name_avatar|frame", and on an event's board "|" and the rank
// that was rewarded. That text is the entry's playerId.
struct LeaderboardPlayer : GamePlayer {
  int index = 0;  // 1: the best; 0: its place in the list says it
  float score = 0;

  static std::string KeyOfCurrentPlayer();
  void InitializeLocal() override;  // as boards know whoever plays here

  std::string PlayerId() const override;  // the device
  std::string Name() const override;
  std::string AvatarId() const override;
  std::string FrameId() const override;
  std::optional<int> EventRankReward() const;
  int Points() const;  // the score of an event, with room for more whatever a server says

  FIELDS(LeaderboardPlayer, GamePlayer, index, score)

 private:
  std::string Look(std::size_t place, const std::string& missing) const;  // of "avatar|frame|reward"
};
using LeaderboardPlayers = std::vector<LeaderboardPlayer>;
using SongLeaderboardPlayer = LeaderboardPlayer;

// Performance points of one song, on a player's own board. Its text is "song_difficulty_points_speed", where
// the song has "+" in place of "_".
struct LeaderboardSongPP : GamePlayer {
  float score = 0;
  int index = 0;

  static std::string KeyOf(const std::string& songId, Difficulty difficulty, int maxPP, float speed);
  static std::string Packed(std::string songId);

  std::string SongId() const;
  int GameDifficult() const;
  int MaxScore() const;
  std::string Speed() const;

  FIELDS(LeaderboardSongPP, GamePlayer, score, index)
};

ENUM(PlayerInfoRowType, TotalPP, MaxPPOfSong, FavoriteSong, FavoriteCharacterBF, FavoriteCharacterGF)

// One of a player's statistics: "FavoriteSong_salt-and-sparks", and how often it was sung.
struct PlayerInfoRowData : GamePlayer {
  PlayerInfoRowType type = PlayerInfoRowType::TotalPP;
  std::string subData;  // of which song or character
  int score = 0;

  PlayerInfoRowData(PlayerInfoRowType type, int score, std::string subData = "")
      : type(type), subData(std::move(subData)), score(score) {}
  std::string UserKey() const { return std::string(NameOf(type)) + "_" + subData; }
  void ReadUserKey();  // of one that came back from a board

  FIELDS(PlayerInfoRowData, GamePlayer, type, subData, score)
};

// ---- reading boards ----

// A board with its best places, and those around the player.
struct GetGameModeLeaderboardRequest : ExtendedRequest {
  explicit GetGameModeLeaderboardRequest(GameMode mode);
  std::string leaderboardKey;
  int top = 0, before = 0;
  FIELDS(GetGameModeLeaderboardRequest, ExtendedRequest, leaderboardKey, top, before)
};
struct GetLeaderboardRequest : ExtendedRequest {
  explicit GetLeaderboardRequest(const std::string& eventId);
  std::string leaderboardKey;
  int top = 0, before = 0;
  FIELDS(GetLeaderboardRequest, ExtendedRequest, leaderboardKey, top, before)
};
struct GetTotalPPLeaderboardRequest : ExtendedRequest {
  explicit GetTotalPPLeaderboardRequest(const std::string& table);
  std::string leaderboardKey;
  int top = 0, before = 0;
  FIELDS(GetTotalPPLeaderboardRequest, ExtendedRequest, leaderboardKey, top, before)
};
struct GetLeaderboardResponse : Record {
  LeaderboardPlayers board, playerPosition;
  FIELDS(GetLeaderboardResponse, Record, board, playerPosition)
};
using GetGameModeLeaderboardResponse = GetLeaderboardResponse;
using GetTotalPPLeaderboardResponse = GetLeaderboardResponse;

struct GetSongLeaderboardRequest : ExtendedRequest {
  GetSongLeaderboardRequest(const std::string& songId, GameMode mode);
  std::string leaderboardKey;
  FIELDS(GetSongLeaderboardRequest, ExtendedRequest, leaderboardKey)
};
struct GetSongLeaderboardResponse : Record {
  LeaderboardPlayers board;
  FIELDS(GetSongLeaderboardResponse, Record, board)
};

struct GetPlayerPPLeaderboardRequest : ExtendedRequest {
  // The player may be named as boards name him; no id: one's own songs.
  GetPlayerPPLeaderboardRequest(const std::string& table, const std::string& playerId);
  std::string leaderboardKey;
  int top = 0;
  FIELDS(GetPlayerPPLeaderboardRequest, ExtendedRequest, leaderboardKey, top)
};
struct GetPlayerPPLeaderboardResponse : Record {
  std::vector<LeaderboardSongPP> board;
  FIELDS(GetPlayerPPLeaderboardResponse, Record, board)
};

struct GetPlayerInfoRequest : ExtendedRequest {
  explicit GetPlayerInfoRequest(const std::string& playerId);  // no id: one's own
  static std::string BuildDefaultLeaderboardKey();
  std::string leaderboardKey;
  FIELDS(GetPlayerInfoRequest, ExtendedRequest, leaderboardKey)
};
struct GetPlayerInfoResponse : Record {
  std::vector<PlayerInfoRowData> board;
  FIELDS(GetPlayerInfoResponse, Record, board)
};

// ---- entering them ----

struct PostSongScoreRequest : ExtendedRequest {
  PostSongScoreRequest(const std::string& songId, GameMode mode, float score);
  std::string userKey, leaderboardKey;
  float value = 0;
  GameMode gameMode{};
  FIELDS(PostSongScoreRequest, ExtendedRequest, userKey, leaderboardKey, value, gameMode)
};
struct PostGameModeScoreRequest : ExtendedRequest {
  PostGameModeScoreRequest(GameMode mode, float score);
  std::string userKey, leaderboardKey;
  float value = 0;
  FIELDS(PostGameModeScoreRequest, ExtendedRequest, userKey, leaderboardKey, value)
};
struct PostLeaderboardRequest : ExtendedRequest {
  PostLeaderboardRequest(const std::string& eventId, int value, int rankReward);  // -1: no reward
  std::string leaderboardKey, userKey;
  int value = 0, maxRank = 0;
  FIELDS(PostLeaderboardRequest, ExtendedRequest, leaderboardKey, userKey, value, maxRank)
};
struct PostTotalPPRequest : ExtendedRequest {
  PostTotalPPRequest(const std::string& table, int totalPP);
  std::string userKey, leaderboardKey;
  int value = 0, maxRank = 0;
  FIELDS(PostTotalPPRequest, ExtendedRequest, userKey, leaderboardKey, value, maxRank)
};
struct PostPlayerPPRequest : ExtendedRequest {
  PostPlayerPPRequest(const std::string& table, const std::string& songId, int pp, int maxPP,
                      Difficulty difficulty, float speed);
  std::string userKey, leaderboardKey;
  int value = 0, maxRank = 0;
  FIELDS(PostPlayerPPRequest, ExtendedRequest, userKey, leaderboardKey, value, maxRank)
};
struct PostPlayerInfoRequest : ExtendedRequest {
  explicit PostPlayerInfoRequest(const PlayerInfoRowData& row);  // always on one's own board
  std::string userKey, leaderboardKey;
  int value = 0;
  FIELDS(PostPlayerInfoRequest, ExtendedRequest, userKey, leaderboardKey, value)
};

// To the function "leaderboard", for all boards of a way to play at once. Nobody sends it yet.
struct UpdatePlayerNameRequest : Record {
  GamePlayer player;
  std::string gameModeName;
  FIELDS(UpdatePlayerNameRequest, Record, player, gameModeName)
};

}  // namespace quorvel
