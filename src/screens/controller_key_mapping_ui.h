// The keys and pad buttons of the lanes. Whoever taps one is asked for another, which shows at once.
#pragma once
#include <optional>

#include "core/quorvel.h"
#include "engine/draw/label.h"
#include "engine/widgets/button.h"

namespace quorvel {

class ControllerKeyMappingUI : public Component {
 public:
  // Places 0 to 3 are the letter keys of the four lanes, 4 to 7 their arrow keys, 8 to 11 their pad buttons.
  void StartRemappingKey(int place);
  void CancelRemapping();
  void ResetToDefaults();

 private:
  void Created() override;
  void Frame() override;
  void Disabled() override { EndRemapping(); }
  void ListenForKeyPress();
  void ListenForButtonPress();
  void EndRemapping();
  void UpdateKeyLabels();
  void Say(const std::string& text, const Color& color);
  void SayMapped(const std::string& sign);

  Ref<Label> statusText;
  std::vector<Ref<Button>> remapButtons;  // by their places, each with a label "Text"
  Ref<Object> awaiting;                   // covers the one that is to change
  std::optional<int> remappingPlace;

  FIELDS(ControllerKeyMappingUI, Component, statusText, remapButtons, awaiting)
};

}  // namespace quorvel
