#include "charts/map_tuning.h"

#include "song.h"

using namespace quorvel;

namespace {
class MapTuning : public SongTest {};
}  // namespace

TEST_F(MapTuning, AnUntunedHellHurtsAsTheRulesSay) {
  MapDataConfigV2 tuning;
  EXPECT_EQ(tuning.GetCurrentConfig().enemyDamage, -1);

  tuning.difficultyConfigs.resize(3);
  tuning.difficultyConfigs[0].enemyDamage = 7;
  play->difficulty = Difficulty::easy;
  float damage = 1;
  int remain = 10;
  tuning.GetCurrentConfig().ApplyTo(damage, remain);
  EXPECT_EQ(damage, 7);
  EXPECT_EQ(remain, 10) << "what is not set stays";

  play->difficulty = Difficulty::hell;
  MapConfig hell = tuning.GetCurrentConfig();
  EXPECT_EQ(hell.enemyDamage, 2);
  EXPECT_EQ(hell.minHPRemainWhenEnemyDamage, 5);
  EXPECT_EQ(hell.minSpeed, 3);
}
