#include "play/song_end.h"

#include "catalogue/level_controller.h"
#include "core/debug_log.h"
#include "core/modes.h"
#include "core/sounds/audio_manager2.h"
#include "core/values/application_storage.h"
#include "core/values/player_data.h"
#include "economy/active_boosts.h"
#include "engine/assets/assets.h"
#include "engine/sound/mixer.h"
#include "online/client/recent_cloud_resource_cache.h"
#include "play/game_controller.h"
#include "play/play_flow.h"
#include "play/scoring.h"
#include "play/sequences.h"
#include "play/song_result.h"
#include "play/song_tracking.h"
#include "stage/map_data.h"
#include "ui/scenes/screens.h"

namespace quorvel {

void SongEnd::EndSong() {
  if (game_.flow.IsOver()) return;
  DebugLog::Log("Song end. Start bonus time");
  game_.flow.StopPlay(GameState::PRE_GAME_OVER);
  game_.EndHolds();
  LevelController::ins->EndSong();
  game_.result.AddScore();
  TrackSongComplete(game_.play, game_.scoring.card.score);
  game_.FocusCharacter(nullptr);
  AddGoodbye();
  game_.KeepWin();
  game_.sequences.StartEnd();
}

// Whoever knows how to play may pass over the lessons. That opens the same, but earns nothing.
void SongEnd::SkipSong() {
  if (game_.flow.IsOver()) return;
  game_.flow.StopPlay(GameState::PRE_GAME_OVER);
  game_.EndHolds();
  PlayerData::IsTutorialPlay = false;
  LevelController::ins->OpenWhatFollows();
  game_.GoToHome();
}

static bool CanSpeakOfLatency(const GameController& game) {
  const bool isStageShown = game.mapData && game.mapData->Owner().IsActive();  // on which it is said
  return isStageShown && Screens::Has("settings") && GameConfig.ADJUST_LATENCY_ENABLE > 0 &&
         !PlayerData::IsShowDialogAdjustLatencyAudio() && game.songID != Song::TutorialId &&
         PlayState::CanShowRecommendAdjustLatencyAudioDialog(game.play.mode);
}

// Wireless headphones are late, and whoever presses early or late all the time hears it so. Once is enough to
// say that.
static std::string LatencyHint(const GameController& game) {
  if (!CanSpeakOfLatency(game)) return "";
  if (Mixer::The().Output().wireless) return "maps/TutorialAdjustLatencyAudioCanvas";
  return game.scoring.IsBeatOff() ? "maps/MatchBeatCanvas" : "";
}

void SongEnd::AddGoodbye() {
  if (std::exchange(PlayerData::IsTutorialPlay, false)) {
    game_.sequences.Add(&MapData::listEndAnimation, "hud/first-win");
    game_.sequences.Add(&MapData::listEndAnimation, "maps/TutorialWinDialogCanvas");
    game_.sequences.returnHomeAfterSequence = true;
  } else if (const std::string hint = LatencyHint(game_); Assets::Has(hint + ".json")) {
    game_.sequences.Add(&MapData::listEndAnimation, hint);
    PlayerData::SetShowDialogAdjustLatencyAudio(1);
  }
}

void SongEnd::OnEndAnimationsFinished() {
  AudioManager2::Instance().StopBGM();
  game_.flow.isSequenceFinished = true;
  if (!Of(game_.play.mode).isShared && game_.mapData && game_.mapData->musicInst)
    AudioManager2::Instance().PlayBGMusicTemp(game_.mapData->musicInst, true);
  ActiveBoosts::Reset();
  const SongCharacter singer = MainStorage::GetSelectedCloudSongCharacter();
  if (!singer.IsDefault()) ApplicationStorage::GetRecentResourceTracker().RecordCharacter(singer);
  game_.ShowWinResult();
}

void SongEnd::GoToResultScreen(GameResultType outcome) {
  game_.onResult(int(outcome));
  if (game_.sequences.returnHomeAfterSequence) return game_.LoadScene(SceneController::SCENE_HOME);
  game_.result.Keep(outcome);
  Log(fmt::format("{}: {}, score {}, accuracy {:.2f}", game_.songID, NameOf(outcome),
                  game_.scoring.card.score, game_.scoring.card.GetAccuracy()));
  game_.LoadScene(SceneController::GetResultSceneName(game_.play.mode));
}

}  // namespace quorvel
