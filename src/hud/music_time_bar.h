// How far the song is.
#pragma once
#include "core/quorvel.h"
#include "engine/draw/label.h"
#include "engine/widgets/slider.h"

namespace quorvel {

class MusicTimeBar : public Component {
 private:
  void Frame() override;

  Ref<Slider> sliderTime;
  Ref<Label> txtTimeLeft;

  int shownSecond_ = -1;

  FIELDS(MusicTimeBar, Component, sliderTime, txtTimeLeft)
};

}  // namespace quorvel
