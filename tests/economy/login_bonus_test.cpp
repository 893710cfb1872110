#include "economy/login_bonus.h"
#include "content/reward_type.h"

#include "core/new_player.h"
#include "core/time/day_mark.h"
#include "core/time/time_helper.h"
#include "economy/ad_accumulate_reward.h"
#include "economy/wallet.h"
#include "engine/assets/assets.h"
#include "engine/objects/world.h"
#include "engine/store/files.h"

using namespace quorvel;

namespace {

class Gifts : public NewPlayer {
 protected:
  Gifts() {
    PlayerData::IsDebugMode = true;  // who may travel
    for (int day = 1; day <= 3; ++day) {
      LoginBonusDayMaster& gift = bonus.days.emplace_back();
      gift.day = day;
      RewardData& coins = gift.rewards.emplace_back();
      coins.rewardType = RewardType::GET_COIN;
      coins.num = day;
    }
    bonus.id = "calendar";
    PlayerData::SetCoin(0);
  }
  ~Gifts() override {
    TimeHelper::ResetDebugTime();
    PlayerData::IsDebugMode = false;
    Assets::Reset();
  }
  void ComeAfter(int days) {
    TimeHelper::SetDebugTime(start + std::chrono::hours(24 * days));
    bonus.CountToday();
    DayMark::login.SetToday();
  }
  int Open() const {
    return int(std::ranges::count_if(bonus.days, [&](auto& day) { return bonus.IsOpen(day); }));
  }

  World world;
  LoginBonusMaster bonus;
  DateTime start = TimeHelper::GetNow();
};

}  // namespace

TEST_F(Gifts, OpenOneOnEachDayOnWhichThePlayerComes) {
  ComeAfter(0);
  ComeAfter(0);
  EXPECT_EQ(Open(), 1);
  ComeAfter(4);
  EXPECT_EQ(Open(), 2) << "days without the player are not lost";
  ComeAfter(2);
  EXPECT_EQ(Open(), 2) << "a clock that was set back gives nothing";
  ComeAfter(3);
  EXPECT_EQ(Open(), 3) << "nor does it take anything for good";
  for (auto& day : bonus.days) {
    EXPECT_FALSE(bonus.Claim(day).empty());
    EXPECT_TRUE(bonus.Claim(day).empty()) << "a second tap";
  }
  EXPECT_EQ(PlayerData::GetCoin(), 6);
  EXPECT_FALSE(bonus.HasRewardToClaim());
}

TEST_F(Gifts, ComeOnceForEachDayHoweverTheClockIsTurned) {
  for (int day : {0, 1, 0, 1, 0, 2, 0, 1, 2}) ComeAfter(day);
  EXPECT_EQ(bonus.GetLoginDay(), 3);
}

TEST_F(Gifts, BeginAgainOnceAllAreClaimed) {
  WriteFile(home / "gifts/LoginBonusCollection.json", R"({"listLoginBonusMasters": [
    {"id": "bag", "days": [{"day": 1, "rewards": [{"id": "a", "rewardType": "GET_COIN", "num": 7}]}]}]})");
  Assets::AddRoot(home);
  for (int day = 0; day < 3; ++day) {
    TimeHelper::SetDebugTime(start + std::chrono::hours(24 * day));
    LoginBonusCollection::Current()->CountToday();
    DayMark::login.SetToday();
    const LoginBonusMaster today = *LoginBonusCollection::Current();
    EXPECT_FALSE(today.Claim(today.days.front()).empty()) << day;
    EXPECT_FALSE(LoginBonusCollection::Current()->HasRewardToClaim()) << "the next one comes tomorrow";
  }
  EXPECT_EQ(PlayerData::GetCoin(), 21);
}

TEST_F(Gifts, ForAdsComeOnceForEachFullRowOfThem) {
  WriteFile(home / "rewards/collections/ad_accumulate_reward.json", R"({"listRewardData": [
    {"id": "a", "rewardType": "GET_COIN", "num": 1}, {"id": "b", "rewardType": "GET_COIN", "num": 10}]})");
  Assets::AddRoot(home);
  GameConfig.NUM_REWARD_OF_AD_ACCUMULATE_PER_DAY = 3;
  auto watch = [](int ads) {
    for (int i = 0; i < ads; ++i) AdAccumulateReward::CountAd();
  };
  AdAccumulateReward::BeginDay();
  watch(4);
  EXPECT_TRUE(AdAccumulateReward::Take().empty());
  watch(3);
  EXPECT_EQ(AdAccumulateReward::Counted(), 5) << "more than a full row counts as one";
  AdAccumulateReward::Take();
  EXPECT_TRUE(AdAccumulateReward::Take().empty()) << "a second tap";
  for (int row = 1; row < 4; ++row) watch(5), AdAccumulateReward::Take();
  EXPECT_EQ(PlayerData::GetCoin(), 12) << "the list begins again, and the day ends";
  EXPECT_TRUE(AdAccumulateReward::IsOverForToday());
  Keep("LastTimeLoginAdAccumulate", std::string("2999-01-01"));
  AdAccumulateReward::BeginDay();
  EXPECT_TRUE(AdAccumulateReward::IsOverForToday()) << "a day that lies ahead only becomes today";
  Keep("LastTimeLoginAdAccumulate", std::string("2001-01-01"));
  Keep("LastTimeLoginAdAccumulate-days", std::string());
  AdAccumulateReward::BeginDay();
  EXPECT_FALSE(AdAccumulateReward::IsOverForToday()) << "tomorrow";
  GameConfig.NUM_AD_ACCUMULATE_PER_REWARD = 0;
  EXPECT_EQ(AdAccumulateReward::PerReward(), 1);
}
