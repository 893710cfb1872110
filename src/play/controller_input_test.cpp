/*
 * Writes the state of a pad into a label, anew in every frame: its name, fifteen buttons and the
 * axes that are being moved. Without a label nothing is done.
 */
#include "play/controller_input_test.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/input/input.h"
#include "play/pad_parts.h"

namespace quorvel {

REGISTER(ControllerInputTest)

static std::string Report() {
  const Input& input = Input::The();
  const auto pads = input.Pads();
  // Slots with an empty name are passed over, so the first pad with a name is the one that is
  // shown.
  const auto pad = std::ranges::find_if(pads, [](auto& name) { return !name.empty(); });
  std::string text = "Controller Status:\n";
  if (pad == pads.end()) return text + "No controller connected\n";
  text += "Connected: " + *pad + "\n\nButtons:\n";
  for (int number = 0; number < 15; ++number) {
    const std::string name = fmt::format("joystick button {}", number);
    text += fmt::format("{}: {}\n", name, input.ButtonHeld(ButtonNamed(name)) ? "PRESSED" : "Released");
  }
  text += "\nAxes:\n";
  // Values up to 0.1 either way are left out, so that a stick slightly off its middle does not
  // fill the list: 0.05 is hidden, -0.5 is shown as -0.50.
  for (const char* axis :
       {"Horizontal", "Vertical", "3rd axis", "4th axis", "5th axis", "6th axis", "7th axis", "8th axis"})
    if (float value = input.Axis(axis); std::abs(value) > 0.1f)
      text += fmt::format("{}: {:.2f}\n", axis, value);
  return text;
}

void ControllerInputTest::Frame() {
  if (debugText) debugText->SetText(Report());
}

}  // namespace quorvel
