#include "play/game_input_manager.h"

#include <algorithm>
#include <map>

#include "core/kept_values.h"
#include "core/setting_controller.h"
#include "core/text_utils.h"

namespace quorvel::JOV {

REGISTER(GameInputManager)

// Stored settings name buttons by the numbers of a pad that is no standard one. Pads reach us with standard
// numbers, so each name stands for a place on the pad. Those that have no button here press nothing.
static int ButtonNamed(const std::string& name) {
  enum : int {
    below,
    right,
    left,
    above,
    leftShoulder = 9,
    rightShoulder,
    padUp,
    padDown,
    padLeft,
    padRight
  };
  static const std::map<std::string_view, int> buttons = {
      {"joystick button 0", left},         {"joystick button 1", below},
      {"joystick button 2", right},        {"joystick button 3", above},
      {"joystick button 4", leftShoulder}, {"joystick button 5", rightShoulder},
      {"joystick button 11", padUp},       {"joystick button 12", padRight},
      {"joystick button 13", padLeft},     {"joystick button 14", padDown}};
  auto found = buttons.find(name);
  return found == buttons.end() ? -1 : found->second;
}

void GameInputManager::Created() {
  SingletonComponent::Created();
  LoadMappings();
}

// ==== every frame ====

void GameInputManager::Frame() {
  if (Input::The().Pads() != pads_) DetectControllers();
  laneKeys_.clear();
  ReadKeys();
  if (controllerInputEnabled) ReadButtons();
  for (auto& key : std::vector(laneKeys_)) {
    if (key.phase == Phase::began) OnLanePressed(key.lane);
    if (key.phase == Phase::ended) OnLaneReleased(key.lane);
  }
}

void GameInputManager::Add(LaneKey key, bool down, bool held, bool up) {
  if (!down && !held && !up) return;
  key.phase = down ? Phase::began : up ? Phase::ended : Phase::stationary;
  laneKeys_.push_back(key);
}

namespace {

// What has been read in this frame: each code once. All mappings together have fewer of them.
class Codes {
 public:
  bool Add(int code) {  // false: it is there already
    const auto end = codes_.begin() + count_;
    if (std::find(codes_.begin(), end, code) != end) return false;
    codes_[std::size_t(count_++)] = code;
    return true;
  }

