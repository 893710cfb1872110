#include "core/time/time_helper.h"
#include "core/values/kept_values.h"
#include "screens/shop/shop_item_ui.h"
#include "ui/scenes/screens.h"
#include "ui/screen_test.h"

using namespace quorvel;

struct ShopScreen : ScreenTest {};

TEST_F(ShopScreen, RenewsItsGiftsAtMidnightWhileItIsOpen) {
  TimeHelper::SetServerTime("2027-01-31T23:59:58.000Z");
  Screens::Open("shop");
  Frame();
  auto gift = [] {
    for (auto& offer : World::The().ActiveScene().AllInChildren<ShopItemUI>())
      if (offer->Data().shelf == ShopShelf::dailyGems) return offer;
    return Ref<ShopItemUI>();
  };
  const Ref<ShopItemUI> before = gift();
  ASSERT_TRUE(before);
  TimeHelper::SetServerTime("2027-02-01T00:00:01.000Z");
  Play(1.5f);
  EXPECT_FALSE(before) << "that of yesterday";
  EXPECT_TRUE(gift());
}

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
