#include "core/values/backup_data.h"

#include <fmt/format.h>
#include <fnmatch.h>

#include <algorithm>

#include "core/read_number.h"
#include "core/values/kept_values.h"

namespace quorvel {

// Keys of all that moves with the player. "*" stands for the id of a song, a week, a look …
static constexpr const char* progress[] = {
    "PlayerNameKey",
    "PlayerAvatarIdKey",
    "CurrentLocalAvatarId",
    "CurrentLocalFrameId",
    "ListFrameIdUnlocked",
    "PlayerCoin",
    "PlayerGem",
    "PlayerItem-*",
    "num_*",
    "unlock_song_*",
    "high_score_*",
    "WeekUnlock-*",
    "WeekComplete-*",
    "*current-week-unlock",
    "current-week-unlock_*",
    "*UnlockCharacter*",
    "*InUseCharacter",
    "NOTE-Color-*",
    "ToTalPPAllTimeCloud*",
    "MaxPPOfSongCloud*",
    "FavoriteSongCloud*",
    "EventPoint-*",
    "EventRank-*",
    "IsClaimEventReward-*",
    "EventRewardClaimed-*",
};

static bool IsProgress(const std::string& key) {
  return std::ranges::any_of(progress, [&](auto* keys) { return fnmatch(keys, key.c_str(), 0) == 0; });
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
  if (!data.empty() && IsProgress(key)) Keep(key, Read(data, typeCode));
}

void BackupData::DeleteLocal() const {
  const auto now = FromPlayerPrefs(key);
  if (now && now->data == data) Preferences::The().Delete(key);
}

}  // namespace quorvel
