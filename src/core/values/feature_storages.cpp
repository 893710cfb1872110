/*
 * Turns achievements, challenges and download addresses into keys of the preferences, and what
 * stands there into counters, marks, song lists and times. Nothing is held in memory: each call
 * reads anew, and a change writes the whole value back. The prefixes for achievements and
 * challenges also stand in the patterns of backup_data.cpp, so one renamed here alone would drop
 * out of backups.
 */
#include "core/values/feature_storages.h"

#include "core/common_utils.h"
#include "core/id_list.h"
#include "core/values/game_config.h"

namespace quorvel {

// ---- achievements ----

void AchievementStorage::IncreaseCounter(Id achievement) {
  Keep("AchievementCounterKey_" + achievement, GetCounter(achievement) + 1);
}

void AchievementStorage::MarkCollected(Id achievement) {
  Keep("AchievementStorage_Collected_" + achievement, 1);
  // Asked after the mark is stored, so whoever answers already finds IsCollected true.
  Collected(achievement);
}

// Week 3 and achievement "a1" give "NoMissedSongsInWeekKey_3_a1".
static std::string WeekSongsKey(Id achievement, int week) {
  return Key("NoMissedSongsInWeekKey_", week, "_", achievement);
}

std::vector<std::string> AchievementStorage::GetWeekSongs(Id achievement, int week) {
  return SplitIds(Kept<std::string>(WeekSongsKey(achievement, week)));
}

std::vector<std::string> AchievementStorage::AddWeekSong(Id achievement, int week, Id song) {
  auto songs = GetWeekSongs(achievement, week);
  // An empty id would add nothing but a stray comma to the stored text.
  if (song.empty()) return songs;
  songs.push_back(song);
  songs = EachOnce(songs);
  Keep(WeekSongsKey(achievement, week), JoinIds(songs));
  return songs;
}

void AchievementStorage::RemoveWeekSong(Id achievement, int week, Id song) {
  auto songs = GetWeekSongs(achievement, week);
  // Erasing gives the number of songs removed, so nothing is written when the song was not in the
  // list.
  if (std::erase(songs, song)) Keep(WeekSongsKey(achievement, week), JoinIds(songs));
}

// ---- challenges ----

static std::string PassedKey(Id challenge, Id achievement) {
  return Key("ChallengeStorage_GetOver_", challenge, "_", achievement);
}
static std::string PassedByAdsKey(Id challenge, Id achievement) {
  return Key("ChallengeStorage_GetOverByAds_", challenge, "_", achievement);
}

bool ChallengeStorage::IsPassed(Id challenge, Id achievement) {
  return Kept<int>(PassedKey(challenge, achievement)) == 1;
}
void ChallengeStorage::SetPassed(Id challenge, Id achievement) { Keep(PassedKey(challenge, achievement), 1); }

bool ChallengeStorage::IsPassedByAds(Id challenge, Id achievement) {
  return Kept<int>(PassedByAdsKey(challenge, achievement)) == 1;
}
void ChallengeStorage::SetPassedByAds(Id challenge, Id achievement) {
  Keep(PassedByAdsKey(challenge, achievement), 1);
}
void ChallengeStorage::ClearPassedByAds(Id challenge, Id achievement) {
  Keep(PassedByAdsKey(challenge, achievement), 0);
}

// ---- downloaded files ----

static constexpr const char* timePattern = "MM/dd/yyyy HH:mm";

static std::string CachedAssetKey(Id address) {
  return "CachedAssetDataKey/" + CommonUtils::ToStorageKey(address);
}

bool CachedAssetStorage::IsExpired(Id address) {
  return IsExpired(address, GameConfig.NUM_HOUR_EXPIRE_SONGDATA);
}
bool CachedAssetStorage::IsExpired(Id address, int hours) {
  auto time = DateTime::Parse(Kept<std::string>(CachedAssetKey(address)), timePattern);
  // A time that cannot be read counts as expired. The distance counts in both directions: with a
  // limit of 24, a time 30 hours ahead, as after the clock was set back, expires just like one 30
  // hours old.
  return !time || Hours(std::chrono::abs(DateTime::UtcNow() - *time)) > hours;
}
void CachedAssetStorage::SetCachedTime(DateTime time, Id address) {
  Keep(CachedAssetKey(address), time.Text(timePattern));
}

}  // namespace quorvel
