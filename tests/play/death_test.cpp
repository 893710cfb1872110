#include "play/death.h"

#include "play/play_flow.h"
#include "play/song_screen.h"
#include "song_in_play.h"

using namespace quorvel;

// Offers to come back, and waits for the answer. The scene of the last mistake ends when a test says so.
class ReviveOffer : public SongScreen {
 public:
  bool PreGameOver(std::function<void()> onFinish) override {
    cueEnds = onFinish;
    return hasCue;
  }
  bool hasCue = false;
  std::function<void()> cueEnds;
  bool ShowReplayScreen() override { return ++shown > 0; }
  int shown = 0;
  FIELDS(ReviveOffer, SongScreen)
};
REGISTER(ReviveOffer)

class DeathTest : public SongInPlay {
 protected:
  DeathTest() { game.gameUI = offer; }
  ReviveOffer& offer = Object::Make("screen").Add<ReviveOffer>();
};

TEST_F(DeathTest, OffersToComeBackTwice) {
  for (int death = 1; death <= 3; ++death) {
    PlayTo(5);
    game.PreGameOver();
    game.PreGameOver();  // health ran out twice in one frame
    EXPECT_EQ(offer.shown, std::min(death, 2));
    if (death == 3) break;
    EXPECT_FALSE(game.result);
    game.Revival(false);
  }
  EXPECT_EQ(game.result, GameResultType::LOSE);
}

TEST_F(DeathTest, ComesBackALittleEarlierAndIsSafeForAWhile) {
  struct Case {
    double died, goesOnAt;
  };
  for (auto& [died, goesOnAt] : {Case{1, 0}, Case{8, 6}}) {
    PlayTo(died);
    game.PreGameOver();
    Frames(3);
    game.Revival(false);
    EXPECT_NEAR(game.GetCurrentTimePlay(), goesOnAt, 0.05);
    Frames(1);
    EXPECT_NEAR(game.flow.undyingEndTime, goesOnAt + 3, 0.05);
    EXPECT_EQ(State(), GameState::PREPARING) << "until the countdown has passed";
    Frames(2);
    EXPECT_EQ(State(), GameState::PLAYING);
    EXPECT_TRUE(game.flow.canTouchedNote);
  }
}

TEST_F(DeathTest, ComesBackToASongThatCanBePausedAtOnce) {
  for (double moment : {0.1, 1.}) {
    PlayTo(8);
    game.PreGameOver();
    game.Revival(false);
    Frames(moment);
    game.PauseGame();
    Frames(5);
    EXPECT_EQ(State(), GameState::PAUSE) << moment;
    EXPECT_NEAR(game.GetCurrentTimePlay(), 6, 0.05) << moment;
    game.ResumeGame();
    Frames(2.5);
    EXPECT_EQ(State(), GameState::PLAYING) << moment;
    EXPECT_NEAR(game.GetCurrentTimePlay(), 6, 0.05) << "notes come down again, " << moment;
    EXPECT_TRUE(game.IsUnDying()) << moment;
    game.death.numRevival = 0;
  }
}

// Before the offer is there, too: what was still to be told of the death is left out, and the song has its
// end.
TEST_F(DeathTest, IsOverForWhoeverComesBackEarly) {
  for (bool hasCue : {true, false}) {
    PlayTo(5);
    offer.hasCue = hasCue;
    game.mapData->listLoseAnimation = {Object::Make("the last mistake")};
    game.PreGameOver();
    game.Revival(false);
    Frames(1);
    offer.cueEnds();
    Frames(4);
    EXPECT_EQ(State(), GameState::PLAYING) << hasCue;
    EXPECT_EQ(offer.shown, 0) << hasCue;
  }
  Frames(30);
  EXPECT_EQ(game.result, GameResultType::WIN);
}

// The start of play that was on its way does not bring the music early.
TEST_F(DeathTest, AWatchedAdBringsTheLastSecondsOnceMore) {
  PlayTo(8);
  game.PauseGame();
  game.ResumeGame();
  Frames(1.9);  // of two
  game.PauseGame();
  game.death.ResumeGameAndGetReward();
  Frames(0.4);
  EXPECT_EQ(State(), GameState::PREPARING);
  EXPECT_NEAR(game.GetCurrentTimePlay(), 6, 0.05);
  Frames(4);
  EXPECT_EQ(State(), GameState::PLAYING);
  EXPECT_TRUE(game.flow.canTouchedNote);
}

TEST_F(DeathTest, ComesBackToNoOtherSong) {
  PlayTo(5);
  game.PreGameOver();
  game.death.ResumeGameAndGetReward();
  game.initGame(level->GetCurrentSong(), "", 0);
  Frames(1);
  EXPECT_EQ(game.flow.undyingEndTime, 0);
}

// A stage may hurt the player while it is still being told about.
TEST_F(DeathTest, NobodyDiesBeforeTheSongHasBegun) {
  Frames(0.1);
  game.initGame(level->GetCurrentSong(), "", 0);
  game.PreGameOver();
  PlayTo(5);
  EXPECT_EQ(State(), GameState::PLAYING);
  EXPECT_EQ(offer.shown, 0);
}

TEST_F(DeathTest, NobodyFailsInTheTutorial) {
  PlayTo(1);
  game.songID = Song::TutorialId;
  game.play.mode = GameMode::StoryMode;
  game.PreGameOver();
  EXPECT_EQ(State(), GameState::PLAYING);
  game.play.mode = GameMode::FreePlay;  // there it is a song as others are
  game.PreGameOver();
  EXPECT_EQ(State(), GameState::GAME_OVER);
}
