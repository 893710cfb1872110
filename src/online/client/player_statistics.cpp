/*
 * Counts how often songs were sung and singers chosen, and tells a server what others may see of
 * the player. CheckAndUpdatePlayerInfoCloud leads the way: it first fills local statistics that
 * are still missing, from the short list of best songs or from the server, and then posts once in
 * a run what goes beyond the values last confirmed. A value is remembered as confirmed only in the
 * answer to its post, so one that failed is tried again in a later run.
 */
#include "content/look_kinds.h"
#include "core/debug_log.h"
#include "core/servers/application_client.h"
#include "core/values/binary_file_store.h"
#include "core/values/player_data.h"
#include "online/client/known_rankings.h"
#include "online/client/player_info_controller.h"

namespace quorvel {

// ---- how often each song was sung ----

static std::string CountsFile() { return GameConfig.PLAYER_INFO_TABLE_KEY + "_NumTimePlaySongData"; }

// The list type of the performance points serves here as well; its field pp holds the number of
// times.
ListPlayerPPData PlayerInfoController::GetNumTimePlaySongData() {
  return BinaryFileStore::Load<ListPlayerPPData>(CountsFile()).value_or(ListPlayerPPData());
}
void PlayerInfoController::SetListTimePlaySongData(const ListPlayerPPData& counts) {
  BinaryFileStore::Save(counts, CountsFile());
}

void PlayerInfoController::CountTimePlaySong(const std::string& songId) {
  ListPlayerPPData counts = GetNumTimePlaySongData();
  auto& songs = counts.listPlayerPP;
  auto known = std::ranges::find(songs, songId, &PlayerPPData::songId);
  // KeepBest accepts only higher numbers, which one more always is: a song sung 4 times gets 5, a
  // new one starts with 1.
  counts.KeepBest(songId, known == songs.end() ? 1 : known->pp + 1);
  SetListTimePlaySongData(counts);
}

// ---- players who have sung before any of this was kept ----

static void TakeOver(const std::string& table, const ListPlayerPPData& songs) {
  PlayerPPSystem::SaveSongPPList(table, songs);
  ListPlayerPPData counts = PlayerInfoController::GetNumTimePlaySongData();
  // Songs of the list have been sung at least once. A count that is there already stays, since
  // KeepBest refuses a 1 that is not higher.
  for (auto& song : songs.listPlayerPP) counts.KeepBest(song.songId, 1);
  PlayerInfoController::SetListTimePlaySongData(counts);
  // Comes last: if the game ends before this, the takeover runs again, and repeating it changes
  // nothing, as both merges keep the higher number. An empty list sets it too, so that nobody asks
  // again.
  PlayerData::SetGetDataPlayerStatisticsFromPPInfo(1);
}

static void CheckAndUpdatePlayerStatisticsDataFromSongPPLeadeboard(const std::string& table) {
  if (PlayerData::IsGetDataPlayerStatisticsFromPPInfo()) return;
  const ListPlayerPPData top = PlayerPPSystem::LoadTopPPList(table);
  // The device's own list is enough where it has songs; only an empty one leads to a question to
  // the server.
  if (!top.listPlayerPP.empty()) return TakeOver(table, top);
  auto take = [table](const GetPlayerPPLeaderboardResponse& answer) {
    KnownRankings::KeepSongs(table, GamePlayer::CachedDeviceId(), answer);
    ListPlayerPPData songs;
    constexpr float most = 1'000'000;  // of one song
    // Limited before the conversion, because a float beyond the range of int has no defined
    // result. A score of 512.7 is kept as 512.
    for (auto& song : answer.board) songs.KeepBest(song.SongId(), int(std::clamp(song.score, 0.f, most)));
    TakeOver(table, songs);
  };
  ApplicationClient::LeaderboardClient().GetPlayerPPLeaderboard({table, ""}, take);
}

// How often the player has chosen a singer is known to the server alone after a new installation.
static void SyncCharacterSelectCounts() {
  // One count above zero is enough to show that this device has its own numbers.
  if (PlayerData::GetBFSelectCount() != 0 || PlayerData::GetGFSelectCount() != 0) return;
  auto take = [](const GetPlayerInfoResponse& answer) {
    // Read again when the answer is there, and only raised by it: 1 counted here and 12 on the
    // server give 12, while 3 here and 2 there stay 3.
    int bf = PlayerData::GetBFSelectCount(), gf = PlayerData::GetGFSelectCount();  // counted meanwhile
    for (auto& row : answer.board) {
      if (row.type == PlayerInfoRowType::FavoriteCharacterBF) bf = std::max(bf, row.score);
      if (row.type == PlayerInfoRowType::FavoriteCharacterGF) gf = std::max(gf, row.score);
    }
    PlayerData::SetBFSelectCount(bf);
    PlayerData::SetGFSelectCount(gf);
    DebugLog::Log("sync BF select count from server: ", bf, " - GF select count: ", gf);
  };
  ApplicationClient::PlayerInfoClient().GetPlayerInfo(GetPlayerInfoRequest(""), take);
}

// ---- what others see ----

std::vector<PlayerInfoRowData> PlayerInfoController::GetPlayerInfo() {
  using enum PlayerInfoRowType;
  const std::string table = GameConfig.PP_RANKING_TABLE_KEY;
  std::vector<PlayerInfoRowData> rows{{TotalPP, PlayerPPSystem::GetTotalPP(table)},
                                      {FavoriteCharacterBF, 1, LookKind::Of(Look::player).InUse()},
                                      {FavoriteCharacterGF, 1, LookKind::Of(Look::partner).InUse()}};
  // A player without any counted song gets no such row, and likewise none for a favorite song
  // below.
  if (const auto best = PlayerPPSystem::GetBestSongPP(table))
    rows.push_back({MaxPPOfSong, best->pp, best->songId});
  if (const auto favorite = GetSongPlayMost()) rows.push_back({FavoriteSong, favorite->pp, favorite->songId});
  return rows;
}

// Whatever has to be remembered runs in the answer alone. It is copied into it, as the caller's
// function is gone by then.
static void Post(const PlayerInfoRowData& row, const Then& remember) {
  ApplicationClient::PlayerInfoClient().PostPlayerInfo(PostPlayerInfoRequest(row),
                                                       [remember](auto&) { remember(); });
}

void PlayerInfoController::CountSinger(PlayerInfoRowType role, const std::string& id) {
  // Any other role counts as the partner.
  const bool isPlayer = role == PlayerInfoRowType::FavoriteCharacterBF;
  const int count = 1 + (isPlayer ? PlayerData::GetBFSelectCount() : PlayerData::GetGFSelectCount());
  // Stored before the post, so the count on the device does not depend on an answer.
  isPlayer ? PlayerData::SetBFSelectCount(count) : PlayerData::SetGFSelectCount(count);
  Post({role, count, id}, [] {});
}

void PlayerInfoController::CheckAndUpdatePlayerInfoCloud(const std::string& table) {
  if (!IsPlayerInfoCloudEnable()) return;
  // These two stand before the test for once in a run: each has its own condition and may ask
  // again with the next call, if an earlier question brought nothing.
  CheckAndUpdatePlayerStatisticsDataFromSongPPLeadeboard(table);
  SyncCharacterSelectCounts();
  // Sets the flag and yields its former value, so only the first call goes on. It is set before
  // any answer is there; a failed post therefore waits for the next run.
  if (std::exchange(IsUpdatePlayerInfoToCloud, true)) return;

  using enum PlayerInfoRowType;
  const int total = PlayerPPSystem::GetTotalPP(table);
  // The function keeps the number that was sent, not the one that holds when the answer comes.
  if (PlayerData::GetTotalPPAllTimeCloud() < total)
    Post({TotalPP, total}, [total] { PlayerData::SetTotalPPAllTimeCloud(total); });

  const auto best = PlayerPPSystem::GetBestSongPP(table);
  if (best && PlayerData::GetMaxPPOfSongCloud() < best->pp)
    Post({MaxPPOfSong, best->pp, best->songId}, [pp = best->pp] { PlayerData::SetMaxPPOfSongCloud(pp); });

  const auto favorite = GetSongPlayMost();
  // Compared by song, not by count: singing the same favorite more often posts nothing.
  if (favorite && favorite->songId != PlayerData::GetFavoriteSongCloud())
    Post({FavoriteSong, favorite->pp, favorite->songId},
         [song = favorite->songId] { PlayerData::SetFavoriteSongCloud(song); });
}

}  // namespace quorvel
