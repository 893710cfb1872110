// Hands what happens to the window on to Input: fingers, mouse, wheel, keys, text and pads.
#pragma once
#include <functional>
#include <map>

#include "input.h"

union SDL_Event;

namespace engine {

class WindowInput {
 public:
  // toScreen turns a point of the window, counted from its top left, into one of the reported screen.
  explicit WindowInput(std::function<Vec2(Vec2)> toScreen);
  ~WindowInput();
  WindowInput(const WindowInput&) = delete;

  void Take(const SDL_Event& event);

  // The window dates a press when it is asked. After so many seconds in which nobody could ask, a press has
  // come in the middle of them, as far as anybody knows.
  double unheard = 0;

  // Of the pad that is played with. Who plays with fingers or keys has laid it down.
  void Vibrate(float seconds);

  // Somebody has played with fingers since the start; until then players need to know their keys. Many a
  // laptop has a screen that can be touched, and nobody ever does.
  static inline bool isTouched = true;

 private:
  void Finger(InputEvent::Kind kind, std::int64_t finger, Vec2 inWindow);
  void LiftAll();
  void OpenPad(int device);
  void ClosePad(int id);
  int PadOf(int id) const;  // as events tell them apart
  void TakeInHand(const SDL_Event& event);
  void PadAxis(int pad, int axis, int value);
  void Feed(InputEvent event);

  std::function<Vec2(Vec2)> toScreen_;
  std::map<std::int64_t, int> fingers_;  // the system's finger ids are large; ours count from 0
  std::map<int, void*> pads_;
  void* heldPad_ = nullptr;  // the last press came from it; none: from something else
  double time_ = 0;          // of the event that is being taken
};

// Text that was copied, here or in another program.
std::string ClipboardText();
void SetClipboardText(const std::string& text);

}  // namespace engine
