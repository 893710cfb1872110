#include "ui/widgets/high_score.h"

#include "core/modes.h"
#include "engine/draw/label.h"
#include "screen_test.h"

using namespace quorvel;

TEST_F(ScreenTest, TheBestScoreShowsOnceThereIsOne) {
  Object& object = Object::Make("score");
  auto& label = object.Add<Label>();
  auto& score = object.Add<HighScore>();
  Frame();
  EXPECT_FALSE(object.IsActive());

  PlayerData::SetHighScore(GameMode::FreePlay, "tilt", 12345);
  score.RefreshInfo(GameMode::FreePlay, "tilt");
  EXPECT_TRUE(object.IsActive());
  EXPECT_EQ(label.text, "High score: 12,345");
  score.RefreshInfo(GameMode::FreePlay, "lights-out");
  EXPECT_FALSE(object.IsActive());
}
