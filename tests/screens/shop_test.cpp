#include "core/values/kept_values.h"
#include "ui/scenes/screens.h"
#include "ui/screen_test.h"

using namespace quorvel;

struct ShopScreen : ScreenTest {};

TEST_F(ShopScreen, CountsTheHoursOnlyWhileAnotherGiftComes) {
  for (int taken : {2, 3}) {
    Keep("DailyFreeGemPack_welcome-gem_TotalClaimed", taken);
    Screens::Open("shop");
    Frame();
    EXPECT_EQ(IsTextShown("New in"), taken < 3);
    Screens::Close();
    Frame();
  }
}
