#include "stage/music_video_player.h"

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

}  // namespace quorvel
