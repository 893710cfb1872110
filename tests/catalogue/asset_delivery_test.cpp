#include "catalogue/asset_delivery_download.h"

#include <future>

#include "core/main_storage.h"
#include "core/setting_controller.h"
#include "downloads.h"
#include "engine/objects/background.h"

using namespace quorvel;

namespace {

class AssetDelivery : public Downloads {
 protected:
  AssetDelivery() {
    song->id = song->songName = "tilt";
    song->isIncludeInBuild = false;
  }
  ~AssetDelivery() override { SettingController::IsUseMainServer = true; }

  static std::string Bundle(const std::string& stage, const std::string& map = "tilt") {
    const std::string text = R"({"name": ")" + stage + "\"}", noise(2000, '.');
    return BundleFile::Pack("tilt", {{"maps/" + map + ".json", text}, {"noise.txt", noise}});
  }
  void AddUrls(Difficulty difficulty, const std::string& url, const std::string& backupUrl) {
    SongUrl& entry = song->songUrlCollection.songUrls.emplace_back();
    entry.difficultMode = difficulty;
    entry.assetUrl = url;
    entry.backupAssetUrl = backupUrl;
  }
  // The stage that the player sees then.
  std::string Fetch() {
    auto stage = Ask(delivery.CheckAndDownloadMap(play));
    return stage ? stage->name : "none";
  }

  std::filesystem::path cached = home / "player/bundles/tilt";
  SongPtr song = std::make_shared<Song>();
  Play play{.song = song};
  AssetDeliveryDownload& delivery = AssetDeliveryDownload::Instance();
};

}  // namespace

TEST_F(AssetDelivery, ASongComesFromItsServerOnceAndIsKept) {
  WebServer server({Found(Bundle("Pier"))});
  AddUrls(Difficulty::normal, server.url + "/tilt", "");
  EXPECT_FALSE(delivery.IsLoaded(play));
  std::vector<float> progress;
  Run(delivery.CheckAndDownloadMap(play, [&](float part) { progress.push_back(part); }));
  EXPECT_EQ(progress.back(), 1);
  EXPECT_EQ(delivery.GetMap(play)->name, "Pier");
  EXPECT_TRUE(delivery.IsLoaded(play));
  EXPECT_TRUE(delivery.IsDownloaded(play));
  EXPECT_FALSE(Kept<std::string>("SongAssetKey_tilt").empty());

  delivery.UnloadAllCurrentAssets({"tilt"});
  EXPECT_TRUE(delivery.GetMap(play));
  delivery.UnloadAllCurrentAssets({"other"});
  EXPECT_FALSE(delivery.GetMap(play));
  EXPECT_EQ(Fetch(), "Pier");  // the server has nothing more to say

  delivery.RemoveDownloadedSong(play);
  EXPECT_FALSE(delivery.IsLoaded(play));
  EXPECT_FALSE(std::filesystem::exists(cached));
}

TEST_F(AssetDelivery, TheOtherServerHelpsOut) {
  for (bool usesMain : {true, false}) {
    SettingController::IsUseMainServer = usesMain;
    WebServer broken({notFound}), working({Found(Bundle("Pier"))});
    song->songUrlCollection.songUrls.clear();
    if (usesMain)
      AddUrls(Difficulty::normal, broken.url + "/tilt", working.url + "/tilt");
    else
      AddUrls(Difficulty::normal, working.url + "/tilt", broken.url + "/tilt");
    EXPECT_EQ(Fetch(), "Pier");
    EXPECT_TRUE(broken.asked.starts_with("GET /tilt"));
    delivery.RemoveDownloadedSong(play);
  }
}

TEST_F(AssetDelivery, WhatIsNoBundleIsNeitherUsedNorKept) {
  WebServer server({Found(Bundle("Pier").substr(0, 1500)), Found(""), notFound});
  AddUrls(Difficulty::normal, server.url + "/tilt", "");
  for (int attempt = 0; attempt < 3; ++attempt) {
    EXPECT_EQ(Fetch(), "none");
    EXPECT_FALSE(delivery.IsLoaded(play));
    EXPECT_FALSE(std::filesystem::exists(cached));
  }
  EXPECT_TRUE(log.Has("tilt: the song bundle is cut off"));
}

TEST_F(AssetDelivery, AGoodFileStaysWhenTheDeviceIsTooSlowForIt) {
  EXPECT_TRUE(WriteFile(cached, Bundle("Pier")));
  AddUrls(Difficulty::normal, "nowhere", "");
  std::promise<void> rest;
  const std::shared_future<void> isOver = rest.get_future().share();
  for (int worker = 0; worker < 4; ++worker) InBackground([isOver] { return isOver.wait(), true; });
  auto load = StepRoutineRunner::Instance().Run(delivery.CheckAndDownloadMap(play));
  for (int frame = 0; frame < 5; ++frame) Frame();
  world.Frame(31);
  rest.set_value();
  while (load) Frame();
  EXPECT_FALSE(delivery.GetMap(play));
  EXPECT_EQ(Fetch(), "Pier");
}

