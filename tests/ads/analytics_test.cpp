// The counting service knows events by their exact letters.
#include "ads/analytics_hub.h"

#include "core/new_player.h"
#include "core/values/feature_storages.h"

using namespace quorvel;

using Counting = NewPlayer;

TEST_F(Counting, EventsAreSpelledAsTheServiceKnowsThem) {
  Analytics::Forget();
  using Hub = AnalyticsHub;
  Hub::PurchaseEvents.OnWeekUnlockedWithCoins(3, 700);
  Hub::PurchaseEvents.OnCoinPackBought("pack-1");
  Hub::PurchaseEvents.OnCharacterPackBought("miri");
  Hub::PurchaseEvents.OnGachaPackBought("spring", "note-4");
  Hub::PurchaseEvents.OnGachaBoughtWithCoins("spring", 50, "note-4");
  Hub::PurchaseEvents.OnBoosterBought("Health", 3, 300);
  Hub::MatchEvents.OnFakeFoeMatch("tide");
  Hub::MatchEvents.OnLiveMatch("tide", "Friend");
  Hub::MatchEvents.OnCloudSongPlayed("tide", "Favorite");
  Hub::MatchEvents.OnFreePlaySong("");
  Hub::MatchEvents.OnTraining(2);
  Hub::ProgressEvents.OnMenuOpened("Leaderboard");
  Hub::ProgressEvents.OnSearchedCloudSong("harbour");
  Hub::ProgressEvents.OnPlayedFoundedCloudSong("tide");
  Hub::CustomGameEvents.OnCollectedLoginReward(7);
  Hub::CustomGameEvents.OnPlaySongEvent("e1", "Summer", "tide");
  Hub::CustomGameEvents.SendDesignEvent("Gacha:spring:Draw", 1);
  Hub::CustomGameEvents.OnDownloadFromBackup("SongData");
  Hub::BannerClickEvents.OnBannerClicked("slot-2");
  Hub::ChallengeEvents.OnStartedChallenge("c", "a");
  Hub::ChallengeEvents.OnChallengeCollected("c", "a");
  Hub::ChallengeEvents.OnBrokeChallenge("c", "a", "endGame");
  Hub::ChallengeEvents.OnWatchAdsToGetOver("c", "a");
  Hub::ChallengeEvents.OnWatchAdsToPlay("c", "a");
  Hub::NavigationMenuEvents.OnMenuClicked("Zodir edo");
  AchievementStorage::MarkCollected("first-win");

  std::vector<std::string> sent;
  for (auto& event : Analytics::Sent()) sent.push_back(event.Text());
  EXPECT_THAT(sent, testing::ElementsAre("sink Coin:LockedWeek:Week 3 700",                         //
                                         "design IAP:CoinPack:pack-1",                              //
                                         "design IAP:CharacterPack:miri",                           //
                                         "design IAP:GachaPack:spring:note-4",                      //
                                         "sink Coin:GachaPack:spring 50",                           //
                                         "design InGamePurchase:GachaPack:spring:note-4 50",        //
                                         "sink Coin:Booster:Health 300",                            //
                                         "design InGamePurchase:Booster:Health:3 300",              //
                                         "design IMatchEvent:LiveGame:FakeFoe:tide",                //
                                         "design IMatchEvent:LiveGame:Friend:tide",                 //
                                         "design IMatchEvent:Cloud:Favorite:tide",                  //
                                         "design IMatchEvent:FreePlay:",                            //
                                         "design IMatchEvent:Training:2",                           //
                                         "start Leaderboard",                                       //
                                         "design IProgressEvent:OnSearchedCloudSong:harbour",       //
                                         "complete CloudSongs:OnPlayedFoundedCloudSong:tide",       //
                                         "design ICustomGameEvent:OnCollectedLoginReward:7",        //
                                         "design ICustomGameEvent:OnPlaySongEvent:Summer:e1:tide",  //
                                         "design Gacha:spring:Draw 1",                              //
                                         "design Download:SongData:FromBackup:SongData",            //
                                         "design BannerAds:Click-slot-2",                           //
                                         "design IChallengeEvent:OnStartedChallenge:c:a",           //
                                         "design IChallengeEvent:OnChallengeCollected:c:a",         //
                                         "design IChallengeEvent:OnBrokeChallenge:c:a:endGame",     //
                                         "design IChallengeEvent:OnWatchAdsToGetOver:c:a",          //
                                         "design IChallengeEvent:OnWatchAdsToPlay:c:a",             //
                                         "design INavigationMenu:click:Zodir edo",                  //
                                         "design ICustomGameEvent:OnCollectedAchievement:first-win"));
}
