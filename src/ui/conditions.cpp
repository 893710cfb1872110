/*
 * Decides by orientation, quality, difficulty or a key whether something is enabled or triggered,
 * and holds the switch for sound. Quality and difficulty are checked when their trigger starts, so
 * a later change of either fires nothing by itself; the key is checked every frame.
 */
#include "ui/conditions.h"

#include <algorithm>

#include "catalogue/level_controller.h"
#include "core/play_sound.h"
#include "core/setting_controller.h"
#include "engine/input/input.h"

namespace quorvel {

REGISTER(ObjectEnableByScreenOrientation)
REGISTER(ObjectEnableByTestBuildCondition)
REGISTER(QualityTrigger, Trigger)
REGISTER(DifficultyTrigger, Trigger)
REGISTER(ButtonTrigger)
REGISTER(Setting, ChangeSetting)

static bool Contains(const auto& list, const auto& value) {
  return std::ranges::find(list, value) != list.end();
}

bool ObjectEnableByScreenOrientation::IsEnabled() const {
  const bool isWide = Screen::The().GetOrientation() == Orientation::landscape;
  return Contains(screenOrientationAvaiables, isWide ? "landscape" : "portrait");
}

void QualityTrigger::Started() {
  if (Contains(qualityLevels, int(SettingController::Quality))) Trigger();
}

void DifficultyTrigger::Started() {
  if (Contains(difficultyLevels, LevelController::ins->gameDifficultMode)) Trigger();
}

void ButtonTrigger::Frame() {
  if (!Input::The().KeyDown(key)) return;
  // Goes through a copy, since a trigger may change listTrigger while the loop is still running.
  for (auto& trigger : std::vector(listTrigger))
    if (trigger) trigger->Trigger();
}

// ---- the sound switch ----

void Setting::Created() {
  // With nothing kept under settingName the default of 1 applies, so the sound starts switched on.
  isOn = Kept<int>(settingName, 1) == 1;
  Show();
}

void Setting::Show() {
  whenOn->SetActive(isOn);
  whenOff->SetActive(!isOn);
}

void Setting::ChangeSetting() {
  isOn = !isOn;
  Show();
  Keep(settingName, int(isOn));
  SoundManager::Instance().Sounds(isOn);
}

}  // namespace quorvel
