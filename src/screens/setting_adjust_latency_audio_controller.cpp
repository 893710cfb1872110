#include "screens/setting_adjust_latency_audio_controller.h"

#include <algorithm>
#include <cmath>

#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "core/values/setting_controller.h"
#include "engine/draw/label.h"
#include "engine/input/input.h"
#include "engine/sound/audio_source.h"
#include "engine/widgets/fingers.h"
#include "screens/press_timing.h"
#include "screens/setting_rows.h"
#include "stage/music_player.h"
#include "stage/sound_delay.h"
#include "ui/scenes/screens.h"

namespace quorvel {

REGISTER(SettingAdjustLatencyAudioController, InCreaseOffsetTime, DecreaseOffsetTime,
         OnClickButtonResetOffsetTime, OnClickButtonDone)

using Settings = SettingController;

// ==== coming and going ====

static float InSteps(float milliseconds) {
  const auto step = float(GameConfig.ADJUST_LATENCY_TIME_STEP);
  return std::nearbyint(milliseconds / step) * step;
}

// The sound goes round by itself, so that each beat comes to the sample, whatever the frames do.
static ClipPtr OncePerCycle(const Clip& beat) {
  const auto frames = std::size_t(SettingAdjustLatencyAudioController::CYCLE_SECONDS * Clip::rate);
  std::vector<std::int16_t> cycle(frames * std::size_t(beat.Channels()));
  beat.Read(0, cycle);
  return std::make_shared<Clip>(std::move(cycle), beat.Channels());
}

void SettingAdjustLatencyAudioController::Created() {
  offsetLine->onChange.Add(*this, [this](float milliseconds) {
    lineHint->SetActive(false);
    SetOffset(InSteps(milliseconds));
  });
  tapMarker->SetActive(false);
  lineHint->SetActive(false);
  SetOffset(Settings::GetTimeNoteDelay(Settings::CurrentAudioOutputDeviceSelected));
}

void SettingAdjustLatencyAudioController::Started() {
  audioSource = Owner().Add<AudioSource>();
  if (clip) audioSource->SetClip(OncePerCycle(*clip));
  audioSource->SetLoop(true);
  audioSource->SetVolume(Settings::CurrentVolume);
  audioSource->HeardAfter(SoundDelay());
  audioSource->Play();
}

// ==== the note ====

// It meets the line when the beat is heard, on an output that is as late as it says.
float SettingAdjustLatencyAudioController::NoteHeight(float ago) const {
  const double timeToLine = double(testNoteStart->position.y / NOTE_SPEED);
  double left = double(SoundDelay()) - (audioSource->Time() - double(ago));
  if (left <= timeToLine - CYCLE_SECONDS) left += CYCLE_SECONDS;
  return float(left) * NOTE_SPEED;
}

void SettingAdjustLatencyAudioController::Frame() {
  testNote->position.y = NoteHeight();
  for (const Touch& touch : Input::The().Touches()) {
    const Ref<Widget> touched = Fingers::The().Under(touch.id);
    if (touch.phase == Phase::began && touched && touched->Owner().IsBelow(*touchArea))
      OnClickButtonTouchNote(touch.ago);
  }
}

// ==== taps ====

void SettingAdjustLatencyAudioController::OnClickButtonTouchNote(float ago) {
  const float left = InSteps(NoteHeight(ago) * 1000 / NOTE_SPEED);
  tapMarker->position.y = std::nearbyint(left * NOTE_SPEED / 1000);
  tapMarker->SetActive(true);
  offsetTimeTouchText->SetText(Translated("{0} ms", int(-left)));
  said->SetText(DescribePresses(int(-left)));
  tapHint->SetActive(false);
  lineHint->SetActive(left != -currentOffset);
}

// ==== the line ====

void SettingAdjustLatencyAudioController::SetOffset(float milliseconds) {
  const auto most = float(GameConfig.MAX_LATENCY_AUDIO_TIME);
  currentOffset = std::clamp(milliseconds, -most, most);
  offsetLine->Set(currentOffset, false);
  offsetTimeText->SetText(Translated("{0} ms", TextUtils::FormatNumber(currentOffset, "0.#")));
}

void SettingAdjustLatencyAudioController::InCreaseOffsetTime() {
  lineHint->SetActive(false);
  SetOffset(currentOffset + float(GameConfig.ADJUST_LATENCY_TIME_STEP));
}

void SettingAdjustLatencyAudioController::DecreaseOffsetTime() {
  lineHint->SetActive(false);
  SetOffset(currentOffset - float(GameConfig.ADJUST_LATENCY_TIME_STEP));
}

void SettingAdjustLatencyAudioController::OnClickButtonResetOffsetTime() {
  const bool isDevice = Settings::CurrentAudioOutputDeviceSelected.empty();
  SetOffset(isDevice ? GameConfig.DEFAULT_LATENCY_TIME : GameConfig.DEFAULT_LATENCY_BLUETOOTH_TIME);
}

void SettingAdjustLatencyAudioController::OnClickButtonDone() {
  Settings::SetTimeNoteDelay(currentOffset, Settings::CurrentAudioOutputDeviceSelected);
  ApplySettingsToSong();
  Owner().Get<Page>()->Close();
}

}  // namespace quorvel
