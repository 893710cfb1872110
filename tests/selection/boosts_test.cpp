// A player who takes something along that helps in the next song.
#include <limits>

#include "ads_by_hand.h"
#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "core/values/player_data.h"
#include "economy/active_boosts.h"
#include "engine/draw/label.h"
#include "engine/objects/template.h"
#include "engine/widgets/slider.h"
#include "selection/songs/boost_item.h"
#include "ui/scenes/screens.h"
#include "ui/screen_test.h"

using namespace quorvel;

namespace {

class Boosts : public ScreenTest {
 protected:
  Boosts() {
    level = world.Kept().Add<LevelController>();
    Open("boosts");
  }
  ~Boosts() override { ActiveBoosts::Reset(); }

  void Open(const std::string& screen, const std::string& about = "") {
    Screens::Open(screen, about);
    Play(0.3f);
  }
  static int Stock(BoostType boost) { return PlayerData::GetBoostItemCount(boost); }

  Ref<LevelController> level;
};

}  // namespace

TEST_F(Boosts, ManyAreBoughtAtOnceByWhoeverHasTheCoins) {
  PlayerData::SetCoin(59);
  Tap("Get");  // the last row: speed
  Play(0.3f);
  Tap("Less");  // than one there is nothing
  Tap("More");
  Tap("More");
  Tap("60");
  EXPECT_EQ(PlayerData::GetCoin(), 59);
  EXPECT_EQ(Stock(BoostType::Speed), 0);
  Screens::Close();  // the shop, where there are coins
  PlayerData::SetCoin(60);
  Tap("60");
  Play(0.5f);
  EXPECT_EQ(PlayerData::GetCoin(), 0);
  EXPECT_EQ(Stock(BoostType::Speed), 3);
  EXPECT_TRUE(ActiveBoosts::Has(BoostType::Speed)) << "this is what it was bought for";
  EXPECT_TRUE(FindShown("x2"));
}

TEST_F(Boosts, APriceBeyondAllNumbersIsNoGift) {
  GameConfig.NUM_COIN_PER_ITEM = std::numeric_limits<int>::max() / 2 + 1;
  PlayerData::SetCoin(100);
  Open("boost-store", "GhostTap");
  Tap("More");
  Tap("Buy");
  EXPECT_EQ(Stock(BoostType::GhostTap), 0);
}

TEST_F(Boosts, AnAdGivesOneOnceItWasWatched) {
  AdsByHand ads;
  Tap("Get");
  Play(0.3f);
  for (auto end : {&AdsByHand::Break, &AdsByHand::Close}) {
    Tap("Watch an ad");
    (ads.*end)();
    Play(0.5f);
    EXPECT_EQ(Stock(BoostType::Speed), 0);
    EXPECT_FALSE(ActiveBoosts::Has(BoostType::Speed));
  }
  Tap("Watch an ad");
  Screens::Close();
  Play(0.5f);
  ads.Watch();
  Play(0.5f);
  EXPECT_EQ(Stock(BoostType::Speed), 1) << "though the player has closed the popup behind it";
}

TEST_F(Boosts, SpeedIsChosenByTenths) {
  PlayerData::SetBoostItemCount(BoostType::Speed, 1);
  ActiveBoosts::Set(BoostType::Speed, true);
  Screens::Close();
  Play(0.5f);
  Open("boosts");
  auto sliders = world.ActiveScene().AllInChildren<Slider>();
  ASSERT_EQ(sliders.size(), 1) << "only speed has one, while it is on";
  sliders.front()->Set(1.37f);
  Play(0.1f);
  EXPECT_TRUE(IsTextShown("x1.3"));
  EXPECT_FLOAT_EQ(ActiveBoosts::GetSpeedRate(), 1.3f);
}

TEST_F(Boosts, StayInTheStockUntilASongTakesThem) {
  PlayerData::SetBoostItemCount(BoostType::GhostTap, 1);
  Screens::Close();
  Play(0.5f);
  Open("boosts");
  Tap("Switch");
  EXPECT_TRUE(ActiveBoosts::Has(BoostType::GhostTap));
  EXPECT_FALSE(FindShown("x1"));
  EXPECT_EQ(Stock(BoostType::GhostTap), 1) << "whoever closes the game now has lost nothing";
  Tap("Switch");
  EXPECT_FALSE(ActiveBoosts::Has(BoostType::GhostTap));
  EXPECT_TRUE(FindShown("x1"));
}

TEST_F(Boosts, OfSpeedThatNobodyCanBuyOnlyTellWhetherTheyAreOn) {
  Assets::AddRoot(home);
  WriteFile(home / "row.json", R"({"extends": "ui/boost-row", "components": [
    {"type": "BoostItem", "boostType": "SpeedUp"}]})");
  Object& row = Templates::Instantiate("row", &Screens::Open("boosts")->Owner());
  Frame();
  EXPECT_EQ(row.Find("Effect")->Get<Label>()->text, "x2");
  row.Get<BoostItem>()->OnBtnClick();
  EXPECT_FALSE(ActiveBoosts::Has(BoostType::SpeedUp));
}

TEST_F(Boosts, AreOfferedWhereTheyHelp) {
  struct {
    GameMode mode;
    bool health, ghostTap;
  } cases[] = {{GameMode::FreePlay, true, true},
               {GameMode::TilesHopFreePlay, true, false},
               {GameMode::PracticeFreePlay, false, false},
               {GameMode::TwoVimmer, false, false}};
  for (auto& [mode, health, ghostTap] : cases) {
    Screens::Close();
    Play(0.5f);
    level->SetGameMode(mode);
    Open("boosts");
    EXPECT_EQ(bool(FindShown("Health Boost")), health) << NameOf(mode);
    EXPECT_EQ(bool(FindShown("Ghost Tap")), ghostTap) << NameOf(mode);
  }
  PlayerData::SetBoostItemCount(BoostType::Speed, 1);
  ActiveBoosts::Set(BoostType::Speed, true);
  ActiveBoosts::Spend();
  EXPECT_EQ(Stock(BoostType::Speed), 1) << "where it does nothing, it is not taken";
}
