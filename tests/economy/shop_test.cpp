#include "economy/shop.h"

#include <gmock/gmock.h>

#include "catalogue/some_songs.h"
#include "core/time/time_helper.h"
#include "economy/active_boosts.h"
#include "economy/wallet.h"

using namespace quorvel;

namespace {

class ShopTest : public SomeSongs {
 protected:
  ShopTest() {
    WriteFile(home / "shop/ShopData.json", R"({
      "dailyFreeGemPacks": [{"productId": "gift", "amount": 2, "maxClaimCount": 2}],
      "coinPackByAds": [{"productId": "ad", "amount": 10}],
      "coinPacks": [{"productId": "purse", "amount": 300, "price": "2", "maxClaimCount": 1}],
      "characterPacks": [{"productId": "miri", "price": "1",
        "reward": {"id": "miri", "rewardType": "UNLOCK_CHARACTER_GF", "num": 1, "specialRewardId": "miri"}}],
      "gachaPacksByCoin": [{"productId": "barrel", "price": "60", "gachaMaster": {"id": "barrel", "listRewards": [
        {"weight": 1, "reward": {"id": "miri", "rewardType": "UNLOCK_CHARACTER_GF", "num": 1}}]}}],
      "boostItems": [{"productId": "tap", "reward": {"id": "tap", "rewardType": "GET_BOOST_GHOST_TAP", "num": 3}},
        {"productId": "tap-for-gems", "amount": 1, "price": "4", "priceType": "Gem"}]})");
    WriteFile(home / "characters/collections/girlfriends.json",
              R"({"collection": [{"id": "default-gf"}, {"id": "miri"}]})");
    Assets::AddRoot(home);
    Start(Catalogue({{"quay", {"salt"}}}));
    PlayerData::SetGem(10);
    PlayerData::SetCoin(100);
  }

  // True: the shop has given something for the price.
  static bool Take(ShopShelf shelf) {
    const auto offers = Shop::OffersOf(shelf);
    Goods goods;
    return !offers.empty() &&
           Wallet::Pay(offers.front().Price(), "shop", [&] { return offers.front().Give(goods); });
  }
  static std::string Purse() { return Key(PlayerData::GetCoin(), " coins, ", PlayerData::GetGem(), " gems"); }
};

}  // namespace

TEST_F(ShopTest, GivesAsMuchAsItTakesAndNoMoreThanItHas) {
  EXPECT_TRUE(Take(ShopShelf::coins));
  EXPECT_EQ(Purse(), "400 coins, 8 gems");
  EXPECT_FALSE(Take(ShopShelf::coins)) << "there was only one";
  EXPECT_TRUE(Take(ShopShelf::adCoins));
  EXPECT_TRUE(Take(ShopShelf::adCoins));
  EXPECT_EQ(Purse(), "420 coins, 8 gems");
}

TEST_F(ShopTest, TakesNothingForWhatThePlayerHas) {
  EXPECT_TRUE(Take(ShopShelf::characters));
  EXPECT_FALSE(Take(ShopShelf::characters));
  EXPECT_EQ(Shop::OffersOf(ShopShelf::characters).front().GetState(), ShopOffer::State::owned);
  EXPECT_FALSE(Take(ShopShelf::gachasByCoin)) << "all that can be drawn is there";
  EXPECT_EQ(Shop::OffersOf(ShopShelf::gachasByCoin).front().GetState(), ShopOffer::State::owned);
  EXPECT_EQ(Purse(), "100 coins, 9 gems");
  EXPECT_EQ(Kept<int>("GachaPackByCoin_barrel_TotalClaimed"), 0);
}

TEST_F(ShopTest, HasAGiftEachDayUntilAllOfThemAreTaken) {
  const DateTime today = TimeHelper::GetNow();
  PlayerData::IsDebugMode = true;  // who may travel
  for (int day = 0; day < 3; ++day) {
    TimeHelper::SetDebugTime(today + std::chrono::hours(24 * day));
    EXPECT_EQ(Take(ShopShelf::dailyGems), day < 2) << day;
    EXPECT_FALSE(Take(ShopShelf::dailyGems)) << "once a day";
    EXPECT_EQ(Shop::OffersOf(ShopShelf::dailyGems).size(), day < 1) << "the last one promises no other";
  }
  TimeHelper::ResetDebugTime();
  PlayerData::IsDebugMode = false;
  EXPECT_EQ(Purse(), "100 coins, 14 gems");
}

TEST_F(ShopTest, SellsBoostsAtThePriceThatTheyHaveEverywhere) {
  EXPECT_EQ(Shop::OffersOf(ShopShelf::boosts).front().Price().amount, PriceOfBoosts(3).amount);
  EXPECT_EQ(Shop::OffersOf(ShopShelf::boosts)[1].Price().currency, Currency::gem) << "one with its own price";
  EXPECT_TRUE(Take(ShopShelf::boosts));
  EXPECT_EQ(PlayerData::GetBoostItemCount(BoostType::GhostTap), 3);
}

TEST_F(ShopTest, SellsWhatANewerCatalogueBrings) {
  LevelController::ins->songData->shopData.coinPacks.resize(4);
  EXPECT_EQ(Shop::OffersOf(ShopShelf::coins).size(), 4);
  EXPECT_TRUE(Shop::OffersOf(ShopShelf::boosts).empty());
}

// Every offer that designers have written down can be had, and says what it is.
TEST_F(ShopTest, OfTheGameHasGoodsOnEveryShelf) {
  Assets::Reset();
  Assets::AddRoot("assets");
  for (ShopShelf shelf : {ShopShelf::dailyGems, ShopShelf::adCoins, ShopShelf::coins, ShopShelf::characters,
                          ShopShelf::gachas, ShopShelf::gachasByCoin, ShopShelf::boosts}) {
    const auto offers = Shop::OffersOf(shelf);
    EXPECT_FALSE(offers.empty()) << NameOf(shelf);
    for (const ShopOffer& offer : offers) {
      Goods goods;
      EXPECT_TRUE(offer.Give(goods)) << offer.item.productId;
      EXPECT_TRUE(offer.item.GetIcon()) << offer.item.productId;
      EXPECT_FALSE(offer.item.title.empty()) << offer.item.productId;
    }
  }
}
