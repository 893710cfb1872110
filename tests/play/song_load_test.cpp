#include "play/song_load.h"

#include "engine/assets/bundle_file.h"
#include "play/play_flow.h"
#include "play/sequences.h"
#include "play/song_result.h"
#include "song_in_play.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"
#include "ui/popups/common_popup.h"

using namespace quorvel;

class SongLoadTest : public SongInPlay {};

TEST_F(SongLoadTest, AWayToPlayChangesItsStages) {
  std::string done;
  auto note = [&](const char* what) {
    return [&done, what]() -> Routine {
      done += what;
      return {};
    };
  };
  game.load.Replace("note skin", note("skin "));
  game.load.Skip("videos");
  game.load.Follow("note skin", "food", note("food "));
  EXPECT_THROW(game.load.Skip("nothing"), std::invalid_argument);
  Frames(0.1);
  EXPECT_EQ(done, "skin food ");
  EXPECT_TRUE(game.flow.isMapLoaded);
}

TEST_F(SongLoadTest, TheMenusChooseForTheNextSongOnly) {
  game.load.Follow("stage", "menus", [this]() -> Routine {
    game.mapData->noteDatas[0] = std::make_shared<TextAsset>();  // on easy there is nothing to sing
    level->gameDifficultMode = Difficulty::easy;
    return {};
  });
  Frames(0.1);
  EXPECT_EQ(game.musicController->levelData->numNote, 2);
  EXPECT_EQ(game.GameController::result.outcome->play.difficulty, Difficulty::normal);
}

TEST_F(SongLoadTest, OneSceneLoadsSeveralSongs) {
  PlayTo(3);
  game.initGame(level->GetCurrentSong(), "", 0);
  EXPECT_NE(State(), GameState::PLAYING);
  EXPECT_EQ(game.GetCurrentTimePlay(), 0);
  Frames(4);
  EXPECT_EQ(State(), GameState::PLAYING);
  EXPECT_NEAR(game.GetCurrentTimePlay(), 2, 0.1);
}

TEST_F(SongLoadTest, TellsThatASongHasNoStage) {
  game.load.Skip("stage");
  Frames(4);
  EXPECT_TRUE(CommonPopup::ins().IsShown());
  EXPECT_EQ(State(), GameState::PREPARING);
}

TEST_F(SongLoadTest, TellsThatSomethingOfASongCannotBeLoaded) {
  game.load.Replace("note skin", []() -> Routine { throw std::runtime_error("damaged"); });
  Frames(4);
  EXPECT_TRUE(CommonPopup::ins().IsShown());
  EXPECT_EQ(State(), GameState::PREPARING);
}

TEST_F(SongLoadTest, TellsThatItsStageIsNone) {
  WriteFile(home / "maps/tilt.json", R"({"name": "a lamp"})");
  Assets::AddRoot(home);
  game.background = Object::Make("background");
  game.load.Replace("stage", [this] { return game.load.LoadMap(level->GetCurrentSong()); });
  Frames(4);
  EXPECT_TRUE(CommonPopup::ins().IsShown());
  EXPECT_EQ(State(), GameState::PREPARING);
}

TEST_F(SongLoadTest, ASongWithoutNotesIsNotWonButLeft) {
  WriteFile(home / "scenes" / (SceneController::GetHomeSceneName() + ".json"), "{}");
  Assets::AddRoot(home);
  game.chart = R"({"song": {"notes": [{"sectionNotes": []}]}})";
  const int coins = PlayerData::GetCoin();
  Frames(30);
  EXPECT_FALSE(game.result);
  EXPECT_EQ(PlayerData::GetCoin(), coins);
  ASSERT_TRUE(CommonPopup::ins().IsShown());
  CommonPopup::ins().OnClickButton1();
  Frames(2);
  EXPECT_EQ(Scenes::ActiveName(), SceneController::GetHomeSceneName());
}

TEST_F(SongLoadTest, ADownloadedSongBringsAnIntro) {
  const std::string stage = R"({"components": [{"type": "MapData"}]})", noise(2000, '.');
  const std::string intro = R"({"components": [{"type": "Animator", "controller": "@maps/wave"}]})";
  const std::string wave = R"({"clips": {"Wave": {"length": 2}}, "start": "Wave", "states": {"Wave": {}}})";
  WriteFile(home / "bundles/tilt", BundleFile::Pack("tilt", {{"maps/tilt.json", stage},
                                                             {"maps/tilt-intro.json", intro},
                                                             {"maps/wave.animator.json", wave},
                                                             {"noise.txt", noise}}));
  SongPtr song = level->GetCurrentSong();
  song->isIncludeInBuild = false;
  song->StartAnimationTemplateId = "tilt-intro";
  song->songUrlCollection.songUrls.emplace_back().assetUrl = "http://songs.example/tilt";
  GameConfig.IS_SHOW_ANIMATION_START_END_IN_FREEPLAY = 1;
  game.background = Object::Make("background");
  game.load.Replace("stage", [this, song] { return game.load.LoadMap(song); });
  game.load.Follow("stage", "song", [this]() -> Routine {
    game.BringSong();
    return {};
  });
  Frames(1);
  ASSERT_EQ(game.sequences.sequenceObjects.size(), 1);
  const Ref<Object> shown = game.sequences.sequenceObjects.front();
  ASSERT_TRUE(shown);
  EXPECT_TRUE(shown->IsActive());
  Frames(1.5);
  EXPECT_FALSE(shown);
  EXPECT_TRUE(game.flow.isSequenceFinished);
}

TEST_F(SongLoadTest, AStagesOwnEndStandsBesideTheStage) {
  game.background = Object::Make("background");
  Ref<Object> end;
  game.load.Follow("stage", "end", [&]() -> Routine {
    end = Object::Make("end", &game.mapData->Owner());
    game.mapData->animCustomGameOver = end->Add<Animator>();
    return {};
  });
  Frames(0.1);
  ASSERT_TRUE(end);
  EXPECT_EQ(end->Parent(), game.background->Parent());
  const Ref<Object> before = end;
  game.initGame(level->GetCurrentSong(), "", 0);
  EXPECT_FALSE(before) << "it goes with its stage";
}
