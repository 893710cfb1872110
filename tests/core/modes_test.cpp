#include "core/modes.h"

#include <gtest/gtest.h>

using namespace quorvel;

TEST(Modes, KeepTheNumbersAndNamesOfPlayersFiles) {
  EXPECT_EQ(int(GameMode::Online), 16);
  EXPECT_EQ(NameOf(GameMode::FreePlay), "FreePlay");
  EXPECT_EQ(NameOf(GameMode::FreePlayNoteUpLandscape), "FreePlayNoteUpLandscape");
  EXPECT_EQ(NameOf(GameMode::Online), "Online");
  EXPECT_EQ(NameOf(GameMode(99)), "");
  EXPECT_EQ(NameOf(Difficulty::hell), "hell");
}
