// A song whose stage has a video: it goes along with the music.
#pragma once
#include "engine/motion/video_player.h"
#include "stage/music_player.h"

namespace quorvel {

class MusicVideoPlayer : public MusicPlayer {
 public:
  using MusicPlayer::LoadSongAudio;
  void LoadSongAudio(const Song& song, Ref<MapData> map) override;
  void Play() override;
  void Pause() override;
  void ChangeTime(float seconds) override;
  void ChangePlaybackSpeed(float speed) override;

 private:
  Ref<VideoPlayer> videoPlayer;

  FIELDS(MusicVideoPlayer, MusicPlayer)
};

}  // namespace quorvel
