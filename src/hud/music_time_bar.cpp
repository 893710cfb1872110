/*
 * Moves a slider and writes clocks from the song's start, length and current time. The bar for
 * developers turns this round: its slider is dragged, and letting go seeks to the chosen time.
 * Both take their span from Played() and write through ShowTimes(); the second leaves Frame()
 * empty, so the running song does not pull the slider away.
 */
#include "hud/music_time_bar.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "core/texts/format_utils.h"
#include "core/values/player_data.h"
#include "play/game_controller.h"
#include "play/seeking.h"
#include "stage/music_controller.h"

namespace quorvel {

REGISTER(MusicTimeBar, OnBtnSkipTimeClick)
REGISTER(DebugMusicTimebar, OnPointerUp)

MusicTimeBar::Part MusicTimeBar::Played() {
  auto game = GameController::THIS;
  if (!game || !game->musicController) return {};
  const MusicController& music = *game->musicController;
  const Song& song = music.currentSong;
  // Without an end of its own the song lasts as long as its music. Start 10 and end 70 give {10,
  // 60}.
  const float end = song.endTime > 0 ? song.endTime : music.GetTotalTimePlay();
  return {song.startTime, end - song.startTime};
}

void MusicTimeBar::Started() {
  sliderTime->Set(0, false);
  txtTimeLeft->SetText("00:00");
  if (txtTime) txtTime->Owner().SetActive(PlayerData::IsDebugMode);
  if (buttonSkipTime) buttonSkipTime->Owner().SetActive(false);
}

void MusicTimeBar::OnBtnSkipTimeClick() { Seeking::DebugSkipTimeStatic(timeSkip); }

void MusicTimeBar::Frame() {
  auto game = GameController::THIS;
  const Part part = Played();
  // The length has to be tested first: it is 0 when there is no game, and only then may game be
  // null.
  if (part.length <= 0 || !game->isPlaying()) return;
  const float played = game->GetCurrentTimePlay() - part.start;
  sliderTime->Set(std::clamp(played / part.length, 0.f, 1.f), false);
  ShowTimes(played, part.length - played);
}

// Words are made only when they change.
void MusicTimeBar::ShowTimes(float played, float left) {
  // Rounded up, so 59.2 seconds left read as 60 and zero comes only at the end. The played time is
  // cut instead: 12.37 becomes 123 tenths, "12.3".
  const int seconds = std::max(0, int(std::ceil(left))), tenths = int(played * 10);
  if (std::exchange(shownLeft_, seconds) != seconds) txtTimeLeft->SetText(FormatUtils::ToClock(seconds));
  if (!txtTime || !txtTime->Owner().IsActive()) return;
  if (std::exchange(shownPlayed_, tenths) != tenths) txtTime->SetText(fmt::format("{:.1f}", tenths / 10.f));
}

// ---- for developers ----

void DebugMusicTimebar::Started() {
  lastSliderValue = sliderTime->Value();
  sliderTime->onChange.Add(this, [this](float) { ShowChosen(); });
}

void DebugMusicTimebar::ShowChosen() {
  const float chosen = Played().length * sliderTime->Value();
  ShowTimes(chosen, Played().length - chosen);
}

void DebugMusicTimebar::OnPointerUp() {
  const float value = sliderTime->Value();
  if (value == lastSliderValue) return;
  Log(fmt::format("sliderTime value changed from {} to {}", lastSliderValue, value));
  lastSliderValue = value;
  ShowChosen();
  const Part part = Played();
  // The slider counts from the start of the part, not of the music: start 10, length 60 and value
  // 0.5 seek to 40.
  if (part.length > 0) GameController::THIS->seeking.SeekToTime(part.start + part.length * value);
}

}  // namespace quorvel
