// What stands around the singers: it moves with the beat and shows how the song goes, until the last light is
// out or everything that hid has come to watch.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "core/quorvel.h"
#include "core/time/beat_tick_receiver.h"
#include "engine/motion/figure.h"
#include "engine/motion/tween.h"

namespace quorvel {

class Scenery : public Component, public BeatTickReceiver {
 public:
  void Started() override;
  void Tick(int bpm) override;
  void Feel(float mood);  // from -1 to 1

  // "dark:1:2" lays this pose of its drawing on top, whole, within 2 seconds; "dark:0:2" takes it away. A
  // stage whose scenery changes passes it on to what stands there.
  void Pose(const std::string& text);
  void Lean(const std::string& text);  // "4:0.5": the whole stage, by 4 degrees to the left
  static constexpr const char* leaning = "Scenery.Lean";  // the name of that tween
  void StandStraight();                                   // at once

 private:
  struct Laid {
    float weight = 0;
    TweenHandle way;
  };

  void Show(float mood);
  void Lay(const std::string& pose, float weight, float seconds);

  Ref<Figure> figure;
  float turnTime = 1.5f;              // seconds from one mood to the next
  std::vector<std::string> beginsIn;  // poses in which the song finds it, and its talk, too

  float mood_ = 0;
  TweenHandle turn_;
  std::map<std::string, Laid> laid_;  // by pose

  FIELDS(Scenery, Component, figure, turnTime, beginsIn)
};

}  // namespace quorvel
