// Fingers, keys and pads, as they stand in this frame. The same for a person and for a script.
#pragma once
#include <algorithm>
#include <array>
#include <string>
#include <utility>
#include <vector>

#include "engine/objects/shapes.h"

namespace engine {

enum class Phase { began, moved, stationary, ended, cancelled };

// A finger on the reported screen. Without a touch screen the mouse is one finger, with the id 0.
struct Touch {
  int id = 0;
  Vec2 position{};
  Phase phase = Phase::began;
  float ago = 0;  // seconds between that and this frame
  Vec2 moved{};   // in this frame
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
  double time = 0;     // at which it happened, by Input::Now; 0: in the frame that takes it
  int pad = 0;         // of a button or an axis: 0 for the first one, 1 for every other
};

// Keys or buttons: which are held, and which went down or up in this frame.
class Presses {
 public:
  bool Down(int code) const;
  bool Held(int code) const;
  bool Up(int code) const;
  const std::vector<int>& AllDown() const { return down_; }         // lowest code first
  float Ago(int code) const;                                        // seconds since its change in this frame
  std::vector<int> TakeDown() { return std::exchange(down_, {}); }  // what went down does nothing else

  void BeginFrame();
  // False: it has to wait, since this one has changed in this frame.
  bool Take(int code, bool press, float ago);

 private:
  std::vector<int> down_, held_, up_;
  std::vector<std::pair<int, float>> ago_;
};

class Input {
 public:
  static Input& The();

  const std::vector<Touch>& Touches() const { return touches_; }
  bool KeyDown(int key) const { return keys_.Down(key); }  // went down in this frame
  bool KeyHeld(int key) const { return keys_.Held(key); }
  bool KeyUp(int key) const { return keys_.Up(key); }
  float KeyAgo(int key) const { return keys_.Ago(key); }
  const std::vector<int>& KeysDown() const { return keys_.AllDown(); }
  // What came since the last frame: letters, and a Stroke for each key that edits them, in their order.
  const std::string& Typed() const { return typed_; }

  // Of a player who moves it; none while fingers, keys or pads are at work.
  std::optional<Vec2> Mouse() const { return areKeysLast_ ? std::nullopt : mouse_; }
  Vec2 Scrolled() const { return scrolled_; }      // by the mouse wheel, in notches
  Vec2 ScrolledAt() const { return scrolledAt_; }  // where the mouse stood

  // Of any pad. With `otherPad` added it is that of the second player alone.
  static constexpr int otherPad = 1000;
  bool ButtonDown(int button) const { return buttons_.Down(button) || buttons_.Down(button + otherPad); }
  bool ButtonHeld(int button) const { return buttons_.Held(button) || buttons_.Held(button + otherPad); }
  float ButtonAgo(int button) const {
    return std::max(buttons_.Ago(button), buttons_.Ago(button + otherPad));
  }
  const Presses& Buttons() const { return buttons_; }  // each pad's own
  float Axis(const std::string& name) const;           // as far as any pad pushes it
  // A stick or trigger beyond the half is a held button, too, named by its way: Push("Horizontal-"). Until
  // that axis has moved it is one that nobody can press.
  int Push(const std::string& way) const;
  static constexpr int noButton = -1;
  std::vector<std::string> Pads() const;  // names of those connected

  // The last press was one of a key or a pad, and none of a finger or the mouse.
  bool AreKeysLast() const { return areKeysLast_; }
  static constexpr int keyFinger = 1000;  // as which keys touch what they press

  // While somebody lets the player choose a key or a button, nobody else hears what goes down.
  struct Choice {
    std::vector<int> keys, buttons;  // of this frame, lowest first
  };
  void AwaitChoice(bool on) { awaitsChoice_ = on, choice_ = {}; }
  const Choice& Chosen() const { return choice_; }

  static double Now();  // seconds
  void Feed(const InputEvent& event) { fed_.push_back(event); }
  // Takes what was fed. A press that began and ended between two frames shows its end in the next one.
  void BeginFrame(double now = Now());

 private:
  struct Reading {
    float value = 0, ago = 0;  // since it passed the half in this frame
  };
  struct NamedAxis {
    std::string name;
    std::array<Reading, 2> pads{};
  };
  struct Pad {
    int id;
    std::string name;
  };
  void Write(const InputEvent& event);
  bool Take(const InputEvent& event);
  bool TakeTouch(const InputEvent& event);
  float Ago(const InputEvent& event) const;
  void SetAxis(const InputEvent& event);
  void PressAxes();
  void TakeChoice();
  void SeeWhoPresses();

  double now_ = 0;  // of this frame
  std::vector<InputEvent> fed_;
  std::vector<Touch> touches_;
  std::optional<Vec2> mouse_;
  Presses keys_, buttons_;
  std::vector<NamedAxis> axes_;
  std::vector<Pad> pads_;
  std::string typed_;
  std::size_t written_ = 0;    // so many of those that were fed are in it already
  std::vector<int> stroking_;  // keys that have not been let go since
  bool awaitsChoice_ = false, areKeysLast_ = false;
  Choice choice_;
  Vec2 scrolled_, scrolledAt_;
};

}  // namespace engine
