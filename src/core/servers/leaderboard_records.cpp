/*
 * Composes the texts that name boards and their entries, and takes the entries' texts apart again.
 * A request's constructor does all its work: Board names the board, and a posting request also
 * takes its userKey from KeyOfCurrentPlayer, KeyOf or UserKey. An entry holds such a text as its
 * playerId; most getters split it anew at each call, while ReadUserKey stores what it finds.
 * Composing and splitting must change together.
 */
#include "core/servers/leaderboard_records.h"

#include <algorithm>

#include "core/debug_log.h"
#include "core/read_number.h"
#include "core/values/main_storage.h"
#include "core/values/player_data.h"

namespace quorvel {

// Empty parts are kept: "a__b" gives "a", "" and "b", and an empty text gives one empty part. At
// the last part find returns npos, so substr takes the rest and the loop ends.
static std::vector<std::string> Split(const std::string& text, char at) {
  std::vector<std::string> parts;
  std::size_t from = 0;
  for (std::size_t end = 0; end != text.npos; from = end + 1)
    parts.push_back(text.substr(from, (end = text.find(at, from)) - from));
  return parts;
}
// Only a part that is not there is replaced by missing; an empty one comes back empty.
static std::string Part(const std::string& text, char at, std::size_t place,
                        const std::string& missing = "") {
  const auto parts = Split(text, at);
  return place < parts.size() ? parts[place] : missing;
}

// ---- who stands there ----

std::string LeaderboardPlayer::KeyOfCurrentPlayer() {
  const GamePlayer& player = CurrentPlayer();
  return Key(player.PlayerId(), "_", player.Name(), "_", MainStorage::GetPlayerAvatarId(), "|",
             PlayerData::GetCurrentLocalFrameId());
}

void LeaderboardPlayer::InitializeLocal() {
  GamePlayer::InitializeLocal();
  SetPlayerId(KeyOfCurrentPlayer());
}

std::string LeaderboardPlayer::PlayerId() const { return Part(playerId, '_', 0); }
// Whoever plays here is named from storage, so a new name shows even while the board holds the old
// one.
std::string LeaderboardPlayer::Name() const {
  return IsMainPlayer() ? MainStorage::GetPlayerName() : Part(playerId, '_', 1);
}
std::string LeaderboardPlayer::AvatarId() const {
  return IsMainPlayer() ? MainStorage::GetPlayerAvatarId() : Look(0, "");
}
std::string LeaderboardPlayer::FrameId() const {
  return IsMainPlayer() ? PlayerData::GetCurrentLocalFrameId() : Look(1, "default");
}
std::optional<int> LeaderboardPlayer::EventRankReward() const { return ReadNumber<int>(Look(2, "")); }
// Clamped before the cast, since converting a float beyond the range of int is undefined: 3e9
// becomes 1000000000, and -5 becomes 0.
int LeaderboardPlayer::Points() const { return int(std::clamp(score, 0.f, 1e9f)); }

// An avatar's own id may hold "_".
std::string LeaderboardPlayer::Look(std::size_t place, const std::string& missing) const {
  // In "ann_Ann_cat_2|gold|5" the look starts after the second "_": "cat_2", "gold" and "5" are
  // places 0, 1 and 2.
  const auto name = playerId.find('_');
  const auto look = name == playerId.npos ? name : playerId.find('_', name + 1);
  return look == playerId.npos ? missing : Part(playerId.substr(look + 1), '|', place, missing);
}

std::string LeaderboardSongPP::Packed(std::string songId) {
  std::ranges::replace(songId, '_', '+');
  return songId;
}
std::string LeaderboardSongPP::KeyOf(const std::string& songId, Difficulty difficulty, int maxPP,
                                     float speed) {
  // Song "salt_song" with difficulty number 2, 350 points and speed 1.5 gives
  // "salt+song_2_350_1.5".
  return fmt::format("{}_{}_{}_{:.1f}", Packed(songId), int(difficulty), maxPP, speed);
}

std::string LeaderboardSongPP::SongId() const {
  std::string song = Part(playerId, '_', 0);
  std::ranges::replace(song, '+', '_');
  return song;
}
int LeaderboardSongPP::GameDifficult() const { return ReadNumber<int>(Part(playerId, '_', 1)).value_or(0); }
int LeaderboardSongPP::MaxScore() const { return ReadNumber<int>(Part(playerId, '_', 2)).value_or(0); }
std::string LeaderboardSongPP::Speed() const {
  std::string speed = Part(playerId, '_', 3, "1");
  // "1,5" is read as "1.5". What is unreadable, not above 0 or not below 100 gives "1", and longer
  // texts are cut to four characters.
  std::ranges::replace(speed, ',', '.');
  const float times = ReadNumber<float>(speed).value_or(0);
  return times > 0 && times < 100 ? speed.substr(0, 4) : "1";
}

void PlayerInfoRowData::ReadUserKey() {
  const auto end = std::min(playerId.find('_'), playerId.size());
  type = PlayerInfoRowType::TotalPP;
  // Numbers are tried from 0 until one has no name, so the enum must have no gaps. A name that
  // matches none leaves TotalPP.
  for (int each = 0; !NameOf(PlayerInfoRowType(each)).empty(); ++each)
    if (playerId.substr(0, end) == NameOf(PlayerInfoRowType(each))) type = PlayerInfoRowType(each);
  subData = end < playerId.size() ? playerId.substr(end + 1) : "";
}

// ---- their boards ----

static std::string Board(const auto&... names) {
  // The package comes first, then the names in the order given. Reading and posting meet on one
  // board only when both pass the same names in the same order.
  return (GamePlayer::GamePackageId() + ... + ("_" + KeyPart(names)));
}

GetGameModeLeaderboardRequest::GetGameModeLeaderboardRequest(GameMode mode)
    : leaderboardKey(Board(mode)),
      top(GameConfig.TOP_PLAYER_IN_LEADERBOARD),
      before(GameConfig.NUM_PLAYER_IN_LEADERBOARD_BEFORE) {}

GetLeaderboardRequest::GetLeaderboardRequest(const std::string& eventId)
    : leaderboardKey(Board(eventId)),
      top(GameConfig.TOP_PLAYER_IN_LEADERBOARD),
      before(GameConfig.NUM_PLAYER_IN_LEADERBOARD_BEFORE) {}

GetTotalPPLeaderboardRequest::GetTotalPPLeaderboardRequest(const std::string& table)
    : leaderboardKey(Board(table)),
      top(GameConfig.TOP_PLAYER_PP_RANKING),
      before(GameConfig.NUM_PLAYER_PP_BEFORE) {}

GetSongLeaderboardRequest::GetSongLeaderboardRequest(const std::string& songId, GameMode mode)
    : leaderboardKey(Board(mode, songId)) {}

// Of "ann_Ann_cat|gold" only "ann" names the board, as PostPlayerPPRequest files songs under the
// bare device id. The base's deviceId is already set here.
GetPlayerPPLeaderboardRequest::GetPlayerPPLeaderboardRequest(const std::string& table,
                                                             const std::string& playerId)
    : leaderboardKey(Board(table, playerId.empty() ? deviceId : Part(playerId, '_', 0))),
      top(GameConfig.TOP_PP_EACH_PLAYER) {}

// The id is used whole, so it must be the bare device id to match BuildDefaultLeaderboardKey.
GetPlayerInfoRequest::GetPlayerInfoRequest(const std::string& playerId)
    : leaderboardKey(playerId.empty() ? BuildDefaultLeaderboardKey()
                                      : Board(GameConfig.PLAYER_INFO_TABLE_KEY, playerId)) {}
std::string GetPlayerInfoRequest::BuildDefaultLeaderboardKey() {
  return Board(GameConfig.PLAYER_INFO_TABLE_KEY, GamePlayer::CachedDeviceId());
}

// ---- entering them ----

PostSongScoreRequest::PostSongScoreRequest(const std::string& songId, GameMode mode, float score)
    : userKey(LeaderboardPlayer::KeyOfCurrentPlayer()),
      leaderboardKey(Board(mode, songId)),
      value(score),
      gameMode(mode) {
  DebugLog::Log("PostSongScoreRequest userKey: ", userKey);
}

PostGameModeScoreRequest::PostGameModeScoreRequest(GameMode mode, float score)
    : userKey(LeaderboardPlayer::KeyOfCurrentPlayer()), leaderboardKey(Board(mode)), value(score) {
  DebugLog::Log("PostGameModeScoreRequest userKey: ", userKey, ", leaderboardKey: ", leaderboardKey,
                ", value: ", value);
}

// The reward becomes the third part of the look, where EventRankReward finds it.
PostLeaderboardRequest::PostLeaderboardRequest(const std::string& eventId, int value, int rankReward)
    : leaderboardKey(Board(eventId)),
      userKey(Key(LeaderboardPlayer::KeyOfCurrentPlayer(), "|", rankReward)),
      value(value),
      maxRank(GameConfig.TOP_PLAYER_IN_LEADERBOARD) {
  DebugLog::Log("PostLeaderboardRequest userKey: ", userKey);
}

PostTotalPPRequest::PostTotalPPRequest(const std::string& table, int totalPP)
    : userKey(LeaderboardPlayer::KeyOfCurrentPlayer()),
      leaderboardKey(Board(table)),
      value(totalPP),
      maxRank(GameConfig.TOTAL_PLAYER_PP_RANKING) {}

// Boards tell entries apart by what stands before the first "_". Here that is the song.
PostPlayerPPRequest::PostPlayerPPRequest(const std::string& table, const std::string& songId, int pp,
                                         int maxPP, Difficulty difficulty, float speed)
    : userKey(LeaderboardSongPP::KeyOf(songId, difficulty, maxPP, speed)),
      leaderboardKey(Board(table, deviceId)),
      value(pp),
      maxRank(GameConfig.TOP_PP_EACH_PLAYER) {
  // Must stay in the body: the initialisers above have by then built leaderboardKey from the real
  // device id. Replaced earlier, it would give each song a board of its own.
  deviceId = LeaderboardSongPP::Packed(songId);
}

PostPlayerInfoRequest::PostPlayerInfoRequest(const PlayerInfoRowData& row)
    : userKey(row.UserKey()),
      leaderboardKey(GetPlayerInfoRequest::BuildDefaultLeaderboardKey()),
      value(row.score) {}

}  // namespace quorvel
