/*
 * Shows objects or fires triggers depending on the game's state. Conditions answer IsEnabled from
 * the orientation, the game mode or a stored preference, and ObjectEnableManager shows its objects
 * only if all its conditions agree. It asks when it is enabled or when UpdateObjectEnable is
 * called, so a later change does not show by itself. The quality and difficulty triggers check
 * once at the start, a ButtonTrigger each frame.
 */
#include "ui/widgets/conditions.h"

#include <algorithm>

#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "core/sounds/play_sound.h"
#include "core/values/setting_controller.h"
#include "engine/input/input.h"
#include "engine/objects/overloads.h"

namespace quorvel {

REGISTER(ObjectEnableByScreenOrientation)
REGISTER(ObjectEnableByTestBuildCondition)
REGISTER(ObjectEnableByGameModeCondition)
REGISTER(ObjectEnableManager, UpdateObjectEnable)
REGISTER(QualityTrigger, Trigger)
REGISTER(DifficultyTrigger, Trigger)
REGISTER(ButtonTrigger)
REGISTER(Setting, ChangeSetting)

using Remembered = ObjectEnableByPlayerPref;
// SetEnable has two overloads, so each must be picked by its parameter type; both are registered
// under the same name.
static constexpr Operation rememberedOperations[] = {
    OperationNamed<Overload<Remembered, bool>(&Remembered::SetEnable)>("SetEnable"),
    OperationNamed<Overload<Remembered, const std::string&>(&Remembered::SetEnable)>("SetEnable"),
};
static const Registered rememberedRegistered(Remembered::Class(), rememberedOperations);

static bool Contains(const auto& list, const auto& value) {
  return std::ranges::find(list, value) != list.end();
}

bool ObjectEnableByScreenOrientation::IsEnabled() const {
  const bool isWide = Screen::The().GetOrientation() == Orientation::landscape;
  return Contains(screenOrientationAvaiables, isWide ? "landscape" : "portrait");
}

bool ObjectEnableByGameModeCondition::IsEnabled() const {
  const auto level = LevelController::ins;
  if (!level) return notInMode;
  // Comparing with notInMode turns the answer round when that is set: a listed mode gives true !=
  // false, thus enabled, but true != true, thus disabled, with notInMode. In a song, its own mode
  // counts.
  return Contains(gameModes, level->IsInSong() ? level->presentPlay.mode : level->gameMode()) != notInMode;
}

// ---- what is remembered ----

bool ObjectEnableByPlayerPref::IsEnabled() const { return Kept<std::string>(key) == value; }

void ObjectEnableByPlayerPref::SetEnable(bool on) {
  if (on)
    Keep(key, value);
  else
    Preferences::The().Delete(key);
}

void ObjectEnableByPlayerPref::SetEnable(const std::string& text) { Keep(key, text); }

// ---- what is shown ----

void ObjectEnableManager::Enabled() {
  // With nothing listed, the manager shows or hides its own object.
  if (listObject.empty()) listObject.push_back(Owner());
  UpdateObjectEnable();
}

void ObjectEnableManager::UpdateObjectEnable() {
  // With a delay the conditions are asked when it ends, not when it begins.
  if (delay > 0)
    After(delay, [this] { ApplyObjectEnable(); });
  else
    ApplyObjectEnable();
}

void ObjectEnableManager::ApplyObjectEnable() {
  // Empty entries count as met, and so does an empty list, which shows the objects.
  const bool isMet = std::ranges::all_of(
      objectEnables, [](auto& condition) { return !condition || condition->IsEnabled(); });
  for (auto& object : std::vector(listObject))
    if (object) object->SetActive(isMet);
}

// ---- triggers ----

void QualityTrigger::Started() {
  if (Contains(qualityLevels, int(SettingController::Quality))) Trigger();
}

void DifficultyTrigger::Started() {
  if (Contains(difficultyLevels, LevelController::ins->presentPlay.difficulty)) Trigger();
}

void ButtonTrigger::Frame() {
  if (!Input::The().KeyDown(key)) return;
  for (auto& trigger : std::vector(listTrigger))
    if (trigger) trigger->Trigger();
}

// ---- the sound switch ----

void Setting::Created() {
  // A setting that was never stored reads as 1, so the switch starts on.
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
