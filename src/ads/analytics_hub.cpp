/*
 * Turns what happens in the game into event names and passes them to Analytics. Plain counts go
 * through Count, which joins its parts into one design event without a value. Spending coins goes
 * to SendSink with the amount, and two menu events are sent with a kind of their own. The trackers
 * keep no state, so the calls may come in any order. Collected achievements come in by themselves,
 * through a subscription made when the program starts.
 */
#include "ads/analytics_hub.h"

#include "core/debug_log.h"
#include "core/values/feature_storages.h"

namespace quorvel {

// The parts are joined as they stand, so the callers write the colons themselves:
// "IMatchEvent:Training:" and 3 become "IMatchEvent:Training:3".
static void Count(const auto&... parts) { Analytics::SendDesignEvent(Key(parts...)); }

// ---- purchases ----

void PurchaseEventTracker::OnWeekUnlockedWithCoins(int week, int coins) const {
  // Week 3 for 500 coins is recorded as "Coin:LockedWeek:Week 3" with the value 500.
  Analytics::SendSink("Coin", coins, "LockedWeek", Key("Week ", week));
}
void PurchaseEventTracker::OnCoinPackBought(Id product) const {
  DebugLog::Log("[Analytics] Tracking coin pack purchase: ", product);
  Count("IAP:CoinPack:", product);
}
void PurchaseEventTracker::OnCharacterPackBought(Id product) const {
  DebugLog::Log("[Analytics] Tracking character pack purchase: ", product);
  Count("IAP:CharacterPack:", product);
}
void PurchaseEventTracker::OnGachaPackBought(Id product, Id reward) const {
  DebugLog::Log("[Analytics] Tracking gacha pack purchase: ", product, ", Reward: ", reward);
  Count("IAP:GachaPack:", product, ":", reward);
}
void PurchaseEventTracker::OnGachaBoughtWithCoins(Id pack, int coins, Id reward) const {
  DebugLog::Log("[Analytics] Tracking gacha purchase with coins: ", pack, ", Coins: ", coins,
                ", Reward: ", reward);
  // One purchase leaves two events: the sink says what the coins went into, the design event also
  // names the reward and carries the price as its value. Whoever adds up coins must take one of
  // them, or each purchase counts twice.
  Analytics::SendSink("Coin", coins, "GachaPack", pack);
  Analytics::SendDesignEvent(Key("InGamePurchase:GachaPack:", pack, ":", reward), float(coins));
}
void PurchaseEventTracker::OnBoosterBought(Id name, int quantity, int coins) const {
  DebugLog::Log("[Analytics] Tracking booster purchase: ", name, ", Quantity: ", quantity,
                ", Coins: ", coins);
  Analytics::SendSink("Coin", coins, "Booster", name);
  // The quantity is part of the name and the price is the value, so packs of 3 and of 5 are
  // counted apart.
  Analytics::SendDesignEvent(Key("InGamePurchase:Booster:", name, ":", quantity), float(coins));
}

// ---- songs ----

void MatchEventTracker::OnFakeFoeMatch(Id song) const { Count("IMatchEvent:LiveGame:FakeFoe:", song); }
void MatchEventTracker::OnLiveMatch(Id song, Id userType) const {
  // The user's type stands before the song in the name, the other way round than in the
  // parameters. Both are of one type, so the compiler does not notice a swap.
  Count("IMatchEvent:LiveGame:", userType, ":", song);
}
void MatchEventTracker::OnCloudSongPlayed(Id song, Id tab) const {
  Count("IMatchEvent:Cloud:", tab, ":", song);
}
void MatchEventTracker::OnFreePlaySong(Id song) const { Count("IMatchEvent:FreePlay:", song); }
void MatchEventTracker::OnTraining(int week) const { Count("IMatchEvent:Training:", week); }

// ---- the way through the menus ----

void ProgressEventTracker::OnMenuOpened(Id item) const { Analytics::Send({AnalyticsKind::start, item}); }
void ProgressEventTracker::OnSearchedCloudSong(Id keyword) const {
  Count("IProgressEvent:OnSearchedCloudSong:", keyword);
}
void ProgressEventTracker::OnPlayedFoundedCloudSong(Id song) const {
  Analytics::Send({AnalyticsKind::complete, "CloudSongs:OnPlayedFoundedCloudSong:" + song});
}
void NavigationMenuTracker::OnMenuClicked(Id name) const { Count("INavigationMenu:click:", name); }
void BannerClickTracker::OnBannerClicked(Id ad) const { Count("BannerAds:Click-", ad); }

// ---- rewards, events and downloads ----

void CustomGameEventTracker::OnCollectedLoginReward(int day) const {
  Count("ICustomGameEvent:OnCollectedLoginReward:", day);
}
void CustomGameEventTracker::OnPlaySongEvent(Id event, Id title, Id song) const {
  // The title comes before the event in the name, although the event is the first parameter.
  Count("ICustomGameEvent:OnPlaySongEvent:", title, ":", event, ":", song);
}
void CustomGameEventTracker::OnCollectedAchievement(Id achievement) const {
  Count("ICustomGameEvent:OnCollectedAchievement:", achievement);
}
void CustomGameEventTracker::OnDownloadFromBackup(Id name) const {
  Count("Download:SongData:FromBackup:", name);
}

// Made during static initialisation, so nobody has to call it. The tracker that it uses is
// constexpr and therefore ready by then. The static keeps what Answer returns for the whole run.
static const auto achievements = AchievementStorage::Collected.Answer(
    [](Id achievement) { AnalyticsHub::CustomGameEvents.OnCollectedAchievement(achievement); });

// ---- challenges ----

void ChallengeEventTracker::OnStartedChallenge(Id challenge, Id achievement) const {
  Count("IChallengeEvent:OnStartedChallenge:", challenge, ":", achievement);
}
void ChallengeEventTracker::OnChallengeCollected(Id challenge, Id achievement) const {
  Count("IChallengeEvent:OnChallengeCollected:", challenge, ":", achievement);
}
void ChallengeEventTracker::OnBrokeChallenge(Id challenge, Id achievement, Id when) const {
  Count("IChallengeEvent:OnBrokeChallenge:", challenge, ":", achievement, ":", when);
}
void ChallengeEventTracker::OnWatchAdsToGetOver(Id challenge, Id achievement) const {
  Count("IChallengeEvent:OnWatchAdsToGetOver:", challenge, ":", achievement);
}
void ChallengeEventTracker::OnWatchAdsToPlay(Id challenge, Id achievement) const {
  Count("IChallengeEvent:OnWatchAdsToPlay:", challenge, ":", achievement);
}

}  // namespace quorvel
