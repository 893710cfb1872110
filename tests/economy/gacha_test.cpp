#include "economy/gacha.h"

#include <gmock/gmock.h>

#include "engine/objects/world.h"

using namespace quorvel;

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
