#include "content/custom_object_resource.h"

#include <gmock/gmock.h>

#include "core/values/game_config.h"

using namespace quorvel;
using testing::ElementsAre;

TEST(CustomObjectResource, AreNeverFreeThoughTheirPriceGrowsWithoutAnEnd) {
  GameConfig.NUM_COIN_INCREASE_FOR_EACH_CHARACTER_NEED_UNLOCK = 2'147'483'647;
  GameConfig.NUM_GEM_INCREASE_FOR_EACH_CHARACTER_NEED_UNLOCK = 2'147'483'647;
  for (int highest : {250, 0}) {
    GameConfig.MAX_COIN_NEED_TO_UNLOCK_CHARACTER = highest;
    std::vector<CustomObjectResource> looks(30);
    AssignUnlockTypes(looks);
    for (auto& look : looks)
      if (look.UnlockTypeRuntime != UnlockType::BY_ADS) EXPECT_GT(look.Price(), 0) << look.id;
  }
  GameConfig = {};
}

TEST(CustomObjectResource, GemsCoinsAndBreaksTakeTurnsUnlessALookSaysMore) {
  std::vector<CustomObjectResource> looks(9);
  looks[0].canUnlockByAds = false;
  looks[4].price = 700;
  looks[5].unlockType = looks[7].unlockType = UnlockType::BY_COIN;
  looks[7].price = -1;  // the usual one
  AssignUnlockTypes(looks);
  std::vector<std::pair<UnlockType, int>> asked;
  for (auto& look : looks) asked.emplace_back(look.UnlockTypeRuntime, look.Price());
  using enum UnlockType;
  EXPECT_THAT(asked, ElementsAre(std::pair(BY_EVENT, 0), std::pair(BY_COIN, 200), std::pair(BY_ADS, 0),
                                 std::pair(BY_GEM, 1), std::pair(BY_COIN, 700), std::pair(BY_COIN, 0),
                                 std::pair(BY_GEM, 1), std::pair(BY_COIN, 250), std::pair(BY_ADS, 0)));
}

TEST(CustomObjectResource, ThoseOfOtherPlayersCostAnAdAndEveryThirdOneCoins) {
  std::vector<CharacterResource> singers(10);
  AssignPricesOfOthers(singers);
  std::vector<int> prices;
  for (auto& singer : singers)
    prices.push_back(singer.UnlockTypeRuntime == UnlockType::BY_COIN ? singer.Price() : 0);
  EXPECT_THAT(prices, ElementsAre(0, 0, 0, 200, 0, 0, 250, 0, 0, 250));
  GameConfig.NUM_CHARACTER_BEFORE_CHARACTER_MUST_UNLOCK_BY_COIN = 0;
  AssignPricesOfOthers(singers);
  EXPECT_EQ(singers[3].UnlockTypeRuntime, UnlockType::BY_ADS);
  GameConfig = {};
}
