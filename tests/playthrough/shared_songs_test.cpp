// Songs that players share, in every state in which they may be: found, fetched, sung, begun anew and left.
#include "content/look_kinds.h"
#include "engine/driver/script.h"
#include "engine/widgets/shown.h"
#include "modes/cloud_game_controller.h"
#include "online/client/cloud_song_cache.h"
#include "online/client/scripted_server.h"
#include "online/client/server_commands.h"
#include "played_song.h"
#include "server/local_server.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"
#include "ui/scenes/screens.h"
#include "ui/ui_commands.h"

using namespace quorvel;
using backend::Fault;

namespace {

class SharedSongs : public PlayedSong {
 protected:
  void SetUp() override {
    PlayedSong::SetUp();
    if (IsSkipped()) return;
    AddUiCommands();
    AddServerCommands();
    CloudSongCache::Instance() = {};
    GameConfig.USER_CONTENT_URL = server.Url();
    MainStorage::SetCloudSongAboutShown();
    Say("scene ModeSelect5\nwait 0.5\ncompany");
  }
  void TearDown() override {
    ApplicationServerHost::server.reset();
    PlayedSong::TearDown();
  }

  static void Say(const std::string& lines) { ASSERT_TRUE(Script::Play("shared", lines)) << DescribeShown(); }
  // The only song that the server has.
  void Offer(const std::string& id, std::function<void(CloudSong&)> change = {}) {
    auto& scripted = ApplicationServerHost::Server();
    GetFavoriteCloudSongsRequest request;
    request.identifiers = {"shared-" + id};
    GetHottestCloudSongsResponse answer;
    scripted.GetFavoriteCloudSongs(request, [&](auto& found) { answer = found; });
    ASSERT_EQ(answer.songs.size(), 1);
    if (change) change(answer.songs[0]);
    scripted.GetHottestCloudSongs.Answer([answer] { return answer; });
    Say("scene CloudSong\nwait 1");
  }
  static void Until(auto test) {
    for (int i = 0; i < 1000 && !test(); ++i) Say("wait 0.5");
    EXPECT_TRUE(test()) << DescribeShown();
  }
  static void Sing() { Say("tap Play\nuntil \"Accuracy:\" 40\nwait 4"); }
  static CloudGameController& Game() { return dynamic_cast<CloudGameController&>(*GameController::THIS); }
  static int NotesOf(bool player) {
    int count = 0;
    for (auto& note : Game().musicController->levelData->boxes) count += note->mustHitSection == player;
    return count;
  }

  backend::LocalServer server{{.content = "build/content/server"}};
};

}  // namespace

TEST_F(SharedSongs, AreSungBegunAnewLeftAndSungAgainOffline) {
  Offer("salt-and-sparks");
  Sing();
  EXPECT_EQ(Game().mapData->Owner().name, "closing-time(Clone)") << "the stage that came with it";
  EXPECT_GT(NotesOf(true), 20);
  EXPECT_GT(NotesOf(false), 20);
  Say("autoplay\nwait 8");
  EXPECT_GT(Game().scoring.card.perfectCount, 0);
  Game().ReplayLevel();
  Say("wait 3\nuntil \"Accuracy:\" 40\nautoplay\nwait 12");
  EXPECT_GT(Game().scoring.card.perfectCount, 0) << "no note came after a restart";
  Say("result 87\nuntil \"Shared songs\" 10\nwait 1");
  EXPECT_FALSE(FindShown("Home"));
  EXPECT_FALSE(FindShown("Next"));
  Say("tap \"Shared songs\"\nuntil \"Hottest\" 10\nwait 1");

  server.faults.Set("/", Fault::unavailable);
  Sing();
}

TEST_F(SharedSongs, TellHowMuchOfThemHasComeWhenAServerFallsSilent) {
  Offer("salt-and-sparks");
  server.faults.Set("/songs/salt-and-sparks/Level/salt-and-sparks_Voices.ogg", Fault::stall, "1");
  Say("tap Play\nuntil \"Salt and Sparks...60%\" 20");  // three files of five
  const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
  while (!FindShown("Download failed") && std::chrono::steady_clock::now() < end) Say("wait 0.1");
  EXPECT_TRUE(FindShown("Download failed"));
}

TEST_F(SharedSongs, ThatCannotBeSungLeaveThePlayerWhereTheyWere) {
  struct Case {
    const char* what;
    std::function<void(CloudSong&)> change;
    const char* told;
  };
  const std::string files = server.Url() + "/songs/salt-and-sparks/Level/salt-and-sparks";
  WriteFile(home / "own/late.json", R"({"song": {"notes": [
      {"mustHitSection": false, "sectionNotes": [[3000, 1, 0]]},
      {"mustHitSection": true, "sectionNotes": [[999000, 1, 0]]}]}})");
  const backend::LocalServer own{{.content = home / "own"}};
  const Case cases[] = {
      {"taken down", [&](auto& song) { song.audioUrl = server.Url() + "/gone"; }, "Download failed"},
      {"without notes", [&](auto& song) { song.normalUrl = files + "-events.json"; },
       "This song cannot be played."},
      {"that would win itself", [&](auto& song) { song.normalUrl = own.Url() + "/late.json"; },
       "This song cannot be played."},
      {"with broken music", [&](auto& song) { song.audioUrl = files + ".json"; },
       "This song cannot be played."},
      {"with a dangerous name", [](auto& song) { song.identifier = ".."; }, "Download failed"},
  };
  for (auto& [what, change, told] : cases) {
    SCOPED_TRACE(what);
    Offer("salt-and-sparks", change);
    Say(std::string("tap Play\nuntil \"") + told + "\" 20\nwait 4");  // until that has gone
    EXPECT_EQ(Scenes::ActiveName(), "CloudSong");
  }
  Offer("salt-and-sparks");
  server.faults.Set("/songs/salt-and-sparks/Level/salt-and-sparks_Voices", Fault::cut);
  Say("tap Play\nuntil \"Download failed\" 20\nwait 4");
  server.faults.Clear();
  Sing();  // what had come half is whole now
}

