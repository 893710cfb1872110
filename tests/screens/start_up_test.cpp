#include "ads/analytics.h"
#include "ads_by_hand.h"
#include "catalogue/events.h"
#include "catalogue/level_controller.h"
#include "catalogue/song_data_loader_controller.h"
#include "core/modes.h"
#include "core/values/player_data.h"
#include "engine/media/media_files.h"
#include "engine/motion/video_player.h"
#include "engine/web/web.h"
#include "online/client/scripted_server.h"
#include "screens/mode_select_controller.h"
#include "ui/popups/common_popup.h"
#include "ui/popups/scene_loading.h"
#include "ui/screen_test.h"

using namespace quorvel;

namespace {

// A program that begins with the title screen.
class StartUp : public ScreenTest {
 protected:
  StartUp() {
    PlayerData::IsAppJustStarted = true;
    PlayerData::IsTutorialPlay = false;
    Analytics::Forget();
  }
  void Start() {
    PlayerData::IsAppJustStarted = true;
    Scenes::Load("Home");
    Play(0.5f);
  }
};

}  // namespace

TEST_F(StartUp, TheSecondOneLeadsToTheMenu) {
  PlayerData::SetNumberTimePlayGame(1);
  AdsByHand ads;
  ads.Restart();
  Start();
  EXPECT_FALSE(SceneLoading::Instance().IsLoading());
  EXPECT_EQ(ads.started, " ");
  EXPECT_EQ(PlayerData::GetNumberTimePlayGame(), 2);
  EXPECT_EQ(Scenes::ActiveName(), "Home");  // it waits for the player
  TapAt({540, 900});
  EXPECT_EQ(Scenes::ActiveName(), "ModeSelect5");

  PlayerData::SetCountryCode("VN");
  Scenes::Load("Home");  // the player comes back
  Play(0.5f);
  EXPECT_EQ(PlayerData::GetNumberTimePlayGame(), 2);
  ASSERT_EQ(Analytics::Sent().size(), 1);  // once for each version
  EXPECT_EQ(Analytics::Sent()[0].Text(), "design Application:Version:" + GameConfig.GAME_VERSION_STR);
}

TEST_F(StartUp, TheFirstOneLeadsIntoASong) {
  HaveScene("Game");
  auto catalogue = std::make_shared<SongData>();
  catalogue->listSong.resize(2);
  catalogue->listSong[1].id = "first-steps";
  world.Kept().Add<LevelController>().PrepareListSong(catalogue);
  GameConfig.TUTORIAL_SONG_ID = "first-steps";
  for (float waited : {0.02f, 0.5f}) {  // an early tap leads there, too
    PlayerData::SetNumberTimePlayGame(0);
    PlayerData::IsAppJustStarted = true;
    Scenes::Load("Home");
    Play(waited);
    TapAt({540, 900});
    Play(0.5f);
    EXPECT_EQ(Scenes::ActiveName(), "Game") << waited;
    EXPECT_EQ(LevelController::ins->GetCurrentSong()->id, "first-steps");
    EXPECT_TRUE(LevelController::ins->IsStoryMode());
    EXPECT_TRUE(PlayerData::IsTutorialPlay);
    LevelController::ins->StartGame(GameMode::FreePlay, "first-steps", false);
    EXPECT_FALSE(PlayerData::IsTutorialPlay) << "another song was begun instead";
  }
}

TEST_F(StartUp, ShowsAFilmOnceAndOnlyToWhoeverWantsIt) {
  WriteFile(home / "scenes/Premiere.json", R"({"extends": "scenes/Home", "components": [
    {"type": "GameIntroController", "listGameIntroData": [{"url": "opening.webm"}, {"url": "sequel.webm"}]}]})");
  for (auto film : {"opening.webm", "sequel.webm"}) WriteFile(home / film, ReadMediaFile("red-blue.webm"));
  Assets::AddRoot(home);
  PlayerData::SetNumberTimePlayGame(1);
  auto start = [&] {
    PlayerData::IsAppJustStarted = true;
    Scenes::Load("Premiere");
    Play(0.5f);
    const Ref<VideoPlayer> film = world.ActiveScene().InChildren<VideoPlayer>();
    return film && film->IsPlaying();
  };
  EXPECT_TRUE(start());
  Play(2.5f);
  EXPECT_FALSE(FindShown("Film")) << "it has come to its end";
  EXPECT_TRUE(start());
  Tap("Skip");
  EXPECT_FALSE(FindShown("Film"));
  EXPECT_EQ(Scenes::ActiveName(), "Premiere") << "that tap began nothing";
  EXPECT_FALSE(start()) << "both are known by now";
  TapAt({540, 900});
  EXPECT_EQ(Scenes::ActiveName(), "ModeSelect5");
}

TEST_F(StartUp, AnswersTheFirstTap) {
  PlayerData::SetNumberTimePlayGame(1);
  for (float already : {0.02f, 0.1f}) {  // the overlay stands there, or still fades
    Scenes::Load("Home");
    Play(already);
    TapAt({540, 900});
    Play(0.5f);
    EXPECT_EQ(Scenes::ActiveName(), "ModeSelect5");
  }
}

TEST_F(StartUp, NobodyHasToWaitForNewSongs) {
  PlayerData::SetNumberTimePlayGame(1);
  WebClient web;  // nothing ever comes of what it is asked
  GameConfig.IS_CALL_API_REQUEST = 1;
  GameConfig.SONG_DATA_URL = "http://songs.example/SongData";
  Start();
  EXPECT_TRUE(SceneLoading::Instance().IsLoading());
  Tap("Skip");
  Play(0.5f);
  Tap("No");
  Play(0.5f);
  EXPECT_TRUE(SceneLoading::Instance().IsLoading());
  Tap("Skip");
  Play(0.5f);
  Tap("Yes");
  Play(0.5f);
  EXPECT_FALSE(SceneLoading::Instance().IsLoading());
  EXPECT_FALSE(CommonPopup::ins().IsShown());
  TapAt({540, 900});
  EXPECT_EQ(Scenes::ActiveName(), "ModeSelect5");
}

TEST_F(StartUp, WithoutItsServersStillLeadsToSongsThatOnePractises) {
  PlayerData::SetNumberTimePlayGame(1);
  world.Kept().Add<LevelController>().PrepareListSong(std::make_shared<SongData>());
  GameConfig.IS_ENABLE_ONLINE_MODE = 1;
  ApplicationServerHost::server = std::make_unique<ScriptedServer>();
  ApplicationServerHost::server->CheckGameVersion.answer = [](auto, auto onFailed) { onFailed(); };
  Start();
  EXPECT_TRUE(FindShown("Offline"));
  Tap("Practise");
  Play(2);
  EXPECT_EQ(Scenes::ActiveName(), "ModeSelect5");
  EXPECT_EQ(LevelController::ins->screenName, "PracticeFreePlay");
  ApplicationServerHost::server.reset();
}
