#include "ads_by_hand.h"
#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "engine/assets/bundle_file.h"
#include "engine/web/web.h"
#include "screen_test.h"
#include "server/local_server.h"
#include "ui/popups/common_popup.h"
#include "ui/popups/download_manager.h"

using namespace quorvel;
using backend::Fault;

namespace {

class SongDownloads : public ScreenTest {
 protected:
  SongDownloads() { SetDataFolder(home / "player"); }

  struct Play SongAt(const std::string& name, const std::string& backup = "") {
    auto song = std::make_shared<Song>();
    song->id = name;
    song->isIncludeInBuild = false;
    SongUrl& urls = song->songUrlCollection.songUrls.emplace_back();
    urls.assetUrl = server.Url() + "/" + name;
    if (!backup.empty()) urls.backupAssetUrl = server.Url() + "/" + backup;
    return {.song = song};
  }
  void Offer(const std::string& name) {
    WriteFile(home / "server" / name, BundleFile::Pack(name, {{"noise.txt", std::string(3000, '.')}}));
  }
  template <class Test>
  void Until(Test test, float step = 1 / 60.f) {
    for (int frames = 0; !test() && frames < 5000; ++frames) {
      web.Frame();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      Frame(step);
    }
    EXPECT_TRUE(test());
  }

  backend::LocalServer server{{.content = home / "server"}};
  WebClient web;
  DownloadManager& downloads = DownloadManager::Instance();
};

}  // namespace

TEST_F(SongDownloads, ComeInTheOrderOfTheTapsAndEachOnce) {
  Offer("near");
  const struct Play lost = SongAt("lost"), near = SongAt("near");
  std::string story;
  DownloadManager::changed.Add(downloads, [&] {
    story += downloads.IsDownloadingSong(lost) ? "lost " : "";
    story += downloads.IsDownloadingSong(near) ? "near, " : ", ";
  });
  for (auto& song : {lost, near, near}) downloads.DownloadSong(song);
  Until([&] { return !downloads.IsDownloadingSong(near); });
  EXPECT_EQ(story, "lost , lost near, near, , ");
  EXPECT_TRUE(IsTextShown("Download failed"));
  EXPECT_TRUE(IsTextShown("Downloaded successfully"));
  EXPECT_TRUE(near.song->HasCachedAsset(Difficulty::normal));
}

TEST_F(SongDownloads, OneAdIsEnoughHoweverOftenTheyFail) {
  AdsByHand ads;
  const struct Play song = SongAt("near");
  for (const char* outcome : {"Download failed", "Downloaded successfully"}) {
    DownloadManager::OfferSong(song);
    Play(0.5f);
    const bool isAsked = IsTextShown("Watch an ad");
    EXPECT_EQ(isAsked, std::string_view(outcome) == "Download failed");
    if (isAsked) {
      Tap("Yes");
      ads.Watch();
      Frame();
    }
    Until([&] { return !downloads.IsDownloadingSong(song); });
    EXPECT_TRUE(IsTextShown(outcome));
    Offer("near");
  }
}

TEST_F(SongDownloads, WhoWaitsLongIsAskedOnceWhetherToTryTheOtherServer) {
  const std::string question = "This server is very slow";
  Offer("other");
  server.faults.Set("/slow", Fault::stall);
  const struct Play changes = SongAt("slower", "other"), stays = SongAt("slowest", "other");
  downloads.DownloadSong(changes);
  Until([&] { return IsTextShown(question); }, 1);
  Play(0.5f);  // it comes with a little swing
  Tap("Yes");
  Until([&] { return !downloads.IsDownloadingSong(changes) && !IsTextShown(question); });
  EXPECT_TRUE(changes.song->HasCachedAsset(Difficulty::normal));

  downloads.DownloadSong(stays);
  Until([&] { return IsTextShown(question); }, 1);
  Play(0.5f);
  Tap("No");
  for (int frame = 0; frame < 60; ++frame) Frame(1);
  EXPECT_FALSE(IsTextShown(question)) << DescribeShown();
  EXPECT_TRUE(downloads.IsDownloadingSong(stays));
}

TEST_F(SongDownloads, AskNothingBetweenTheNotes) {
  world.Kept().Add<LevelController>().StartGame(GameMode::FreePlay, "", false);
  server.faults.Set("/slow", Fault::stall);
  downloads.DownloadSong(SongAt("slow", "other"));
  for (int frame = 0; frame < 60; ++frame) Frame(1);
  EXPECT_FALSE(CommonPopup::ins().IsShown());
}
