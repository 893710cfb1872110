// Fingers, keys and pads, as they stand in this frame. The same for a person and for a script.
#pragma once
#include <string>
#include <vector>

#include "engine/objects/shapes.h"

namespace engine {

enum class Phase { began, moved, stationary, ended, cancelled };

// A finger on the reported screen. Without a touch screen the mouse is one finger, with the id 0.
struct Touch {
  int id = 0;
  Vec2 position;
  Phase phase = Phase::began;
};

// What happened, from the window or from a script. Keys: a letter's character code, Escape 27,
// up, down, right, left 273 to 276.
struct InputEvent {
  enum Kind { down, move, up, cancel, keyDown, keyUp, text, buttonDown, buttonUp, axis, scroll } kind = down;
  int id = 0;  // finger, key or pad button
  Vec2 position;
  std::string name;  // the axis, or the text that was typed
  float value = 0;
};

class Input {
 public:
  static Input& The();

  const std::vector<Touch>& Touches() const { return touches_; }
  bool KeyDown(int key) const;  // went down in this frame
  bool KeyHeld(int key) const;
  bool KeyUp(int key) const;
  bool ButtonDown(int button) const;
  bool ButtonHeld(int button) const;
  bool ButtonUp(int button) const;
  float Axis(const std::string& name) const;
  const std::string& Typed() const;  // text entered in this frame
  Vec2 Scrolled() const;             // by the mouse wheel

  void Feed(const InputEvent& event);
  // Takes what was fed. A press that began and ended between two frames shows its end in the next one.
  void BeginFrame();

 private:
  std::vector<Touch> touches_;
};

}  // namespace engine
