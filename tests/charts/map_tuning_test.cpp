#include "charts/map_tuning.h"

#include "song.h"

using namespace quorvel;

namespace {
class MapTuning : public SongTest {};
}  // namespace

TEST_F(MapTuning, AnUntunedHellHurtsAsTheRulesSay) {
  MapDataConfigV2 tuning;
  EXPECT_EQ(tuning.GetCurrentConfig(Difficulty::hard).enemyDamage, -1);

  tuning.difficultyConfigs.resize(3);
  tuning.difficultyConfigs[0].enemyDamage = 7;
  float damage = 1;
  int remain = 10;
  tuning.GetCurrentConfig(Difficulty::easy).ApplyTo(damage, remain);
  EXPECT_EQ(damage, 7);
  EXPECT_EQ(remain, 10) << "what is not set stays";

  MapConfig hell = tuning.GetCurrentConfig(Difficulty::hell);
  EXPECT_EQ(hell.enemyDamage, 2);
  EXPECT_EQ(hell.minHPRemainWhenEnemyDamage, 5);
  EXPECT_EQ(hell.minSpeed, 3);
}
