// From the chosen song to a stage that is ready to be played.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "core/difficulty.h"
#include "engine/objects/component.h"

namespace quorvel {

class GameController;
struct Play;
struct Song;
using SongPtr = std::shared_ptr<Song>;

// The load runs in named stages, each of which may wait. A way to play changes them before its song loads:
//
//   load.Skip("note skin");
//   load.Replace("companion", [this] { return LoadAudience(); });
//   load.Follow("music", "food", [this] { return LoadKitchen(); });
//
// A scene may load several songs, one after the other.
class SongLoad {
 public:
  using Work = std::function<Routine()>;
  struct Stage {
    std::string name;
    Work work;  // none: it is left out
  };

  explicit SongLoad(GameController& game);

  void Replace(const std::string& stage, Work work) { Find(stage)->work = std::move(work); }
  void Skip(const std::string& stage) { Replace(stage, nullptr); }
  void Follow(const std::string& stage, const std::string& name, Work work);
  const std::vector<Stage>& Stages() const { return stages_; }

  void LetGoOfOtherSongs();  // of their bundles, with all that is in them
  void initGame(SongPtr song);
  void Replay();  // the present song, with new health
  Routine LoadMapData(SongPtr song);
  Routine LoadMap(SongPtr song);         // puts the stage there
  void Place(Object& stage);             // one that is made already
  Routine PreloadMapVideos();            // so that they begin in the moment that the stage plans
  void Fail(const std::string& reason);  // ends the load after the present stage
  void OnDownloadSongFail();

  void LoadConfig();
  void LoadNoteTimeDelayConfig();
  void LoadDifficultyConfig(Difficulty difficulty);

  bool isUseCustomMap = false;  // the player chose another stage

 private:
  std::vector<Stage>::iterator Find(const std::string& name);
  Play PlayOf(const SongPtr& song) const;
  Routine BorrowStage();
  void TryOut(const Object& stage);
  void TakeStagesAway();

  void End(const std::string& reason, std::function<void()> then);
  void TellUnplayable(const char* why);

  void CheckMap();
  void BeginOwnIntro();
  void BeginIntro();
  void FreeGameOver();
  Routine BringScenery();
  Routine BorrowMusic();
  void StartMusic();
  void ListenToHealth();
  void ListenToChart();
  void BringHealth();
  void PrepareField();

  GameController& game_;
  std::vector<Stage> stages_;
  RoutineHandle load_;
  SongPtr song_, songToPlay_;
  bool hasLoaded_ = false;                 // another song in this scene
  std::vector<Ref<Object>> stagesPlaced_;  // the song's own, and one that the player chose
  std::size_t sceneEvents_ = 0;   // that the scene brought along; those of the stage stand behind them
  std::function<void()> failed_;  // what follows when the load cannot go on
};

}  // namespace quorvel
