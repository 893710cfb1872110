#include "stage/music_video_player.h"

#include "stage/map_data.h"

namespace quorvel {

REGISTER(MusicVideoPlayer)

void MusicVideoPlayer::LoadSongAudio(const Song& song, Ref<MapData> map) {
  MusicPlayer::LoadSongAudio(song, map);
  videoPlayer = map ? map->videoPlayer : nullptr;
  if (videoPlayer) videoPlayer->Stop();  // it may have started by itself
}

// A film may be shorter than its song. Then it does not begin anew with each pause.
void MusicVideoPlayer::Play() {
  MusicPlayer::Play();
  if (videoPlayer && !videoPlayer->HasEnded()) videoPlayer->Play();
}

void MusicVideoPlayer::Pause() {
  MusicPlayer::Pause();
  if (videoPlayer) videoPlayer->Pause();
}

void MusicVideoPlayer::ChangeTime(float seconds) {
  MusicPlayer::ChangeTime(seconds);
  const bool staysOver = videoPlayer && videoPlayer->HasEnded() && seconds >= videoPlayer->Length();
  if (videoPlayer && !staysOver) videoPlayer->SetTime(seconds);
}

void MusicVideoPlayer::ChangePlaybackSpeed(float speed) {
  MusicPlayer::ChangePlaybackSpeed(speed);
  if (videoPlayer) videoPlayer->SetSpeed(speed);
}

}  // namespace quorvel
