#include "screens/controller_settings_ui.h"

#include "core/texts/text_translator.h"
#include "core/values/setting_controller.h"
#include "play/game_input_manager.h"

namespace quorvel {

REGISTER(ControllerSettingsUI)

static JOV::GameInputManager& Keys() { return JOV::GameInputManager::Instance(); }

void ControllerSettingsUI::Created() {
  enableControllerToggle->Set(Kept("ControllerEnabled", int(SettingController::IsControllerEnabled)) == 1,
                              false);
  enableControllerToggle->onChange.Add(*this, [this](bool on) { OnControllerToggleChanged(on); });
  useKeyboardAsControllerToggle->Set(Keys().UseKeyboardAsController(), false);
  useKeyboardAsControllerToggle->onChange.Add(*this,
                                              [this](bool on) { OnKeyboardAsControllerToggleChanged(on); });
  UpdateControllerStatus();
}

void ControllerSettingsUI::OnControllerToggleChanged(bool on) {
  SettingController::IsControllerEnabled = on;
  Keep("ControllerEnabled", int(on));
  Keys().SetControllerInputEnabled(on);
  onControllerToggleChanged(on);
}

void ControllerSettingsUI::OnKeyboardAsControllerToggleChanged(bool on) {
  Keys().SetUseKeyboardAsController(on);
}

void ControllerSettingsUI::Frame() {
  UpdateControllerStatus();
  UpdateLaneIndicators();
}

void ControllerSettingsUI::UpdateControllerStatus() {
  const bool isConnected = Keys().IsControllerConnected();
  for (auto& part : padParts) part->SetActive(isConnected);
  controllerStatusText->SetText(Translated(!isConnected ? "Controller: Not Connected"
                                           : Keys().IsUsingControllerInput()
                                               ? "Controller: Connected and Enabled"
                                               : "Controller: Connected but Disabled"));
}

void ControllerSettingsUI::UpdateLaneIndicators() {
  for (int lane = 0; lane < std::ssize(laneButtonIndicators); ++lane) {
    Object& indicator = *laneButtonIndicators[std::size_t(lane)];
    const bool isPressed = Keys().IsLanePressed(lane);
    indicator.Find("Lit")->SetActive(isPressed);
    indicator.scale = isPressed ? Vec2(1.2f, 1.2f) : Vec2(1, 1);
  }
}

}  // namespace quorvel
