#include "play/play_flow.h"

#include "core/texts/text_translator.h"
#include "economy/active_boosts.h"
#include "play/game_controller.h"
#include "play/lucky_items.h"
#include "play/scroll_speed.h"
#include "play/song_screen.h"
#include "play/stage_camera.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"
#include "ui/popups/common_popup.h"

namespace quorvel {

// ==== one frame ====

float PlayFlow::SongTime() const { return clock.SongTime(game_.GetCurrentTimePlay()); }

void PlayFlow::Frame() {
  if (gameState == GameState::PLAYING) Advance(Time().step);
  // The song may just have ended.
  if (HoldsSong() && canTouchedNote) game_.HandleTouch();
}

void PlayFlow::Advance(float step) {
  game_.camera.Frame();
  clock.musicLeadTimeLeft -= step;
  currentTimeMusic += step;
  if (currentTimeMusic <= timeWaitBeforStart) return;
  clock.currentTimePlayNote += step;
  clock.SetSpawnLine(game_.GetCurrentTimePlay());
  game_.speed.Frame();
  game_.StepNotes();
  if (game_.musicController->CheckEndSong()) game_.EndSong();
}

// ==== start ====

void PlayFlow::startGame(int mode) {
  const int anyway = 2;
  if (!isSequenceFinished) return;
  if (mode != anyway && !game_.musicController->CanStartGame()) return;
  isGameStarted = true;
  if (mode >= 1) game_.musicController->SetCanGenerateNextNote(true);
  StartPlay(false);
}

void PlayFlow::StartPlay(bool isPause) {
  if (startPlayRoutine) startPlayRoutine->Stop();
  startPlayRoutine =
      game_.Run(StartPlayAfterDelay(isPause ? countdown : std::abs(countdown - clock.timeMoving), isPause));
  if (game_.gameUI) game_.gameUI->StartGameCount();
  game_.Run(game_.CameraZoomRoutine());
}

Routine PlayFlow::StartPlayAfterDelay(float seconds, bool isPause) {
  co_await Seconds(seconds);
  if (gameState == GameState::PAUSE) co_return;
  if (game_.gameUI) game_.gameUI->EndAnimation();
  if (!isMapLoaded) co_await Until([this] { return isMapLoaded; });
  if (gameState == GameState::PAUSE) co_return;

  gameState = GameState::PLAYING;
  if (!isPause) {
    clock.musicLeadTimeLeft = clock.timeMoving;
    currentTimeMusic = timeWaitBeforStart;
  }
  game_.RepositionNotes();

  // The first notes need that long to come down. A tutorial that holds them holds the music, too.
  if (clock.musicLeadTimeLeft > 0)
    co_await Until([this] { return clock.musicLeadTimeLeft <= 0 || !HoldsSong(); });
  if (!HoldsSong()) co_return;
  game_.musicController->PlayMusic();
  game_.BeginPlay();
}

// Once in a song, however often play begins.
static void BringLuckyStar() {
  if (!LuckyItemManager::ins || !ActiveBoosts::Has(BoostType::LuckyStar)) return;
  LuckyItemManager::ins->GenerateLuckyItem(LuckyItemType::LuckyStarItemBoost);
  ActiveBoosts::Set(BoostType::LuckyStar, false);
}

void PlayFlow::BeginPlay() {
  ActiveBoosts::Spend();
  BringLuckyStar();
  if (game_.mapData) {
    stagePause.PlayVideos(game_.mapData->Owner());
    stagePause.GoOn(game_.mapData->Owner());
  }
  game_.onGameStart();
}

// ==== interruptions ====

// There is none yet while the scene loads its first song.
void PlayFlow::PauseMusic() {
  auto music = game_.musicController;
  if (music && music->musicPlayer) music->PauseMusic();
}

void PlayFlow::StopPlay(GameState now) {
  gameState = now;
  game_.camera.ResetLaneCameraMoves();
  if (startPlayRoutine) startPlayRoutine->Stop();
  PauseMusic();
}

void PlayFlow::PauseGame() {
  if (IsOver()) return;
  if (gameState != GameState::PAUSE_TUTORIAL) gameState = GameState::PAUSE;
  PauseMusic();
  game_.camera.ResetLaneCameraMoves();
  if (game_.mapData) stagePause.Stop(game_.mapData->Owner());
  canTouchedNote = false;
}

void PlayFlow::ResumeGame() {
  if (gameState == GameState::PAUSE_TUTORIAL) {
    canTouchedNote = true;
    if (game_.mapData) stagePause.GoOn(game_.mapData->Owner());
  }
  if (gameState != GameState::PAUSE) return;
  canTouchedNote = true;
  gameState = GameState::PREPARING;
  if (isGameStarted)
    StartPlay(clock.currentTimePlayNote > 0);
  else
    startGame(1);
}

void PlayFlow::PauseTutorial() {
  if (gameState != GameState::PLAYING) return;
  gameState = GameState::PAUSE_TUTORIAL;
  PauseMusic();
}

void PlayFlow::ResumeTutorial() {
  if (gameState != GameState::PAUSE_TUTORIAL) return;
  gameState = GameState::PLAYING;
  if (clock.musicLeadTimeLeft <= 0) game_.musicController->PlayMusic();
}

void PlayFlow::ChangeOutput() {
  if (gameState != GameState::PLAYING) return;
  StopPlay(GameState::PREPARING);
  startPlayRoutine = game_.Run(GoBackAndAsk());
}

// A pause meanwhile goes on by itself: its start of play takes the place of this.
Routine PlayFlow::GoBackAndAsk() {
  co_await Seconds(0.5f);
  if (gameState != GameState::PREPARING) co_return;
  const float known = std::max(undyingEndTime, game_.GetCurrentTimePlay());
  Rewind();
  undyingEndTime = known;  // what is heard again hurts nobody, and what follows does
  AskToGoOn();
}

void PlayFlow::AskToGoOn() {
  auto goOn = [game = Ref<GameController>(game_)] {
    CommonPopup::ins().Hide();
    if (game && game->isPreparing()) game->startGame(0);
  };
  CommonPopup::ins().Show(
      "", Translated("You have just changed audio device output, please wait a moment to continue"),
      {{Translated("OK"), goOn}}, false);
}

void PlayFlow::Rewind() {
  const float back = GameConfig.TIME_MUSIC_ROLLBACK_AFTER_REVIVAL + clock.timeMoving;
  clock.currentTimePlayNote -= back;
  clock.musicLeadTimeLeft = clock.timeMoving;
  game_.RewindNotes();
  undyingEndTime = game_.GetCurrentTimePlay() + GameConfig.TIME_UNDYING_AFTER_REVIVAL;
}

}  // namespace quorvel
