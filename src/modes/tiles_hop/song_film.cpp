#include "modes/tiles_hop/song_film.h"

#include "core/debug_log.h"

namespace quorvel::TilesHop {

REGISTER(MyYoutubePlayer, PreLoadVideo, Play, Pause, Stop, Seek, HideLoading)
REGISTER(YoutubeController)

static void TellThatItIsGone() {
  DebugLog::Log("YouTube functionality has been removed. Please use direct video files instead.");
}

void MyYoutubePlayer::LoadYoutubeVideo(Ref<YoutubeController> controller, const std::string&) {
  controller_ = controller;
  TellThatItIsGone();
  OnYoutubeLoadedError();
}

void MyYoutubePlayer::PreLoadVideo(const std::string&) {
  TellThatItIsGone();
  OnVideoReadyToStart();
}

void MyYoutubePlayer::Play(float from) {
  if (from > 0) Seek(from);
  if (videoPlayer) videoPlayer->Play();
}

void MyYoutubePlayer::Pause() {
  if (videoPlayer) videoPlayer->Pause();
}

void MyYoutubePlayer::Stop() {
  if (videoPlayer) videoPlayer->Stop();
}

void MyYoutubePlayer::Seek(float seconds) {
  if (videoPlayer) videoPlayer->SetTime(seconds);
}

}  // namespace quorvel::TilesHop
