// For trying out characters: a song clock that goes on by itself, without any music.
#pragma once
#include "stage/music_controller.h"

namespace quorvel {

class CharacterSimulatorMusicController : public MusicController {
 public:
  bool Init(const Play& play, Ref<SongClockOwner> owner) override;
  void LoadMusic() override;
  void PlayMusic() override { isSimulating = true; }
  void PauseMusic() override { isSimulating = false; }
  void SetTimePlayMusic(float seconds) override { simulatedTime = seconds; }
  float GetCurrentTimePlay() const override { return simulatedTime; }
  bool CheckEndSong() override { return simulatedTime > totalTimePlay; }

 private:
  void Frame() override;

  float simulatedTime = 0;
  bool isSimulating = false;

  FIELDS(CharacterSimulatorMusicController, MusicController)
};

}  // namespace quorvel
