#include "stage/music_controller.h"

#include <algorithm>
#include <cmath>

#include "core/debug_log.h"
#include "core/modes.h"
#include "core/values/game_config.h"
#include "engine/objects/clock.h"
#include "stage/map_data.h"
#include "stage/music_video_player.h"
#include "stage/piano_sound_controller.h"
#include "stage/sound_delay.h"
#include "stage/youtube_video_player.h"

namespace quorvel {

REGISTER(MusicController)

void MusicController::Created() {
  OfSong = Running = this;
  born_ = Time().now;
}

// ---- before the song ----

bool MusicController::Init(const Play& play, Ref<SongClockOwner> owner) {
  play.song->LogInfo();
  gameController = owner;
  play_ = play;
  currentSong = *play.song;
  ApplyCustomRange();
  resetData();
  if (!LoadChart()) return false;
  bpm = levelData->bpm;
  timePerBeat = levelData->TimePerBeat();
  ChooseMusicPlayer();
  return true;
}

void MusicController::InitCloudSong(Ref<LevelData> chart, Ref<SongClockOwner> owner) {
  levelData = chart;
  play_ = chart->play;
  gameController = owner;
  currentSong = *chart->GetSong();
  currentSong.LogInfo();
  resetData();
  bpm = chart->bpm;
  timePerBeat = chart->TimePerBeat();
}

void MusicController::resetData() {
  notes_.currentNoteIndex = 0;
  canStartGame = false;
  canGenerateNextNote = true;
  DebugLog::Log("Reset music controller");
}

// The player may have asked for a part of the song.
void MusicController::ApplyCustomRange() {
  if (play_.startTimeCustom >= 1) currentSong.startTime = float(play_.startTimeCustom);
  if (play_.endTimeCustom >= 1 && currentSong.startTime < float(play_.endTimeCustom))
    currentSong.endTime = float(play_.endTimeCustom);
}

bool MusicController::LoadChart() {
  auto map = Map();
  levelData = Owner().GetOrAdd<LevelData>();
  if (!levelData->Init(play_, map)) return false;
  if (!map) return true;
  if (map->HasVoicePlayer()) LoadVoices();
  // Music from files may have voices, whatever the stage brings along.
  if (map->musicInst) currentSong.hasVocal = map->musicVoice && !map->HasBothVoicePlayer();
  return true;
}

void MusicController::LoadVoices() {
  auto map = Map();
  if (!voiceData) voiceData = Owner().Add<LevelData>();
  voiceData->Init(map->voiceData);
  voiceData->PrepareVoiceData(*levelData, *map);
  PianoSoundController::Instance().minLength = 20.f / float(levelData->bpm);
  for (auto& singer : {map->myPlayer, map->opPlayer})
    if (singer) singer->InitSoundFont(*voiceData, false);
}

void MusicController::ChooseMusicPlayer() {
  auto map = Map();
  if (map && map->videoPlayer) {
    musicPlayer = map->videoPlayer->Owner().Get<YoutubeVideoPlayer>();
    if (!musicPlayer) musicPlayer = Owner().GetOrAdd<MusicVideoPlayer>();
  }
  if (!musicPlayer) musicPlayer = Owner().GetOrAdd<MusicPlayer>();
}

void MusicController::LoadMusic() {
  DebugLog::Log("StartLoadMusic :: ", Time().real);
  if (!musicPlayer) ChooseMusicPlayer();
  musicPlayer->onLoadMusicCompleted.Remove(*this);
  musicPlayer->onLoadMusicError.Remove(*this);
  musicPlayer->onLoadMusicCompleted.Add(*this, [this] { OnMusicLoaded(); });
  musicPlayer->onLoadMusicError.Add(*this, [this] { OnMusicLoadError(); });

  if (Of(play_.mode).isShared)
    musicPlayer->LoadCloudSongAudio(currentSong);
  else if (play_.customAudioClip)
    musicPlayer->LoadSongAudio(currentSong, play_.customAudioClip, play_.customVoices);
  else
    musicPlayer->LoadSongAudio(currentSong, Map());
}

void MusicController::OnMusicLoaded() {
  canStartGame = canGenerateNextNote = true;
  totalTimePlay = musicPlayer->GetLength();
  if (totalTimePlay <= currentSong.startTime) currentSong.startTime = 0;
  if (totalTimePlay < currentSong.endTime) currentSong.endTime = totalTimePlay;
  if (currentSong.startTime > 0) gameController->SkipTime(currentSong.startTime);
  DebugLog::Log("SongAudioLoadFinished");
  DebugLog::Log("totalTime :: ", totalTimePlay, " -- startTime :: ", GetCurrentTimePlay());
  gameController->startGame(1);
  beatIndex = 0;
}

void MusicController::OnMusicLoadError() {
  Log("SongAudioLoadError");
  gameController->OnDownloadSongFail();
}

void MusicController::Dispose() {
  if (!musicPlayer) return;
  musicPlayer->onLoadMusicCompleted.Remove(*this);
  musicPlayer->onLoadMusicError.Remove(*this);
  musicPlayer->Dispose();
}

// ---- beats, steps and sections ----

void MusicController::Frame() {
  if (!musicPlayer) return;
  currentTime = musicPlayer->GetTime();
  CountBeats();
  if (countsMusic_ && canStartGame) SingVoices();
  ApplyBpmChange(GetCurrentTimePlay());
  RefreshStepBeatSection();
}

bool MusicController::IsInMusic() const {
  return currentTime >= 0.1f && currentTime < musicPlayer->GetLength() - GameConfig.DELAY_TIME_PLAY_MUSIC;
}

// Dancers follow the ear: music is heard a little after its position. Before and after it they dance on.
void MusicController::CountBeats() {
  const bool isInMusic = IsInMusic();
  if (isInMusic && !canStartGame) return;
  if (countsMusic_ != isInMusic) beatIndex = 0;
  countsMusic_ = isInMusic;

  const double heard = (isInMusic ? currentTime : Time().now - born_) - SoundDelay();
  const TempoNow tempo = isInMusic ? TempoAt(float(heard)) : TempoNow{bpm, 0, 0, 0};
  const double beats = tempo.beat + (heard - tempo.since) * tempo.bpm / 60;
  const double farBack = 1.5;  // as after a revival: the dance goes on from there
  if (beatIndex - beats > farBack) beatIndex = std::max(int(std::floor(beats)) + 1, 0);
  AnnounceBeat(beats);
}

void MusicController::ApplyBpmChange(float time) {
  auto tempo = levelData ? levelData->TempoAt(time) : std::nullopt;
  if (!tempo) return;
  const int next = beatIndex;  // the chart counts its beats through the change
  ChangeBPM(tempo->bpm);
  beatIndex = next;
}

void MusicController::ChangeBPM(int newBpm) {
  if (newBpm < 1 || newBpm == bpm) return;
  DebugLog::Log(">>>> Change BPM from ", bpm, " to ", newBpm, " at time ", GetCurrentTimePlay());
  beatIndex = 0;
  bpm = newBpm;
}

TempoNow MusicController::TempoAt(float time) const {
  auto tempo = levelData ? levelData->TempoAt(time) : std::nullopt;
  return tempo.value_or(TempoNow{bpm, 0, 0, 0});
}

int MusicController::GetStepAt(float time) const {
  const TempoNow tempo = TempoAt(time);
  return tempo.step + int((time - tempo.since) * float(tempo.bpm) / 15);
}

void MusicController::RefreshStepBeatSection() {
  if (!levelData) return;
  currentStep = GetStepAt(GetCurrentTimePlay());
  currentBeat = currentStep / 4;
  currentSection = currentBeat / 4;
}

// ---- the notes ----

NotePtr MusicController::GetNextNote(float time) { return notes_.GetNextNote(levelData->boxes, time); }

void MusicController::SkipNoteToTime(float time) {
  notes_.SkipNoteToTime(levelData->boxes, time);
  SeekVoices(time);
}

void MusicController::DebugSeekNoteToTime(float time) {
  notes_.SeekNoteToTime(levelData->boxes, time);
  SeekVoices(time);
}

// Nobody sings all at once what lies behind.
void MusicController::SeekVoices(float time) {
  if (!voiceData) return;
  NoteFeeder voices;
  voices.SeekNoteToTime(voiceData->boxes, time);
  voiceData->nextNoteIndex = voices.currentNoteIndex - 1;
}

NotePtr MusicController::GetNoteByTime(float time, int side) const {
  for (auto& note : levelData->boxes)
    if (time < note->start_time &&
        (side == eitherSide || side == (note->mustHitSection ? playerSide : opponentSide)))
      return note;
  return nullptr;
}

NotePtr MusicController::GetNextNoteSwap(float time, int side) const {
  auto note = GetNoteByTime(time, side);
  return note ? GetNoteByTime(note->start_time, note->mustHitSection ? opponentSide : playerSide) : nullptr;
}

int MusicController::GetMaxNoteByTag(const std::string& tag, int kind, float window) const {
  return quorvel::GetMaxNoteByTag(levelData->boxes, tag, kind, window);
}

SongDetail MusicController::GetSongDetail(bool swapSides, Ref<NoteMappingData> mapping,
                                          const NoteGaps& gaps) const {
  return quorvel::GetSongDetail(levelData->boxes, swapSides, mapping, gaps);
}

void MusicController::PauseMusic() {
  musicPlayer->Pause();
  if (voiceData) PianoSoundController::Instance().StopSound();
}

// ---- the end ----

bool MusicController::CheckEndSong() {
  const float end = currentSong.endTime > 0 ? currentSong.endTime : musicPlayer->GetLength();
  const float limit = end - 2 * Time().step - 0.1f;
  const float time = GetCurrentTimePlay();
  if (time > limit - 1) canGenerateNextNote = false;  // it could not be reached any more
  if (time < limit) return false;
  PauseMusic();
  return true;
}

int MusicController::GetGameStarByNotePass(int) const {
  const float percent = (GetCurrentTimePlay() + 1) / totalTimePlay * 100;
  return (percent > 30) + (percent > 60) + (percent > 99);
}

// ---- singing voices ----

// What a character sings itself is not heard from the recording, too, unless both sing it.
void MusicController::SingVoices() {
  auto map = Map();
  if (!voiceData || !map || !map->HasVoicePlayer()) return;
  for (auto& note : voiceData->GetNextNote(currentTime)) {
    note->isGenerate = true;
    if (note->isBfVoice) SingVoice(map->myPlayer, *note, note->isOpVoice);
    if (note->isOpVoice) SingVoice(map->opPlayer, *note, note->isBfVoice);
  }
}

void MusicController::SingVoice(Ref<Character> singer, BoxBaseData& note, bool isAlsoOthers) {
  if (!singer || !singer->IsVoiceEnabled()) return;
  if (!isAlsoOthers) musicPlayer->SetVolume(true, 0);
  note.length = std::clamp(note.length, 0.f, BeatLength(float(bpm)) * Map()->voiceBpmMaxTime);
  singer->Sing(note);
}

}  // namespace quorvel
