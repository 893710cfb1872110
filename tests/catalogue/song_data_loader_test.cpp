#include "catalogue/song_data_loader_controller.h"

#include "catalogue/catalogue_file.h"
#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "downloads.h"

using namespace quorvel;
using testing::ElementsAre;

namespace {

class SongDataLoader : public Downloads {
 protected:
  SongDataLoader() {
    GameConfig.IS_CALL_API_REQUEST = 1;
    GameConfig.SONG_DATA_URL = server.Url() + "/songs";
    EXPECT_TRUE(WriteFile(home / "game/SongData.json", "{\"listSong\": [" + installed + "]}"));
    level = Object::Make("Songs").Add<LevelController>();
  }

  static std::string Bundle(const std::string& songs) {
    return BundleFile::Pack("SongData", {{"SongData.asset.json", "{\"listSong\": [" + songs + "]}"}});
  }
  void Load() {
    if (SongDataLoaderController::ins) SongDataLoaderController::ins->Owner().DestroyNow();
    Ref<SongDataLoaderController> loader = Object::Make("Newer songs").Add<SongDataLoaderController>();
    for (int frames = 0; !loader->isDownloadedSongDataAds && frames < 5000; ++frames) Frame();
    EXPECT_TRUE(loader->isDownloadedSongDataAds);
  }
  std::string Last() const { return level->listSong().back()->id; }
  static std::string LastAtNextStart() {
    const auto catalogue = LoadCachedCatalogue();
    return catalogue ? catalogue->listSong.back().id : "none";
  }

  static inline const std::string installed = R"({"id": "installed", "weekId": "w"})",
                                  fetched = R"({"id": "new", "weekId": "w", "isIncludeInBuild": false,
                    "songUrlCollection": {"songUrls": [{"assetUrl": "http://songs.example/new"}]}})",
                                  nowhere = R"({"id": "nowhere", "weekId": "w", "isIncludeInBuild": false})";
  Ref<LevelController> level;
};

}  // namespace

TEST_F(SongDataLoader, OnlyASoundCatalogueTakesThePlaceOfTheLastOne) {
  Offer("songs", Bundle(installed + "," + fetched));
  Load();
  EXPECT_EQ(Last(), "new");
  EXPECT_EQ(LastAtNextStart(), "new");
  Load();
  EXPECT_EQ(server.Asked().size(), 1);  // it is fresh

  struct Case {
    const char* name;
    std::string content;
  };
  for (auto& [name, content] : {Case{"early", Bundle(installed + "," + nowhere)}, Case{"page", "<html>"},
                                Case{"empty", Bundle("")}, Case{"other", BundleFile::Pack("tilt", {})}}) {
    Offer(name, content);
    GameConfig.SONG_DATA_URL = server.Url() + "/" + name;
    Load();
    EXPECT_EQ(Last(), "new") << name;
    EXPECT_EQ(LastAtNextStart(), "new") << name;
  }
  EXPECT_EQ(server.Asked().size(), 5);
}

TEST_F(SongDataLoader, ACatalogueThatComesDuringASongCountsAtTheNextStart) {
  Offer("songs", Bundle(fetched));
  level->StartGame(GameMode::FreePlay, "installed", false);
  Load();
  EXPECT_EQ(Last(), "installed");
  EXPECT_EQ(LastAtNextStart(), "new");
}

TEST_F(SongDataLoader, WithoutServersNobodyWaits) {
  GameConfig.IS_CALL_API_REQUEST = 0;
  auto& loader = Object::Make("Newer songs").Add<SongDataLoaderController>();
  Frame();
  EXPECT_TRUE(loader.isDownloadedSongData && loader.isDownloadedSongDataAds);
  EXPECT_TRUE(server.Asked().empty());
}
