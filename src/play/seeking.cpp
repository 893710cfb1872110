#include "play/seeking.h"

#include <algorithm>

#include "catalogue/level_controller.h"
#include "charts/data_event_handler.h"
#include "core/values/player_data.h"
#include "play/game_controller.h"
#include "play/health.h"
#include "play/note_dealer.h"
#include "play/play_flow.h"
#include "play/scoring.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"
#include "stage/time_music_trigger.h"

namespace quorvel {

void Seeking::SeekToTime(float newTime) {
  newTime = std::max(newTime, 0.f);
  game_.musicController->SetTimePlayMusic(newTime);
  game_.ReturnNotes();
  game_.musicController->DebugSeekNoteToTime(newTime);
  game_.musicController->SetCanGenerateNextNote(true);  // the song may have been near its end
  Arrive(newTime);
}

void Seeking::SkipTime(float seconds) {
  const float newTime = game_.GetCurrentTimePlay() + seconds;
  if (seconds < game_.flow.clock.timeMoving) return SeekToTime(newTime);  // notes on their way come again
  game_.musicController->SetTimePlayMusic(newTime);
  game_.musicController->SkipNoteToTime(newTime);
  game_.ReturnNotes();
  Arrive(newTime);
}

void Seeking::Arrive(float newTime) {
  const int before = game_.dealer.CountPlayers(newTime);
  game_.scoring.skippedNotes = std::max(before - game_.scoring.card.TotalNote(), 0);
  game_.flow.clock.SetSpawnLine(newTime);
  game_.RepositionNotes();
  for (auto& trigger : Triggers())
    if (trigger) trigger->DebugCheckAndTrigger(newTime);
  if (DataEventHandler::ins) DataEventHandler::ins->TriggerEvent(newTime);
}

std::vector<Ref<TimeMusicTrigger>> Seeking::Triggers() const {
  auto triggers = game_.mapData->Owner().AllInChildren<TimeMusicTrigger>();
  std::ranges::stable_sort(triggers, {}, [](auto& trigger) { return trigger->timeTrigger; });
  return triggers;
}

void Seeking::DebugSkipTimeStatic(float seconds) {
  if (GameController::THIS) GameController::THIS->SkipTime(seconds);
}

void Seeking::DebugSkipTime(float seconds) {
  game_.SkipTime(seconds);
  for (auto& video : game_.mapData->Owner().AllInChildren<VideoPlayer>()) {
    if (!video->IsPlaying()) continue;
    video->Stop();
    video->Owner().SetActive(false);
  }
}

// To a little before it, unless it is as near as that already.
void Seeking::DebugSkipToNextEvent() {
  if (!DataEventHandler::ins) return;
  const float now = game_.GetCurrentTimePlay();
  const NoteEventData* next = DataEventHandler::ins->GetNextEvent();
  std::optional<float> there = next ? next->startTime : std::nullopt;
  for (auto& trigger : Triggers())
    if (trigger->timeTrigger > now)
      there = std::min(there.value_or(trigger->timeTrigger), trigger->timeTrigger);
  const float way = there.value_or(now) - now - DataEventHandler::ins->testGameConfig.timeOffsetEventSkip;
  if (way > 0) DebugSkipTime(way);
}

void Seeking::DebugGameOver() {
  if (!PlayerData::IsDebugMode) return;
  game_.health.deathCause = {};
  game_.PreGameOver();
}

void Seeking::DebugNextGame(int index) {
  game_.flow.StopPlay(GameState::PRE_GAME_OVER);
  const SongPtr song = LevelController::ins->songs.GetSongByIndex(index);
  if (!song) return game_.GoToHome();
  game_.SingSong({.play = game_.play.Then(song), .isContinueGame = true});
}

void Seeking::DebugSwapCharacter() {
  game_.play.isSwapCharacter = !game_.play.isSwapCharacter;
  game_.musicController->levelData->play = game_.play;
  game_.mapData->SwapCharacter();
}

void Seeking::PlayAs(GameMode mode) {
  Play other = game_.play;
  other.mode = mode;
  if (!other.HasScene()) return LogError("There is no scene " + other.Scene());
  game_.flow.StopPlay(GameState::PRE_GAME_OVER);
  game_.SingSong({.play = other});
}

}  // namespace quorvel