TEST_F(SharedSongs, WithoutVoicesOrWithOneChartAreSungOnAStageOfOurs) {
  for (const char* id : {"rope-and-reel", "foghorn-serenade"}) {
    Offer(id);
    Sing();
    EXPECT_GT(NotesOf(true), 20) << id;
  }
}

TEST_F(SharedSongs, OfAnEventAreSungInTheirOrderAndEachEarnsOnce) {
  auto prizes = [](const char* expected) {  // and nothing when the player looks again
    for (const char* shown : {expected, ""}) {
      const int before = PlayerData::GetCoin();
      Say("open event fair\nwait 1");
      const int coins = PlayerData::GetCoin() - before;
      EXPECT_EQ(coins ? std::to_string(coins) : "", shown);
      if (coins) Say(FindShown("Continue") ? "tap Continue\nwait 0.5" : "expect \"Try again\"");
      Screens::Close();
      Say("wait 0.5");
    }
  };
  Say("open event fair\nwait 1");
  server.faults.Set("/songs", Fault::unavailable);
  Say("tap \"Next song\"\nuntil \"Try again\" 20\nwait 0.5");
  server.faults.Clear();
  Say("tap \"Try again\"\nuntil \"Accuracy:\" 40\nwait 4");
  Game().EndSong();
  EXPECT_EQ(MainStorage::GetRecentResources().songs.size(), 1);
  Say("scene ModeSelect5\nwait 0.5");
  prizes("40");

  MainStorage::SetEventSongPlayed("shared-salt-and-sparks");
  MainStorage::SetEventSongPlayed("shared-rope-and-reel");
  Say("answer AddGameResource fails");
  prizes("110");
  EXPECT_FALSE(LookKind::Of(Look::player).IsUnlocked("rime"));
  Say("answer AddGameResource comes\nopen event fair\nwait 1\nexpect Rime\nexpect \"You've sung them all!\"");
}

// ---- singers whom no game brings along ----

TEST_F(SharedSongs, GuestsComeAtTheFirstTapAndSingOnWhenTheyAreTakenDown) {
  struct Guest {
    Look look;
    const char *list, *id;
  };
  constexpr Guest guests[] = {{Look::partner, "Companion", "flit"},
                              {Look::opponent, "Opponent", "gale"},
                              {Look::player, "Character", "guest"}};
  auto voices = [] {  // each has that of a relative
    std::string names;
    const MapData& stage = *GameController::THIS->mapData;
    for (auto& singer : {stage.girlFriendPlayer, stage.opPlayer, stage.myPlayer})
      names += singer->voice.substr(singer->voice.rfind('/') + 1) + " ";
    return names;
  };
  server.faults.Set("/singers", Fault::cut);
  for (auto& guest : guests) {
    Say(std::string("open look ") + guest.list);
    Until([&] { return FindShown(guest.id); });
    Say(std::string("tap ") + guest.id);
    Until([] { return FindShown("Ask again"); });
    EXPECT_FALSE(FindShown("Use"));
    server.faults.Clear();
    Say("tap \"Ask again\"\nwait 0.1\ntap Use");
    Until([&] { return LookKind::Of(guest.look).InUse() == guest.id; });
    server.faults.Set("/singers", Fault::notFound);  // from now on they are taken down
  }
  Play(Load("salt-and-sparks"), nullptr, 1);
  EXPECT_EQ(voices(), "tumble fenella mossop ");
  Offer("salt-and-sparks", [](CloudSong& song) {
    song.character = {};
    song.character.characterId = song.character.assetId = "cinder";
  });
  Sing();
  EXPECT_TRUE(voices().ends_with(" mossop ")) << voices() << ": the player's own guest, not the song's";
  for (auto& guest : LookKind::Of(Look::partner).Received()) guest.DeleteDownloaded();
  Play(Load("salt-and-sparks"), nullptr, 1);
  EXPECT_EQ(voices(), "miri fenella mossop ") << "who is gone leaves the usual one";
}

TEST_F(SharedSongs, AGuestWhoComesLateReplacesNobodyWhoWasChosenMeanwhile) {
  LookKind::Of(Look::partner).Unlock("tumble");
  server.faults.Set("/singers", Fault::slow, "0.3");
  Say("open look Companion");
  Until([] { return FindShown("flit"); });
  Say("tap flit\nwait 0.1\ntap Use\nwait 0.1\ntap tumble\nwait 0.1\ntap Use");
  const auto late = std::chrono::steady_clock::now() + std::chrono::milliseconds(600);
  Until([&] { return std::chrono::steady_clock::now() > late; });
  EXPECT_EQ(LookKind::Of(Look::partner).InUse(), "tumble");
}
