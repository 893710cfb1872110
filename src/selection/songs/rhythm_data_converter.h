// The screen on which players bring music of their own. The game listens to it, writes the notes, and asks
// who shall sing.
#pragma once
#include "catalogue/play.h"
#include "engine/sound/rhythm.h"
#include "ui/scenes/screens.h"

namespace quorvel {

class RhythmDataConverter : public Page {
 public:
  void StartLoadData();  // the player picks a file

  Answer<ClipPtr> LoadAudioClip(std::string url);  // of this device or the web; none, with a line in the log
  Routine AnalyzeAudio();
  void ShowRewardedAdThenStart();  // an ad opens it for one play, with its replays
  void StartCustomGame(GameMode mode, bool isTryWeek);

  ClipPtr audioClip;
  Rhythm rhythmData;

 private:
  Routine Load();
  SongPtr StageSong() const;  // whose stage it is sung on

  std::string title_, whyNot_;  // the last song cannot be played
  std::vector<TextPtr> charts_;
  bool isBusy_ = false;

  FIELDS(RhythmDataConverter, Page)
};

}  // namespace quorvel
