// Every button that offers an ad, with every way in which an ad can end.
#include "ads/analytics.h"
#include "core/texts/text_translator.h"
#include "core/values/player_data.h"
#include "engine/driver/script.h"
#include "engine/objects/scene.h"
#include "engine/widgets/shown.h"
#include "played_song.h"
#include "ui/popups/ad_card.h"
#include "ui/ui_commands.h"

using namespace quorvel;

namespace {

struct Offer {
  std::string way, button;  // how the player comes there
  std::string refused;      // what still shows to whoever has not seen one to its end
  std::string counted;      // how an event begins that follows for all others
};

const std::string menu = "scene ModeSelect5\nwait 0.5\n";

const Offer offers[] = {
    {menu + "tap \"Choose looks\"\nwait 0.5\ntap Pause\nwait 0.4\ntap neon\nwait 0.4", "Watch an ad",
     "Watch an ad", "Game:customPause-CharacterUnlock:neon"},
    {menu + "tap Songs\nwait 0.5\ntap \"Half Past Dusk\"\nwait 0.5", "Watch an ad", "Half Past Dusk",
     "FreePlay:WatchAds:half-past-dusk"},
    {menu + "open singers\nwait 0.5\ntap \"Half Past Dusk\"\nwait 0.5", "Watch an ad", "Half Past Dusk",
     "CharacterTest:WatchAds:bf:half-past-dusk"},
    {menu + "tap Play\nwait 0.5\ntap \"Lantern Quay\"\nwait 0.5", "Watch an ad", "LANTERN QUAY",
     "WeekSelect:UnlockWeek:1"},
    {"play salt-and-sparks\nwait 0.1\nresult 87\nwait 4", "Watch", "Watch", "Coin:GetMore:WatchAds"},
    {"config GET_MORE_COIN_BY_ADS_ENABLE 0\nplay foghorn-serenade\nwait 0.1\nresult 87\nwait 4", "Watch",
     "Watch", "FreePlay:WatchAds:half-past-dusk"},
    {"play salt-and-sparks\nwait 0.1\nresult 0\nwait 4\ntap Replay\nwait 0.5", "Watch an ad", "Watch an ad",
     "BoostItem:"},
};

const struct {
  std::string before, after, told;
} ends[] = {
    {"ads none\n", "wait 1", "No ads or network is not available, please try again later"},
    {"ads torn\n", "wait 2.5", "This ad is skipped"},
    {"", "wait 2\ntap Close\nwait 1", "This ad is skipped"},
    {"", "wait 12", ""},  // watched
};

bool HasCounted(const std::string& beginning) {
  return std::ranges::any_of(Analytics::Sent(),
                             [&](auto& event) { return event.name.starts_with(beginning); });
}

using AdsEverywhere = PlayedSong;

}  // namespace

TEST_F(AdsEverywhere, LeadOnHoweverTheyEnd) {
  AddUiCommands();
  AdCard::Offer();
  for (auto& offer : offers)
    for (auto& [before, after, told] : ends) {
      const bool isWatched = told.empty();
      const std::string script = offer.way + "\n" + before + "tap \"" + offer.button + "\"\n" + after;
      Preferences::The().DeleteAll();
      GameConfig = {};
      GameConfig.NUMBER_ADS_TO_UNLOCK_SONG = 1;
      AdCard::supply = AdSupply::plenty;
      Analytics::Forget();
      ASSERT_TRUE(Script::Play("ads", script)) << script << DescribeShown();
      EXPECT_EQ(HasCounted(offer.counted), isWatched) << script;
      EXPECT_TRUE(IsTextShown(Translated(told))) << script;
      EXPECT_TRUE(isWatched || FindShown(offer.refused)) << script << DescribeShown();
    }
  AdCard::supply = AdSupply::plenty;
  GameConfig = {};
}

// Also in the countdown, which begins anew then.
TEST_F(AdsEverywhere, BringAStarIntoAPausedSong) {
  const std::string pause = "\nkey 27 0.1\nwait 0.5\n";
  const std::string goesOn = "button 6 0.1\nwait 0.4\n";  // unless something else is asked
  const std::string offer = "tap Star\nwait 0.4\n" + goesOn + "expect Paused\ntap \"Watch an ad\"\n";
  AddUiCommands();
  AdCard::Offer();
  for (std::string begun : {"1.2", "9"}) {
    ASSERT_TRUE(
        Script::Play("ads", "play tilt\nwait " + begun + pause + offer + "wait 2\ntap Close\nwait 1"));
    EXPECT_TRUE(FindShown("Star")) << "still to be had";
    const float before = GameController::THIS->GetCurrentTimePlay();
    ASSERT_TRUE(Script::Play("ads", offer + "wait 6.5"));
    EXPECT_NEAR(GameController::THIS->GetCurrentTimePlay(), std::max(0.f, before - 2), 0.1f);
    ASSERT_TRUE(Script::Play("ads", "wait 4" + pause));
    EXPECT_GT(GameController::THIS->GetCurrentTimePlay(), std::max(0.f, before - 2) + 1);
    EXPECT_FALSE(FindShown("Star")) << "one is enough";
  }
}
