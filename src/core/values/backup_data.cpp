#include "core/values/backup_data.h"

#include <fmt/format.h>
#include <fnmatch.h>

#include <algorithm>
#include <limits>
#include <span>

#include "core/id_list.h"
#include "core/read_number.h"
#include "core/values/kept_values.h"

namespace quorvel {

// Keys of all that moves with the player. "*" stands for the id of a song, a week, a look …
// What the player owns, has done, and has been given already. Days are written year first. What servers have
// been told stays behind: they know each device by itself.
static constexpr const char* energy[] = {"PlayerItem-*"};
static constexpr const char* owned[] = {"PlayerCoin", "PlayerGem", "PlayerItem-*", "gachaItem_*", "num_*"};
static constexpr const char* reached[] = {
    // ---- what is open, and how many ads have been watched for the rest ----
    "unlock_song_*",
    "ads_song_*",
    "SongOption-*",
    "*unlock-note_up-*",
    "IsUnlockChar2*",
    "*-hard-mode-unlock",
    "WeekUnlock-*",
    "WeekComplete-*",
    "*current-week-unlock",
    "current-week-unlock_*",
    "*UnlockCharacter*",
    "unlock_char_*",
    "UnlockWeapon*",
    "AvatarIdStatus_*",
    "has-drawn",
    // ---- results ----
    "high_score_*",
    "Rating_*",
    "EventPoint-*",
    "EventRank-*",
    "AchievementCounterKey_*",
    "ChallengeStorage_GetOver*",
    "UnlockAllChallengeKey",
};
static constexpr const char* gotOnce[] = {
    // what nobody gets twice, on whatever device
    "LastTimeUseItem-*",
    "AchievementStorage_Collected_*",
    "IsClaimEventReward-*",
    "EventRewardClaimed-*",
    "EventRewardReceived-*",
    "played_song_event_*",
    "prizes_song_event_*",
    "login-day-*",
    "login-bonus-claimed-reward-*",
    "last-time-login",
    "ReceivedLoginRewardKey",
    "LastCollectedLoginRewardKey",
    "lastTimeGetMoreCoin",
    "NumTimeGetMoreCoinByAdsInDay",
    "CoinPack_*",
    "CharacterPack_*",
    "GachaPack_*",
    "GachaPackByCoin_*",
    "DailyFreeGemPack_*",
    "LastTimeLoginAdAccumulate",
    "NumberAdAccumulateReward",
    "NumberTimeReceiveAdAccumulateReward",
};
static constexpr const char* lists[] = {"ListFrameIdUnlocked", "NoMissedSongsInWeekKey_*", "favorite-songs"};
static constexpr const char* chosen[] = {
    "PlayerNameKey",
    "PlayerAvatarIdKey",
    "CurrentLocalAvatarId",
    "CurrentLocalFrameId",
    "*InUseCharacter",
    "favorite_song_*",
    "NOTE-Color-*",
    "current_gun_id",
    // ---- points and plays of all songs: whoever restores them adds those of here ----
    "*_AllSongPP.dat",
    "*_NumTimePlaySongData.dat",
};

static bool IsAnyOf(std::span<const char* const> patterns, const std::string& key) {
  return std::ranges::any_of(patterns, [&](auto* keys) { return fnmatch(keys, key.c_str(), 0) == 0; });
}
static bool IsProgress(const std::string& key) {
  return IsAnyOf(owned, key) || IsAnyOf(reached, key) || IsAnyOf(gotOnce, key) || IsAnyOf(lists, key) ||
         IsAnyOf(chosen, key);
}

static int KindOf(const Preferences::Value& value) {
  constexpr int kinds[] = {TypeCode::Int32, TypeCode::Float, TypeCode::Text};
  return kinds[value.index()];
}

std::vector<BackupData> BackupData::OfAllProgress() {
  std::vector<BackupData> entries;
  for (auto& [key, value] : Preferences::The().All())
    if (IsProgress(key)) entries.push_back(*FromPlayerPrefs(key));
  return entries;
}

std::optional<BackupData> BackupData::FromPlayerPrefs(const std::string& key) {
  const auto& all = Preferences::The().All();
  const auto stored = all.find(key);
  if (stored == all.end()) return {};
  BackupData entry;
  entry.data = std::visit([](const auto& value) { return fmt::format("{}", value); }, stored->second);
  entry.key = key;
  entry.typeCode = KindOf(stored->second);
  return entry;
}

// What is no number counts as 0, and so does one without an end: nobody can paint a note with it.
static float ReadFloat(const std::string& text) {
  const float number = ReadNumber<float>(text).value_or(0);
  return std::isfinite(number) ? number : 0;
}
static Preferences::Value Read(const std::string& text, int typeCode) {
  switch (typeCode) {
    case TypeCode::Int16:
    case TypeCode::Int32:
    case TypeCode::Int64: return ReadNumber<int>(text).value_or(0);
    case TypeCode::Float: return ReadFloat(text);
    default: return text;
  }
}

void BackupData::Restore() const {
  if (data.empty() || !IsProgress(key)) return;
  const Preferences::Value brought = Read(data, typeCode);
  const auto* number = std::get_if<int>(&brought);
  if (number && *number < 0) return;  // nobody owes anything
  if (IsAnyOf(lists, key)) return Keep(key, JoinIds(EachOnce(SplitIds(Kept<std::string>(key) + "," + data))));

  const auto& all = Preferences::The().All();
  const auto present = all.find(key);
  const bool isLess =
      present != all.end() && present->second.index() == brought.index() && brought < present->second;
  if (!isLess || IsAnyOf(chosen, key)) Keep(key, brought);
}

void BackupData::ComeBack() const {
  if (!IsAnyOf(owned, key)) return Restore();
  auto count = [](int number) { return std::int64_t(std::max(0, number)); };  // nobody owes anything
  const std::int64_t sum = count(Kept<int>(key)) + count(ReadNumber<int>(data).value_or(0));
  Keep(key, int(std::min<std::int64_t>(sum, std::numeric_limits<int>::max())));
}

void BackupData::DeleteLocal() const {
  if (IsAnyOf(gotOnce, key)) return;
  if (IsAnyOf(energy, key)) return Keep(key, 0);  // whoever has never had any would get all of it again
  Preferences::The().Delete(key);
}

}  // namespace quorvel
