#include "online/client/login_event.h"

#include "ads/analytics_hub.h"
#include "core/time/day_mark.h"
#include "core/time/time_helper.h"
#include "core/values/feature_storages.h"
#include "core/values/game_config.h"

namespace quorvel {

static bool isOnItsWay = false;

// In the frame in which the coins come, whether anybody still looks or not.
static void BookDay(DateTime day) {
  LoginRewardStorage::IncreaseReceivedCount();
  DayMark::loginReward.SetOn(day);
  AnalyticsHub::CustomGameEvents.OnCollectedLoginReward(LoginRewardStorage::GetReceivedCount());
}

static SongEventReward GiftOf(int day) {
  SongEventReward gift = CoinSongEventReward(day * 50);
  gift.Grant = [ask = gift.Grant](const Then& onSuccess, const Then& onFailed) {
    isOnItsWay = true;
    auto take = [onSuccess, day = TimeHelper::GetNow()] {
      isOnItsWay = false;
      BookDay(day);
      onSuccess();
    };
    auto miss = [onFailed] {
      isOnItsWay = false;
      onFailed();
    };
    ask(take, miss);
  };
  return gift;
}

std::shared_ptr<const LoginEventModel> LoginEventModel::CreateForToday() {
  const int received = LoginRewardStorage::GetReceivedCount();
  if (received >= days) return std::make_shared<NoLoginEvent>();
  auto today = std::make_shared<LoginEventModel>();
  today->Title = "Login";
  today->PrimaryContent = "Login and receive the rewards for the first 7 days";
  today->LocalPublishedDate = TimeHelper::GetNow().Date();
  today->LocalExpiredDate = today->LocalPublishedDate + std::chrono::days(1);
  today->EventId = "Login_" + today->LocalPublishedDate.Text("MM/dd/yyyy HH:mm:ss");
  today->Rewards = {GiftOf(received + 1)};
  return today;
}

bool LoginEventModel::Expired() const {
  const DateTime now = TimeHelper::GetNow();
  return now < LocalPublishedDate || LocalExpiredDate <= now;
}
bool LoginEventModel::IsCollected() const { return !DayMark::loginReward.IsPast(); }

bool LoginEventModel::CanBeCollected() {
  return GameConfig.IS_ENABLE_ONLINE_MODE > 0 && LoginRewardStorage::GetReceivedCount() < days &&
         DayMark::loginReward.IsPast();
}
bool LoginEventModel::IsOnItsWay() { return isOnItsWay; }

}  // namespace quorvel
