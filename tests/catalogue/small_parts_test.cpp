#include "catalogue/game_assets_manager.h"
#include "catalogue/guns_config.h"
#include "catalogue/song_data_unit_test.h"
#include "some_songs.h"

using namespace quorvel;
using testing::ElementsAre;

TEST_F(SomeSongs, AreCheckedForStagesAndCharts) {
  for (auto file : {"maps/salt", "Level/salt", "Level/other"})
    WriteFile(home / "assets" / (file + std::string(".json")), "{}");
  Assets::AddRoot(home / "assets");
  auto catalogue = Catalogue({{"quay", {"salt", "rope", "fog"}}});
  catalogue->listSong[1].fileId = "other";
  catalogue->listSong[2].isIncludeInBuild = false;

  Start(catalogue);
  Object::Make("check").Add<SongDataUnitTest>([&](SongDataUnitTest& made) { made.songData = catalogue; });
  LogCapture log;
  world->Frame(0.1f);
  EXPECT_THAT(log.lines, ElementsAre("The build lacks the stage of rope", "The build lacks the chart of fog",
                                     "The songs of the build are checked"));
}

TEST_F(SomeSongs, ShareTheirScreensWithFramesAndGuns) {
  WriteFile(
      home / "assets/framesdata/ListFrameDataMaster.json",
      R"({"listFrameDataMaster": [{"id": "default", "sprite": "@ui/plain"}, {"id": "gold", "sprite": "@ui/gold"}]})");
  WriteFile(home / "assets/guns.json", R"({"listGuns": ["guns/gun-1"]})");
  Assets::AddRoot(home / "assets");
  world.emplace();
  auto& frames = *GameAssetsManager::Instance().listFrameDataMaster;
  EXPECT_EQ(frames.GetFrame("gold")->sprite.name, "ui/gold");
  EXPECT_EQ(frames.GetFrame("lost")->id, "default");
  EXPECT_THAT(Assets::Load<GunsConfig>("guns")->listGuns, ElementsAre("guns/gun-1"));
}
