/*
 * Passes the start and the end of a video on to events that a stage can bind.
 */
#include "stage/video_player_listener.h"

#include "engine/objects/object.h"

namespace quorvel {

REGISTER(VideoPlayerListener)

void VideoPlayerListener::Created() {
  if (!videoPlayer) videoPlayer = Owner().Get<VideoPlayer>();
  if (!videoPlayer) return;
  videoPlayer->started.Add(*this, [this] { OnVideoStart(); });
  videoPlayer->ended.Add(*this, [this] { OnVideoStop(); });
}

}  // namespace quorvel
