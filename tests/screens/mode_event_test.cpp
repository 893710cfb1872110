#include "catalogue/level_controller.h"
#include "engine/objects/scene.h"
#include "screens/mode_event_scene_controller.h"
#include "ui/screen_test.h"
#include "ui/screens.h"

using namespace quorvel;

namespace {

// Has one shared song. Its files come at the second try.
struct Sharing : IApplicationServer {
  int asked = 0, downloads = 0;
  std::string played;

  void GetFavoriteCloudSongs(const GetFavoriteCloudSongsRequest& request,
                             std::function<void(const GetFavoriteCloudSongsResponse&)> onSuccess,
                             Then) override {
    ++asked;
    auto song = std::make_shared<CloudSong>();
    song->identifier = request.identifiers.at(0);
    song->playerId = "ann";
    song->normalUrl = "https://songs.example/chart";
    onSuccess({{song}});
  }
  void OnPlayedCloudSong(const PlayedCloudSongRequest& request) override {
    played = request.identifier + " of " + request.ownerId;
  }
  void DownloadPublicFile(const std::string&, const std::string&,
                          std::function<void(const std::string&)> onSuccess, Then onFailed) override {
    ++downloads == 1 ? onFailed() : onSuccess(R"({"notes": []})");
  }
};

struct ModeEvent : ScreenTest {
  ModeEvent() {
    world.Kept().Add<LevelController>();
    panel = Screens::Open<ModeEventSceneController>("event");
    event = {.EventId = "e1",
             .Title = "Moon Fair",
             .SongEvents = {{"s1", "One", 50}, {"s2", "Two"}, {"s3", "Three"}}};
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
  auto server = new Sharing;
  ApplicationServerHost::server.reset(server);
  Show();
  Tap("Next song");
  Play(0.5f);
  Tap("Try again");
  Play(1.5f);
  EXPECT_EQ(Scenes::ActiveName(), "CloudGame");
  EXPECT_EQ(server->asked, 1);
  EXPECT_EQ(server->played, "s1 of ann");
  EXPECT_EQ(LevelController::ins->gameMode, GameMode::Cloud);
  EXPECT_EQ(LevelController::ins->selectedCloudSong->SongEvent.songName, "One");
}
