#include "catalogue/events.h"

#include "core/servers/application_client.h"
#include "core/time/game_time_manager.h"
#include "some_songs.h"

using namespace quorvel;
using testing::ElementsAre;
using testing::IsEmpty;
using namespace std::chrono_literals;

namespace {

class Events : public SomeSongs {
 protected:
  Events() {
    auto catalogue = Catalogue({{"quay", {"salt"}}});
    auto add = [&](const char* id, EventType type, const char* start, const char* end, const char* close) {
      EventDataMaster& event = catalogue->eventDataMasters.emplace_back();
      event.eventId = id;
      event.eventType = type;
      event.startTime = start;
      event.endTime = end;
      event.closeTime = close;
    };
    add("regatta", EventType::REGULAR, "07/01/2027 08:00:00AM", "07/08/2027 08:00:00PM",
        "07/10/2027 12:00:00AM");
    add("harvest", EventType::FARMING, "07/05/2027 08:00:00AM", "07/20/2027 08:00:00AM", "");
    add("unknown", EventType::FARMING, "", "07/20/2027 08:00:00AM", "07/30/2027 08:00:00AM");
    add("mistyped", EventType::FARMING, "2027-07-01", "07/20/2027 08:00:00AM", "");
    add("contest", EventType::RANKING, "07/01/2027 08:00:00AM", "07/20/2027 08:00:00AM", "");
    service = &Start(catalogue).eventService;
    ApplicationClient::LeaderboardClient().PostLeaderboard.Answer([this](const PostLeaderboardRequest& post) {
      posted.push_back(post.leaderboardKey.substr(post.leaderboardKey.rfind('_') + 1) + " " +
                       std::to_string(post.value) + post.userKey.substr(post.userKey.rfind('|')));
      return Arrived();
    });
  }
  ~Events() override { ApplicationClient::Forget(); }

  static void ItIs(DateTime now) { GameTimeManager::Instance().Initialize(now); }
  static std::string Id(const EventPtr& event) { return event ? event->eventId : "none"; }
  static std::vector<std::string> Ids(const EventPtrs& events) {
    std::vector<std::string> ids;
    for (auto& event : events) ids.push_back(event->eventId);
    return ids;
  }

  EventService* service;
  std::vector<std::string> posted;
};

}  // namespace

TEST_F(Events, RunAndThenGiveTheirRewards) {
  const struct {
    DateTime now;
    std::vector<std::string> running;
    std::string rewarding;
    std::vector<std::string> ended;
  } cases[] = {
      {{2027, 7, 1, 8h - 1s}, {}, "none", {}},
      {{2027, 7, 1, 8h}, {"regatta", "contest"}, "none", {}},
      {{2027, 7, 8, 20h - 1s}, {"regatta", "harvest", "contest"}, "none", {}},
      {{2027, 7, 8, 20h}, {"harvest", "contest"}, "regatta", {"regatta"}},
      {{2027, 7, 10}, {"harvest", "contest"}, "none", {"regatta"}},
      {{2027, 7, 20, 8h}, {}, "unknown", {"harvest", "unknown", "mistyped", "contest"}},
  };
  for (auto& [now, running, rewarding, ended] : cases) {
    ItIs(now);
    EXPECT_EQ(Ids(service->GetRunningEvents()), running);
    EXPECT_EQ(Id(service->FindEventInRewardPeriod()), rewarding);
    EXPECT_EQ(Ids(service->GetEventsEndedWithinDays(7)), ended);
  }
}

TEST_F(Events, AreOneOfAKindForThePlayerAndOnlyWhileTheyRun) {
  ItIs({2027, 7, 2});
  EXPECT_TRUE(service->SetCurrentEvent("regatta"));
  EXPECT_FALSE(service->SetCurrentEvent("harvest"));
  EXPECT_FALSE(service->SetCurrentEvent("contest"));
  EXPECT_TRUE(service->IsCurrentRegularEvent("regatta"));

  GameConfig.EVENT_SYSTEM_ENABLE = 0;
  EXPECT_FALSE(service->IsCurrentRegularEvent("regatta"));
  EXPECT_EQ(service->FindEventById("regatta"), nullptr);
}

TEST_F(Events, AddUpWhatIsFarmed) {
  ItIs({2027, 7, 6});
  service->AddFarmingPoints("harvest", "salt", 70);  // the player is not in it
  EXPECT_TRUE(service->SetCurrentEvent("harvest"));
  service->AddFarmingPoints("harvest", "salt", 120);
  service->AddFarmingPoints("harvest", "salt", 80);
  EXPECT_EQ(PlayerData::GetEventPoint("harvest"), 200);
  EXPECT_THAT(posted, ElementsAre("harvest 120|-1", "harvest 200|-1"));
}

TEST_F(Events, RewardRanksInBands) {
  EventDataMaster event;
  for (auto [from, to] : {std::pair(1, 1), {2, 3}, {4, 10}}) {
    auto& band = event.rankingRewards.emplace_back();
    band.rankFrom = from;
    band.rankTo = to;
    band.rewards.emplace_back().num = to;
  }
  EXPECT_EQ(event.GetRankingRewards(5).front().num, 10);
  EXPECT_THAT(event.GetRankingRewards(11), IsEmpty());
}
