#include "catalogue/level_controller.h"

#include "content/remote_config.h"
#include "core/modes.h"
#include "engine/driver/engine.h"
#include "engine/objects/background.h"
#include "engine/objects/scene.h"
#include "some_songs.h"

using namespace quorvel;

class LevelControllerTest : public SomeSongs {
 protected:
  SongDataPtr catalogue = Catalogue({{"shop", {"tutorial"}}, {"quay", {"salt", "rope"}}, {"hill", {"dusk"}}});
  LevelController& level = Start(catalogue);
};

TEST_F(LevelControllerTest, FindsTheSongThatIsMeant) {
  struct Case {
    GameMode mode;
    std::string wanted, found;
  };
  level.ChooseWeek(1);
  for (auto& [mode, wanted, found] :
       {Case{GameMode::StoryMode, "", "salt"}, Case{GameMode::FreePlay, "rope(Clone)", "rope"},
        Case{GameMode::FreePlay, "nothing", "tutorial"}}) {
    level.scores.currentScore = 7;
    level.StartGame(mode, wanted, false);
    EXPECT_EQ(IdOf(level.GetCurrentSong()), found);
    EXPECT_EQ(level.presentPlay.song, level.GetCurrentSong());
    EXPECT_EQ(level.scores.currentScore, 0);
  }
}

TEST_F(LevelControllerTest, GoesOnInFreePlayToTheEndOfTheList) {
  level.StartGame(GameMode::FreePlay, "rope", false);
  EXPECT_EQ(IdOf(level.NextSong()), "dusk");
  EXPECT_EQ(level.currentWeek(), 2);
  EXPECT_EQ(IdOf(level.NextSong()), "dusk");
  EXPECT_EQ(IdOf(level.PreviousSong()), "rope");
  GameConfig.MAX_WEEK_SHOW_IN_GAME = 1;
  EXPECT_EQ(level.NextSong(), nullptr);

  GameConfig.MAX_WEEK_SHOW_IN_GAME = 2;
  Play own{.song = level.songs.GetSong("salt")};
  own.BringMusic("Mine", "Ann", std::make_shared<Clip>(), nullptr, {});
  level.StartGame(own);
  EXPECT_EQ(level.NextSong(), nullptr) << "the player's own music stands alone";
}

TEST_F(LevelControllerTest, KeepsTheDifficultyThatThePlayerHasChosen) {
  const auto sing = [&](GameMode mode, Difficulty difficulty) {
    level.StartGame(level.MakePlay(level.songs.GetSong("salt"), mode, difficulty));
    EXPECT_EQ(level.presentPlay.difficulty, difficulty);
    return level.gameDifficultMode;
  };
  EXPECT_EQ(sing(GameMode::FreePlay, Difficulty::easy), Difficulty::easy);
  EXPECT_EQ(sing(GameMode::CharacterTestV2, Difficulty::hard), Difficulty::easy) << "no solo is another";
  EXPECT_EQ(sing(GameMode::Food, Difficulty::hell), Difficulty::easy);
}

TEST_F(LevelControllerTest, ChangesTheSongInTheMiddleOfOne) {
  int reloads = 0;
  const auto scene = LevelController::ReloadPlayScene.Answer([&] { ++reloads; });
  level.StartGame(GameMode::FreePlay, "tutorial", false);
  level.NextLevel();
  EXPECT_EQ(IdOf(level.presentPlay.song), "salt");
  level.ChangeWeek(2);
  EXPECT_EQ(IdOf(level.GetCurrentSong()), "dusk");
  level.NextLevel();
  level.ChangeLevel(99);
  EXPECT_EQ(IdOf(level.GetCurrentSong()), "dusk");
  level.ChangeLevelId("rope");
  EXPECT_EQ(reloads, 3);

  LogCapture log;
  level.ChangeLevelId("nothing");
  EXPECT_TRUE(log.Has("Can not find level id nothing"));
  EXPECT_EQ(level.currentSongId(), 0);
  EXPECT_EQ(reloads, 3);
}

TEST_F(LevelControllerTest, NumbersWeeksAnewWhenRemoteValuesOrderTheMods) {
  LevelController& level = Start(Catalogue({{"quay", {"salt"}}, {"pier", {"tilt"}}}));
  GameConfig.LIST_MOD_ID_SORTED = "pier";
  RemoteConfig::onRemoteConfigLoad();
  EXPECT_EQ(level.weeks.GetWeekIdByWeek(level.songs.GetSong("tilt")->week), "pier");
  EXPECT_TRUE(level.weeks.IsWeekUnlocked(GameMode::StoryMode, 0)) << "somewhere the story has to begin";
}

TEST_F(LevelControllerTest, GivesWayToTheOneThatIsThere) {
  auto events = Catalogue({{"e", {"event"}}});
  Ref<LevelController> second = Object::Make("Again").Add<LevelController>(
      [&](LevelController& made) { made.eventSongData = made.songData = events; });
  world->Frame(0.1f);
  EXPECT_FALSE(second);
  EXPECT_EQ(LevelController::ins.Get(), &level);
  EXPECT_EQ(level.eventSongData, events);
  EXPECT_EQ(level.songData, catalogue);
}

TEST(RemoteValues, LeaveTheDifficultyOfASongUntilTheNextMenu) {
  {
    Engine engine{{.headless = true, .seed = 1}};
    auto& level = Object::Make("LevelController").Add<LevelController>([](LevelController& made) {
      made.songData = Catalogue({{"quay", {"salt"}}});
    });
    Object::Make("Remote values").Add<RemoteConfig>();
    RemoteConfig::Arrive(R"({"DGDMODE": 0})");
    level.gameDifficultMode = Difficulty::hard;
    level.StartGame(GameMode::FreePlay, "salt", false);
    for (auto& [scene, difficulty] : {std::pair<std::string, Difficulty>{"Game", Difficulty::hard},
                                      {"GameResult", Difficulty::hard},
                                      {"Home", Difficulty::easy}}) {
      Scenes::loaded(scene);
      engine.Step(0.1f);
      EXPECT_EQ(level.gameDifficultMode, difficulty) << scene;
    }
  }
  RemoteConfig::Forget();
  GameConfig = {};
}
