#include "economy/reward_system.h"
#include "content/reward_type.h"

#include <gmock/gmock.h>

#include "catalogue/some_songs.h"
#include "core/data/data_asset.h"
#include "economy/wallet.h"

using namespace quorvel;

namespace {

class Rewards : public SomeSongs {
 protected:
  Rewards() {
    WriteFile(
        home / "characters/collections/girlfriends.json",
        R"({"collection": [{"id": "default-gf"}, {"id": "miri"}, {"id": "prize", "canUnlockByAds": false}]})");
    Assets::AddRoot(home);
    Start(Catalogue({{"shop", {"tutorial"}}, {"quay", {"salt", "rope"}}}));
  }

  // What was given, and what it opened: the keys that are written.
  std::string Give(RewardType type, int num, const std::string& special = "") {
    RewardData reward;
    reward.id = "shell";
    reward.rewardType = type;
    reward.num = num;
    reward.specialRewardId = special;
    return Written([&] { received = RewardSystem::HandleReceivedReward(reward); });
  }

  ReceivedRewards received;
};

}  // namespace

TEST_F(Rewards, AreBookedByTheirKind) {
  const struct {
    RewardType type;
    const char *special, *opens;
  } cases[] = {
      {RewardType::GET_COIN, "", "PlayerCoin"},
      {RewardType::GET_GEM, "", "PlayerGem"},
      {RewardType::GET_ITEM, "", "gachaItem_shell"},
      {RewardType::GET_ITEM, "pearl", "gachaItem_pearl"},
      {RewardType::UNLOCK_CHARACTER_GF, "", "GF-UnlockCharactermiri"},
      {RewardType::UNLOCK_CHARACTER_GF, "prize", "GF-UnlockCharacterprize"},
      {RewardType::UNLOCK_BACKGROUND, "salt", "MAP-UnlockCharactersalt"},
      {RewardType::UNLOCK_MUSIC_SONG, "salt", "SONG-UnlockCharactersalt"},
      {RewardType::UNLOCK_WEEK, "quay", "WeekUnlock-quay-StoryMode"},
      {RewardType::GET_BOOST_SPEED, "", ""},
      {RewardType::UNLOCK_TOUCH_EFFECT, "", ""},  // there are none yet
  };
  for (auto& [type, special, opens] : cases) EXPECT_EQ(Give(type, 1, special), opens) << NameOf(type);
  GameConfig.CUSTOM_MAP_OR_SONG_ENABLE = GameConfig.CUSTOM_SONG_ENABLE;
  EXPECT_EQ(Give(RewardType::UNLOCK_BACKGROUND, 1, "salt"), "SONG-UnlockCharactersalt");
}

// For what it costs, or for 50 coins where that is not known.
TEST_F(Rewards, OfWhatThePlayerHasTurnIntoCoins) {
  WriteFile(home / "characters/collections/opponents.json",
            R"({"collection": [{"id": "miri", "unlockType": "BY_COIN", "price": 300},
            {"id": "pearl", "unlockType": "BY_GEM", "price": 2}, {"id": "tide", "unlockType": "BY_ADS"}]})");
  const auto give = [](const std::string& special, int num) {
    RewardData reward;
    reward.rewardType = RewardType::UNLOCK_CHARACTER_OP;
    reward.num = num;
    reward.specialRewardId = special;
    const int before = PlayerData::GetCoin();
    const auto count = RewardSystem::HandleReceivedReward(reward).size();
    return std::pair(count, PlayerData::GetCoin() - before);
  };
  EXPECT_EQ(give("", 9), std::pair(3ul, 0)) << "as many as there are";
  EXPECT_EQ(give("miri", 1), std::pair(1ul, 300));
  EXPECT_EQ(give("pearl", 1), std::pair(1ul, 400)) << "two gems";
  EXPECT_EQ(give("tide", 1), std::pair(1ul, 50));
  EXPECT_EQ(give("", 1), std::pair(1ul, 50)) << "nothing is left of its kind";
}

// Every reward that designers have written down can be given.
TEST_F(Rewards, OfTheGameHaveWordsAndAPicture) {
  Assets::AddRoot("assets");
  for (auto& file : Assets::List("rewards")) {
    const auto reward = NamedAsset<RewardData>("@rewards/" + std::filesystem::path(file).stem().string());
    ASSERT_TRUE(reward) << file;
    EXPECT_GT(reward->num, 0) << file;
    EXPECT_FALSE(reward->title.empty()) << file;
    EXPECT_TRUE(reward->icon) << file;
  }
}
