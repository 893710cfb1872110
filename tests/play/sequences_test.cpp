#include "play/sequences.h"

#include "core/modes.h"
#include "engine/motion/video_player.h"
#include "play/play_flow.h"
#include "play/song_load.h"
#include "play/song_result.h"
#include "song_in_play.h"
#include "stage/in_game_animation_control.h"
#include "stage/map_data.h"

using namespace quorvel;

// Is read for a second.
class Sheet : public Component, public Told {
 public:
  void Load(const std::string& textId, std::function<void()>) override {
    text = textId;
    Owner().SetActive(true);
    After(1, [this] { Owner().SetActive(false); });
  }
  std::string text;  // none: it was never shown
  FIELDS(Sheet, Component)
};
REGISTER(Sheet)

class StageOnly : public SongScreen {
 public:
  void StartAnimation() override { isOn = true; }
  void EndAnimation() override { isOn = false; }
  bool isOn = false;
  FIELDS(StageOnly, SongScreen)
};
REGISTER(StageOnly)

class SequencesTest : public SongInPlay {
 protected:
  SequencesTest() {
    game.gameUI = stageOnly;
    GameConfig.IS_SHOW_ANIMATION_START_END_IN_FREEPLAY = 1;
    game.load.Follow("stage", "pages", [this]() -> Routine {
      game.mapData->listStartAnimation = {pages.begin(), pages.end()};
      return {};
    });
  }
  Sheet& Add(bool canIgnore = true) {
    Object& made = Object::Make("page");
    made.SetActive(false);
    made.Add<InGameAnimationControl>().canIgnore = canIgnore;
    pages.push_back(made);
    return made.Add<Sheet>();
  }
  // How long the start of the song is still held.
  double Held() {
    double seconds = 0;
    for (; !game.flow.isSequenceFinished && seconds < 9; seconds += 1 / 60.) Frame();
    return seconds;
  }

  StageOnly& stageOnly = Object::Make("screen").Add<StageOnly>();
  std::vector<Ref<Object>> pages;
};

TEST_F(SequencesTest, HoldTheSongUntilEverythingWasShown) {
  Sheet& first = Add();
  pages.push_back(Object::Make("nothing to show"));
  pages.push_back(Object::Make("a video that is missing").Add<VideoPlayer>().Owner());
  Add();
  Frames(0.5);
  EXPECT_EQ(first.text, "maps/tiltDialogue");
  EXPECT_TRUE(stageOnly.isOn);
  EXPECT_NEAR(Held(), 1.5, 0.2);
  EXPECT_FALSE(stageOnly.isOn) << "nothing is left to skip";
  EXPECT_FALSE(pages[0]) << "the song needs them no longer";
  PlayTo(1);
  EXPECT_TRUE(game.isPlaying());
}

TEST_F(SequencesTest, BelongToTheStoryUnlessTheConfigurationSaysOtherwise) {
  Frame();  // the scene starts
  for (auto [mode, inFreePlay, isHeld] : {std::tuple(GameMode::FreePlay, 0, false),
                                          {GameMode::FreePlay, 1, true},
                                          {GameMode::FreePlay, 1, false},  // it is known by now
                                          {GameMode::StoryMode, 0, true}}) {
    GameConfig.IS_SHOW_ANIMATION_START_END_IN_FREEPLAY = inFreePlay;
    game.play.mode = mode;
    pages.clear();
    Add();
    game.initGame(level->GetCurrentSong(), "", 0);
    EXPECT_EQ(Held() > 0.5, isHeld) << NameOf(mode) << inFreePlay;
  }
}

TEST_F(SequencesTest, AreNotToldAgainToWhoeverStartsOver) {
  Frame();  // the scene starts
  game.play.mode = GameMode::StoryMode;
  for (bool startsOver : {false, true, false}) {
    game.play.isSungAgain = startsOver;
    pages.clear();
    Add();
    game.initGame(level->GetCurrentSong(), "", 0);
    EXPECT_EQ(Held() > 0.5, !startsOver);
  }
}

TEST_F(SequencesTest, AnotherSongShowsItsOwn) {
  Add();
  Frames(0.5);
  pages.clear();
  Sheet& next = Add();
  game.initGame(level->GetCurrentSong(), "", 0);
  Frames(0.5);
  EXPECT_NE(next.text, "") << "the one before it was interrupted";
}

TEST_F(SequencesTest, ASkipLeadsToTheNextThatMustBeSeen) {
  Add();
  Sheet& passedOver = Add();
  Sheet& mustBeSeen = Add(false);
  Sheet& after = Add();
  Frames(0.5);
  game.SkipAnimation();
  Frames(0.5);
  EXPECT_EQ(passedOver.text, "");
  EXPECT_NE(mustBeSeen.text, "");
  game.SkipAnimation();
  Frames(0.1);
  EXPECT_FALSE(game.flow.isSequenceFinished) << "this one cannot be skipped";
  Frames(0.5);
  EXPECT_NE(after.text, "");
  game.SkipAnimation();
  EXPECT_TRUE(game.flow.isSequenceFinished);
}

TEST_F(SequencesTest, AWonSongIsWonOnce) {
  PlayTo(1);
  Add();
  game.mapData->listEndAnimation = {pages.begin(), pages.end()};
  game.EndSong();
  Frames(0.5);
  EXPECT_FALSE(game.result);
  game.SkipAnimation();
  EXPECT_EQ(game.result, GameResultType::WIN);
  game.result.reset();
  game.SkipAnimation();
  Frames(2);
  EXPECT_FALSE(game.result);
}
