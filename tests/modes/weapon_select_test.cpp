// A player who chooses what to shoot with.
#include "modes/shooting/weapon_select.h"
#include "core/modes.h"

#include "ads_by_hand.h"
#include "catalogue/level_controller.h"
#include "engine/objects/scene.h"
#include "ui/screen_test.h"

using namespace quorvel;

namespace {

class Guns : public ScreenTest {
 protected:
  Guns() {
    Assets::AddRoot("build/content");
    Scenes::Load("ModeSelect5");
    Play(0.3f);
  }
  // Screens need time to open, and a tap before that would not find its button.
  void See(const std::string& screen) {
    Screens::Open(screen);
    Play(0.6f);
  }
};

}  // namespace

TEST_F(Guns, AreBoughtForCoinsOrAnAdAndUsedAtOnce) {
  AdsByHand ads;
  // The price is 200: one coin less opens the shop and changes nothing, while 210 leaves 10.
  PlayerData::SetCoin(199);
  See("guns");
  Tap("Firefly lantern");
  EXPECT_FALSE(FindShown("Watch an ad"));
  Tap("Coins");
  EXPECT_TRUE(IsWeaponLocked("gun-3"));
  EXPECT_EQ(PlayerData::GetCoin(), 199);
  EXPECT_EQ(PlayerData::GetCurrentGunId(), "gun-1");

  Screens::Close();  // the shop
  PlayerData::SetCoin(210);
  Tap("Coins");
  EXPECT_EQ(PlayerData::GetCoin(), 10);
  EXPECT_EQ(PlayerData::GetCurrentGunId(), "gun-3");

  Tap("Paper popper");
  Tap("Watch an ad");
  // An ad that is closed early gives nothing, so the same button has to work a second time.
  ads.Close();
  Play(0.3f);
  EXPECT_TRUE(IsWeaponLocked("gun-2"));
  Tap("Watch an ad");
  ads.Watch();
  Play(0.3f);
  EXPECT_EQ(PlayerData::GetCurrentGunId(), "gun-2");
  Tap("Firefly lantern");
  Tap("Use");  // without paying again
  EXPECT_EQ(PlayerData::GetCurrentGunId(), "gun-3");
}

TEST_F(Guns, AreTriedAfterAnAdBesideTheSongs) {
  AdsByHand ads;
  // The mode is set before the screen opens, and after the fixture has loaded the scene that
  // brings the controller.
  LevelController::ins->SetGameMode(GameMode::FreePlayShottingGame);
  See("shooting");
  EXPECT_FALSE(FindShown("Use"));
  // The toys go round in a ring: a step back from the first shows gun-3, and a step on from there
  // shows the first again.
  Tap("Previous toy");  // the last one
  Tap("Try");
  ads.Close();
  Play(0.3f);
  EXPECT_EQ(PlayerData::GetCurrentGunId(), "gun-1");
  Tap("Try");
  ads.Watch();
  Play(0.3f);
  EXPECT_EQ(PlayerData::GetCurrentGunId(), "gun-3");
  // Trying puts the gun into the player's hand but does not unlock it, unlike the ad in the shop.
  EXPECT_TRUE(IsWeaponLocked("gun-3"));
  Tap("Next toy");  // the first one, which everybody has
  Tap("Use");
  EXPECT_EQ(PlayerData::GetCurrentGunId(), "gun-1");
}

TEST_F(Guns, ShowMoreOfTheOneWhosePictureIsTapped) {
  See("shooting");
  Tap("Next toy");
  Tap("Picture");
  Play(0.6f);
  EXPECT_TRUE(IsTextShown("Quick and dry, with a kick."));
}
