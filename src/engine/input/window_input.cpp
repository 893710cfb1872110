/*
 * Turns SDL events into InputEvents for the one Input. Take dates an event, notes whether a pad is
 * being played with, and passes it to the method for its kind; what comes of it goes through Feed,
 * which stamps the time that Take worked out. Two tables last between events: fingers_ gives the
 * system's finger ids small numbers, and pads_ holds the open controllers by SDL's instance id.
 * The clipboard functions at the end stand apart from the class.
 */
#include "window_input.h"

#include <SDL.h>

#include <algorithm>

#include "engine/objects/log.h"
#include "keys.h"

namespace engine {

namespace {
// The mouse goes through fingers_ under this key, so a click gets a number just as a touch does.
constexpr std::int64_t mouse = -1;  // among the fingers

// What the sticks and triggers are called in players' settings. Sticks tell down as positive, we tell up.
struct AxisRow {
  int axis;
  const char* name;
  float direction;
};
constexpr AxisRow axisTable[] = {
    {SDL_CONTROLLER_AXIS_LEFTX, "Horizontal", 1},
    {SDL_CONTROLLER_AXIS_LEFTY, "Vertical", -1},
    {SDL_CONTROLLER_AXIS_RIGHTX, "3rd axis", 1},
    {SDL_CONTROLLER_AXIS_RIGHTY, "4th axis", -1},
    {SDL_CONTROLLER_AXIS_TRIGGERLEFT, "Left trigger", 1},
    {SDL_CONTROLLER_AXIS_TRIGGERRIGHT, "Right trigger", 1},
};
}  // namespace

WindowInput::WindowInput(std::function<Vec2(Vec2)> toScreen) : toScreen_(std::move(toScreen)) {
  // Otherwise every press would count twice: once as a finger and once as the mouse.
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  // Otherwise a click that comes along with the window's focus is lost, such as the first one of all.
  SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
  // The default is true, which holds as long as no WindowInput was made. From here on it takes a
  // real touch.
  isTouched = false;
  // A failure is only logged, because fingers, mouse and keys work without pads.
  if (SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER) != 0)
    LogWarning(std::string("no game pads: ") + SDL_GetError());
}

// Pads are closed while their subsystem still runs. ClosePad erases its entry, which ends the
// loop, and still feeds Input, so Input has to be usable until then.
WindowInput::~WindowInput() {
  while (!pads_.empty()) ClosePad(pads_.begin()->first);
  SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
}

void WindowInput::Feed(InputEvent event) {
  event.time = time_;
  Input::The().Feed(event);
}

void WindowInput::Take(const SDL_Event& event) {
  // Both are unsigned counters of milliseconds, so their difference stays right when they wrap
  // around. The cast lets an event dated a little ahead come out negative.
  const auto milliseconds = std::int32_t(SDL_GetTicks() - event.common.timestamp);
  // An event 20 ms old with unheard at 0.1 is dated 0.02 + 0.05 = 0.07 s back. One without a
  // timestamp goes on with the time 0.
  time_ = event.common.timestamp == 0 ? 0 : Input::Now() - milliseconds / 1000. - unheard / 2;
  // Stands before the switch, whose cases return.
  TakeInHand(event);
  auto inWindow = [](const SDL_TouchFingerEvent& finger) {  // the system tells parts of the window
    int width = 0, height = 0;
    // 0.5 across a window 800 wide becomes 400, the unit in which the mouse already comes. If SDL
    // does not know the window, the size stays 0 and the touch lands in the top left corner.
    if (SDL_Window* window = SDL_GetWindowFromID(finger.windowID)) SDL_GetWindowSize(window, &width, &height);
    return Vec2(finger.x * float(width), finger.y * float(height));
  };
  switch (event.type) {
    case SDL_FINGERDOWN:
      isTouched = true;
      return Finger(InputEvent::down, event.tfinger.fingerId, inWindow(event.tfinger));
    case SDL_FINGERMOTION: return Finger(InputEvent::move, event.tfinger.fingerId, inWindow(event.tfinger));
    case SDL_FINGERUP: return Finger(InputEvent::up, event.tfinger.fingerId, inWindow(event.tfinger));
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      if (event.button.button != SDL_BUTTON_LEFT) return;
      return Finger(event.type == SDL_MOUSEBUTTONDOWN ? InputEvent::down : InputEvent::up, mouse,
                    {float(event.button.x), float(event.button.y)});
    case SDL_MOUSEMOTION:
      return Finger(InputEvent::move, mouse, {float(event.motion.x), float(event.motion.y)});
    case SDL_MOUSEWHEEL:
      return Feed({.kind = InputEvent::scroll,
                   .position = toScreen_({float(event.wheel.mouseX), float(event.wheel.mouseY)}),
                   .turned = {event.wheel.preciseX, event.wheel.preciseY}});
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      if (int key = KeyOfWindow(event.key.keysym.sym, event.key.keysym.scancode))
        Feed({.kind = event.type == SDL_KEYDOWN ? InputEvent::keyDown : InputEvent::keyUp, .id = key});
      return;
    case SDL_TEXTINPUT: return Feed({.kind = InputEvent::text, .name = event.text.text});
    // Here `which` is a device index, in the other pad events an instance id. OpenPad finds the
    // one for the other.
    case SDL_CONTROLLERDEVICEADDED: return OpenPad(event.cdevice.which);
    case SDL_CONTROLLERDEVICEREMOVED: return ClosePad(event.cdevice.which);
    case SDL_CONTROLLERBUTTONDOWN:
      return Feed(
          {.kind = InputEvent::buttonDown, .id = event.cbutton.button, .pad = PadOf(event.cbutton.which)});
    case SDL_CONTROLLERBUTTONUP:
      return Feed(
          {.kind = InputEvent::buttonUp, .id = event.cbutton.button, .pad = PadOf(event.cbutton.which)});
    case SDL_CONTROLLERAXISMOTION:
      return PadAxis(PadOf(event.caxis.which), event.caxis.axis, event.caxis.value);
    case SDL_APP_WILLENTERBACKGROUND: return LiftAll();
  }
}

