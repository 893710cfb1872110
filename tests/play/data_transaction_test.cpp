#include "play/data_transaction.h"

#include <gtest/gtest.h>

#include "engine/objects/world.h"

using namespace quorvel;

TEST(DataTransaction, TellsASongFromNoneAndRoundsItsPercentDown) {
  const LogCapture log;
  World world;
  auto& data = DataTransaction::Instance();
  EXPECT_TRUE(data.IsDefault());
  EXPECT_EQ(data.ClearPercent(), 0);
  data.perfectCount = 1;
  data.missCount = 2;
  EXPECT_EQ(data.ClearPercent(), 33);
  EXPECT_FALSE(data.IsDefault());

  data.InitDataForTestCase();
  EXPECT_TRUE(data.IsWin());
  EXPECT_EQ(data.onFinishedSongActivity->Recorder, data.matchRecorder);
}
