// What the singers say before a song.
#include "play/sequences.h"
#include "played_song.h"

using namespace quorvel;

TEST_F(PlayedSong, OutsideTheStoryAnOpeningIsToldOnce) {
  GameConfig.IS_SHOW_ANIMATION_START_END_IN_FREEPLAY = 1;
  const auto isTold = [&](const std::string& way) {
    GameController& game = LoadAnyWay("mind-the-wax normal " + way);
    for (int i = 0; !game.flow.isMapLoaded && i < 600; ++i) engine->Step(frame);
    const bool isTold = !game.flow.isSequenceFinished;
    game.sequences.SkipAnimationOld();
    engine->Step(frame);
    return isTold;
  };
  EXPECT_TRUE(isTold("FreePlay"));
  EXPECT_FALSE(isTold("FreePlay"));
  EXPECT_FALSE(isTold("TwoVimmer"));
  for (int time = 0; time < 2; ++time) EXPECT_TRUE(isTold("StoryMode"));
}
