/*
 * Gives a lane another key or pad button. StartRemappingKey notes the place and tells the input
 * that a choice is awaited; Frame then looks at what was chosen until something fits or the wait
 * is cancelled. An empty remappingPlace means that nothing is awaited, and EndRemapping is the one
 * way back to that.
 */
#include "screens/controller_key_mapping_ui.h"

#include "charts/lanes.h"
#include "core/texts/text_translator.h"
#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "play/game_input_manager.h"
#include "play/pad_parts.h"

namespace quorvel {

REGISTER(ControllerKeyMappingUI, StartRemappingKey, CancelRemapping, ResetToDefaults)

static constexpr int lanes = Lanes::count, firstButton = 2 * lanes;
static const Color done{0.05f, 0.45f, 0.35f}, asking{0.72f, 0.28f, 0.1f}, calm{0.23f, 0.12f, 0.42f};

static JOV::GameInputManager& Keys() { return JOV::GameInputManager::Instance(); }

static std::string LaneSign(int place) { return std::array{"←", "↓", "↑", "→"}[std::size_t(place % lanes)]; }

static std::string SignAt(int place) {
  // The remainder is the lane, the range of the place says which mapping: 5 is lane 1 of the arrow
  // keys, 9 is lane 1 of the pad buttons.
  const auto lane = std::size_t(place % lanes);
  if (place >= firstButton) return PadSign(Keys().ControllerButtonMappings()[lane]);
  return KeySign((place < lanes ? Keys().EditorControllerMappings() : Keys().KeyboardMappings())[lane]);
}

void ControllerKeyMappingUI::Created() {
  for (int place = 0; place < std::ssize(remapButtons); ++place)
    remapButtons[std::size_t(place)]->onTap.Add(*this, [this, place] { StartRemappingKey(place); });
  UpdateKeyLabels();
}

void ControllerKeyMappingUI::UpdateKeyLabels() {
  for (int place = 0; place < std::ssize(remapButtons); ++place)
    remapButtons[std::size_t(place)]->Owner().Find("Text")->Get<Label>()->SetText(SignAt(place));
}

void ControllerKeyMappingUI::Say(const std::string& text, const Color& color) {
  statusText->SetText(text);
  statusText->color = color;
}

void ControllerKeyMappingUI::SayMapped(const std::string& sign) {
  Say(Translated("Mapped {0} to {1}", sign, LaneSign(*remappingPlace)), done);
}

// ---- choosing another ----

void ControllerKeyMappingUI::StartRemappingKey(int place) {
  if (place < 0 || place >= std::ssize(remapButtons)) return;
  // A tap on another place while one is awaited simply moves the question there; nothing of the
  // first has been stored yet.
  remappingPlace = place;
  awaiting->position = remapButtons[std::size_t(place)]->Owner().position;
  awaiting->SetActive(true);
  Input::The().AwaitChoice(true);
  const char* question = place < firstButton ? "Press a key for {0}" : "Press a button to map to {0}";
  Say(Translated(question, LaneSign(place)), asking);
}

void ControllerKeyMappingUI::EndRemapping() {
  // The exchange empties the place and tells whether there was one, so callers such as Disabled
  // and ResetToDefaults may come here when nothing is awaited.
  if (!std::exchange(remappingPlace, std::nullopt)) return;
  awaiting->SetActive(false);
  Input::The().AwaitChoice(false);
  UpdateKeyLabels();
}

void ControllerKeyMappingUI::CancelRemapping() {
  EndRemapping();
  Say(Translated("Remapping cancelled"), calm);
}

void ControllerKeyMappingUI::ResetToDefaults() {
  EndRemapping();
  Keys().BringUsualKeysBack();
  // EndRemapping has refreshed the labels at most with the old keys, so they are read again after
  // the reset.
  UpdateKeyLabels();
  Say(Translated("Reset to default keys"), done);
}

// What pauses a song never plays a lane.
static bool WantsNone() {
  constexpr int start = 6;  // of a pad
  const auto& [keys, buttons] = Input::The().Chosen();
  return std::ranges::find(keys, Key::escape) != keys.end() ||
         std::ranges::find(buttons, start) != buttons.end();
}

void ControllerKeyMappingUI::Frame() {
  if (!remappingPlace) return;
  const bool isThere = remapButtons[std::size_t(*remappingPlace)]->Owner().IsActive();  // or its pad has gone
  // Tested before listening, so Escape or the start button ends the wait and is not stored for a
  // lane.
  if (WantsNone() || !isThere) return CancelRemapping();
  *remappingPlace < firstButton ? ListenForKeyPress() : ListenForButtonPress();
}

void ControllerKeyMappingUI::ListenForKeyPress() {
  const auto& chosen = Input::The().Chosen();
  if (!chosen.buttons.empty()) return CancelRemapping();  // a pad has no Escape
  if (chosen.keys.empty()) return;
  const int key = chosen.keys[0];
  // Takes the whole place, since a lane has two keys; ChooseButton below takes only the lane.
  Keys().ChooseKey(*remappingPlace, key);
  // Must come before EndRemapping, because SayMapped reads the lane from remappingPlace.
  SayMapped(KeySign(key));
  EndRemapping();
}

void ControllerKeyMappingUI::ListenForButtonPress() {
  const PadPart part = PartFor(*remappingPlace % lanes, Input::The().Chosen().buttons);
  // No fitting part yet: the place stays set and the next frame listens again.
  if (part.name.empty()) return;
  Keys().ChooseButton(*remappingPlace % lanes, part.name);
  SayMapped(part.sign);
  EndRemapping();
}

}  // namespace quorvel
