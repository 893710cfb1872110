// How one scene leads to the next.
#pragma once
#include "catalogue/play.h"
#include "core/asks.h"
#include "core/do_trigger.h"
#include "core/format.h"
#include "core/values/game_config.h"
#include "engine/objects/scene.h"

namespace quorvel {

// The way into a song: co_await LoadGameSceneWithSong({.play = level.MakePlay(song, mode, difficulty)});
struct SongStart {
  Play play;
  bool isContinueGame = false;            // the scores of the songs before it still count
  std::function<void(float)> onProgress;  // of a download, from 0 to 1
};

// Every scene has one, usually of a class of its own. The first change that it begins is its last: whatever
// is tapped after that does nothing.
class SceneController : public Component {
 public:
  // Those of the ways to play stand in their table: Of(mode).scene
  // clang-format off
  static inline const std::string
      SCENE_HOME          = "Home",
      SCENE_MODE_SELECT   = Format("ModeSelect{0}", GameConfig.MODE_SELECT_3),
      SCENE_GAME_RESULT   = GameConfig.GAME_RESULT >= 1 ? Format("GameResult{0}", GameConfig.GAME_RESULT) : "GameResult",
      SCENE_LEADERBOARD   = "Leaderboard",
      SCENE_EVENT_REGULAR = "EventRegular",
      SCENE_BATTLE        = "Battle",
      SCENE_GAME_BATTLE   = "BattleGame";
  // clang-format on

  // ---- to another scene ----
  void LoadScene(const std::string& sceneName);
  Routine LoadGameSceneWithSong(SongStart start);
  void ChangeScene(const std::string& sceneName);  // without sound or overlay
  virtual void ReloadScene();
  virtual void AllowActiveScene();  // the next scene is ready and only waits for this
  static void SetScreenOrientation(const std::string& sceneName);
  static std::string GetResultSceneName(GameMode mode);
  static void DownloadSongFailPopup(const Play& play);

  // ---- where a song is chosen, and where its player comes back to ----
  static Origin Here();  // on a result: where its song came from
  void GoBack(const Origin& from);
  void GoTo(const Origin& place);  // from whatever is sung, though that was not chosen there
  void Leave(
      const std::string& menu);  // as the player left it for this scene, if that is where it was entered
  static SongPtr JustSung();     // for the screens that open again behind a song; otherwise none
  // Where the songs of a way to play are chosen.
  static inline Asks<Origin(GameMode)> MenuFor{"SceneController::MenuFor"};
  static std::string GetHomeSceneName();  // of the present song

  // ---- the same in two steps, for songs that cost something: it is only taken once they are there ----
  Answer<bool> FetchSong(SongStart start);  // under the overlay; false: the player is where it was chosen
  static inline Asks<Answer<bool>(const Play&)> CanBeSung{
      "SceneController::CanBeSung"};  // now that it is there
  void SingSong(const SongStart& start);
  void StayHere();   // though a change had begun
  void LeaveSong();  // for the menu where it was chosen, if this is a song or its result
  bool IsLeaving() const { return isLoadingScene; }

  // ---- the screen that was open when the scene was left opens again when it comes back ----
  virtual void OpenSubScreen(const std::string& name);  // empty: that one
  void OnCloseSubScreen();
  virtual void OnScreensChanged();  // one has opened over this scene, or closed

 protected:
  void Created() override;
  void Started() override;

  std::vector<Ref<DoTrigger>> listTrigger;  // when a change begins
  float delayTimeBeforeLoading = 0;         // seconds for them to be seen and heard

  bool isLoadingScene = false;
  Ref<SceneLoad> sceneLoadOperation;
  std::string currentSubScreen;

 private:
  bool OpenOrigin();  // false: the player does not come back from anywhere
  Routine Change(std::string sceneName);
  Routine ShowLoading();

  FIELDS(SceneController, Component, listTrigger, delayTimeBeforeLoading)
};

}  // namespace quorvel
