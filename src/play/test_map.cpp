#include "play/test_map.h"

#include <cctype>

#include "catalogue/level_controller.h"
#include "engine/motion/tween.h"
#include "engine/objects/overloads.h"
#include "engine/objects/template.h"
#include "stage/map_data.h"

namespace quorvel {

static constexpr Operation operations[] = {
    OperationNamed<Overload<TestMap, const std::string&>(&TestMap::Test)>("Test")};
static const Registered registered(TestMap::Class(), operations);
REGISTER(MapDataUnitTest)

void TestMap::Created() {
  SceneController::Created();
  if (!mapData) mapData = Owner().InChildren<MapData>();
  if (mapData) Stage = mapData->Owner();
  video_ = youtubeVideoPlayer;
  if (Stage) Stage->SetActive(false);  // until a song comes
  for (auto& kept : {Stage, video_})
    if (kept) Scenes::Keep(*kept);
  if (Stage) Templates::Keep("scenes/" + Scenes::ActiveName());  // with the looks that the stage names
}

void TestMap::Started() {
  SceneController::Started();
  if (!testSong.empty()) Test(testSong);
}

void TestMap::Test(const std::string& songId) {
  if (LevelController::ins) Test(LevelController::ins->songs.GetSong(songId));
}

// Nothing that was downloaded before counts: this may be a new one.
void TestMap::Test(const SongPtr& song) {
  if (!song) return;
  auto& level = *LevelController::ins;
  GameConfig.NUM_HOUR_EXPIRE_DOWNLOAD_DATA = -1;
  if (level.songData) level.songData->ClearExpiredSongAssets();
  Run(LoadGameSceneWithSong(
      {.play = level.MakePlay(song, level.gameMode(), gameDifficultMode), .isContinueGame = true}));
}

void TestMap::ShowVideo(const MapData& stage) {
  if (!video_) return;
  if (stage.youtubeUrl.empty())
    video_->Destroy();
  else
    MoveYTo(video_, -3.5f, 1).After(5);
}

// ---- the music of stages ----

static std::string Lower(std::string text) {
  for (char& letter : text) letter = char(std::tolower(static_cast<unsigned char>(letter)));
  return text;
}

// "Level/tilt_Inst" belongs to the stage "tilt".
static bool IsNamedAfter(const ClipPtr& clip, const std::string& stage) {
  const std::string file = clip->name.substr(clip->name.rfind('/') + 1);
  return Lower(stage).find(Lower(file.substr(0, file.find('_')))) != std::string::npos;
}

void MapDataUnitTest::TestAllMusicFileInMapData() const {
  Log("TestAllMusicFileInMapData");
  for (auto& stage : listMap) {
    if (!stage) continue;
    const std::string& name = stage->Owner().name;
    if (!stage->musicInst)
      LogError("There is no music on the stage " + name);
    else if (!IsNamedAfter(stage->musicInst, name))
      LogError("The music is named after another stage than " + name);
    if (stage->musicVoice && !IsNamedAfter(stage->musicVoice, name))
      LogError("The voices are named after another stage than " + name);
  }
}

}  // namespace quorvel
