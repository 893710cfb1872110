/*
 * Turns keys and pad buttons into presses of lanes, once a frame. Frame first notices a change of
 * pads, then collects what is down, held or let go into laneKeys_, and only then tells the
 * listeners, so they find the whole frame there. The mappings that it reads are loaded in Created,
 * and the setters and the choosing methods change them and mostly save at once. One code presses
 * one lane, and the order in which mappings are read settles which.
 */
#include "play/game_input_manager.h"

#include <algorithm>

#include "charts/lanes.h"
#include "core/texts/text_utils.h"
#include "core/values/kept_values.h"
#include "core/values/setting_controller.h"
#include "engine/input/keys.h"
#include "play/pad_parts.h"

namespace quorvel::JOV {

REGISTER(GameInputManager)

void GameInputManager::Created() {
  SingletonComponent::Created();
  LoadMappings();
}

// ==== every frame ====

void GameInputManager::Frame() {
  // Comes before any reading, so a pad that was just plugged in counts in this frame and one that
  // was pulled out no longer does.
  if (Input::The().Pads() != pads_) DetectControllers();
  laneKeys_.clear();
  ReadKeys();
  if (controllerInputEnabled) ReadButtons();
  // Walks a copy, so a listener that causes laneKeys_ to change cannot break the loop.
  for (auto& key : std::vector(laneKeys_)) {
    if (key.phase == Phase::began) OnLanePressed(key.lane);
    if (key.phase == Phase::ended) OnLaneReleased(key.lane);
  }
}

void GameInputManager::Add(LaneKey key, bool down, bool held, bool up) {
  if (!down && !held && !up) return;
  // Down goes before up: a key that does both within one frame is reported as began.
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
  // Not filled at first, as only the first count_ entries are looked at. Keys need at most 8
  // places and buttons 17, noButton included. Add does not check for room, so more mappings must
  // still fit.
  std::array<int, 32> codes_;
  int count_ = 0;
};

}  // namespace

// A key presses one lane, whichever mapping names it first.
void GameInputManager::ReadKeys() {
  Codes read;
  auto readAll = [&](const Keys& keys, int set) {
    for (int lane = 0; lane < Lanes::count; ++lane) {
      int key = keys[std::size_t(lane)];
      const Input& input = Input::The();
      if (read.Add(key))
        Add({.lane = lane, .id = key, .set = set, .ago = input.KeyAgo(key)}, input.KeyDown(key),
            input.KeyHeld(key), input.KeyUp(key));
    }
  };
  // Read first, so a key that is in both sets presses its lane here and belongs to set 1. With a
  // match of two these keys count even if the player has switched them off.
  if (useKeyboardAsController || matchOfTwo) readAll(mapped_.editorControllerMapping, 1);
  readAll(mapped_.keyboardMapping, 0);
}

void GameInputManager::ReadButtons() {
  const int behindKeys = 1000;
  const Presses& buttons = Input::The().Buttons();
  Codes read;
  // Counts as read from the start, so a name for which ButtonNamed gives noButton is passed over.
  read.Add(Input::noButton);
  auto readAll = [&](const Buttons& names) {
    for (int lane = 0; lane < Lanes::count; ++lane) {
      const int button = ButtonNamed(names[std::size_t(lane)]);
      if (!read.Add(button)) continue;
      for (int pad : {0, 1}) {
        const int code = button + pad * Input::otherPad;
        // Button ids start at 1000 to keep apart from key ids: code 13 is 1013 on the first pad,
        // and on the other one Input::otherPad is added.
        Add({.lane = lane, .id = behindKeys + code, .set = pad, .ago = buttons.Ago(code)}, buttons.Down(code),
            buttons.Held(code), buttons.Up(code));
      }
    }
  };
  // The first mapping to name a button wins. With the usual ones, "joystick button 11" is on lane
  // 2 here and on lane 3 in xboxDPadMapping, so it presses lane 2.
  readAll(mapped_.controllerButtonMapping);
  readAll(mapped_.additionalDPadMapping);
  readAll(mapped_.altControllerButtonMapping);
  if (isXboxController) readAll(mapped_.xboxDPadMapping);
}

bool GameInputManager::IsLanePressed(int lane) const {
  // Two keys may share a lane: if one is let go while the other is held, the lane still counts as
  // pressed.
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
    // An entry without a name is no connected pad.
    if (name.empty()) continue;
    controllerConnected = true;
    std::string pad = TextUtils::ToLower(name);
    // Has to be asked before the next one: "xbox wireless controller" also contains "wireless
    // controller" and would otherwise pass for the other make.
    if (NamesOneOf(pad, {"xbox", "microsoft", "xinput"})) {
      isXboxController = true;
      Log("Xbox controller detected: " + name);
    } else if (NamesOneOf(pad, {"playstation", "ps5", "sony", "dualsense", "wireless controller"})) {
      Log("PlayStation controller detected: " + name);
    } else {
      Log("Unknown controller detected: " + name);
    }
  }
  // Comes after the loop because it needs controllerConnected: without a pad, input stays off
  // whatever the setting says.
  SetControllerInputEnabled(SettingController::IsControllerEnabled);
}

