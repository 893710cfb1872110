#include "core/modes.h"

#include <gtest/gtest.h>

#include "core/difficulty.h"

using namespace quorvel;

// They are parts of keys there.
TEST(Modes, KeepTheNumbersAndNamesOfPlayersFiles) {
  const char* names[] = {"FreePlay",
                         "StoryMode",
                         "EventMode",
                         "Challenge",
                         "TilesHopFreePlay",
                         "FreePlayShottingGame",
                         "CharacterTest",
                         "FreePlayNoteUp",
                         "StoryModeNoteUp",
                         "TwoVimmer",
                         "Food",
                         "CharacterTestV2",
                         "FreePlayLandscape",
                         "FreePlayNoteUpLandscape",
                         "PracticeFreePlay",
                         "Cloud",
                         "Online"};
  for (int number = 0; number < std::ssize(names); ++number) {
    EXPECT_EQ(NameOf(GameMode(number)), names[number]);
    EXPECT_EQ(Of(GameMode(number)).mode, GameMode(number)) << "has the row of another one";
  }
  EXPECT_EQ(NameOf(Difficulty::hell), "hell");
}
