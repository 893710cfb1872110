#include "ui/money/reward_received_popup.h"
#include "content/reward_type.h"

#include "ui/scenes/menu_queue.h"
#include "ui/screen_test.h"

using namespace quorvel;

class RewardPopup : public ScreenTest {
 protected:
  static RewardData Coins(int num) {
    RewardData coins;
    coins.rewardType = RewardType::GET_COIN;
    coins.num = num;
    return coins;
  }
};

TEST_F(RewardPopup, TellsOneThingAfterTheOtherHoweverFastOneTaps) {
  PlayerData::SetCoin(0);
  auto& popup = RewardReceivedPopup::Instance();
  popup.Show(RewardSystem::HandleReceivedRewards({Coins(10), Coins(5)}));
  EXPECT_EQ(PlayerData::GetCoin(), 15) << "before anything is told";
  Play(0.5f);
  EXPECT_TRUE(IsTextShown("x10"));
  EXPECT_TRUE(popup.HasRewardReceived());
  Tap("Continue");
  popup.Hide();  // a second tap
  Play(0.5f);
  EXPECT_TRUE(IsTextShown("x5"));
  EXPECT_FALSE(popup.HasRewardReceived());
  Tap("Continue");
  Play(0.5f);
  EXPECT_FALSE(FindShown("Continue"));
}

TEST_F(RewardPopup, TellsInTheNextRunWhatNobodyHasSeen) {
  RewardReceivedPopup::Instance().Show(RewardSystem::HandleReceivedRewards({Coins(10), Coins(5)}));
  Play(0.5f);
  Tap("Continue");
  const auto startAnew = [] {
    RewardReceivedPopup::Instance().Owner().DestroyNow();
    MenuQueue::Instance().Owner().DestroyNow();
    RewardReceivedPopup::TellKept();
  };
  startAnew();
  Play(0.5f);
  EXPECT_TRUE(IsTextShown("x5"));
  Tap("Continue");
  startAnew();
  EXPECT_FALSE(RewardReceivedPopup::Exists()) << "all is told";
}

TEST_F(RewardPopup, TellsWhatSeveralSongsHaveEarnedAtOnceAndWhatItIsFor) {
  for (auto reason : {"Encore!", "Hop to It"}) {
    ReceivedRewards earned = RewardSystem::HandleReceivedReward(Coins(10));
    earned.front().earnedBy = {reason};
    RewardReceivedPopup::Instance().Show(earned);
  }
  Play(0.5f);
  EXPECT_TRUE(IsTextShown("x20"));
  EXPECT_TRUE(IsTextShown("For: Encore! · Hop to It"));
  EXPECT_FALSE(RewardReceivedPopup::Instance().HasRewardReceived());
}
