// Whether a pad and the second set of keys play, and which lanes are pressed right now.
#pragma once
#include "core/quorvel.h"
#include "engine/draw/label.h"
#include "engine/widgets/switch.h"

namespace quorvel {

class ControllerSettingsUI : public Component {
 public:
  Event<bool> onControllerToggleChanged;

 private:
  void Created() override;
  void Frame() override;
  void OnControllerToggleChanged(bool on);
  void OnKeyboardAsControllerToggleChanged(bool on);
  void UpdateControllerStatus();
  void UpdateLaneIndicators();

  Ref<Switch> enableControllerToggle, useKeyboardAsControllerToggle;
  Ref<Label> controllerStatusText;
  std::vector<Ref<Object>> laneButtonIndicators;  // each with a child "Lit"
  std::vector<Ref<Object>> padParts;              // there while a pad is

  FIELDS(ControllerSettingsUI, Component, enableControllerToggle, useKeyboardAsControllerToggle,
         controllerStatusText, laneButtonIndicators, padParts, onControllerToggleChanged)
};

}  // namespace quorvel
