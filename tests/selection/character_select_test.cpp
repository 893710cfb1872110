// A player who chooses how songs look.
#include "selection/character_select.h"

#include "ads_by_hand.h"
#include "content/look_kinds.h"
#include "core/main_storage.h"
#include "core/player_data.h"
#include "engine/objects/scene.h"
#include "ui/screen_test.h"

using namespace quorvel;

namespace {

class Looks : public ScreenTest {
 protected:
  Looks() {
    Assets::AddRoot("build/content");
    Open();
  }
  void Open() {
    Scenes::Load("ModeSelect5");
    Play(0.5f);
    if (!FindShown("Looks")) Tap("Choose looks");
    Play(0.3f);
  }
  void See(const std::string& tab, const std::string& look) {
    Tap(tab);
    Play(0.2f);
    Tap(look);
    Play(0.2f);
  }
};

}  // namespace

TEST_F(Looks, AreOpenedForCoinsAGemOrAShortBreakAndUsedAtOnce) {
  PlayerData::SetCoin(250);
  PlayerData::SetGem(1);
  See("Countdown", "neon");
  Tap("With coins");
  See("Health bar", "neon");
  Tap("With gems");
  AdsByHand ads;
  See("Pause", "neon");
  Tap("With a break");
  ads.Watch();
  Play(0.3f);
  EXPECT_EQ(PlayerData::GetCoin(), 50);
  EXPECT_EQ(PlayerData::GetGem(), 0);
  EXPECT_EQ(LookKind::Of(Look::countdown).InUse(), "neon");
  EXPECT_EQ(LookKind::Of(Look::bar).InUse(), "neon");
  EXPECT_EQ(MainStorage::GetCustomGamePause(), "neon");

  Open();  // another day
  See("Pause", "default");
  Tap("Use");
  EXPECT_EQ(MainStorage::GetCustomGamePause(), "");
  See("Pause", "neon");
  EXPECT_TRUE(FindShown("Use"));  // without paying again
}

TEST_F(Looks, StayClosedForWhoeverHasTooLittle) {
  PlayerData::SetCoin(199);
  See("Countdown", "neon");
  Tap("With coins");
  AdsByHand ads;
  See("Pause", "neon");
  Tap("With a break");
  ads.Close();
  Frame();
  EXPECT_EQ(PlayerData::GetCoin(), 199);
  EXPECT_FALSE(LookKind::Of(Look::countdown).IsCustomInUse());
  EXPECT_EQ(MainStorage::GetCustomGamePause(), "");
}
