// Stops whatever moves on the stage by itself, and lets it go on as it was.
#pragma once
#include "engine/motion/animator.h"
#include "engine/motion/video_player.h"

namespace quorvel {
using namespace engine;

class StagePause {
 public:
  void Stop(Object& stage);
  void StopVideos(Object& stage);
  void GoOn(Object& stage);
  void PlayVideos(Object& stage);

 private:
  bool hasStopped_ = false;  // in this song
  // How fast it was before the pause. Singers and scenery without a state machine move as figures.
  std::vector<std::pair<Ref<Animator>, float>> animators_;
  std::vector<std::pair<Ref<Figure>, float>> figures_;
};

}  // namespace quorvel
