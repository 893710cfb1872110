#include "play/stage_pause.h"

#include <algorithm>

namespace quorvel {

template <class Moving>
static void Hold(Object& stage, std::vector<std::pair<Ref<Moving>, float>>& speeds) {
  for (auto& moving : stage.AllInChildren<Moving>(true)) {
    auto isThis = [&](auto& entry) { return entry.first == moving; };
    if (std::none_of(speeds.begin(), speeds.end(), isThis)) speeds.emplace_back(moving, moving->speed);
    moving->speed = 0;
  }
}

void StagePause::Stop(Object& stage) {
  StopVideos(stage);
  Hold(stage, animators_);
  Hold(stage, figures_);
}

void StagePause::GoOn(Object& stage) {
  auto release = [&](auto& speeds) {
    for (auto& [moving, speed] : speeds)
      if (moving && moving->Owner().IsBelow(stage)) moving->speed = speed;
    speeds.clear();  // the stage may slow it down before the next pause
  };
  release(animators_);
  release(figures_);
}

void StagePause::StopVideos(Object& stage) {
  hasStopped_ = true;
  for (auto& video : stage.AllInChildren<VideoPlayer>()) video->Pause();
}

// What was over when the song stopped does not begin anew.
void StagePause::PlayVideos(Object& stage) {
  for (auto& video : stage.AllInChildren<VideoPlayer>())
    if (!hasStopped_ || !video->HasEnded()) video->Play();
}

}  // namespace quorvel
