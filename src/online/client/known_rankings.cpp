#include "online/client/known_rankings.h"

#include <algorithm>

#include "core/values/player_data.h"

namespace quorvel {

// What cannot be read any more, a server tells again.
template <class Told>
static std::optional<Told> Read(const std::string& json) {
  if (json.empty()) return {};
  Told told;
  FromDamagedJson(Told::Class(), &told, json, [](auto& fault) { DebugLog::LogWarning(fault); });
  return told;
}

// ---- players ----

std::optional<GetTotalPPLeaderboardResponse> KnownRankings::OfPlayers(const std::string& table) {
  return Read<GetTotalPPLeaderboardResponse>(PlayerData::GetListTotalPPCached(table));
}
void KnownRankings::KeepPlayers(const std::string& table, const GetTotalPPLeaderboardResponse& answer) {
  PlayerData::SetListTotalPPCached(table, ToJson(answer));
}

// ---- their songs ----

// In an event, other ones count.
static std::string Owner(const std::string& table, const std::string& player) {
  return table == GameConfig.PP_RANKING_TABLE_KEY ? player : Key(player, "_", table);
}

namespace {
struct SeenPlayers : Record {
  std::vector<std::string> players;  // the last one first
  FIELDS(SeenPlayers, Record, players)
};
}  // namespace

static void SeeLast(const std::string& owner) {
  constexpr std::size_t most = 10;
  constexpr const char* key = "PlayersOfListSongPPCached";
  auto seen = KeptRecord<SeenPlayers>(key);
  auto& players = seen.players;
  std::erase(players, owner);
  players.insert(players.begin(), owner);
  for (; players.size() > most; players.pop_back()) PlayerData::SetListSongPPCached(players.back(), "");
  Keep(key, ToJson(seen));
}

std::optional<GetPlayerPPLeaderboardResponse> KnownRankings::OfSongs(const std::string& table,
                                                                     const std::string& player) {
  return Read<GetPlayerPPLeaderboardResponse>(PlayerData::GetListSongPPCachedOrEmpty(Owner(table, player)));
}

void KnownRankings::KeepSongs(const std::string& table, const std::string& player,
                              const GetPlayerPPLeaderboardResponse& answer) {
  PlayerData::SetListSongPPCached(Owner(table, player), ToJson(answer));
  if (player != GamePlayer::CachedDeviceId()) SeeLast(Owner(table, player));
}

}  // namespace quorvel
