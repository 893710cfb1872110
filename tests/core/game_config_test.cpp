#include "core/values/game_config.h"

#include <gmock/gmock.h>

#include <set>

using namespace quorvel;

TEST(GameConfig, IsReachedByNameAndStartsOver) {
  auto& fields = GameConfig.Class();
  EXPECT_TRUE(SetField(fields, &GameConfig, "MAX_HEALTH", 40.0));
  EXPECT_TRUE(SetField(fields, &GameConfig, "LINE_POS_Y", -1.5));
  EXPECT_TRUE(SetField(fields, &GameConfig, "TUTORIAL_SONG_ID", std::string("first-spark")));
  EXPECT_FALSE(SetField(fields, &GameConfig, "MAX_WEALTH", 1.0));
  EXPECT_TRUE(SetField(GameConfig.Online.Class(), &GameConfig.Online, "MAX_HEALTH", 90.0));
  EXPECT_EQ(GameConfig.MAX_HEALTH, 40);
  EXPECT_EQ(GameConfig.LINE_POS_Y, -1.5f);
  EXPECT_EQ(GameConfig.TUTORIAL_SONG_ID, "first-spark");
  EXPECT_EQ(GameConfig.Online.MAX_HEALTH, 90);
  GameConfig = {};
  EXPECT_EQ(GameConfig.MAX_HEALTH, 30);
  EXPECT_EQ(GameConfig.Online.MAX_HEALTH, 200);
}

TEST(GameConfig, DerivesTheBrighterAndTheDarkerColour) {
  auto [red, green, blue] = std::array{300 / 255.f, 291 / 255.f, 365 / 255.f};
  EXPECT_THAT(GameConfig.brighterColor.r, testing::FloatEq(red));
  EXPECT_THAT(GameConfig.brighterColor.g, testing::FloatEq(green));
  EXPECT_THAT(GameConfig.brighterColor.b, testing::FloatEq(blue));
  EXPECT_THAT(GameConfig.darkerColor.r, testing::FloatNear(20 / 255.f, 1e-6f));
  EXPECT_EQ(GameConfig.darkerColor.a, 1);
}
