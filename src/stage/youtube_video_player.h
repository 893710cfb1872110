// A video that is a song, or the picture to one. Such a video can also be shown on its own, between songs.
#pragma once
#include "engine/motion/video_player.h"
#include "stage/music_player.h"

namespace quorvel {

class YoutubeVideoPlayer : public MusicPlayer {
 public:
  // ---- on its own: load, then play once both of these are true ----
  void Preload();
  void PreLoadVideo(const std::string& url);  // none is fetched from elsewhere, and nobody waits for it
  bool isYoutubeReadyToStart = false;         // also when it cannot be played: nobody should wait for it
  bool isVideoPlayerSeekComplete = true;
  bool isYoutubeLoadError = false;
  bool isPlayed = false;  // it has been started
  Event<> onVideoReadyToStartEvent, onVideoLoadErrorEvent;

  // ---- as a song ----
  void LoadSongAudio(const Song& song, Ref<MapData> map) override;
  void LoadSongAudio(const Song& song, const ClipPtr& clip, const ClipPtr& voices) override;
  bool IsReadyToPlay() const override;
  void Play() override;
  void Pause() override;
  void ChangeTime(float seconds) override;
  void ChangePlaybackSpeed(float speed) override;
  float GetTime() const override;
  float GetLength() const override;

  // The part of the video that is the song, in seconds; 0: to its end. What the stage says comes first.
  int startTime = 0, endTime = 0;
  void Seek(float seconds);  // of the video alone

  Ref<Object> gLoadingError;  // shows while the video of a song is late
  std::string youtubeUrl;     // where a stage says that it has its video from

 private:
  void Watch(Ref<VideoPlayer> video);
  Routine CheckYoutubeError();
  void OnReady();
  void OnSeekComplete();
  void ShowWaiting(bool on);
  void OnFailed();
  Routine PlayWhenSought();

  Ref<VideoPlayer> videoPlayer;
  bool useSongAudio = false;  // the song has music of its own, and the video is silent
  RoutineHandle play_, wait_;

  FIELDS(YoutubeVideoPlayer, MusicPlayer, startTime, endTime, onVideoReadyToStartEvent, onVideoLoadErrorEvent,
         gLoadingError, youtubeUrl)
};

}  // namespace quorvel
