#include "hud/music_time_bar.h"

#include <algorithm>
#include <cmath>

#include "core/format_utils.h"
#include "play/game_controller.h"

namespace quorvel {

REGISTER(MusicTimeBar)

void MusicTimeBar::Frame() {
  auto game = GameController::THIS;
  if (!game || !game->isPlaying() || !game->musicController) return;
  const MusicController& music = *game->musicController;
  const Song& song = music.currentSong;
  const float end = song.endTime > 0 ? song.endTime : music.GetTotalTimePlay();
  const float length = end - song.startTime;
  const float played = music.GetCurrentTimePlay() - song.startTime;
  if (length <= 0) return;
  sliderTime->Set(std::clamp(played / length, 0.f, 1.f), false);
  const int second = int(std::ceil(length - played));
  if (second != shownSecond_) txtTimeLeft->SetText(FormatUtils::ToClock(std::max(0, second)));
  shownSecond_ = second;
}

}  // namespace quorvel
