// The screen "music-delay": a song plays, its notes fall onto a line in time, and whoever taps along is told
// how late they hear it. The slider says how much later notes are to come.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/object.h"
#include "engine/widgets/button.h"
#include "engine/widgets/scroll_view.h"
#include "engine/widgets/slider.h"

namespace engine {
class Label;
}

namespace quorvel {

class LevelData;
class MapData;
class MusicPlayer;
struct Song;

// A note of the song.
class MusicNoteUI : public Component {
 public:
  float startTime = 0;  // seconds of the song
  bool isTouched = false;
  Ref<Label> offsetTimeText;  // how late it was tapped

  FIELDS(MusicNoteUI, Component, offsetTimeText)
};

class SettingMusicDelayController : public Component {
 public:
  void StartChecking();
  void OnReplay();
  void ApplyOffsetTimeToSlider();  // takes over what was measured
  void SaveOffsetTime();

 private:
  static constexpr float timeLineSpeed = 150;  // units a second
  static constexpr float noteHeight = 500;     // from where notes fall
  static constexpr float maxOffsetTime = 1000;

  void Started() override;
  void Frame() override;
  Routine Load();
  void OnMusicLoaded();
  void Fail();
  void MakeNotes();

  float HeardTime(float ago = 0) const;
  void HandleTouchInput(float heard);
  float Average() const;
  void ShowAverage();
  void ShowOffset();
  void PlaceNotes();
  void End();
  void ShowButtons();

  Ref<Object> noteMarkerTemplate, timeDotTemplate;  // the dot is where the song begins
  Ref<RectTransform> listNoteContainer;
  Ref<ScrollView> listNoteScrollRect;
  Ref<Label> offsetText;  // what to do, then how the player presses on average
  Ref<Object> measured;   // takes it over
  Ref<Label> currentOffsetTimeSliderText, minOffsetTimeSliderText, maxOffsetTimeSliderText;
  Ref<Object> btnStart, btnReplay, btnSave, btnTouch;
  Ref<Slider> offsetTimeSlider;

  enum class MusicDelayState { PREPARING, PLAYING, PAUSE } state = MusicDelayState::PREPARING;
  Ref<LevelData> levelData;
  Ref<MusicPlayer> musicPlayer;
  std::vector<Ref<MusicNoteUI>> noteMarkers;
  std::vector<float> measuredOffsets;  // milliseconds
  bool isMusicLoaded = false;

  FIELDS(SettingMusicDelayController, Component, noteMarkerTemplate, timeDotTemplate, listNoteContainer,
         listNoteScrollRect, offsetText, measured, currentOffsetTimeSliderText, minOffsetTimeSliderText,
         maxOffsetTimeSliderText, btnStart, btnReplay, btnSave, btnTouch, offsetTimeSlider)
};

}  // namespace quorvel