// ==== what the player has chosen ====

// With the beginning of its keys in players' files.
template <class Mappings, class Visit>
static void ForEachMapping(Mappings& mapped, Visit visit) {
  // Loading and saving both go through this list, so a mapping added here is kept as well. If one
  // of these texts changes, choices saved under the old one are no longer found.
  visit(mapped.keyboardMapping, "KeyboardMapping_");
  visit(mapped.editorControllerMapping, "EditorControllerMapping_");
  visit(mapped.controllerButtonMapping, "ControllerButtonMapping_");
  visit(mapped.altControllerButtonMapping, "AltControllerButtonMapping_");
  visit(mapped.additionalDPadMapping, "AdditionalDPadMapping_");
  visit(mapped.xboxDPadMapping, "XboxDPadMapping_");
}

LaneMappings LaneMappings::Usual() {
  LaneMappings usual;
  for (int& key : usual.editorControllerMapping) key = KeyInPlaceOf(key);
  return usual;
}

void GameInputManager::LoadMappings() {
  // The usual mappings come first, since each entry is its own fallback: "KeyboardMapping_2" gives
  // 273 if nothing is kept for it.
  mapped_ = LaneMappings::Usual();
  ForEachMapping(mapped_, [](auto& mapping, const std::string& key) {
    for (std::size_t lane = 0; lane < Lanes::count; ++lane)
      mapping[lane] = Kept(key + std::to_string(lane), mapping[lane]);
  });
  useKeyboardAsController = Kept("UseKeyboardAsController", 1) == 1;
}

void GameInputManager::SaveMappings() {
  ForEachMapping(mapped_, [](const auto& mapping, const std::string& key) {
    for (std::size_t lane = 0; lane < Lanes::count; ++lane) Keep(key + std::to_string(lane), mapping[lane]);
  });
  Keep("UseKeyboardAsController", int(useKeyboardAsController));
}

// A lane outside the range changes nothing and gives false, so the setters below do not save then.
template <class Mapping, class Entry>
static bool Change(Mapping& mapping, int lane, const Entry& entry) {
  if (lane < 0 || lane >= Lanes::count) return false;
  mapping[std::size_t(lane)] = entry;
  return true;
}

void GameInputManager::SetKeyboardMapping(int lane, int key) { Change(mapped_.keyboardMapping, lane, key); }
void GameInputManager::SetEditorControllerMapping(int lane, int key) {
  if (Change(mapped_.editorControllerMapping, lane, key)) SaveMappings();
}
void GameInputManager::SetControllerMapping(int lane, const std::string& button) {
  if (Change(mapped_.controllerButtonMapping, lane, button)) SaveMappings();
}
void GameInputManager::SetAltControllerMapping(int lane, const std::string& button) {
  if (Change(mapped_.altControllerButtonMapping, lane, button)) SaveMappings();
}
void GameInputManager::SetAdditionalDPadMapping(int lane, const std::string& button) {
  if (Change(mapped_.additionalDPadMapping, lane, button)) SaveMappings();
}
void GameInputManager::SetXboxDPadMapping(int lane, const std::string& button) {
  if (Change(mapped_.xboxDPadMapping, lane, button)) SaveMappings();
}

// All keys of the player, the letters first.
int& GameInputManager::KeyAt(int place) {
  // Place 5 is keyboardMapping[1]. The place is not checked and must be from 0 to 7.
  return place < Lanes::count ? mapped_.editorControllerMapping[std::size_t(place)]
                              : mapped_.keyboardMapping[std::size_t(place - Lanes::count)];
}

void GameInputManager::ChooseKey(int place, int key) {
  // Runs while the place still has its former key, which goes to whoever holds the new one. With
  // the usual arrows, ChooseKey(0, 274) gives place 5 the old letter, then place 0 gets 274.
  for (int other = 0; other < 2 * Lanes::count; ++other)
    if (KeyAt(other) == key) KeyAt(other) = KeyAt(place);
  place < Lanes::count ? SetEditorControllerMapping(place, key)
                       : SetKeyboardMapping(place - Lanes::count, key);
  // For places 4 to 7 this is the only save, as SetKeyboardMapping does none.
  SaveMappings();
}

void GameInputManager::ChooseButton(int lane, const std::string& button) {
  // Reads the entry before any check of the range, so the lane must be valid. Only this mapping
  // swaps: choosing "joystick button 11" for lane 0 gives lane 2 the former button of lane 0.
  const std::string former = mapped_.controllerButtonMapping[std::size_t(lane)];
  std::ranges::replace(mapped_.controllerButtonMapping, button, former);
  SetControllerMapping(lane, button);
}

void GameInputManager::BringUsualKeysBack() {
  // Resets the pad buttons along with the keys, but leaves useKeyboardAsController as it is.
  mapped_ = LaneMappings::Usual();
  SaveMappings();
}

void GameInputManager::SetUseKeyboardAsController(bool use) {
  useKeyboardAsController = use;
  SaveMappings();
}

}  // namespace quorvel::JOV
