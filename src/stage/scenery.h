// What stands around the singers: it moves with the beat, its lamps burn as long as somebody sings, and it
// shows how the song goes, until the last light is out or everything that hid has come to watch.
//
// All of that are poses of its drawing: "Beat", "good" and "bad", "row", and "unlit1", "unlit2" and so on,
// which put out its lamps, in the order in which they go on.
#pragma once
#include <map>
#include <optional>

#include "core/quorvel.h"
#include "core/time/beat_tick_receiver.h"
#include "engine/motion/figure.h"
#include "engine/motion/tween.h"

namespace quorvel {

class Scenery : public Component, public BeatTickReceiver {
 public:
  void Created() override;
  void Tick(int bpm) override;
  void Feel(float mood);  // from -1 to 1
  // A share of its lamps, from 0 to 1; the last one only if it may burn. The first time it is so at once.
  void Light(float share, bool isLastAllowed = true);
  void Cheer(bool isInRow);  // the player has not missed a note for long

  // "dark:1:2" lays this pose of its drawing on top, whole, within 2 seconds; "dark:0:2" takes it away. A
  // stage whose scenery changes passes it on to what stands there.
  void Pose(const std::string& text);
  void Lean(const std::string& text);  // "4:0.5": the whole stage, by 4 degrees to the left
  static constexpr const char* leaning = "Scenery.Lean";  // the name of that tween
  void StandStraight();                                   // at once

 private:
  struct Laid {
    float weight = 0;  // as somebody has asked
    float unlit = 0;   // because nobody has sung enough for these lamps
    TweenHandle way;
  };

  bool Has(const std::string& pose) const;
  float Lit() const { return lamps_ == 0 ? 1 : burning_ / float(lamps_); }
  void Show(float mood);
  void ShowLamps(float burning);
  void Lay(const std::string& pose, float weight, float seconds);
  void Blend(const std::string& pose);

  Ref<Figure> figure;
  float turnTime = 1.5f;             // seconds from one mood to the next
  Color night{0.36f, 0.34f, 0.56f};  // lies on it before the first lamp burns

  float mood_ = 0;
  int lamps_ = 0;              // groups of them
  float burning_ = 0;          // of these
  std::optional<int> wanted_;  // so many shall burn
  bool isInRow_ = false;
  TweenHandle turn_, lighting_;
  std::map<std::string, Laid> laid_;  // by pose

  FIELDS(Scenery, Component, figure, turnTime, night)
};

}  // namespace quorvel
