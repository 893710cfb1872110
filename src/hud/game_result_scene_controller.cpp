#include "hud/game_result_scene_controller.h"

#include "catalogue/level_controller.h"
#include "core/audio_manager2.h"
#include "core/player_data.h"
#include "play/data_transaction.h"
#include "ui/scene_loading.h"
#include "ui/scene_loading_icon.h"

namespace quorvel {

REGISTER(GameResultSceneController, OnBtnNextClick, OnBtnClearWeekClick, OnBtnHomeClick, ReplayLevel)

void GameResultSceneController::Created() {
  SceneController::Created();
  ins = this;
}

void GameResultSceneController::Started() {
  SceneController::Started();
  SceneLoading::Instance().EndLoading();
  OnResultSceneStarted();
}

void GameResultSceneController::OnResultSceneStarted() {
  if (DataTransaction::Instance().IsDefault()) DataTransaction::Instance().InitDataForTestCase();
  gGameResult->SetActive(true);
}

void GameResultSceneController::ShowWeekClearScreen() {
  gWeekClear->Owner().SetActive(true);
  gGameResult->SetActive(false);
}

// ---- ways on ----

bool GameResultSceneController::Leave() { return !std::exchange(hasLeft, true); }

void GameResultSceneController::OnBtnHomeClick() {
  if (Leave()) Run(GoHome());
}

Routine GameResultSceneController::GoHome() {
  AudioManager2::Instance().StopBGM();
  SceneLoadingIcon::Instance().StartLoading();
  co_await Seconds(SceneLoadingIcon::Instance().AnimTime());
  ChangeScene(GetHomeSceneName());
}

void GameResultSceneController::OnBtnNextClick() {
  DataTransaction::Instance().wonWeek ? ShowWeekClearScreen() : OnBtnClearWeekClick();
}

void GameResultSceneController::OnBtnClearWeekClick() {
  if (Leave()) NextLevel();
}

void GameResultSceneController::NextLevel() {
  auto& level = *LevelController::ins;
  AudioManager2::Instance().PlaySFX("confirmMenu");
  const bool isTest =
      level.gameMode == GameMode::CharacterTest || level.gameMode == GameMode::CharacterTestV2;
  const bool isOver = level.IsEventMode() && !level.eventService.IsCurrentRegularEvent(level.eventId);
  SongPtr next = isTest || isOver ? nullptr : level.NextSong();
  if (!next) return void(Run(GoHome()));

  AudioManager2::Instance().StopBGM();
  const bool isNoteUp = level.gameMode == GameMode::FreePlayNoteUp;
  if (isNoteUp && !next->IsNoteUpUnlocked(GameMode::FreePlay)) level.SetGameMode(GameMode::FreePlay);
  if (level.CanUnlockSong()) PlayerData::SetSongUnlocked(GameMode::FreePlay, next->id, 1);
  Run(LoadGameSceneWithSong({.song = next,
                             .gameMode = level.gameMode,
                             .difficulty = level.gameDifficultMode,
                             .isTryWeek = level.IsStoryMode() && level.IsTryWeek,
                             .isContinueGame = level.IsStoryMode()}));
}

void GameResultSceneController::StartLoadNextLevel() {
  const std::string scene = LevelController::ins->GetSceneGameName();
  if (!sceneLoadOperation) sceneLoadOperation = Scenes::Load(scene, Scenes::Activation::held);
}

void GameResultSceneController::ReplayLevel() {
  if (Leave()) Run(Replay());
}

Routine GameResultSceneController::Replay() {
  if (!LevelController::ins->ReplaySong()) {
    co_await GoHome();
    co_return;
  }
  StartLoadNextLevel();
  SceneLoading::Instance().StartLoading();
  co_await Seconds(GameConfig.ANIM_TIME);
  AudioManager2::Instance().StopBGM();
  SetScreenOrientation(LevelController::ins->GetSceneGameName());
  AllowActiveScene();
}

}  // namespace quorvel