TEST_F(AssetDelivery, ACachedFileThatIsTooSmallIsFetchedAgain) {
  struct Case {
    std::size_t size;
    float announced;
    bool isKept;
  };
  const std::size_t whole = Bundle("Pier").size();
  for (auto& one : {Case{1023, 0, false}, Case{whole, 0, true}, Case{whole, 1, false}}) {
    EXPECT_TRUE(WriteFile(cached, Bundle("Pier").substr(0, one.size)));
    WebServer server({Found(Bundle("Clock Hill"))});
    song->songUrlCollection.songUrls.clear();
    AddUrls(Difficulty::normal, server.url + "/tilt", "");
    song->bundleFileSize = one.announced;
    EXPECT_EQ(Fetch(), one.isKept ? "Pier" : "Clock Hill") << one.size;
    song->bundleFileSize = 0;
    delivery.RemoveDownloadedSong(play);
  }
}

TEST_F(AssetDelivery, ARemovedSongComesAnewThoughAnotherWasSungSince) {
  WebServer server({Found(Bundle("Pier")), Found(Bundle("Clock Hill"))});
  AddUrls(Difficulty::normal, server.url + "/tilt", "");
  EXPECT_EQ(Fetch(), "Pier");
  auto other = std::make_shared<Song>();
  other->id = "other";
  EXPECT_TRUE(WriteFile(home / "game/maps/other", BundleFile::Pack("other", {})));
  Run(delivery.CheckAndDownloadMap({.song = other}));
  delivery.RemoveDownloadedSong(play);
  EXPECT_EQ(Fetch(), "Clock Hill");
}

TEST_F(AssetDelivery, ADifficultyMayHaveAStageOfItsOwn) {
  WebServer server({Found(Bundle("Pier")), Found(Bundle("Storm", "tilt-hard"))});
  AddUrls(Difficulty::normal, server.url + "/tilt", "");
  AddUrls(Difficulty::hard, server.url + "/storm", "");
  EXPECT_EQ(Fetch(), "Pier");
  play.difficulty = Difficulty::easy;
  EXPECT_EQ(Fetch(), "Pier");
  play.difficulty = Difficulty::hard;
  EXPECT_EQ(Fetch(), "Storm");
  play.difficulty = Difficulty::normal;
  EXPECT_EQ(Fetch(), "Pier");
}

TEST_F(AssetDelivery, TwoPlaysComeSideBySide) {
  WebServer quiet({Found(Bundle("Pier"))}), loud({Found(Bundle("Storm", "tilt-hard"))});
  AddUrls(Difficulty::normal, quiet.url + "/tilt", "");
  AddUrls(Difficulty::hard, loud.url + "/storm", "");
  const Play hard{.song = song, .difficulty = Difficulty::hard};
  auto one = StepRoutineRunner::Instance().Run(delivery.CheckAndDownloadMap(play));
  auto other = StepRoutineRunner::Instance().Run(delivery.CheckAndDownloadMap(hard));
  while (one || other) Frame();
  EXPECT_EQ(delivery.GetMap(play)->name, "Pier");
  EXPECT_EQ(delivery.GetMap(hard)->name, "Storm");
}

TEST_F(AssetDelivery, ASongOfTheGameComesFromItsBundleThere) {
  song->isIncludeInBuild = true;
  EXPECT_TRUE(WriteFile(home / "game/maps/tilt.json", R"({"name": "Unpacked"})"));
  EXPECT_EQ(Fetch(), "Unpacked");
  EXPECT_TRUE(WriteFile(home / "game/maps/tilt", Bundle("Pier")));
  EXPECT_EQ(Fetch(), "Pier");
  EXPECT_FALSE(delivery.IsDownloaded(play));
}

TEST_F(AssetDelivery, ASongThatIsNowhereCannotBeSung) {
  EXPECT_EQ(Fetch(), "none");
  EXPECT_FALSE(delivery.IsLoaded(play));
  EXPECT_FALSE(Ask(delivery.DownloadMap(play)));
}

TEST_F(AssetDelivery, WhoeverAskedForASongHearsHowItWent) {
  WebServer server({notFound, Found(Bundle("Pier"))});
  std::string ends;
  auto ask = [&] {
    const std::string before = ends;
    song->DownloadAsset(
        delivery, Difficulty::normal, [&] { ends += "done "; }, [&] { ends += "failed "; });
    for (int frames = 0; ends == before && frames < 5000; ++frames) Frame();
  };
  ask();  // there is nothing to fetch
  AddUrls(Difficulty::normal, server.url + "/tilt", "");
  ask();
  ask();
  EXPECT_EQ(ends, "done failed done ");
}
