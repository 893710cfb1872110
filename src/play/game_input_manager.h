// Which keys and which buttons of a game pad press which lane. The player's choice is kept.
#pragma once
#include <array>
#include <vector>

#include "charts/lanes.h"
#include "core/singleton.h"
#include "engine/input/input.h"

namespace quorvel::JOV {

// One key or button on a lane, from the frame in which it goes down to the one in which it comes up.
struct LaneKey {
  int lane = 0;
  int id = 0;   // stays the same while it is held
  int set = 0;  // 0: arrows and the first pad, 1: letters and other pads. When two play, each has one
  Phase phase = Phase::began;
  float ago = 0;  // seconds between its change and this frame
};

// Which keys and buttons press the lanes left, down, up and right.
struct LaneMappings {
  using Keys = std::array<int, Lanes::count>;
  using Buttons = std::array<std::string, Lanes::count>;

  Keys keyboardMapping{276, 274, 273, 275};         // arrows
  Keys editorControllerMapping{97, 115, 119, 100};  // A, S, W, D: see Usual. The player can change these
  Buttons controllerButtonMapping{"joystick button 13", "joystick button 14", "joystick button 11",
                                  "joystick button 12"};
  Buttons altControllerButtonMapping{"joystick button 0", "joystick button 1", "joystick button 3",
                                     "joystick button 2"};
  Buttons additionalDPadMapping{"joystick button 4", "joystick button 5", "joystick button 6",
                                "joystick button 7"};
  Buttons xboxDPadMapping{"joystick button 8", "joystick button 9", "joystick button 10",
                          "joystick button 11"};

  static LaneMappings Usual();  // the letters are places, which other keyboards name otherwise
};

class GameInputManager : public SingletonComponent<GameInputManager> {
 public:
  using Keys = LaneMappings::Keys;
  using Buttons = LaneMappings::Buttons;
  static constexpr int frameOrder = -20;  // a press counts in the frame in which it happens

  const std::vector<LaneKey>& LaneKeys() const { return laneKeys_; }  // of this frame
  bool IsLanePressed(int lane) const;
  Event<int> OnLanePressed, OnLaneReleased;

  bool IsControllerConnected() const { return controllerConnected; }
  bool IsUsingControllerInput() const { return controllerInputEnabled; }
  void SetControllerInputEnabled(bool on) { controllerInputEnabled = on && controllerConnected; }

  const Keys& KeyboardMappings() const { return mapped_.keyboardMapping; }
  const Keys& EditorControllerMappings() const { return mapped_.editorControllerMapping; }
  const Buttons& ControllerButtonMappings() const { return mapped_.controllerButtonMapping; }
  const Buttons& AltControllerButtonMappings() const { return mapped_.altControllerButtonMapping; }
  const Buttons& AdditionalDPadMappings() const { return mapped_.additionalDPadMapping; }
  const Buttons& XboxDPadMappings() const { return mapped_.xboxDPadMapping; }
  bool UseKeyboardAsController() const { return useKeyboardAsController; }
  Ref<Component> matchOfTwo;  // while there is one, that set of keys is all that the second player has

  // These keep everything, but for the first: its screen saves when it closes.
  void SetKeyboardMapping(int lane, int key);
  void SetEditorControllerMapping(int lane, int key);
  void SetControllerMapping(int lane, const std::string& button);
  void SetAltControllerMapping(int lane, const std::string& button);
  void SetAdditionalDPadMapping(int lane, const std::string& button);
  void SetXboxDPadMapping(int lane, const std::string& button);
  void SetUseKeyboardAsController(bool use);

  // What the player chooses has one lane: if another one has it, they change places. The keys count on: 0 to
  // 3 are the letters, 4 to 7 the arrows.
  void ChooseKey(int place, int key);
  void ChooseButton(int lane, const std::string& button);
  void BringUsualKeysBack();
  void SaveMappings();

 private:
  void Created() override;
  void Enabled() override { DetectControllers(); }
  void Frame() override;
  void DetectControllers();
  void LoadMappings();
  int& KeyAt(int place);
  void ReadKeys();
  void ReadButtons();
  void Add(LaneKey key, bool down, bool held, bool up);

  LaneMappings mapped_;
  bool useKeyboardAsController = true;  // the second set of keys counts, too
  bool controllerConnected = false, controllerInputEnabled = false, isXboxController = false;
  std::vector<std::string> pads_;
  std::vector<LaneKey> laneKeys_;

  FIELDS(GameInputManager, Component)
};

}  // namespace quorvel::JOV
