#include "economy/event_prizes.h"
#include "content/reward_type.h"

#include "catalogue/some_songs.h"
#include "core/time/game_time_manager.h"

using namespace quorvel;
using namespace std::chrono_literals;

namespace {

class Prizes : public SomeSongs {
 protected:
  Prizes() {
    auto catalogue = Catalogue({{"quay", {"salt"}}});
    auto add = [&](const char* id, EventType type, const char* end) {
      EventDataMaster& event = catalogue->eventDataMasters.emplace_back();
      event.eventId = id;
      event.eventType = type;
      event.endTime = end;
      for (auto [from, to] : {std::pair(1, 1), {2, 10}, {101, 200}}) {
        RankingRewardData& band = event.rankingRewards.emplace_back();
        band.rankFrom = from;
        band.rankTo = to;
        band.rewards.emplace_back().rewardType = RewardType::GET_COIN;
        band.rewards.back().num = 1000 / to;
      }
    };
    add("old", EventType::FARMING, "05/31/2027 08:00:00AM");
    add("weeks", EventType::REGULAR, "06/10/2027 08:00:00AM");
    add("harvest", EventType::FARMING, "06/10/2027 08:00:00AM");
    add("missed", EventType::FARMING, "06/20/2027 08:00:00AM");
    add("contest", EventType::PP_RANKING, "06/27/2027 08:00:00AM");
    add("regatta", EventType::FARMING, "07/02/2027 08:00:00AM");
    Start(catalogue);
    GameTimeManager::Instance().Initialize({2027, 6, 30, 9h});
    for (auto id : {"old", "harvest", "contest", "regatta"}) PlayerData::SetEventPoint(id, 5);
  }

  static LeaderboardPlayer Place(const std::string& device, const std::string& rest, float score) {
    LeaderboardPlayer place;
    place.playerId = device + rest;
    place.score = score;
    return place;
  }
  static EventPtr Event(const char* id) { return EventService::FindEventById(id); }
  static std::string Open() {
    std::string ids;
    for (auto& event : EventPrizes::Open()) ids += event->eventId + " ";
    return ids;
  }
};

}  // namespace

TEST_F(Prizes, GoByTheFinalRankThatTheBoardTells) {
  const std::string me = GamePlayer::CachedDeviceId();
  const struct {
    const char* why;
    LeaderboardPlayers board, near;
    std::string told;  // points, rank, coins and the frame
  } cases[] = {
      {"the rank, not the place",
       {Place("b", "_Bo_|default|1", 9), Place(me, "_Ann_a_b|default|7", 8.9f)},
       {},
       "8 7 100 farming-event-410"},
      {"behind the first hundred",
       {Place("b", "_Bo_|default|1", 9)},
       {Place(me, "_Ann_|default|150", 2)},
       "2 150 5 "},
      {"a rank without a prize", {Place(me, "_Ann_|default|11", 3)}, {}, "3 11 0 "},
      {"never arrived there", {Place("b", "_Bo_|default|1", 9)}, {}, "0 0 0 "},
      {"still without ranks",
       {Place("b", "_Bo_|default|-1", 9), Place(me, "_Ann_|default|-1", 8)},
       {},
       "nothing"},
      {"still without me", {Place("b", "_Bo_|default", 9)}, {}, "nothing"},
      {"no board at all", {}, {}, "nothing"},
  };
  for (auto& [why, board, near, told] : cases) {
    GetLeaderboardResponse answer;
    answer.board = board;
    answer.playerPosition = near;
    const auto prize = EventPrizes::Find(Event("harvest"), answer);
    EXPECT_EQ(!prize ? "nothing"
                     : fmt::format("{} {} {} {}", prize->points, prize->rank,
                                   prize->rewards.empty() ? 0 : prize->rewards[0].num, prize->FrameId()),
              told)
        << why;
  }
  EXPECT_EQ(PendingEventReward(Event("contest"), 9, 3).FrameId(), "pp-ranking-event-3");
  EXPECT_EQ(PendingEventReward(Event("contest"), 9, 10).FrameId(), "pp-ranking-event-410");
}

// The points may have been lost with a device. But nobody hears of an event that was none of theirs.
TEST_F(Prizes, GoToWhoeverStandsOnTheBoard) {
  GetLeaderboardResponse answer;
  answer.board = {Place("b", "_Bo_|default|1", 9)};
  EXPECT_FALSE(EventPrizes::Find(Event("missed"), answer));
  answer.board.push_back(Place(GamePlayer::CachedDeviceId(), "_Ann_|default|2", 8));
  const auto prize = EventPrizes::Find(Event("missed"), answer);
  ASSERT_TRUE(prize);
  EXPECT_EQ(prize->rank, 2);
}

TEST_F(Prizes, ArePaidOnceForEventsOfTheLastMonth) {
  EXPECT_EQ(Open(), "harvest missed contest ");
  const PendingEventReward prize(Event("harvest"), 5, 1);
  const int before = PlayerData::GetCoin();
  EXPECT_EQ(prize.Claim().size(), 1);
  EXPECT_TRUE(prize.Claim().empty());
  EXPECT_EQ(PlayerData::GetCoin(), before + 1000);
  EXPECT_EQ(Open(), "missed contest ");
}
