#include "play/play_flow.h"

#include "engine/motion/video_player.h"
#include "gif_of.h"
#include "song_in_play.h"
#include "ui/popups/common_popup.h"

using namespace quorvel;

class PlayFlowTest : public SongInPlay {
 protected:
  // Where the notes are, in seconds of the song. Its music has not begun while this is below 0.
  double NotesAt() const {
    return double(game.flow.clock.currentTimeSpawnLine) - double(game.flow.clock.timeMoving);
  }
};

TEST_F(PlayFlowTest, StartsTheMusicWhenTheFirstNotesHaveComeDown) {
  for (double rate : {30., 60., 240.}) {
    game.initGame(level->GetCurrentSong(), "", 0);
    double waited = 0;
    for (; State() != GameState::PLAYING && waited < 9; waited += 1 / rate) Frame(1 / rate);
    EXPECT_NEAR(waited, 1, 3 / rate) << "the countdown, less a note's way";
    Frame(1 / rate);
    EXPECT_NEAR(NotesAt(), -1, 2 / rate);
    Frames(3, rate);
    EXPECT_NEAR(NotesAt(), 2, 3 / rate);
    EXPECT_FLOAT_EQ(float(NotesAt()), game.GetCurrentTimePlay());
  }
}

// They move by what has been heard since the last frame, however long that was.
TEST_F(PlayFlowTest, NotesFollowTheMusicThroughHitches) {
  PlayTo(1);
  double before = NotesAt(), heard = 1 / 60.;
  for (double step : {1 / 30., 1 / 240., 0.25, 1 / 60., 0.1, 0.25, 0.25, 1 / 60., 1 / 60., 0.2}) {
    Frame(step);
    EXPECT_NEAR(NotesAt() - before, heard, 0.001) << "before a frame of " << step;
    before = NotesAt();
    heard = step;
  }
}

TEST_F(PlayFlowTest, APauseHoldsEverythingWhereItIs) {
  struct Case {
    const char* moment;
    double before;  // seconds from the start of the countdown
    double songTime;
  };
  for (auto& [moment, before, songTime] :
       {Case{"in the countdown", 0.5, 0}, Case{"before the music", 1.5, 0}, Case{"in the song", 5, 3}}) {
    game.initGame(level->GetCurrentSong(), "", 0);
    Frames(before);
    game.PauseGame();
    const double notesAt = NotesAt();
    Frames(4);
    EXPECT_EQ(State(), GameState::PAUSE) << moment;
    EXPECT_NEAR(game.GetCurrentTimePlay(), songTime, 0.06) << moment;
    game.ResumeGame();
    for (int i = 0; i < 300 && State() != GameState::PLAYING; ++i) Frame();
    Frame();
    if (songTime > 0) {
      EXPECT_NEAR(NotesAt(), notesAt, 0.06) << moment;
    }
    Frames(2);
    EXPECT_EQ(State(), GameState::PLAYING) << moment;
    EXPECT_FLOAT_EQ(float(NotesAt()), game.GetCurrentTimePlay()) << moment;
    EXPECT_GT(game.GetCurrentTimePlay(), songTime + 0.9) << moment;
  }
}

TEST_F(PlayFlowTest, AFilmThatIsOverDoesNotComeAgainAfterAPause) {
  PlayTo(0.1);
  auto& film = Object::Make("film", &game.mapData->Owner()).Add<VideoPlayer>();
  film.Open(std::make_shared<std::string>(GifOf({red, green})));
  film.Play();
  Frames(1);
  ASSERT_FALSE(film.IsPlaying());
  game.PauseGame();
  game.ResumeGame();
  Frames(2.1);
  EXPECT_EQ(State(), GameState::PLAYING);
  EXPECT_FALSE(film.IsPlaying());
}

TEST_F(PlayFlowTest, ThingsOfTheStageMoveAfterAPauseAsFastAsBeforeIt) {
  PlayTo(0.1);
  auto& windmill = Object::Make("windmill", &game.mapData->Owner()).Add<Animator>();
  for (float speed : {1.f, 0.f, 2.f}) {
    windmill.speed = speed;
    game.PauseGame();
    EXPECT_EQ(windmill.speed, 0);
    game.ResumeGame();
    Frames(2.1);
    EXPECT_EQ(windmill.speed, speed);
  }
}

TEST_F(PlayFlowTest, WhatIsOverStaysOver) {
  for (auto end : {&PlainGame::PreGameOver, &PlainGame::EndSong}) {
    game.initGame(level->GetCurrentSong(), "", 0);
    Frames(0.5);  // in the countdown
    (game.*end)();
    const GameState over = State();
    game.PauseGame();
    game.ResumeGame();
    game.flow.ChangeOutput();
    game.PreGameOver();
    Frames(5);
    EXPECT_EQ(State(), over);
    EXPECT_EQ(game.GetCurrentTimePlay(), 0);
    EXPECT_EQ(game.begun, 0);
  }
}

TEST_F(PlayFlowTest, ATutorialHoldsNotesAndMusic) {
  Frames(1.5);  // the first notes are on their way
  game.flow.PauseTutorial();
  Frames(3);
  EXPECT_EQ(game.GetCurrentTimePlay(), 0);
  game.flow.ResumeTutorial();
  Frames(1.5);
  EXPECT_NEAR(game.GetCurrentTimePlay(), 1, 0.1);
  game.flow.PauseTutorial();
  Frames(3);
  game.flow.ResumeTutorial();
  Frame();
  EXPECT_NEAR(game.GetCurrentTimePlay(), 1, 0.1);
}

TEST_F(PlayFlowTest, AnotherOutputBringsTheNotesDownOnceMore) {
  PlayTo(5);
  studio.mixer.SetOutput({"", 0, true});
  Frames(1);
  EXPECT_NEAR(game.GetCurrentTimePlay(), 5, 0.05);
  CommonPopup::ins().OnClickButton1();
  for (int i = 0; i < 300 && State() != GameState::PLAYING; ++i) Frame();
  Frame();
  EXPECT_NEAR(NotesAt(), 5 - double(game.flow.clock.timeMoving), 0.1);
  Frames(2);
  EXPECT_NEAR(game.GetCurrentTimePlay(), 6, 0.1);
}

TEST_F(PlayFlowTest, APauseRightAfterAnotherOutputTakesThePlaceOfItsQuestion) {
  PlayTo(5);
  studio.mixer.SetOutput({"", 0, true});
  Frames(0.2);
  game.PauseGame();
  game.ResumeGame();
  Frames(4);
  EXPECT_FALSE(CommonPopup::ins().IsShown());
  EXPECT_NEAR(game.GetCurrentTimePlay(), 7, 0.1);
}

TEST_F(PlayFlowTest, ASongEndsAndIsWon) {
  PlayTo(19.7);
  Frames(0.5);
  EXPECT_EQ(State(), GameState::PRE_GAME_OVER);
  EXPECT_EQ(game.result, GameResultType::WIN);
}
