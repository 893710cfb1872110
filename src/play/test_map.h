// Tools for whoever builds stages. A scene with a TestMap plays songs on the stage that stands in it:
//
//   scene examples/stage
#pragma once
#include "play/game_controller.h"

namespace quorvel {

class TestMap : public SceneController {
 public:
  // For every song from now on, to the end of the program; none: each has its own.
  static inline Ref<Object> Stage;
  static void ShowVideo(const MapData& stage);  // in its place, if the stage has one

  void Test(const std::string& songId);
  void Test(const SongPtr& song);

  std::string testSong;  // is played at once
  Ref<MapData> mapData;  // none: the first stage of the scene
  Ref<Object> youtubeVideoPlayer;
  Difficulty gameDifficultMode = Difficulty::normal;

  FIELDS(TestMap, SceneController, testSong, mapData, youtubeVideoPlayer, gameDifficultMode)

 private:
  void Created() override;
  void Started() override;

  static inline Ref<Object> video_;
};

// Says which of these stages have no music, or that of another one.
class MapDataUnitTest : public Component {
 public:
  void TestAllMusicFileInMapData() const;

  std::vector<Ref<MapData>> listMap;

  FIELDS(MapDataUnitTest, Component, listMap)

 private:
  void Started() override { TestAllMusicFileInMapData(); }
};

}  // namespace quorvel
