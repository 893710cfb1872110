// The clock of a song. It loads the chart and the music, tells the dancers of the beats that are heard,
// counts steps and sections for the stage, and hands out the notes.
#pragma once
#include "charts/level_data.h"
#include "stage/bpm_tick.h"
#include "stage/music_player.h"
#include "stage/note_feeder.h"
#include "stage/song_clock_owner.h"
#include "stage/song_detail.h"

namespace quorvel {

class Character;

class MusicController : public BPMTick {
 public:
  static constexpr int frameOrder = -10;       // everything in a song asks it for the time
  static inline Ref<MusicController> Running;  // none outside a song

  // ---- before the song: the owner's startGame follows, or its OnDownloadSongFail ----
  virtual bool Init(const Play& play, Ref<SongClockOwner> owner);  // false: its chart cannot be read
  void InitCloudSong(Ref<LevelData> chart, Ref<SongClockOwner> owner);
  virtual void LoadMusic();
  virtual void resetData();
  void Dispose();

  // ---- the music ----
  virtual void PlayMusic() { musicPlayer->Play(); }
  virtual void PauseMusic();
  virtual void SetTimePlayMusic(float seconds) { musicPlayer->ChangeTime(seconds); }
  virtual float GetCurrentTimePlay() const { return musicPlayer ? musicPlayer->GetTime() : 0; }
  virtual float GetTotalTimePlay() const { return totalTimePlay; }
  virtual bool CheckEndSong();  // pauses it there
  virtual int GetGameStarByNotePass(int = 0) const;
  virtual bool CanStartGame() const { return canStartGame; }
  virtual void SetCanStartGame(bool can) { canStartGame = can; }

  // ---- the notes ----
  virtual NotePtr GetNextNote(float time);
  virtual void SkipNoteToTime(float time);
  virtual void DebugSeekNoteToTime(float time);
  virtual bool CanGenerateNextNote() const { return canGenerateNextNote; }
  virtual void SetCanGenerateNextNote(bool can) { canGenerateNextNote = can; }
  NotePtr GetNoteByTime(float time, int side) const;    // the first one after it; NoteSide
  NotePtr GetNextNoteSwap(float time, int side) const;  // and then the first of the other side
  int GetMaxNoteByTag(const std::string& tag, int kind, float window) const;
  SongDetail GetSongDetail(bool swapSides, Ref<NoteMappingData> mapping, const NoteGaps& gaps) const;

  void ChangeBPM(int bpm);
  bool IsOnlineSong() const { return false; }  // all of a song is on this device before it begins

  Ref<LevelData> levelData;
  Ref<LevelData> voiceData;  // what the stage's own voices sing; none on most stages
  Ref<MusicPlayer> musicPlayer;
  Song currentSong;                                          // with the part of it that is played
  float totalTimePlay = 0;                                   // seconds of the music
  float currentTime = 0;                                     // the song's position in this frame
  int currentStep = 0, currentBeat = 0, currentSection = 0;  // a beat has four steps, a section four beats

 protected:
  void Enabled() override {}
  void Frame() override;
  virtual void ApplyCustomRange();
  virtual bool LoadChart();
  virtual void OnMusicLoaded();

  Ref<SongClockOwner> gameController;
  bool canStartGame = false;  // the music has been loaded
  bool canGenerateNextNote = false;

 private:
  void Created() override;
  Ref<MapData> Map() const { return gameController ? gameController->CurrentMap() : nullptr; }
  void LoadVoices();
  void ChooseMusicPlayer();
  void OnMusicLoadError();

  bool IsInMusic() const;
  void CountBeats();
  void ApplyBpmChange(float time);
  void RefreshStepBeatSection();
  TempoNow TempoAt(float time) const;
  int GetStepAt(float time) const;
  void SeekVoices(float time);
  void SingVoices();
  void SingVoice(Ref<Character> singer, BoxBaseData& note, bool isAlsoOthers);

  Play play_;
  NoteFeeder notes_;
  double born_ = 0;
  bool countsMusic_ = false;  // beats come from the music, not from the time on this stage

  FIELDS(MusicController, BPMTick, musicPlayer)
};

}  // namespace quorvel
