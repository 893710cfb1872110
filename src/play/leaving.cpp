/*
 * Takes the player out of a song, with hasLeft_ closing the other ways once one is taken. Next
 * loads a game scene with the following song; replay and previous both end in SingAnew, which
 * loads the scene in the background and lets it in once the loading screen has had its time; home
 * waits for its icon and goes back to where the play came from.
 */
#include "play/leaving.h"

#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "core/sounds/audio_manager2.h"
#include "play/game_controller.h"
#include "play/play_flow.h"
#include "play/scoring.h"
#include "play/song_result.h"
#include "play/song_tracking.h"
#include "ui/popups/scene_loading.h"
#include "ui/popups/scene_loading_icon.h"

namespace quorvel {

// ==== on ====

void Leaving::NextLevel() {
  if (hasLeft_) return;
  if (!game_.flow.IsOver()) TrackSongComplete(game_.play, game_.scoring.card.score);  // the stage leads on
  game_.flow.StopPlay(GameState::PRE_GAME_OVER);
  const SongPtr next = game_.GetNextSong();
  AudioManager2::Instance().PlaySFX("confirmMenu");
  // hasLeft_ is still false here, as GoToHome would otherwise return at once and leave the player
  // in a stopped song.
  if (!next) return game_.GoToHome();
  hasLeft_ = true;
  GoOnWith(game_, game_.play.Then(next));
}

void Leaving::GoOnWith(SceneController& scene, const Play& next) {
  AudioManager2::Instance().StopBGM();
  scene.Run(scene.LoadGameSceneWithSong({.play = next, .isContinueGame = Of(next.mode).isStory}));
}

// Without health, whoever leaves has lost the song, also without seeing its result.
void Leaving::CountLoss() {
  if (game_.flow.gameState != GameState::GAME_OVER) return;
  game_.result.AddScore();
  game_.result.Keep(GameResultType::LOSE);
  LevelController::ins->scores.TakeBack();
}

// ==== the same scene, from its beginning ====

void Leaving::ReplayLevel() {
  if (hasLeft_) return;
  // Comes before StopPlay, because a loss is recognised by GAME_OVER and the next line asks for
  // another state.
  CountLoss();
  game_.flow.StopPlay(GameState::PRE_GAME_OVER);
  SingAnew(LevelController::ins->ReplaySong(game_.play));
}

void Leaving::PreviousLevel() {
  if (hasLeft_) return;
  game_.flow.StopPlay(GameState::PRE_GAME_OVER);
  SingAnew(LevelController::ins->PreviousSong());
}

void Leaving::SingAnew(const SongPtr& song) {
  if (!song) return game_.GoToHome();
  hasLeft_ = true;
  game_.StartLoadNextLevel();
  game_.Run(ShowAdsAndReload());
}

void Leaving::StartLoadNextLevel() {
  // A load that was begun earlier is used again, so that asking twice does not load the scene
  // twice.
  if (!pendingSceneLoad) pendingSceneLoad = Scenes::Load(game_.play.Scene(), Scenes::Activation::held);
}

Routine Leaving::ShowAdsAndReload() {
  SceneLoading::Instance().StartLoading();
  co_await RealSeconds(GameConfig.ANIM_TIME);
  AudioManager2::Instance().StopBGM();
  if (pendingSceneLoad) pendingSceneLoad->Activate();
}

void Leaving::ReloadScene() {
  AudioManager2::Instance().StopBGM();
  game_.ChangeScene(game_.play.Scene());
}

// ==== home ====

void Leaving::GoToHome() {
  if (std::exchange(hasLeft_, true)) return;
  CountLoss();
  AudioManager2::Instance().StopBGM();
  SceneLoadingIcon::Instance().StartLoading();
  game_.Run(game_.LoadMenuSceneAfterAds());
}

Routine Leaving::LoadMenuSceneAfterAds() {
  co_await RealSeconds(SceneLoadingIcon::Instance().AnimTime());
  game_.GoBack(game_.play.from);
}

}  // namespace quorvel
