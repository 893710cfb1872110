#include "screens/setting_music_delay_controller.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "catalogue/asset_delivery_download.h"
#include "catalogue/level_controller.h"
#include "charts/level_data.h"
#include "core/texts/text_translator.h"
#include "core/values/setting_controller.h"
#include "engine/draw/label.h"
#include "engine/input/input.h"
#include "engine/widgets/fingers.h"
#include "screens/press_timing.h"
#include "screens/setting_rows.h"
#include "stage/map_data.h"
#include "stage/music_player.h"
#include "stage/sound_delay.h"
#include "ui/popups/toast_manager.h"

namespace quorvel {

REGISTER(MusicNoteUI)
REGISTER(SettingMusicDelayController, StartChecking, OnReplay, ApplyOffsetTimeToSlider, SaveOffsetTime)

using Settings = SettingController;

static std::string Milliseconds(float time) { return Translated("{0} ms", int(std::floor(time))); }

// ==== loading ====

void SettingMusicDelayController::Started() {
  minOffsetTimeSliderText->SetText(Milliseconds(offsetTimeSlider->from));
  maxOffsetTimeSliderText->SetText(Milliseconds(offsetTimeSlider->to));
  offsetTimeSlider->onChange.Add(*this, [this](float) { ShowOffset(); });
  offsetTimeSlider->Set(Settings::GetTimeNoteDelay(Settings::CurrentAudioOutputDeviceSelected), false);
  ShowOffset();
  ShowButtons();
  ShowAverage();
  Run(Load());
}

Routine SettingMusicDelayController::Load() {
  Play play;
  play.song = LevelController::ins ? LevelController::ins->songs.GetSongOfAnyMode(Song::TutorialId) : nullptr;
  if (!play.song) co_return Fail();
  const Ref<Object> stage = co_await AssetDeliveryDownload::Instance().CheckAndDownloadMap(play);
  const Ref<MapData> map = stage ? stage->Get<MapData>() : nullptr;
  levelData = Owner().Add<LevelData>();
  if (!levelData->Init(play, map)) co_return Fail();
  musicPlayer = Owner().Add<MusicPlayer>();
  musicPlayer->onLoadMusicCompleted.Add(*this, [this] { OnMusicLoaded(); });
  musicPlayer->onLoadMusicError.Add(*this, [this] { Fail(); });
  musicPlayer->LoadSongAudio(*play.song, map);
}

void SettingMusicDelayController::Fail() { ToastTranslated("Failed"); }

void SettingMusicDelayController::OnMusicLoaded() {
  isMusicLoaded = true;
  MakeNotes();
  ShowButtons();
}

// The middle of the window is now; the time line begins there, and moves to the left.
void SettingMusicDelayController::MakeNotes() {
  const float half = listNoteScrollRect->Area().width / 2;
  listNoteContainer->sizeDelta.x = 2 * half + musicPlayer->GetLength() * timeLineSpeed;
  timeDotTemplate->position = {half, 0};
  timeDotTemplate->SetActive(true);
  for (auto& note : levelData->boxesOriginal) {
    Object& made = Object::Copy(*noteMarkerTemplate, &listNoteContainer->Owner());
    auto marker = made.Get<MusicNoteUI>();
    marker->startTime = note->start_time;
    made.position = {half + note->start_time * timeLineSpeed, noteHeight};
    made.SetActive(true);
    noteMarkers.push_back(marker);
  }
}

// ==== a run ====

void SettingMusicDelayController::StartChecking() {
  if (!isMusicLoaded) return;
  state = MusicDelayState::PLAYING;
  musicPlayer->Play();
  ShowButtons();
}

// The second of the song that meets the ear, on an output that is as late as it says.
float SettingMusicDelayController::HeardTime(float ago) const {
  return musicPlayer->GetTime() - ago - SoundDelay();
}

void SettingMusicDelayController::Frame() {
  if (state != MusicDelayState::PLAYING) return;
  for (const Touch& touch : Input::The().Touches()) {
    const Ref<Widget> touched = Fingers::The().Under(touch.id);
    if (touch.phase == Phase::began && touched && touched->Owner().IsBelow(*btnTouch))
      HandleTouchInput(HeardTime(touch.ago));
  }
  PlaceNotes();
  if (musicPlayer->GetTime() > musicPlayer->GetLength() - 1) End();
}

void SettingMusicDelayController::PlaceNotes() {
  if (!isMusicLoaded || state == MusicDelayState::PAUSE) return;
  const float heard = HeardTime(), offset = offsetTimeSlider->Value() / 1000;
  listNoteContainer->Owner().position.x = -std::max(0.f, heard) * timeLineSpeed;
  for (auto& marker : noteMarkers)
    if (!marker->isTouched)
      marker->Owner().position.y = std::min(noteHeight, (marker->startTime + offset - heard) * timeLineSpeed);
}

void SettingMusicDelayController::ShowOffset() {
  currentOffsetTimeSliderText->SetText(Milliseconds(offsetTimeSlider->Value()));
  PlaceNotes();
}

// Each tap means the nearest note that has none yet.
void SettingMusicDelayController::HandleTouchInput(float heard) {
  auto distance = [&](auto& marker) {
    return marker->isTouched ? maxOffsetTime : std::abs(marker->startTime - heard);
  };
  const auto nearest = std::ranges::min_element(noteMarkers, {}, distance);
  if (nearest == noteMarkers.end() || distance(*nearest) > maxOffsetTime / 1000) return;
  const float late = (heard - (*nearest)->startTime) * 1000;
  measuredOffsets.push_back(late);
  (*nearest)->isTouched = true;
  (*nearest)->offsetTimeText->SetText(Milliseconds(late));
  ShowAverage();
}

float SettingMusicDelayController::Average() const {
  if (measuredOffsets.empty()) return 0;
  return std::accumulate(measuredOffsets.begin(), measuredOffsets.end(), 0.f) / float(measuredOffsets.size());
}

void SettingMusicDelayController::ShowAverage() {
  measured->SetActive(!measuredOffsets.empty());
  offsetText->SetText(measuredOffsets.empty() ? Translated("Press when the arrow meets the line")
                                              : DescribePresses(int(std::lround(Average()))));
}

// Now the notes can be looked through.
void SettingMusicDelayController::End() {
  state = MusicDelayState::PAUSE;
  musicPlayer->Pause();
  ShowButtons();
}

void SettingMusicDelayController::OnReplay() {
  if (!isMusicLoaded) return;
  musicPlayer->Pause();
  musicPlayer->ChangeTime(0);
  state = MusicDelayState::PREPARING;
  measuredOffsets.clear();
  for (auto& marker : noteMarkers) {
    marker->isTouched = false;
    marker->offsetTimeText->SetText("");
  }
  listNoteScrollRect->Stop();
  PlaceNotes();
  ShowAverage();
  ShowButtons();
}

// ==== what comes of it ====

void SettingMusicDelayController::ApplyOffsetTimeToSlider() { offsetTimeSlider->Set(Average()); }

void SettingMusicDelayController::SaveOffsetTime() {
  Settings::SetTimeNoteDelay(std::floor(offsetTimeSlider->Value()),
                             Settings::CurrentAudioOutputDeviceSelected);
  ApplySettingsToSong();
  ToastTranslated("Successfully");
}

void SettingMusicDelayController::ShowButtons() {
  btnStart->SetActive(isMusicLoaded && state == MusicDelayState::PREPARING);
  btnTouch->SetActive(state == MusicDelayState::PLAYING);
  btnReplay->SetActive(state != MusicDelayState::PREPARING);
  btnSave->SetActive(state == MusicDelayState::PAUSE);
  listNoteScrollRect->horizontal = state == MusicDelayState::PAUSE;
}

}  // namespace quorvel
