// How far the song is.
#pragma once
#include "core/quorvel.h"
#include "engine/draw/label.h"
#include "engine/widgets/button.h"
#include "engine/widgets/slider.h"

namespace quorvel {

class MusicTimeBar : public Component {
 public:
  void OnBtnSkipTimeClick();  // the notes between count as neither hit nor missed

 protected:
  struct Part {  // of the music that is played, in seconds
    float start, length;
  };
  static Part Played();  // no length: there is no music yet
  void ShowTimes(float played, float left);

  Ref<Slider> sliderTime;
  Ref<Label> txtTimeLeft;

 private:
  void Started() override;
  void Frame() override;

  // For developers.
  Ref<Label> txtTime;
  Ref<Button> buttonSkipTime;
  float timeSkip = 10;  // seconds

  int shownLeft_ = -1, shownPlayed_ = -1;  // seconds, and tenths of them

  FIELDS(MusicTimeBar, Component, sliderTime, txtTimeLeft, txtTime, buttonSkipTime, timeSkip)
};

// Developers drag it to another time of the song.
class DebugMusicTimebar : public MusicTimeBar {
 public:
  void OnPointerUp();  // its slider has been let go

 private:
  void Started() override;
  void Frame() override {}
  void ShowChosen();

  float lastSliderValue = 0;

  FIELDS(DebugMusicTimebar, MusicTimeBar)
};

}  // namespace quorvel
