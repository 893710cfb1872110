// What stands around the singers: it moves with the beat and shows how the song goes, until the last light is
// out or everything that hid has come to watch.
#pragma once
#include "core/beat_tick_receiver.h"
#include "core/quorvel.h"
#include "engine/motion/figure.h"

namespace quorvel {

class Scenery : public Component, public BeatTickReceiver {
 public:
  void Tick(int bpm) override;
  void Feel(float mood);  // from -1 to 1

 private:
  void Show(float mood);

  Ref<Figure> figure;
  float turnTime = 1.5f;  // seconds from one mood to the next

  float mood_ = 0;

  FIELDS(Scenery, Component, figure, turnTime)
};

}  // namespace quorvel
