#include "ui/scenes/scene_controller.h"

#include "catalogue/events.h"
#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "engine/assets/bundle_file.h"
#include "engine/store/files.h"
#include "engine/web/web.h"
#include "engine/widgets/back_key.h"
#include "screen_test.h"
#include "server/local_server.h"
#include "ui/popups/common_popup.h"
#include "ui/popups/scene_loading.h"
#include "ui/scenes/screens.h"

using namespace quorvel;

namespace {

struct Bell : DoTrigger {
  static inline int rings = 0;
  void Trigger() override { ++rings; }
  FIELDS(Bell, DoTrigger)
};
REGISTER(Bell)

// Scenes that hold a controller and a bell that it rings, and a screen that opens over them.
class Changes : public ScreenTest {
 protected:
  Changes() {
    Assets::Reset();
    Assets::AddRoot(home);  // its scenes come first
    Assets::AddRoot("assets");
    for (const char* name : {"Home", "Shop", "Game", "GameLandscape"})
      WriteFile(home / "scenes" / (std::string(name) + ".json"), R"({
        "components": [{"type": "SceneController", "listTrigger": ["/"]}, {"type": "Bell"}]})");
    WriteFile(home / "screens/friends.json", "{}");
    Bell::rings = 0;
    Open("Home");
  }
  void Open(const std::string& scene) {
    Scenes::Load(scene);
    Frame();
    Frame();
  }
  SceneController& Controller() { return *world.ActiveScene().Get<SceneController>(); }

  SongStart Start(const std::string& id, bool isHere) {
    auto catalogue = std::make_shared<SongData>();
    Song& song = catalogue->listSong.emplace_back();
    song.id = id;
    song.weekId = "week";
    song.isIncludeInBuild = isHere;
    auto& level = world.Kept().Add<LevelController>();
    level.PrepareListSong(catalogue);
    return {.play = level.MakePlay(level.songs.GetSong(id), GameMode::FreePlay, Difficulty::hard)};
  }
};

TEST_F(Changes, AWayToPlayEndsInItsOwnResultIfItHasOne) {
  EXPECT_EQ(SceneController::GetResultSceneName(GameMode::FreePlay), "GameResult");
  EXPECT_EQ(SceneController::GetResultSceneName(GameMode::Challenge), "ChallengeGameResult");
}

TEST_F(Changes, OnlyTheFirstOfASceneCounts) {
  Controller().LoadScene("Shop");
  Controller().LoadScene("Game");
  EXPECT_EQ(Bell::rings, 1);
  Frame();
  EXPECT_TRUE(SceneLoading::Instance().IsLoading());
  EXPECT_EQ(Scenes::ActiveName(), "Home");  // until the overlay covers it
  Play(0.3f);
  EXPECT_EQ(Scenes::ActiveName(), "Shop");
  EXPECT_TRUE(SceneLoading::Instance().IsLoading());  // the new scene ends it when it is ready
}

TEST_F(Changes, AMissingSceneLocksNothing) {
  Controller().LoadScene("Nowhere");
  Play(0.3f);
  EXPECT_FALSE(SceneLoading::Instance().IsLoading());
  Controller().LoadScene("Shop");
  Play(0.3f);
  EXPECT_EQ(Scenes::ActiveName(), "Shop");
}

TEST_F(Changes, TheScreenTurnsForWideWaysToPlay) {
  Controller().LoadScene("GameLandscape");
  Play(0.3f);
  EXPECT_EQ(Screen::The().GetOrientation(), Orientation::landscape);
  SceneController::SetScreenOrientation("GameDownToUp");
  EXPECT_EQ(Screen::The().GetOrientation(), Orientation::portrait);
  SceneController::SetScreenOrientation("GameDownToUpLandscape");
  EXPECT_EQ(Screen::The().GetOrientation(), Orientation::landscape);
}

TEST_F(Changes, AllLieAsTheWindowButWideSongs) {
  Screen::The().SetWindow({1920, 1080});
  SceneController::SetScreenOrientation("Home");
  EXPECT_EQ(Screen::The().Size(), Vec2(1920, 1080));
  Screen::The().SetWindow({600, 1000});
  EXPECT_EQ(Screen::The().Size(), Vec2(1080, 1920));
  SceneController::SetScreenOrientation("GameLandscape");
  EXPECT_EQ(Screen::The().Size(), Vec2(1920, 1080));
  SceneController::SetScreenOrientation("Game");
  EXPECT_EQ(Screen::The().Size(), Vec2(1080, 1920));
  Screen::The().SetWindow({1080, 1920});
}

TEST_F(Changes, ASceneComesBackWithItsSubScreen) {
  EXPECT_FALSE(Screens::IsAnyOpen());
  Controller().OpenSubScreen("friends");
  Open("Shop");
  EXPECT_FALSE(Screens::IsAnyOpen());
  Open("Home");
  EXPECT_TRUE(Screens::IsAnyOpen());
  Screens::Close();
  Open("Home");
  EXPECT_FALSE(Screens::IsAnyOpen());
}

TEST_F(Changes, ASongOfTheGameStartsAtOnce) {
  std::vector<float> progress;
  SongStart start = Start("salt", true);
  start.onProgress = [&](float part) { progress.push_back(part); };
  Controller().Run(Controller().LoadGameSceneWithSong(start));
  Play(0.3f);
  EXPECT_THAT(progress, testing::ElementsAre(1));
  EXPECT_EQ(LevelController::ins->GetCurrentSong()->id, "salt");
  EXPECT_EQ(LevelController::ins->gameDifficultMode, Difficulty::hard);
  EXPECT_EQ(Scenes::ActiveName(), "Game");
}

