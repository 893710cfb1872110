#include "play/data_transaction.h"

#include <gtest/gtest.h>

#include "engine/objects/world.h"

using namespace quorvel;

TEST(DataTransaction, HasSomethingToShowWhereNobodySang) {
  const LogCapture log;
  World world;
  auto& data = DataTransaction::Instance();
  EXPECT_TRUE(data.IsDefault());
  data.InitDataForTestCase();
  EXPECT_FALSE(data.IsDefault());
  EXPECT_TRUE(data.IsWin());
}
