#include "catalogue/level_controller.h"
#include "core/values/main_storage.h"
#include "engine/objects/scene.h"
#include "screens/mode_event_scene_controller.h"
#include "ui/scenes/screens.h"
#include "ui/screen_test.h"

using namespace quorvel;

namespace {

SongEvent Song(const std::string& identifier, const std::string& name, int coin = 0) {
  SongEvent song;
  song.identifier = identifier;
  song.songName = name;
  song.coin = coin;
  return song;
}

struct ModeEvent : ScreenTest {
  ModeEvent() {
    world.Kept().Add<LevelController>();
    panel = Screens::Open<ModeEventSceneController>("event");
    event.EventId = "e1";
    event.Title = "Moon Fair";
    event.SongEvents = {Song("s1", "One", 50), Song("s2", "Two"), Song("s3", "Three")};
  }
  ~ModeEvent() override { ApplicationServerHost::server.reset(); }
  void Show() {
    panel->Show(event);
    Play(0.5f);
  }

  Ref<ModeEventSceneController> panel;
  ModeGameEvent event;
};

}  // namespace

TEST_F(ModeEvent, LeadsFromSongToSong) {
  MainStorage::SetEventSongPlayed("s1");
  Show();
  EXPECT_TRUE(IsTextShown("Moon Fair"));
  std::string rows;
  for (auto& row : panel->Owner().Find("Songs/Rows")->Children())
    for (const char* part : {"Received", "Play", "Locked", "Next"})
      if (row->Find(part)->IsActive()) rows += std::string(part) + (part == std::string("Next") ? "\n" : " ");
  EXPECT_EQ(rows, "Received Next\nPlay Next\nLocked ");
  EXPECT_TRUE(IsTextShown("Next song"));

  for (const char* id : {"s2", "s3"}) MainStorage::SetEventSongPlayed(id);
  Show();
  EXPECT_FALSE(IsTextShown("Next song"));
  EXPECT_TRUE(IsTextShown("You've sung them all!"));
}

TEST_F(ModeEvent, TellsAtOnceThatThereIsNoServer) {
  Show();
  Tap("Next song");
  Play(0.5f);
  EXPECT_TRUE(IsTextShown("No connection"));
  Tap("Try again");
  Play(0.5f);
  EXPECT_TRUE(IsTextShown("No connection"));
}

TEST_F(ModeEvent, TriesADownloadAgainAndSings) {
  HaveScene("CloudGame");
  auto server = std::make_unique<MockApplicationServer>();
  int asked = 0, downloads = 0;
  std::string played;
  server->GetFavoriteCloudSongs.Answer([&](const GetFavoriteCloudSongsRequest& request) {
    ++asked;
    GetFavoriteCloudSongsResponse answer;
    CloudSong& song = answer.songs.emplace_back();
    song.identifier = request.identifiers.at(0);
    song.playerId = "ann";
    song.normalUrl = "https://songs.example/chart";
    return answer;
  });
  server->DownloadPublicFile.answer = [&](auto&, auto&, auto onSuccess, auto onFailed) {
    ++downloads == 1 ? onFailed() : onSuccess(R"({"notes": []})");
  };
  server->OnPlayedCloudSong.answer = [&](const PlayedCloudSongRequest& request) {
    played = request.identifier + " of " + request.ownerId;
  };
  ApplicationServerHost::server = std::move(server);
  GameConfig.IS_ENABLE_ONLINE_MODE = 1;

  Show();
  Tap("Next song");
  Play(0.5f);
  Tap("Try again");
  Play(1.5f);
  EXPECT_EQ(Scenes::ActiveName(), "CloudGame");
  EXPECT_EQ(asked, 1);
  EXPECT_EQ(played, "s1 of ann");
  EXPECT_EQ(LevelController::ins->gameMode, GameMode::Cloud);
  EXPECT_EQ(LevelController::ins->selectedCloudSong->SongEvent.songName, "One");
}
