#include "play/all_mod_loader.h"

#include <fstream>

#include "play/song_load.h"
#include "song_in_play.h"
#include "stage/map_data.h"
#include "ui/popups/alpha_loading.h"

using namespace quorvel;

class AllModLoaderTest : public SongInPlay {
 protected:
  // The song begins on the first of these stages; each but "nowhere" exists.
  void Begin(const std::vector<std::pair<float, std::string>>& plan) {
    std::vector<TimingMap> stages;
    for (auto& [time, name] : plan) {
      stages.emplace_back().time = time;
      stages.back().mapId = name;
    }
    std::filesystem::create_directories(home / "maps");
    for (auto& stage : stages)
      if (stage.mapId != "nowhere") std::ofstream(home / ("maps/" + stage.mapId + ".json")) << "{}";
    Assets::AddRoot(home / "");
    game.load.Follow("stage", "sceneries", [=, this]() -> Routine {
      loader = game.mapData->Owner().Add<AllModLoader>([&](AllModLoader& made) { made.listMapId = stages; });
      return {};
    });
  }
  // The scenery that is seen.
  std::string Seen() const {
    std::string seen;
    for (auto& stage : loader->listMapId)
      if (stage.map && stage.map->IsActive()) seen += stage.mapId;
    return seen;
  }

  Ref<AllModLoader> loader;
};

TEST_F(AllModLoaderTest, EachStageComesInItsTime) {
  Begin({{0, "quay"}, {2, "nowhere"}, {4, "hill"}});
  while (!game.flow.isMapLoaded) Frame();
  EXPECT_EQ(Seen(), "quay") << "the song waits for it";
  PlayTo(1);
  EXPECT_EQ(Seen(), "quay");
  PlayTo(3);
  EXPECT_EQ(Seen(), "") << "its turn shows none";
  PlayTo(5);
  EXPECT_EQ(Seen(), "hill");
  PlayTo(8);
  EXPECT_EQ(Seen(), "hill") << "the last one stays";
  EXPECT_TRUE(game.isPlaying());
}

TEST_F(AllModLoaderTest, AStageKeepsTheLooksThatItNames) {
  Begin({{0, "quay"}, {1, "hill"}, {3, "quay"}});
  std::ofstream(home / "word.json") << "{}";
  for (auto stage : {"quay", "hill"})
    std::ofstream(home / ("maps/" + std::string(stage) + ".json"))
        << R"({"components": [{"type": "MapData", "textScoreBonusEffect": "@word"}]})";
  game.background = Object::Make("background");
  for (float time : {0.5f, 2.f, 4.f}) {
    PlayTo(time);
    Assets::ReleaseUnused();
    EXPECT_TRUE(game.mapData->textScoreBonusEffect) << time;
  }
}

TEST_F(AllModLoaderTest, NothingStaysCoveredByAChange) {
  Begin({{0, "quay"}, {1, "hill"}, {2, "quay"}});
  PlayTo(1.02);
  ASSERT_TRUE(AlphaLoading::Exists());
  Time().scale = 0;
  Frames(0.2);
  EXPECT_FALSE(AlphaLoading::Exists()) << "the buttons of a pause lie below it";
  Time().scale = 1;

  PlayTo(2.02);
  ASSERT_TRUE(AlphaLoading::Exists());
  loader->Owner().DestroyNow();
  Frames(0.2);
  EXPECT_FALSE(AlphaLoading::Exists()) << "it outlives the scene of whoever leaves";
}
