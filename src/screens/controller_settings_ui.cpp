/*
 * Connects two switches to the settings and the input manager, and shows what the pad is doing.
 * Changes go out through the switch handlers, while the status text and lane indicators are read
 * afresh from the input manager in Frame. The handlers therefore need not refresh the display
 * themselves.
 */
#include "screens/controller_settings_ui.h"

#include "core/texts/text_translator.h"
#include "core/values/setting_controller.h"
#include "play/game_input_manager.h"

namespace quorvel {

REGISTER(ControllerSettingsUI)

static JOV::GameInputManager& Keys() { return JOV::GameInputManager::Instance(); }

void ControllerSettingsUI::Created() {
  // The kept value goes in before the handler is added, so filling the switch does not run
  // OnControllerToggleChanged. SettingController's own value serves where none was kept.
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
  // Listeners are told last, when the flag, the kept value and the input manager have all been
  // given the new state.
  onControllerToggleChanged(on);
}

void ControllerSettingsUI::OnKeyboardAsControllerToggleChanged(bool on) {
  Keys().SetUseKeyboardAsController(on);
}

void ControllerSettingsUI::Frame() {
  UpdateControllerStatus();
  UpdateLaneIndicators();
}

// Red, yellow and green, as dark as it takes to read them on a light panel.
static const Color notThere{0.72f, 0.1f, 0.16f}, resting{0.6f, 0.38f, 0}, playing{0.05f, 0.45f, 0.2f};

static const char* StatusOf(bool isPlaying, bool withLetters) {
  if (withLetters) return isPlaying ? "Keyboard Controller: Enabled" : "Keyboard Controller: Disabled";
  return isPlaying ? "Controller: Connected and Enabled" : "Controller: Connected but Disabled";
}

void ControllerSettingsUI::UpdateControllerStatus() {
  const bool isConnected = Keys().IsControllerConnected(), isPlaying = Keys().IsUsingControllerInput();
  for (auto& part : padParts) part->SetActive(isConnected);
  // StatusOf is asked only when something is connected. Connected, not playing and with the
  // keyboard as controller, it gives "Keyboard Controller: Disabled".
  controllerStatusText->SetText(Translated(isConnected ? StatusOf(isPlaying, Keys().UseKeyboardAsController())
                                                       : "Controller: Not Connected"));
  controllerStatusText->color = !isConnected ? notThere : isPlaying ? playing : resting;
}

void ControllerSettingsUI::UpdateLaneIndicators() {
  for (int lane = 0; lane < std::ssize(laneButtonIndicators); ++lane) {
    Object& indicator = *laneButtonIndicators[std::size_t(lane)];
    const bool isPressed = Keys().IsLanePressed(lane);
    indicator.Find("Lit")->SetActive(isPressed);
    // Both sizes are set outright, so an indicator returns to 1 on release and does not grow while
    // a lane is held.
    indicator.scale = isPressed ? Vec2(1.2f, 1.2f) : Vec2(1, 1);
  }
}

}  // namespace quorvel
