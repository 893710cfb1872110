// Parts of a screen that depend on what the player has set, and on the device.
#pragma once
#include "core/base_object_enable_condition.h"
#include "core/difficulty.h"
#include "engine/draw/screen.h"
#include "ui/widgets/logic_trigger.h"

namespace quorvel {

enum class GameMode;

class ObjectEnableByScreenOrientation : public BaseObjectEnableCondition {
 public:
  bool IsEnabled() const override;

 private:
  std::vector<std::string> screenOrientationAvaiables;  // "portrait", "landscape"

  FIELDS(ObjectEnableByScreenOrientation, BaseObjectEnableCondition, screenOrientationAvaiables)
};

// For what developers look at. There is no editor that the game could run in, so players never see it.
class ObjectEnableByTestBuildCondition : public BaseObjectEnableCondition {
 public:
  bool IsEnabled() const override { return false; }

  FIELDS(ObjectEnableByTestBuildCondition, BaseObjectEnableCondition)
};

class ObjectEnableByGameModeCondition : public BaseObjectEnableCondition {
 public:
  bool IsEnabled() const override;

  std::vector<GameMode> gameModes;
  bool notInMode = false;  // in all others

  FIELDS(ObjectEnableByGameModeCondition, BaseObjectEnableCondition, gameModes, notInMode)
};

// Something that is remembered from one song to the next: who has lit the lamp finds it burning.
class ObjectEnableByPlayerPref : public BaseObjectEnableCondition {
 public:
  bool IsEnabled() const override;
  void SetEnable(bool on);
  void SetEnable(const std::string& text);

  std::string key, value;

  FIELDS(ObjectEnableByPlayerPref, BaseObjectEnableCondition, key, value)
};

// Shows its things while all conditions are met, and hides them otherwise.
class ObjectEnableManager : public Component {
 public:
  void UpdateObjectEnable();

  std::vector<Ref<BaseObjectEnableCondition>> objectEnables;
  std::vector<Ref<Object>> listObject;  // none: its own object
  float delay = 0;                      // seconds until it looks

  FIELDS(ObjectEnableManager, Component, objectEnables, listObject, delay)

 private:
  void Enabled() override;
  void ApplyObjectEnable();
};

// Fires when its object starts at one of these qualities.
class QualityTrigger : public LogicTrigger {
  void Started() override;

  std::vector<int> qualityLevels;

  FIELDS(QualityTrigger, LogicTrigger, qualityLevels)
};

// The same for the difficulty of the song.
class DifficultyTrigger : public LogicTrigger {
  void Started() override;

  std::vector<Difficulty> difficultyLevels;

  FIELDS(DifficultyTrigger, LogicTrigger, difficultyLevels)
};

class ButtonTrigger : public Component {
  void Frame() override;

  std::vector<Ref<DoTrigger>> listTrigger;
  int key = 'a';

  FIELDS(ButtonTrigger, Component, listTrigger, key)
};

// A switch for sound, remembered under a name of its own.
class Setting : public Component {
 public:
  void ChangeSetting();

 private:
  void Created() override;
  void Show();

  std::string settingName;
  Ref<Object> whenOn, whenOff;
  bool isOn = true;

  FIELDS(Setting, Component, settingName, whenOn, whenOff)
};

}  // namespace quorvel
