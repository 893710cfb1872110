// Lets a stage answer to the start and the end of a video.
#pragma once
#include "core/quorvel.h"
#include "engine/motion/video_player.h"

namespace quorvel {

class VideoPlayerListener : public Component {
 public:
  Ref<VideoPlayer> videoPlayer;  // none: the one beside it
  Event<> OnVideoStart, OnVideoStop;

 private:
  void Created() override;

  FIELDS(VideoPlayerListener, Component, videoPlayer, OnVideoStart, OnVideoStop)
};

}  // namespace quorvel