// ---- fingers ----
void WindowInput::Finger(InputEvent::Kind kind, std::int64_t finger, Vec2 inWindow) {
  auto known = fingers_.find(finger);
  if (known == fingers_.end()) {
    // Drops the mouse moving with no button held, and whatever still comes from a finger that
    // LiftAll has cancelled.
    if (kind != InputEvent::down) return;
    // The smallest number not in use: while 0 and 2 are down, a new finger becomes 1.
    int id = 0;
    while (std::ranges::any_of(fingers_, [&](auto& taken) { return taken.second == id; })) ++id;
    known = fingers_.emplace(finger, id).first;
  }
  Feed({.kind = kind, .id = known->second, .position = toScreen_(inWindow)});
  // Only after Feed has read the number through `known`, which this makes invalid.
  if (kind == InputEvent::up) fingers_.erase(known);
}

void WindowInput::LiftAll() {
  for (auto& [finger, id] : fingers_) Feed({.kind = InputEvent::cancel, .id = id});
  fingers_.clear();
}

// ---- pads ----
void WindowInput::OpenPad(int device) {
  SDL_GameController* pad = SDL_GameControllerOpen(device);
  if (!pad) return LogWarning(std::string("a game pad does not open: ") + SDL_GetError());
  int id = SDL_JoystickInstanceID(SDL_GameControllerGetJoystick(pad));
  // Opening a pad that is open already only raises SDL's count for it. This close takes that back,
  // and the first handle stays valid.
  if (!pads_.emplace(id, pad).second) return SDL_GameControllerClose(pad);  // told twice at the start
  const char* name = SDL_GameControllerName(pad);
  Feed({.kind = InputEvent::padCame, .id = id, .name = name ? name : "Game pad"});
}

void WindowInput::ClosePad(int id) {
  auto closed = pads_.find(id);
  if (closed == pads_.end()) return;
  // heldPad_ is a bare copy of the pointer, and Vibrate would go on using it after the close.
  if (heldPad_ == closed->second) heldPad_ = nullptr;
  SDL_GameControllerClose(static_cast<SDL_GameController*>(closed->second));
  pads_.erase(closed);
  Feed({.kind = InputEvent::padLeft, .id = id});
  // What it held would otherwise be held for ever. Both let go: the second pad may be the first one now.
  for (int pad : {0, 1}) {
    for (int button = 0; button < SDL_CONTROLLER_BUTTON_MAX; ++button)
      Feed({.kind = InputEvent::buttonUp, .id = button, .pad = pad});
    for (auto& row : axisTable) Feed({.kind = InputEvent::axis, .name = row.name, .pad = pad});
  }
}

// Only presses decide: moving a stick or the mouse, or letting go of something, leaves heldPad_ as
// it is. A press on a pad that is not in pads_ counts as none.
void WindowInput::TakeInHand(const SDL_Event& event) {
  switch (event.type) {
    case SDL_CONTROLLERBUTTONDOWN: {
      const auto pad = pads_.find(event.cbutton.which);
      heldPad_ = pad == pads_.end() ? nullptr : pad->second;
      return;
    }
    case SDL_FINGERDOWN:
    case SDL_MOUSEBUTTONDOWN:
    case SDL_KEYDOWN: heldPad_ = nullptr; return;
  }
}

// Its motors need a moment until they are felt at all. A pad without any stays still.
void WindowInput::Vibrate(float seconds) {
  constexpr float shortest = 0.06f;
  constexpr Uint16 half = 0x8000;
  if (heldPad_)
    SDL_GameControllerRumble(static_cast<SDL_GameController*>(heldPad_), half, half,
                             Uint32(std::max(seconds, shortest) * 1000));
}

// The map is sorted, so the lowest instance id is pad 0 and all others share 1: of 3, 5 and 8,
// only 3 is 0. Once it has gone, 5 takes its place.
int WindowInput::PadOf(int id) const { return pads_.empty() || pads_.begin()->first == id ? 0 : 1; }

void WindowInput::PadAxis(int pad, int axis, int value) {
  constexpr float full = 32767, rest = 0.15f;  // worn sticks never stand quite still
  // SDL's readings go down to -32768, which would come out just below -1.
  float part = std::clamp(float(value) / full, -1.0f, 1.0f);
  auto row = std::ranges::find(axisTable, axis, &AxisRow::axis);
  if (row == std::end(axisTable)) return;
  // A left stick pushed half way up reads about -16384, so part is -0.5 and the value 0.5. A
  // reading of 3000 is about 0.09, less than rest, and becomes 0.
  Feed({.kind = InputEvent::axis,
        .name = row->name,
        .value = std::abs(part) < rest ? 0 : part * row->direction,
        .pad = pad});
}

// ---- clipboard ----
static std::string& OwnClipboard() {  // without a window nobody shares one with us
  static std::string text;
  return text;
}

std::string ClipboardText() {
  if (!SDL_WasInit(SDL_INIT_VIDEO)) return OwnClipboard();
  char* text = SDL_GetClipboardText();
  // Copied first, because SDL's text has to be given back with SDL_free.
  std::string copy = text ? text : "";
  SDL_free(text);
  return copy;
}

void SetClipboardText(const std::string& text) {
  // Kept even when the system gets the text too, so that it can still be read once video has been
  // shut down.
  OwnClipboard() = text;
  if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetClipboardText(text.c_str());
}

}  // namespace engine
