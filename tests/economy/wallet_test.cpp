#include "economy/wallet.h"

#include "core/new_player.h"
#include "engine/objects/world.h"

using namespace quorvel;

namespace {

class WalletTest : public NewPlayer {
 protected:
  static int Has(const Money& money) { return Wallet::Has(money.currency, money.item); }

  const std::vector<Money> kinds = {{Currency::coin, 5},
                                    {Currency::gem, 5},
                                    {Currency::ticket, 5, "pier-token"},
                                    {Currency::energy, 5, "oil"},
                                    {Currency::boost, 5, "GhostTap"}};
};

}  // namespace

TEST_F(WalletTest, SellsOnlyToWhoHasEnoughAndTakesNothingForNothing) {
  PlayerData::SetCoin(0);
  for (const Money& price : kinds) {
    int left = 1;  // of what is sold
    auto give = [&] { return left > 0 && left--; };
    Wallet::Earn({price.currency, 4, price.item}, "song");
    EXPECT_FALSE(Wallet::Pay(price, "look", give));
    EXPECT_EQ(left, 1);
    Wallet::Earn({price.currency, 7, price.item}, "song");
    EXPECT_TRUE(Wallet::Pay(price, "look", give));
    EXPECT_FALSE(Wallet::Pay(price, "look", give)) << "a second tap";
    EXPECT_EQ(Has(price), 6) << NameOf(price.currency);
  }
  EXPECT_EQ(PlayerData::GetBoostItemCount(BoostType::GhostTap), 6);
}

TEST_F(WalletTest, NeverPaysTheBuyerNorLosesARichPlayersCoins) {
  PlayerData::SetCoin(-3);
  EXPECT_TRUE(Wallet::Pay({Currency::coin, -10}, "week", [] { return true; }));
  EXPECT_EQ(PlayerData::GetCoin(), -3);
  PlayerData::SetCoin(2'000'000'000);
  Wallet::Earn({Currency::coin, 2'000'000'000}, "song");
  EXPECT_EQ(PlayerData::GetCoin(), 2'147'483'647);
}

TEST_F(WalletTest, TellsWhenTheBooksAreRight) {
  World world;
  std::string told;
  Wallet::changed.Add(Object::Make("Purse"), [&](const Money& money, Id reason) {
    told += Key(reason, " ", money.amount, " of ", Has(money), "; ");
  });
  PlayerData::SetGem(0);
  Wallet::Earn({Currency::gem, 3}, "draw");
  Wallet::Pay({Currency::gem, 2}, "week", [] { return true; });
  Wallet::Pay({Currency::gem, 1}, "week", [] { return false; });
  EXPECT_EQ(told, "draw 3 of 3; week -2 of 1; ");
}
