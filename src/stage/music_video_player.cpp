#include "stage/music_video_player.h"

#include <algorithm>

#include "stage/map_data.h"

namespace quorvel {

REGISTER(MusicVideoPlayer)

void MusicVideoPlayer::LoadSongAudio(const Song& song, Ref<MapData> map) {
  MusicPlayer::LoadSongAudio(song, map);
  videoPlayer = map ? map->videoPlayer : nullptr;
  if (videoPlayer) videoPlayer->Stop();  // it may have started by itself
}

void MusicVideoPlayer::Play() {
  MusicPlayer::Play();
  if (videoPlayer) videoPlayer->Play();
}

void MusicVideoPlayer::Pause() {
  MusicPlayer::Pause();
  if (videoPlayer) videoPlayer->Pause();
}

void MusicVideoPlayer::ChangeTime(float seconds) {
  const double by = seconds - GetTime();
  MusicPlayer::ChangeTime(seconds);
  if (videoPlayer) videoPlayer->SetTime(std::max(videoPlayer->Time() + by, 0.));
}

void MusicVideoPlayer::ChangePlaybackSpeed(float speed) {
  MusicPlayer::ChangePlaybackSpeed(speed);
  if (videoPlayer) videoPlayer->SetSpeed(speed);
}

}  // namespace quorvel
