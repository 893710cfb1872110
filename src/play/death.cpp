#include "play/death.h"

#include "core/debug_log.h"
#include "core/modes.h"
#include "core/sounds/audio_manager2.h"
#include "core/values/player_data.h"
#include "core/values/setting_controller.h"
#include "economy/active_boosts.h"
#include "engine/driver/engine.h"
#include "play/game_controller.h"
#include "play/health_bar.h"
#include "play/lucky_items.h"
#include "play/play_flow.h"
#include "play/player_health2.h"
#include "play/scoring.h"
#include "play/sequences.h"
#include "play/song_result.h"
#include "play/song_screen.h"
#include "play/song_tracking.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"

namespace quorvel {

// Nobody fails while learning, nor by what a stage does before its song has begun: it would go on behind the
// offer to come back. Whoever has no health by then loses with the first mistake.
static bool CannotBeLost(const GameController& game) {
  const bool isLearning = game.songID == Song::TutorialId && game.play.mode == GameMode::StoryMode;
  return isLearning || !game.flow.isGameStarted;
}

void Death::PreGameOver() {
  if (CannotBeLost(game_) || game_.flow.IsOver()) return;
  DebugLog::Log("PreGameOver");
  game_.flow.StopPlay(GameState::GAME_OVER);
  game_.EndHolds();
  if (game_.mapData) game_.flow.stagePause.StopVideos(game_.mapData->Owner());
  TrackFirstSongFail(game_.play, game_.scoring.card.score);
  game_.result.KeepScore();  // whoever leaves the game now has earned it all the same
  AudioManager2::Instance().PlaySFX("lastMistake");
  if (SettingController::isVibration) Vibrate(0.4f);
  isTold_ = true;
  auto goOn = [this] {
    if (isTold_) StartLoseSequence();
  };
  if (!game_.gameUI || !game_.gameUI->PreGameOver(goOn)) goOn();
}

void Death::StartLoseSequence() {
  if (std::exchange(PlayerData::IsTutorialPlay, false)) {
    game_.sequences.Add(&MapData::listLoseAnimation, "maps/TutorialLoseDialogCanvas");
    game_.sequences.returnHomeAfterSequence = true;
  }
  game_.sequences.StartLose();
}

void Death::OnLoseAnimationsFinished() {
  AudioManager2::Instance().StopBGM();
  game_.flow.isSequenceFinished = true;
  if (game_.sequences.returnHomeAfterSequence)
    game_.LoadScene("Home");
  else
    game_.ShowGameOver();
}

void Death::ShowGameOver() {
  DebugLog::Log("GameOver");
  game_.flow.gameState = GameState::GAME_OVER;
  game_.FocusCharacter(nullptr);
  Ref<Animator> custom = game_.mapData ? game_.mapData->animCustomGameOver : nullptr;
  if (!game_.gameUI || !game_.gameUI->ShowGameOverScreen(custom)) CheckAndShowRevivalPopup();
}

// Whoever practises simply goes on.
void Death::CheckAndShowRevivalPopup() {
  if (Of(game_.play.mode).isPractice) {
    AudioManager2::Instance().StopBGM();
    return Revival(false);
  }
  const bool mayComeBack = numRevival < GameConfig.NUMBER_REVIVAL_TIME;
  if (!mayComeBack || !game_.gameUI || !game_.gameUI->ShowReplayScreen()) game_.gameOver();
}

void Death::gameOver() {
  game_.result.AddScore();
  ActiveBoosts::Reset();
  game_.GoToResultScreen(GameResultType::LOSE);
}

// Whatever was still to be told of the death is left out.
void Death::EndTelling() {
  isTold_ = false;
  game_.sequences.onSequenceFinished = nullptr;
  game_.sequences.SkipAnimationOld();
  game_.flow.isSequenceFinished = true;
}

void Death::Revival(bool half) {
  ++numRevival;
  EndTelling();
  AudioManager2::Instance().PlaySFX("relight");
  if (auto bar = game_.healthBar) half ? bar->SetPlayerHealth(bar->MAX_HEALTH / 2) : bar->RefillFull();
  if (PlayerHealth2::ins) PlayerHealth2::ins->RecoverFull();
  if (auto singer = game_.mapData ? game_.mapData->CurrentMyPlayer() : nullptr) {
    singer->SetMaterial(nullptr);  // no longer in the light of the last miss
    singer->PlayAnimationByName(singer->animComboName);
  }
  GoBack();
}

void Death::ResumeGameAndGetReward() {
  if (LuckyItemManager::ins) LuckyItemManager::ins->GenerateLuckyItem(LuckyItemType::LuckyStarItemBoost);
  GoBack();
}

void Death::GoBack() {
  game_.flow.StopPlay(GameState::PREPARING);
  game_.flow.canTouchedNote = true;
  const float back = GameConfig.TIME_MUSIC_ROLLBACK_AFTER_REVIVAL;
  game_.musicController->SetTimePlayMusic(std::max(0.f, game_.GetCurrentTimePlay() - back));
  if (game_.mapData)
    for (auto& video : game_.mapData->Owner().AllInChildren<VideoPlayer>())
      if (video != game_.mapData->videoPlayer && !video->HasEnded())
        video->SetTime(std::max(0., video->Time() - back));

  game_.flow.Rewind();
  if (game_.gameUI) game_.gameUI->EndAnimation();  // all that is there to pause the song, too
  game_.flow.startPlayRoutine = game_.After(0.5f, [this] {
    if (game_.isPreparing()) game_.flow.startGame(0);
  });
}

}  // namespace quorvel
