/*
 * Keeps part of the player's progress as single values under text keys. Favorite songs are one
 * joined list, download times are text that is compared with the clock when somebody asks, and a
 * battle that was left is three keys that are saved and cleared together. The functions here hold
 * no copy of their own, so each answer comes from what is stored at that moment.
 */
#include "core/values/main_storage.h"

#include <fmt/format.h>

#include "core/debug_log.h"
#include "core/id_list.h"
#include "core/modes.h"
#include "core/unique_id.h"
#include "core/values/game_config.h"

namespace quorvel {

bool MainStorage::IsEnableMechanism() {
  // With nothing stored it counts as on; a stored 0 turns it off outside the story.
  return Kept<int>("IsEnableMechanismKey", 1) > 0 || Mode() == GameMode::StoryMode;
}

// ---- shared songs ----

std::vector<std::string> MainStorage::GetFavoriteSongs() {
  return EachOnce(SplitIds(Kept<std::string>("favorite-songs")));
}
void MainStorage::AddFavoriteSong(Id song) {
  // Appends without looking for the song: "a,b" becomes "a,b,b" when b is added again. Repeats are
  // left to GetFavoriteSongs.
  Keep("favorite-songs", Kept<std::string>("favorite-songs") + "," + song);
}
void MainStorage::RemoveFavoriteSong(Id song) {
  auto songs = GetFavoriteSongs();
  std::erase(songs, song);
  Keep("favorite-songs", JoinIds(songs));
}

SongCharacter MainStorage::GetSelectedCloudSongCharacter() {
  return KeptRecord("SelectedCloudSongKey", SongCharacter::Default());
}
void MainStorage::SetSelectedCloudSongCharacter(const SongCharacter& character) {
  Keep("SelectedCloudSongKey", ToJson(character));
}

// ---- downloads ----

static constexpr const char* timePattern = "MM/dd/yyyy HH:mm";

// A date that is still to come was written while the device's clock was wrong, and may never be reached.
static bool IsOlder(const std::string& key, int hours, bool whenNever) {
  auto time = DateTime::Parse(Kept<std::string>(key), timePattern);
  return time ? Hours(std::chrono::abs(DateTime::Now() - *time)) > hours : whenNever;
}

bool MainStorage::IsCachedSongDataExpired() {
  return IsOlder("CachedSongDataKey", GameConfig.NUM_HOUR_EXPIRE_SONGDATA, true);
}
void MainStorage::SetCachedSongDataTime(DateTime time) { Keep("CachedSongDataKey", time.Text(timePattern)); }

bool MainStorage::IsCachedSongDataAdsExpired() {
  return IsOlder("CachedSongDataAdsKey", GameConfig.NUM_HOUR_EXPIRE_SONGDATA_ADS, true);
}
void MainStorage::SetCachedSongDataAdsTime(DateTime time) {
  Keep("CachedSongDataAdsKey", time.Text(timePattern));
}

bool MainStorage::IsSongAssetExpired(Id song) {
  // Without a readable time an asset does not count as expired, unlike the song data above.
  return IsOlder("SongAssetKey_" + song, GameConfig.NUM_HOUR_EXPIRE_DOWNLOAD_DATA, false);
}
void MainStorage::SetSongAssetTime(Id song, DateTime time) {
  Keep("SongAssetKey_" + song, time.Text(timePattern));
}

// ---- battles ----

void MainStorage::SaveAbandonedGame(Id game, int crownPenalty, Id song) {
  Keep("AbandonedGameIdKey", game);
  Keep("AbandonedGameCrownPenaltyKey", crownPenalty);
  Keep("AbandonedGameSongIdKey", song);
  DebugLog::Log("Saved abandoned game: ", game, " with crown penalty: ", crownPenalty, ", song: ", song);
}

void MainStorage::SettleAbandonedGame(int crowns) {
  // Of a penalty of 5, settling 3 leaves 2, and the ids of game and song stay. Settling 5 or more
  // clears all three keys.
  const int rest = GetAbandonedGameCrownPenalty() - crowns;
  rest > 0 ? Keep("AbandonedGameCrownPenaltyKey", rest) : ClearAbandonedGame();
}

void MainStorage::ClearAbandonedGame() {
  for (auto key : {"AbandonedGameIdKey", "AbandonedGameCrownPenaltyKey", "AbandonedGameSongIdKey"})
    DeleteKey(key);
  DebugLog::Log("Cleared abandoned game information");
}

// ---- backups ----

std::string MainStorage::GetBackupDataId() {
  std::string id = Kept<std::string>("GetBackupDataIdKey");
  // Stored before it is returned, so that later calls give the same id.
  if (id.empty()) Keep("GetBackupDataIdKey", id = NewUniqueId());
  return id;
}

}  // namespace quorvel
