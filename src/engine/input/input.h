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
  Vec2 position{};
  Phase phase = Phase::began;
};

// What happened, from the window or from a script. Keys are named in keys.h, pad buttons count from 0.
struct InputEvent {
  enum Kind {
    down,
    move,
    up,
    cancel,
    keyDown,
    keyUp,
    text,
    buttonDown,
    buttonUp,
    axis,
    scroll,
    padCame,
    padLeft
  } kind = down;
  int id = 0;          // finger, key, pad button or pad
  Vec2 position{};     // of the finger, or of the mouse whose wheel turned
  std::string name{};  // the axis, the text that was typed, or the pad's name
  float value = 0;     // of an axis, from -1 to 1
  Vec2 turned{};       // by the wheel, in notches
};

// Keys or buttons: which are held, and which went down or up in this frame.
class Presses {
 public:
  bool Down(int code) const;
  bool Held(int code) const;
  bool Up(int code) const;
  const std::vector<int>& AllDown() const { return down_; }  // lowest code first

  void BeginFrame();
  bool Take(int code, bool press);  // false: it has to wait, since this one has changed in this frame

 private:
  std::vector<int> down_, held_, up_;
};

class Input {
 public:
  static Input& The();

  const std::vector<Touch>& Touches() const { return touches_; }
  bool KeyDown(int key) const { return keys_.Down(key); }  // went down in this frame
  bool KeyHeld(int key) const { return keys_.Held(key); }
  bool KeyUp(int key) const { return keys_.Up(key); }
  const std::vector<int>& KeysDown() const { return keys_.AllDown(); }
  const std::string& Typed() const { return typed_; }  // text entered in this frame

  Vec2 Scrolled() const { return scrolled_; }      // by the mouse wheel, in notches
  Vec2 ScrolledAt() const { return scrolledAt_; }  // where the mouse stood

  bool ButtonDown(int button) const { return buttons_.Down(button); }
  bool ButtonHeld(int button) const { return buttons_.Held(button); }
  bool ButtonUp(int button) const { return buttons_.Up(button); }
  float Axis(const std::string& name) const;
  std::vector<std::string> Pads() const;  // names of those connected

  void Feed(const InputEvent& event) { fed_.push_back(event); }
  // Takes what was fed. A press that began and ended between two frames shows its end in the next one.
  void BeginFrame();

 private:
  struct NamedAxis {
    std::string name;
    float value;
  };
  struct Pad {
    int id;
    std::string name;
  };
  bool Take(const InputEvent& event);
  bool TakeTouch(const InputEvent& event);
  void SetAxis(const std::string& name, float value);

  std::vector<InputEvent> fed_;
  std::vector<Touch> touches_;
  Presses keys_, buttons_;
  std::vector<NamedAxis> axes_;
  std::vector<Pad> pads_;
  std::string typed_;
  Vec2 scrolled_, scrolledAt_;
};

}  // namespace engine
