#include "economy/gacha.h"
#include "content/reward_type.h"

#include <gmock/gmock.h>

#include <map>

#include "core/new_player.h"
#include "engine/assets/assets.h"
#include "engine/objects/world.h"

using namespace quorvel;

namespace {

// Each entry gives as many coins as its name says.
GachaMaster Draw(const std::vector<std::pair<int, float>>& chances) {
  GachaMaster draw;
  for (auto& [coins, weight] : chances) {
    GachaRewardMaster& entry = draw.listRewards.emplace_back();
    entry.reward.id = std::to_string(coins);
    entry.reward.rewardType = RewardType::GET_COIN;
    entry.reward.num = coins;
    entry.weight = weight;
  }
  return draw;
}

}  // namespace

TEST(Gacha, IsOpenFromItsFirstMomentToItsLast) {
  World world;  // whose clock decides
  GachaMasterCollection draws;
  auto add = [&](const char* id, const char* start, const char* end) {
    GachaMaster& draw = draws.listGachaMaster.emplace_back();
    draw.id = id;
    draw.startTime = start;
    draw.endTime = end;
  };
  add("always", "", "");
  add("over", "", "01/31/2020 08:00:00");
  add("open", "01/31/2020 08:00:00", "12/31/2999 08:00:00");
  add("to come", "12/31/2999 08:00:00", "");
  std::vector<std::string> open;
  for (auto& draw : draws.GetActiveGachaMasters()) open.push_back(draw.id);
  EXPECT_THAT(open, testing::ElementsAre("always", "open"));
}

TEST(Gacha, FindsTheRewardThatHoldsTheRoll) {
  GachaMaster draw = Draw({{1, 1}, {2, 1}, {3, 0}, {4, 2}, {5, 0}});
  GachaDraw::ComputeProbabilities(draw);
  const std::pair<float, const char*> rolls[] = {{0, "1"},     {25, "1"},  {25.1f, "2"}, {50, "2"},
                                                 {50.1f, "4"}, {100, "4"}, {100.1f, "4"}};
  for (auto& [roll, id] : rolls) EXPECT_EQ(GachaDraw::At(draw, roll)->reward.id, id) << roll;
  for (GachaMaster nothing : {Draw({}), Draw({{1, 0}})}) EXPECT_FALSE(GachaDraw::Draw(nothing));
}

// Of every draw that the game has. The table of chances is what players are shown.
TEST_F(NewPlayer, WhoDrawsAHundredThousandTimesGetsWhatTheChancesSay) {
  Assets::Reset();
  Assets::AddRoot("assets");
  std::vector<GachaMaster> draws =
      Assets::Load<GachaMasterCollection>(GachaMasterCollection::path)->listGachaMaster;
  for (auto name : {"harbour-barrel", "sea-chest"})
    draws.push_back(*GachaMaster::FromText(Key("@gacha/", std::string(name))));
  for (GachaMaster& draw : draws) {
    std::map<std::string, int> drawn;
    constexpr int times = 100'000;
    for (int i = 0; i < times; ++i) ++drawn[GachaDraw::DrawRewardMaster(draw)->reward.id];
    EXPECT_EQ(drawn.size(), draw.listRewards.size()) << draw.id << " names one reward twice";
    for (auto& entry : draw.listRewards) {
      const double expected = times * double(entry.probPercent) / 100;
      EXPECT_NEAR(drawn[entry.reward.id], expected, 5 * std::sqrt(expected))
          << draw.id << " " << entry.reward.id;
    }
  }
  Assets::Reset();
}
