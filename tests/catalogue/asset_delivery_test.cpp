#include "catalogue/asset_delivery_download.h"

#include "catalogue/events.h"

#include <future>

#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "core/values/main_storage.h"
#include "core/values/setting_controller.h"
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
  Offer("tilt", Bundle("Pier"));
  AddUrls(Difficulty::normal, server.Url() + "/tilt", "");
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
  EXPECT_EQ(Fetch(), "Pier");
  EXPECT_EQ(server.Asked().size(), 1);

  delivery.RemoveDownloadedSong(play);
  EXPECT_FALSE(delivery.IsLoaded(play));
  EXPECT_FALSE(std::filesystem::exists(cached));

  EXPECT_EQ(Fetch(), "Pier");
  GameConfig.NUM_HOUR_EXPIRE_DOWNLOAD_DATA = 24;
  SongData catalogue;
  catalogue.listSong = {*song};
  for (bool isOld : {false, true}) {
    if (isOld) Keep("SongAssetKey_tilt", std::string("01/01/2001 00:00"));
    catalogue.ClearExpiredSongAssets();
    EXPECT_EQ(std::filesystem::exists(cached), !isOld);
  }
}

TEST_F(AssetDelivery, TheOtherServerHelpsOut) {
  for (bool usesMain : {true, false}) {
    SettingController::IsUseMainServer = usesMain;
    Offer("tilt", Bundle("Pier"));
    backend::LocalServer broken({});
    song->songUrlCollection.songUrls.clear();
    if (usesMain)
      AddUrls(Difficulty::normal, broken.Url() + "/tilt", server.Url() + "/tilt");
    else
      AddUrls(Difficulty::normal, server.Url() + "/tilt", broken.Url() + "/tilt");
    EXPECT_EQ(Fetch(), "Pier");
    EXPECT_EQ(broken.Asked().size(), 1);
    delivery.RemoveDownloadedSong(play);
  }
}

TEST_F(AssetDelivery, WhatIsNoBundleIsNeitherUsedNorKept) {
  Offer("tilt", Bundle("Pier"));
  AddUrls(Difficulty::normal, server.Url() + "/tilt", "");
  for (auto fault : {Fault::length, Fault::cut, Fault::empty, Fault::page, Fault::notFound}) {
    server.faults.Set("/tilt", fault);
    EXPECT_EQ(Fetch(), "none");
    EXPECT_FALSE(delivery.IsLoaded(play));
    EXPECT_FALSE(std::filesystem::exists(cached));
  }
  EXPECT_TRUE(log.Has("tilt: the song bundle is cut off"));
}

TEST_F(AssetDelivery, AFileWithAnotherSongInItGivesWay) {
  AddUrls(Difficulty::normal, server.Url() + "/tilt", "");
  EXPECT_TRUE(WriteFile(cached, Bundle("Pier", "storm")));
  Offer("tilt", Bundle("Clock Hill"));
  EXPECT_EQ(Fetch(), "Clock Hill");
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
  delivery.Refuse(play);  // as whoever finds that it cannot be sung does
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
    Offer("tilt", Bundle("Clock Hill"));
    song->songUrlCollection.songUrls.clear();
    AddUrls(Difficulty::normal, server.Url() + "/tilt", "");
    song->bundleFileSize = one.announced;
    EXPECT_EQ(Fetch(), one.isKept ? "Pier" : "Clock Hill") << one.size;
    song->bundleFileSize = 0;
    delivery.RemoveDownloadedSong(play);
  }
  EXPECT_TRUE(WriteFile(cached, Bundle("Pier")));
  song->bundleFileSize = 1;
  server.faults.Set("/tilt", Fault::notFound);
  EXPECT_EQ(Fetch(), "Pier") << "it is sound, and there is no other";
  delivery.RemoveDownloadedSong(play);
  EXPECT_TRUE(WriteFile(cached, Bundle("Pier").substr(0, 1023)));
  EXPECT_EQ(Fetch(), "none");
  EXPECT_EQ(delivery.WhyNot(play), NoFile::connection);
}

TEST_F(AssetDelivery, ARemovedSongComesAnewThoughAnotherWasSungSince) {
  Offer("tilt", Bundle("Pier"));
  AddUrls(Difficulty::normal, server.Url() + "/tilt", "");
  EXPECT_EQ(Fetch(), "Pier");
  auto other = std::make_shared<Song>();
  other->id = "other";
  EXPECT_TRUE(WriteFile(home / "game/maps/other", BundleFile::Pack("other", {})));
  Run(delivery.CheckAndDownloadMap({.song = other}));
  delivery.RemoveDownloadedSong(play);
  Offer("tilt", Bundle("Clock Hill"));
  EXPECT_EQ(Fetch(), "Clock Hill");
}

TEST_F(AssetDelivery, ADifficultyMayHaveAStageOfItsOwn) {
  Offer("tilt", Bundle("Pier"));
  Offer("storm", Bundle("Storm", "tilt-hard"));
  AddUrls(Difficulty::normal, server.Url() + "/tilt", "");
  AddUrls(Difficulty::hard, server.Url() + "/storm", "");
  EXPECT_EQ(Fetch(), "Pier");
  play.difficulty = Difficulty::easy;
  EXPECT_EQ(Fetch(), "Pier");
  play.difficulty = Difficulty::hard;
  EXPECT_EQ(Fetch(), "Storm");
  play.difficulty = Difficulty::normal;
  EXPECT_EQ(Fetch(), "Pier");
}

TEST_F(AssetDelivery, ANewFileLeavesTheSongThatIsSungAsItIs) {
  Offer("tilt", Bundle("Pier"));
  AddUrls(Difficulty::normal, server.Url() + "/tilt", "");
  EXPECT_EQ(Fetch(), "Pier");
  auto& level = Object::Make("Songs").Add<LevelController>();
  level.StartGame(GameMode::FreePlay, "tilt", false);
  Offer("tilt", Bundle("Clock Hill"));
  EXPECT_TRUE(Ask(delivery.DownloadMap(play, nullptr, 0)));
  EXPECT_EQ(delivery.GetMap(play)->name, "Pier");
  delivery.UnloadAllCurrentAssets({});  // as the next menu does
  EXPECT_EQ(Fetch(), "Clock Hill");
}

TEST_F(AssetDelivery, TwoPlaysComeSideBySide) {
  Offer("tilt", Bundle("Pier"));
  Offer("storm", Bundle("Storm", "tilt-hard"));
  AddUrls(Difficulty::normal, server.Url() + "/tilt", "");
  AddUrls(Difficulty::hard, server.Url() + "/storm", "");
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
  std::string ends;
  auto ask = [&] {
    const std::string before = ends;
    song->DownloadAsset(
        delivery, Difficulty::normal, [&] { ends += "done "; }, [&] { ends += "failed "; });
    for (int frames = 0; ends == before && frames < 5000; ++frames) Frame();
  };
  ask();  // there is nothing to fetch
  AddUrls(Difficulty::normal, server.Url() + "/tilt", "");
  ask();
  Offer("tilt", Bundle("Pier"));
  ask();
  EXPECT_EQ(ends, "done failed done ");
}
