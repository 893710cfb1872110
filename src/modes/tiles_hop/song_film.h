// Films that came with a song from the web. They no longer do: whoever asks for one is told so at once.
#pragma once
#include "core/quorvel.h"
#include "engine/motion/video_player.h"
#include "stage/music_controller.h"

namespace quorvel::TilesHop {

class YoutubeController;

class MyYoutubePlayer : public Component {
 public:
  void LoadYoutubeVideo(Ref<YoutubeController> controller, const std::string& url);
  void PreLoadVideo(const std::string& url);
  void Play(float from = 0);
  void Pause();
  void Stop();
  void Seek(float seconds);
  void HideLoading() {}  // there is nothing to wait for

  Event<> OnYoutubeLoadedError, OnVideoReadyToStart;

 private:
  Ref<VideoPlayer> videoPlayer;
  std::string youtubeUrl;
  bool autoPlayAfterLoaded = false;
  Ref<YoutubeController> controller_;

  FIELDS(MyYoutubePlayer, Component, videoPlayer, youtubeUrl, autoPlayAfterLoaded, OnYoutubeLoadedError,
         OnVideoReadyToStart)
};

// The clock of a song that such a film leads.
class YoutubeController : public MusicController {
 public:
  Ref<MyYoutubePlayer> player;
  std::string videoId;

  FIELDS(YoutubeController, MusicController, player, videoId)
};

}  // namespace quorvel::TilesHop
