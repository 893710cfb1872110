// The chart of a song, ready to be played: its notes in order, and how the tempo changes. It lies on the song
// clock's object; a stage with singing voices has a second one for them.
#pragma once
#include "catalogue/play_state.h"
#include "charts/chart_notes.h"
#include "charts/chart_stage.h"
#include "charts/tempo.h"
#include "charts/voice_notes.h"

namespace quorvel {

// Where the music of a song lies that players share.
class CloudSongFiles {
 public:
  virtual ~CloudSongFiles() = default;
  virtual std::string GetInstPath() const = 0;
  virtual std::string GetVoicesPath() const = 0;  // empty without voices
};

class LevelData : public Component, public CloudSongChart {
 public:
  // For whom it is prepared. Whoever changes sides later on says so here.
  Play play;

  // ---- loading. False: it gives no notes, and the log says why; whoever asked decides what follows ----
  // The stage's own chart, else a downloaded one, else one of the game's, else the tutorial.
  bool Init(const Play& play, Ref<ChartStage> map);
  bool Init(const TextPtr& textResource);
  bool InitCloudSong(const Play& preparedFor, const std::string& text, const std::string& path,
                     const std::string& name, std::shared_ptr<CloudSongFiles> cloudSong);
  virtual std::shared_ptr<LevelSong> LoadV2(const std::string& text);  // the standard format
  virtual bool LoadV1(const std::string& text);                        // our own

  // ---- preparing ----
  virtual void ProcessData();  // again whenever the stage changes what notes become
  void SetupNoteMainOrSub();
  void CalculateOffsetSortingOrderForEachNote(float speed);
  void CaculateMidi();                                                 // notes take the lane of their pitch
  void PrepareVoiceData(LevelData& mainChart, const ChartStage& map);  // this being the voices' chart

  // ---- during the song ----
  Notes GetNextNote(float time);  // those that have come due since the last call
  float BpmByTime(float time) const { return quorvel::BpmByTime(listBPMChanged, tempoStyle, time, bpm); }
  std::optional<TempoNow> TempoAt(float time) const {
    return quorvel::TempoAt(listBPMChanged, tempoStyle, time);
  }
  float TimePerBeat() const { return BeatLength(float(bpm)); }
  float CalculateAvarageTimeBetweenTwoNote() const;
  SongPtr GetSong() const override;  // that the chart of a shared song belongs to

  std::vector<ChartSegment> listSegments;
  Notes boxes;          // that are played
  Notes boxesOriginal;  // as they were read, in the same order
  float offsetSpeed = 0;
  int minLength = 0, numNote = 0;
  int bpm = 0;  // at the start
  float startTime = 0, endTime = 0;
  int averageBfMidi = 0, averageOpMidi = 0;
  std::shared_ptr<LevelSong> level;  // of a standard chart
  Ref<ChartStage> mapData;
  int nextNoteIndex = -1;  // the last note that GetNextNote gave
  std::vector<BPMInfo> listBPMChanged;
  TempoStyle tempoStyle = TempoStyle::slopes;
  std::string songName, singer;
  std::string absoluteFilePath;
  std::shared_ptr<CloudSongFiles> cloudSong;
  std::string songId;
  int bfMidiCount = 0, opMidiCount = 0;

  FIELDS(LevelData, Component)

 private:
  std::string FindText(const std::string& name) const;
  bool Load(const std::string& text, const std::string& file);
  void Forget();
  void Take(ChartNotes chart);
  void BuildBoxes();
  void ApplyNoteMapping();
  void CombineNotes();
  void KeepAverages(const PitchAverages& averages);
  Ref<NoteMappingData> NoteMapping() const;

  ChartFaults faults_;
};

}  // namespace quorvel
