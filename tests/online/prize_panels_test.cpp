// What events pay, as the player sees it.
#include "catalogue/level_controller.h"
#include "content/reward_type.h"
#include "core/servers/application_client.h"
#include "core/values/player_data.h"
#include "engine/objects/scene.h"
#include "online/features/event_distrubute_reward_controller.h"
#include "ui/screen_test.h"

using namespace quorvel;
using namespace std::chrono_literals;

namespace {

// Two events have ended an hour ago, and the player was the second in both.
class PrizePanels : public ScreenTest {
 protected:
  PrizePanels() {
    HaveScene("Menu");
    auto catalogue = std::make_shared<SongData>();
    for (const char* id : {"harvest", "contest"}) {
      EventDataMaster& event = catalogue->eventDataMasters.emplace_back();
      event.eventId = event.eventName = id;
      event.eventType = EventType::FARMING;
      event.endTime = (DateTime::UtcNow() - 1h).Text("MM/dd/yyyy hh:mm:sstt");
      RankingRewardData& band = event.rankingRewards.emplace_back();
      band.rankFrom = 2;
      band.rankTo = 3;
      band.rewards.emplace_back().rewardType = RewardType::GET_COIN;
      band.rewards.back().num = 10;
      PlayerData::SetEventPoint(id, 7);
    }
    world.Kept().Add<LevelController>().PrepareListSong(catalogue);
    ApplicationClient::LeaderboardClient().GetLeaderboard.Answer([this](auto&) {
      ++asked;
      GetLeaderboardResponse answer;
      answer.board.emplace_back().playerId = GamePlayer::CachedDeviceId() + "_Hannah_|default|2";
      return answer;
    });
    PlayerData::SetCoin(0);
    Scenes::Load("Menu");
    Play(0.3f);
  }
  ~PrizePanels() override { ApplicationClient::Forget(); }

  void Check() {
    EventDistrubuteRewardController::CheckAndDistributeAllClosedEventRewards();
    Play(0.5f);
  }

  int asked = 0;
};

}  // namespace

TEST_F(PrizePanels, ComeOneAfterTheOtherAndPayOnce) {
  Check();
  EXPECT_EQ(asked, 0) << "nobody may be asked";
  GameConfig.IS_CALL_API_REQUEST = 1;
  Check();
  for (const char* event : {"harvest", "contest"}) {
    Check();  // another event ends meanwhile
    EXPECT_TRUE(IsTextShown(event)) << DescribeShown();
    const Vec2 claim = FindShown("Claim")->at;
    for (int taps = 0; taps < 3; ++taps) TapAt(claim);
    Play(0.5f);
    Tap("Continue");
    Play(0.5f);
  }
  Check();
  EXPECT_FALSE(FindShown("Claim"));
  EXPECT_EQ(PlayerData::GetCoin(), 20);
}