TEST_F(Changes, ASongIsSungAsItWasTappedWhateverIsChosenMeanwhile) {
  const SongStart start = Start("salt", true);
  auto& level = *LevelController::ins;
  Controller().Run(Controller().LoadGameSceneWithSong(start));
  Frame();
  level.SetGameMode(GameMode::FreePlayLandscape);
  level.gameDifficultMode = Difficulty::easy;
  level.tapAreaControlMode = 4;
  Play(0.3f);
  EXPECT_EQ(Scenes::ActiveName(), "Game");
  const quorvel::Play& play = level.presentPlay;
  EXPECT_EQ(play.mode, GameMode::FreePlay);
  EXPECT_EQ(play.difficulty, Difficulty::hard);
  EXPECT_EQ(play.tapAreaControlMode, 1);
}

TEST_F(Changes, WhoHasSungIsBackWhereTheSongWasChosen) {
  SongStart start = Start("salt", true);
  Screens::Open("friends", "Ann");
  start.play.from = SceneController::Here();
  Controller().Run(Controller().LoadGameSceneWithSong(start));
  Play(0.3f);
  EXPECT_EQ(Scenes::ActiveName(), "Game");
  EXPECT_FALSE(Screens::IsAnyOpen());
  Controller().GoBack(SceneController::Here());  // as from a song that was tapped on its result
  Play(0.3f);
  EXPECT_EQ(Scenes::ActiveName(), "Home");
  EXPECT_EQ(Screens::GetSeen().screen, "friends");
  EXPECT_EQ(Screens::GetSeen().about, "Ann");
}

TEST_F(Changes, WhoCancelsADownloadIsStillInTheMenu) {
  backend::LocalServer server({});
  server.faults.Set("/", backend::Fault::stall);
  WebClient web;
  const SongStart start = Start("far", false);
  Screens::Open("friends");
  start.play.song->songUrlCollection.songUrls.emplace_back().assetUrl = server.Url() + "/far";
  for (const bool hasKeys : {true, false}) {
    Controller().Run(Controller().LoadGameSceneWithSong(start));
    Play(hasKeys ? 1 : 11);
    hasKeys ? BackKey::Press() : Tap("CANCEL");
    Play(0.5f);
    EXPECT_EQ(Scenes::ActiveName(), "Home");
    EXPECT_EQ(Screens::GetSeen().screen, "friends");
    EXPECT_FALSE(SceneLoading::Instance().IsLoading());
  }
  Controller().LoadScene("Shop");
  Play(0.3f);
  EXPECT_EQ(Scenes::ActiveName(), "Shop");
}

TEST_F(Changes, ASongThatCannotBeFetchedLeavesThePlayerWhereItWasChosen) {
  namesAreSongs.reset();
  Screens::Open("friends");
  Controller().Run(Controller().LoadGameSceneWithSong(Start("far", false)));
  Play(0.5f);
  EXPECT_FALSE(SceneLoading::Instance().IsLoading());
  EXPECT_TRUE(IsTextShown("sId: far"));
  Tap("OK");
  Play(0.3f);
  EXPECT_EQ(Screens::GetSeen().screen, "friends");
  EXPECT_FALSE(CommonPopup::ins().IsShown());
}

TEST_F(Changes, ASongThatLacksAnythingIsNeitherBegunNorKept) {
  namesAreSongs.reset();
  backend::LocalServer server({.content = home / "server"});
  WebClient web;
  SetDataFolder(home / "player");
  const SongStart start = Start("far", false);
  start.play.song->songUrlCollection.songUrls.emplace_back().assetUrl = server.Url() + "/far";
  const std::string chart = R"({"song": {"bpm": 120, "notes": [{"sectionNotes": [[2000, 0, 0]]}]}})";
  const std::string music = ReadFile("tests/engine/media/files/click.ogg").value();
  const std::string map = R"({"components": [
      {"type": "MapData", "musicInst": "@Level/far_Inst", "noteDatas": ["@Level/far"]}]})";
  const struct {
    const char* what;
    std::string stage, map, chart, music;
  } cases[] = {
      {"another song", "near", map, chart, music},   {"no stage", "far", "{}", chart, music},
      {"a damaged stage", "far", "{", chart, music}, {"no notes", "far", map, "{}", music},
      {"damaged music", "far", map, chart, "la la"}, {"all that it needs", "far", map, chart, music}};
  for (auto& [what, stage, map, chart, music] : cases) {
    WriteFile(home / "server/far", BundleFile::Pack("far", {{"maps/" + stage + ".json", map},
                                                            {"Level/far.json", chart},
                                                            {"Level/far_Inst.ogg", music},
                                                            {"noise.txt", std::string(2000, '.')}}));
    Controller().Run(Controller().LoadGameSceneWithSong(start));
    const bool isWhole = std::string_view(what) == "all that it needs";
    auto isOver = [&] { return isWhole ? Scenes::ActiveName() == "Game" : IsTextShown("cannot be played"); };
    for (int frames = 0; frames < 5000 && !isOver(); ++frames) {
      web.Frame();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      Frame();
    }
    EXPECT_TRUE(isOver()) << what << DescribeShown();
    EXPECT_EQ(std::filesystem::exists(home / "player/bundles/far"), isWhole) << what;
    CommonPopup::ins().Hide();
    Play(0.5f);
  }
}

}  // namespace