 private:
  std::array<int, 32> codes_;
  int count_ = 0;
};

}  // namespace

// A key presses one lane, whichever mapping names it first.
void GameInputManager::ReadKeys() {
  Codes read;
  auto readAll = [&](const Keys& keys, int set) {
    for (int lane = 0; lane < lanes; ++lane) {
      int key = keys[std::size_t(lane)];
      const Input& input = Input::The();
      if (read.Add(key))
        Add({.lane = lane, .id = key, .set = set, .ago = input.KeyAgo(key)}, input.KeyDown(key),
            input.KeyHeld(key), input.KeyUp(key));
    }
  };
  if (useKeyboardAsController) readAll(editorControllerMapping, 1);
  readAll(keyboardMapping, 0);
}

void GameInputManager::ReadButtons() {
  const int behindKeys = 1000;
  Codes read;
  read.Add(-1);
  auto readAll = [&](const Buttons& names) {
    for (int lane = 0; lane < lanes; ++lane) {
      int button = ButtonNamed(names[std::size_t(lane)]);
      const Input& input = Input::The();
      if (read.Add(button))
        Add({.lane = lane, .id = behindKeys + button, .ago = input.ButtonAgo(button)},
            input.ButtonDown(button), input.ButtonHeld(button), input.ButtonUp(button));
    }
  };
  readAll(controllerButtonMapping);
  readAll(additionalDPadMapping);
  readAll(altControllerButtonMapping);
  if (isXboxController) readAll(xboxDPadMapping);
}

bool GameInputManager::IsLanePressed(int lane) const {
  return std::ranges::any_of(
      laneKeys_, [&](const LaneKey& key) { return key.lane == lane && key.phase != Phase::ended; });
}

// ==== pads ====

static bool NamesOneOf(const std::string& pad, std::initializer_list<const char*> makes) {
  return std::ranges::any_of(makes, [&](const char* make) { return pad.find(make) != std::string::npos; });
}

void GameInputManager::DetectControllers() {
  pads_ = Input::The().Pads();
  controllerConnected = isXboxController = false;
  for (auto& name : pads_) {
    if (name.empty()) continue;
    controllerConnected = true;
    std::string pad = TextUtils::ToLower(name);
    if (NamesOneOf(pad, {"xbox", "microsoft", "xinput"})) {
      isXboxController = true;
      Log("Xbox controller detected: " + name);
    } else if (NamesOneOf(pad, {"playstation", "ps5", "sony", "dualsense", "wireless controller"})) {
      Log("PlayStation controller detected: " + name);
    } else {
      Log("Unknown controller detected: " + name);
    }
  }
  SetControllerInputEnabled(SettingController::IsControllerEnabled);
}

// ==== what the player has chosen ====

void GameInputManager::LoadMappings() {
  auto load = [](auto& mapping, const std::string& key) {
    for (int lane = 0; lane < lanes; ++lane) {
      auto& entry = mapping[std::size_t(lane)];
      entry = Kept(key + std::to_string(lane), entry);
    }
  };
  load(keyboardMapping, "KeyboardMapping_");
  load(editorControllerMapping, "EditorControllerMapping_");
  load(controllerButtonMapping, "ControllerButtonMapping_");
  load(altControllerButtonMapping, "AltControllerButtonMapping_");
  load(additionalDPadMapping, "AdditionalDPadMapping_");
  load(xboxDPadMapping, "XboxDPadMapping_");
  useKeyboardAsController = Kept("UseKeyboardAsController", 1) == 1;
}

void GameInputManager::SaveMappings() {
  auto save = [](const auto& mapping, const std::string& key) {
    for (int lane = 0; lane < lanes; ++lane) Keep(key + std::to_string(lane), mapping[std::size_t(lane)]);
  };
  save(keyboardMapping, "KeyboardMapping_");
  save(editorControllerMapping, "EditorControllerMapping_");
  save(controllerButtonMapping, "ControllerButtonMapping_");
  save(altControllerButtonMapping, "AltControllerButtonMapping_");
  save(additionalDPadMapping, "AdditionalDPadMapping_");
  save(xboxDPadMapping, "XboxDPadMapping_");
  Keep("UseKeyboardAsController", int(useKeyboardAsController));
}

template <class Mapping, class Entry>
static bool Change(Mapping& mapping, int lane, const Entry& entry) {
  if (lane < 0 || lane >= GameInputManager::lanes) return false;
  mapping[std::size_t(lane)] = entry;
  return true;
}

void GameInputManager::SetKeyboardMapping(int lane, int key) { Change(keyboardMapping, lane, key); }
void GameInputManager::SetEditorControllerMapping(int lane, int key) {
  if (Change(editorControllerMapping, lane, key)) SaveMappings();
}
void GameInputManager::SetControllerMapping(int lane, const std::string& button) {
  if (Change(controllerButtonMapping, lane, button)) SaveMappings();
}
void GameInputManager::SetAltControllerMapping(int lane, const std::string& button) {
  if (Change(altControllerButtonMapping, lane, button)) SaveMappings();
}
void GameInputManager::SetAdditionalDPadMapping(int lane, const std::string& button) {
  if (Change(additionalDPadMapping, lane, button)) SaveMappings();
}
void GameInputManager::SetXboxDPadMapping(int lane, const std::string& button) {
  if (Change(xboxDPadMapping, lane, button)) SaveMappings();
}
void GameInputManager::SetUseKeyboardAsController(bool use) {
  useKeyboardAsController = use;
  SaveMappings();
}

}  // namespace quorvel::JOV
