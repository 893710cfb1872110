/*
 * Plays a song whose picture, and sometimes whose sound, is a video. Loading hands the video to
 * Watch, which subscribes to it and waits for it to be ready, to fail or to be late; the outcome
 * lands in the flags that IsReadyToPlay reads. With useSongAudio the music player gives time and
 * length and the video follows; without it both come from the video, counted from startTime. Play
 * waits for a seek that is under way, so it may come right after ChangeTime.
 */
#include "stage/youtube_video_player.h"

#include "core/step_routine_runner.h"
#include "core/values/game_config.h"
#include "stage/map_data.h"
#include "stage/sound_delay.h"

namespace quorvel {

REGISTER(YoutubeVideoPlayer, Preload)

// ---- loading ----

void YoutubeVideoPlayer::Watch(Ref<VideoPlayer> video) {
  // The old video is let go first, or its events would still set the flags of the new one.
  if (videoPlayer) {
    videoPlayer->ready.Remove(*this);
    videoPlayer->sought.Remove(*this);
    videoPlayer->failed.Remove(*this);
  }
  videoPlayer = video;
  isYoutubeReadyToStart = isYoutubeLoadError = isPlayed = false;
  isVideoPlayerSeekComplete = true;
  if (!video || (video->Prepare() && !video->HasVideo())) return OnFailed();
  video->ready.Add(*this, [this] { OnReady(); });
  video->sought.Add(*this, [this] { OnSeekComplete(); });
  video->failed.Add(*this, [this](const std::string&) { OnFailed(); });
  if (video->IsReady()) return OnReady();
  if (wait_) wait_->Stop();
  wait_ = StepRoutineRunner::Instance().Run(CheckYoutubeError());
}

// A slow video holds up no song: the picture joins in when it has come.
Routine YoutubeVideoPlayer::CheckYoutubeError() {
  // The routine runs on the shared runner, not on this object, so the Ref tells after the wait
  // whether the player still exists.
  const Ref<YoutubeVideoPlayer> self = this;
  co_await Seconds(GameConfig.TIME_WAIT_YOUTUBE_LOAD);
  if (!self || !videoPlayer || videoPlayer->IsPlaying() || isYoutubeReadyToStart) co_return;
  ShowWaiting(true);
  if (!useSongAudio && IsLoading()) co_return;  // it is the song
  // The song may now start without its picture. OnReady will find the flag set and know that the
  // video is late.
  isYoutubeReadyToStart = isVideoPlayerSeekComplete = true;
  OnClipLoaded();
}

void YoutubeVideoPlayer::ShowWaiting(bool on) {
  if (gLoadingError) gLoadingError->SetActive(on);
}

void YoutubeVideoPlayer::OnSeekComplete() {
  isVideoPlayerSeekComplete = true;
  ShowWaiting(false);
}

void YoutubeVideoPlayer::OnReady() {
  ShowWaiting(false);
  const bool isLate = std::exchange(isYoutubeReadyToStart, true);
  // A late video jumps to where the song is by now: with startTime 30 and 12 seconds of music
  // played, to 42.
  if (isLate) return Seek(float(startTime) + (useSongAudio ? GetTime() : 0));
  if (!isPlayed && videoPlayer->IsPlaying()) videoPlayer->Stop();  // it has begun by itself
  // This seeks to startTime and clears isVideoPlayerSeekComplete, so a Play that follows waits
  // until the video has got there.
  if (startTime > 0) ChangeTime(0);
  onVideoReadyToStartEvent();
  OnClipLoaded();
}

// A song with music of its own goes on without the picture.
void YoutubeVideoPlayer::OnFailed() {
  // Nobody is left waiting after a failure. IsReadyToPlay then asks the music alone, or stays
  // false through the error flag if the video was the song.
  isYoutubeReadyToStart = isVideoPlayerSeekComplete = isYoutubeLoadError = true;
  onVideoLoadErrorEvent();
  if (useSongAudio) return OnClipLoaded();
  if (IsLoading()) Fail("its video is missing or damaged");
}

void YoutubeVideoPlayer::Preload() { Watch(Owner().Get<VideoPlayer>()); }

void YoutubeVideoPlayer::PreLoadVideo(const std::string&) {
  isYoutubeReadyToStart = isVideoPlayerSeekComplete = true;
  onVideoReadyToStartEvent();
}

void YoutubeVideoPlayer::LoadSongAudio(const Song& song, Ref<MapData> map) {
  useSongAudio = map && map->isYoutubeVideoOnly;
  if (map && map->startYoutubeTime > 0) startTime = map->startYoutubeTime;
  if (map && map->endYoutubeTime > 0) endTime = map->endYoutubeTime;
  if (useSongAudio) {
    MusicPlayer::LoadSongAudio(song, map);
    if (auto ownSound = Owner().Get<AudioSource>()) ownSound->SetVolume(0);
  } else {
    Begin(false);
  }
  // Comes last, because a video that is ready already runs OnReady inside Watch, and that needs
  // useSongAudio and startTime.
  Watch(map ? map->videoPlayer : nullptr);
}

void YoutubeVideoPlayer::LoadSongAudio(const Song& song, const ClipPtr& clip, const ClipPtr& voices) {
  if (useSongAudio) MusicPlayer::LoadSongAudio(song, clip, voices);
}

bool YoutubeVideoPlayer::IsReadyToPlay() const {
  return isYoutubeReadyToStart && (useSongAudio ? MusicPlayer::IsReadyToPlay() : !isYoutubeLoadError);
}

// ---- playing ----

void YoutubeVideoPlayer::Play() {
  Owner().SetActive(true);
  isPlayed = true;
  // A start that still waits for its seek is dropped, so that two of them don't both set off.
  if (play_) play_->Stop();
  play_ = StepRoutineRunner::Instance().Run(PlayWhenSought());
}

Routine YoutubeVideoPlayer::PlayWhenSought() {
  while (!isVideoPlayerSeekComplete) co_await NextFrame();
  if (useSongAudio) MusicPlayer::Play();
  if (!videoPlayer) co_return;
  if (auto sound = videoPlayer->Owner().Get<AudioSource>()) sound->HeardAfter(SoundDelay());
  videoPlayer->Play();
}

void YoutubeVideoPlayer::Pause() {
  // Otherwise a start that still waits for its seek would begin the song after the pause.
  if (play_) play_->Stop();
  if (useSongAudio) MusicPlayer::Pause();
  if (videoPlayer) videoPlayer->Pause();
}

void YoutubeVideoPlayer::ChangeTime(float seconds) {
  if (useSongAudio) MusicPlayer::ChangeTime(seconds);
  if (!videoPlayer || isYoutubeLoadError) return;
  // Cleared before the seek, so that a seek which completes at once is not marked as pending
  // afterwards.
  isVideoPlayerSeekComplete = false;
  Seek(float(startTime) + seconds);
}

void YoutubeVideoPlayer::Seek(float seconds) {
  if (videoPlayer) videoPlayer->SetTime(seconds);
}

void YoutubeVideoPlayer::ChangePlaybackSpeed(float speed) {
  if (useSongAudio) MusicPlayer::ChangePlaybackSpeed(speed);
  if (videoPlayer) videoPlayer->SetSpeed(speed);
}

float YoutubeVideoPlayer::GetTime() const {
  if (useSongAudio) return MusicPlayer::GetTime();
  return videoPlayer ? float(videoPlayer->Time() - startTime) : 0;
}

float YoutubeVideoPlayer::GetLength() const {
  if (useSongAudio) return MusicPlayer::GetLength();
  if (!videoPlayer) return 0;
  // With startTime 30 and endTime 90, a video of 200 seconds gives a song of 60. One of 80 seconds
  // ends before endTime, so its own end counts and the song lasts 50.
  const double end = endTime > 0 && videoPlayer->Length() > endTime ? endTime : videoPlayer->Length();
  return float(end - startTime);
}

}  // namespace quorvel
