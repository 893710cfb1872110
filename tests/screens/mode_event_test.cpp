/*
 * Tests the panel that leads through the songs of an online event. The fixture makes an event of
 * three songs that expires tomorrow, and Show hands it to the panel. Which songs count as sung
 * comes from MainStorage; from that the panel works out its rows, the button for the next song and
 * the prizes to ask the server for.
 */
#include "catalogue/level_controller.h"
#include "core/time/time_helper.h"
#include "core/values/main_storage.h"
#include "engine/objects/scene.h"
#include "screens/events/mode_event_scene_controller.h"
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
    event.LocalExpiredDate = TimeHelper::GetNow() + std::chrono::days(1);
    // Only s1 carries coins, so it is the one song with a prize to claim.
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
  // Each row is written as the names of its active parts. "Next" ends a line and the last row has
  // none, so the text stops after "Locked ". One sung song gives a received row, then one to play,
  // then a locked one.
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

TEST_F(ModeEvent, IsThereAgainForWhoComesBackFromASong) {
  Show();
  Screens::Close();
  Play(0.5f);
  // Show is not called this time, so the title can only come from the event that the panel was
  // given before.
  Screens::Open("event");
  Play(0.5f);
  EXPECT_TRUE(IsTextShown("Moon Fair"));
}

TEST_F(ModeEvent, AsksForEachPrizeOnce) {
  GameConfig.IS_ENABLE_ONLINE_MODE = 1;
  ApplicationServerHost::server = std::make_unique<MockApplicationServer>();
  std::vector<std::function<void()>> late;
  ApplicationServerHost::server->CheatCoin.answer = [&](auto&, auto onSuccess, auto) {
    // Answers are held back, so the second Show happens while the first request is still open and
    // must not send another. The prize is booked when the answer arrives.
    late.push_back([=] { onSuccess({}); });
  };
  MainStorage::SetEventSongPlayed("s1");
  for (int visit = 0; visit < 2; ++visit) Show();
  ASSERT_EQ(late.size(), 1u);
  late.front()();
  EXPECT_EQ(MainStorage::GetEventSongPrizes("s1"), 1);
}

TEST_F(ModeEvent, TellsAtOnceThatThereIsNoServer) {
  // No server was set up here, so the second try has to end in the same message as the first.
  Show();
  Tap("Next song");
  Play(0.5f);
  EXPECT_TRUE(IsTextShown("No connection"));
  Tap("Try again");
  Play(0.5f);
  EXPECT_TRUE(IsTextShown("No connection"));
}
