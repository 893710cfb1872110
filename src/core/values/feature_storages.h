// Small sections of the player's progress, one for each feature.
#pragma once
#include "core/asks.h"
#include "core/date_time.h"
#include "core/values/base_storage.h"

namespace quorvel {

// How far achievements are.
class AchievementStorage : public BaseStorage {
 public:
  static int GetCounter(Id achievement) { return Kept<int>("AchievementCounterKey_" + achievement); }
  static void IncreaseCounter(Id achievement);
  static bool IsCollected(Id achievement) {
    return Kept<int>("AchievementStorage_Collected_" + achievement) == 1;
  }
  static void MarkCollected(Id achievement);
  static inline Asks<void(Id achievement)> Collected{"AchievementStorage::Collected"};

  // Songs of a week that were sung well enough for this achievement.
  static std::vector<std::string> GetWeekSongs(Id achievement, int week);
  static std::vector<std::string> AddWeekSong(Id achievement, int week, Id song);  // gives all of them
  static void RemoveWeekSong(Id achievement, int week, Id song);
};

// Which achievements of the challenge road are behind the player, by singing or by an ad.
class ChallengeStorage : public BaseStorage {
 public:
  static bool IsPassed(Id challenge, Id achievement);
  static void SetPassed(Id challenge, Id achievement);
  static bool IsPassedByAds(Id challenge, Id achievement);
  static void SetPassedByAds(Id challenge, Id achievement);
  static void ClearPassedByAds(Id challenge, Id achievement);
  static bool IsAllChallengesUnlocked() { return Kept<int>("UnlockAllChallengeKey") == 1; }
  static void UnlockAllChallenges() { Keep("UnlockAllChallengeKey", 1); }
};

// Rewards for days in a row. DayMark::loginReward has the last one.
class LoginRewardStorage : public BaseStorage {
 public:
  static int GetReceivedCount() { return Kept<int>("ReceivedLoginRewardKey"); }
  static void IncreaseReceivedCount() { Keep("ReceivedLoginRewardKey", GetReceivedCount() + 1); }
};

// When a file was downloaded from an address, on the universal clock.
class CachedAssetStorage : public BaseStorage {
 public:
  static bool IsExpired(Id address);  // after the hours that the song catalogue has
  static bool IsExpired(Id address, int hours);
  static void SetCachedTime(DateTime time, Id address);
};

class HardModeStorage : public BaseStorage {
 public:
  KEPT_SWITCH(Unlocked, (Id id), id + "-hard-mode-unlock", 0)
};

// Which intro videos the player has seen, by their addresses.
class GameIntroWatchedStore : public BaseStorage {
 public:
  static bool IsIntroShown(Id address) { return Kept<int>("gameintro-" + address) != 0; }
  static void SetIntroShown(Id address, int value) { Keep("gameintro-" + address, value); }
};

}  // namespace quorvel
