// The names of the events that belong together, exactly as the counting service knows them:
//
//   AnalyticsHub::MatchEvents.OnFreePlaySong(song.id);
#pragma once
#include "ads/analytics.h"

namespace quorvel {

// What coins and gems buy.
struct PurchaseEventTracker {
  void OnWeekUnlockedWithCoins(int week, int coins) const;
  void OnCoinPackBought(Id product) const;
  void OnCharacterPackBought(Id product) const;
  void OnGachaPackBought(Id product, Id reward) const;
  // Sends a sink and a design event, both with the coins as their value.
  void OnGachaBoughtWithCoins(Id pack, int coins, Id reward) const;
  // The coins are recorded as they are passed, not multiplied by the quantity, so callers give the
  // price of the whole purchase.
  void OnBoosterBought(Id name, int quantity, int coins) const;
};

// Each method sends one design event that begins with "IMatchEvent:"; what follows tells the ways
// of playing apart.
struct MatchEventTracker {
  void OnFakeFoeMatch(Id song) const;
  void OnLiveMatch(Id song, Id userType) const;
  void OnCloudSongPlayed(Id song, Id tab) const;
  void OnFreePlaySong(Id song) const;
  void OnTraining(int week) const;
};

// The kinds differ here: opening a menu is a start, playing a found song is a complete, and a
// search is a design event.
struct ProgressEventTracker {
  void OnMenuOpened(Id item) const;
  void OnSearchedCloudSong(Id keyword) const;
  void OnPlayedFoundedCloudSong(Id song) const;
};

struct CustomGameEventTracker {
  void OnCollectedLoginReward(int day) const;
  void OnPlaySongEvent(Id event, Id title, Id song) const;
  void OnCollectedAchievement(Id achievement) const;
  void OnDownloadFromBackup(Id name) const;
  // For names outside the families: the name goes out as it is given, without a prefix. The value
  // becomes a float, which holds whole numbers exactly up to 16777216.
  void SendDesignEvent(Id name, int value) const { Analytics::SendDesignEvent(name, float(value)); }
};

struct BannerClickTracker {
  void OnBannerClicked(Id ad) const;
};

struct ChallengeEventTracker {
  void OnStartedChallenge(Id challenge, Id achievement) const;
  void OnChallengeCollected(Id challenge, Id achievement) const;
  void OnBrokeChallenge(Id challenge, Id achievement, Id when) const;  // "playing" or "endGame"
  void OnWatchAdsToGetOver(Id challenge, Id achievement) const;
  void OnWatchAdsToPlay(Id challenge, Id achievement) const;
};

struct NavigationMenuTracker {
  void OnMenuClicked(Id name) const;
};

// The trackers have no fields and their methods are const, so one constexpr object of each serves
// all callers, even those that run during static initialisation.
struct AnalyticsHub {
  static constexpr PurchaseEventTracker PurchaseEvents{};
  static constexpr MatchEventTracker MatchEvents{};
  static constexpr ProgressEventTracker ProgressEvents{};
  static constexpr CustomGameEventTracker CustomGameEvents{};
  static constexpr BannerClickTracker BannerClickEvents{};
  static constexpr ChallengeEventTracker ChallengeEvents{};
  static constexpr NavigationMenuTracker NavigationMenuEvents{};
};

}  // namespace quorvel
