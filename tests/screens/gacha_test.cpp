// A lucky draw, as players see it.
#include "economy/wallet.h"
#include "ui/scenes/screens.h"
#include "ui/screen_test.h"

using namespace quorvel;

namespace {

// A round costs five shells, and the only reward is a song that the fixture never adds, so a draw
// has nothing to give.
struct Draws : ScreenTest {
  Draws() {
    WriteFile(home / "gacha/GachaMasterCollection.json",
              R"({"listGachaMaster": [{"id": "shells", "itemRequire": {"id": "shell"}, "numItemPerRound": 5,
      "listRewards": [{"weight": 1, "reward": {"id": "nothing", "rewardType": "UNLOCK_SONG_FREE_PLAY"}}]}]})");
    HaveScene("Empty");
    Screens::Open("gacha", "shells");
    Frame();
  }
};

}  // namespace

TEST_F(Draws, CanBeMadeAsSoonAsThereAreTickets) {
  EXPECT_FALSE(FindShown("Glow"));
  // Five shells are exactly one round. The screen is already open and has to notice them within a
  // frame.
  Wallet::Earn({Currency::ticket, 5, "shell"}, "shop");  // which may lie over it
  Frame();
  EXPECT_TRUE(FindShown("Glow"));
}

TEST_F(Draws, TakeNoTicketsForNothingAndSaySo) {
  Wallet::Earn({Currency::ticket, 5, "shell"}, "song");
  Tap("Draw");
  Frame();
  // The tickets must be untouched after the refused draw.
  EXPECT_EQ(Wallet::Has(Currency::ticket, "shell"), 5);
  EXPECT_TRUE(IsTextShown("so nothing was charged."));
}
