/*
 * Gathers events as they are fed and turns them, at the start of a frame, into a state that games
 * can query until the next one. A key, button or finger shows one change of its kind per frame; an
 * event that comes too early stays in the queue and is tried again in the next frame. Typed text
 * goes a separate way and is not held back. Sticks are read last, from the values the events left
 * behind, and pressed as if they were buttons. Only then is it decided whether a choice swallows
 * the presses and who pressed last.
 */
#include "input.h"

#include <algorithm>
#include <chrono>
#include <cmath>

#include "engine/input/keys.h"

namespace engine {

// ---- keys and buttons ----
static bool Has(const std::vector<int>& codes, int code) {
  return std::ranges::find(codes, code) != codes.end();
}

bool Presses::Down(int code) const { return Has(down_, code); }
bool Presses::Held(int code) const { return Has(held_, code); }
bool Presses::Up(int code) const { return Has(up_, code); }

// Also 0 for a code that has not changed in this frame.
float Presses::Ago(int code) const {
  auto found = std::ranges::find(ago_, code, &std::pair<int, float>::first);
  return found == ago_.end() ? 0 : found->second;
}

void Presses::BeginFrame() {
  ago_.clear();
  down_.clear();
  up_.clear();
}

bool Presses::Take(int code, bool press, float ago) {
  // If a key goes down, up and down again between two frames, the first frame takes the press, the
  // second the release and the third the other press.
  if (Down(code) || Up(code)) return false;
  if (Held(code) == press) return true;  // a held key repeats itself, or its press was never seen
  ago_.emplace_back(code, ago);
  if (press) {
    held_.push_back(code);
    // Inserted in order, since AllDown promises the lowest code first.
    down_.insert(std::ranges::upper_bound(down_, code), code);
  } else {
    std::erase(held_, code);
    up_.push_back(code);
  }
  return true;
}

// ---- the frame's picture of it all ----
Input& Input::The() {
  static Input input;
  return input;
}

float Input::Axis(const std::string& name) const {
  auto found = std::ranges::find(axes_, name, &NamedAxis::name);
  if (found == axes_.end()) return 0;
  const auto& [first, other] = found->pads;
  return std::abs(first.value) < std::abs(other.value) ? other.value : first.value;
}

std::vector<std::string> Input::Pads() const {
  std::vector<std::string> names;
  for (auto& pad : pads_) names.push_back(pad.name);
  return names;
}

double Input::Now() {
  using namespace std::chrono;
  return duration<double>(steady_clock::now().time_since_epoch()).count();
}

float Input::Ago(const InputEvent& event) const {
  // An event stamped later than the frame's own time counts as 0 seconds old, not as a negative
  // age.
  return event.time == 0 ? 0 : float(std::max(0., now_ - event.time));
}

void Input::BeginFrame(double now) {
  now_ = now;
  // A touch that has ended stays for one whole frame and goes here, before new events are taken,
  // so that its id is free for the next touch.
  std::erase_if(touches_, [](auto& t) { return t.phase == Phase::ended || t.phase == Phase::cancelled; });
  for (Touch& touch : touches_) {
    touch.phase = Phase::stationary;
    touch.ago = 0;
    touch.moved = {};
  }
  keys_.BeginFrame();
  buttons_.BeginFrame();
  typed_.clear();
  scrolled_ = {};
  for (NamedAxis& axis : axes_)
    for (Reading& reading : axis.pads) reading.ago = 0;
  // Starts behind the events left over from the last frame, whose text was added then; otherwise
  // it would appear twice.
  for (std::size_t i = written_; i < fed_.size(); ++i) Write(fed_[i]);
  std::erase_if(fed_, [this](auto& event) { return Take(event); });  // the rest waits for the next frame
  written_ = fed_.size();
  PressAxes();
  if (awaitsChoice_) TakeChoice();
  // Comes after TakeChoice, so a key or button that was chosen does not count as one pressed to
  // play.
  SeeWhoPresses();
}

void Input::TakeChoice() {
  choice_ = {keys_.TakeDown(), buttons_.TakeDown()};
  for (int& button : choice_.buttons) button %= otherPad;  // it is the same on each pad
  typed_.clear();
}

// A hand at the mouse presses Escape, F11 and the like, too.
void Input::SeeWhoPresses() {
  auto means = [](int key) { return key != Key::escape && key < Key::home; };
  areKeysLast_ |= std::ranges::any_of(KeysDown(), means) || !buttons_.AllDown().empty();
  // Runs after the keys were counted, so a finger that comes down in the same frame as a key wins.
  // Touches made by keys themselves are let through.
  for (const Touch& touch : touches_) areKeysLast_ &= touch.id == keyFinger || touch.phase != Phase::began;
}

// A quick writer strikes a key twice between two frames, where games hear of one press at a time.
void Input::Write(const InputEvent& event) {
  if (event.kind == InputEvent::text) typed_ += event.name;
  if (event.kind == InputEvent::keyUp) std::erase(stroking_, event.id);
  // A held key sends keyDown again and again; it is in stroking_ until its keyUp and writes one
  // stroke.
  if (event.kind != InputEvent::keyDown || Has(stroking_, event.id)) return;
  stroking_.push_back(event.id);
  if (const char stroke = StrokeOf(event.id)) typed_ += stroke;
}

bool Input::Take(const InputEvent& event) {
  switch (event.kind) {
    case InputEvent::down:
    case InputEvent::move:
    case InputEvent::up:
    case InputEvent::cancel: return TakeTouch(event);
    case InputEvent::keyDown: return keys_.Take(event.id, true, Ago(event));
    case InputEvent::keyUp: return keys_.Take(event.id, false, Ago(event));
    // Button 3 of the second pad is kept as 1003, so that each pad has its own state.
    case InputEvent::buttonDown: return buttons_.Take(event.id + event.pad * otherPad, true, Ago(event));
    case InputEvent::buttonUp: return buttons_.Take(event.id + event.pad * otherPad, false, Ago(event));
    case InputEvent::text: return true;  // written already
    case InputEvent::axis: SetAxis(event); return true;
    case InputEvent::scroll:
      scrolled_ += event.turned;
      scrolledAt_ = event.position;
      return true;
    case InputEvent::padCame: pads_.push_back({event.id, event.name}); return true;
    case InputEvent::padLeft:
      std::erase_if(pads_, [&](auto& pad) { return pad.id == event.id; });
      return true;
  }
  return true;
}

// A finger that came or left in this frame shows nothing more until the next one.
bool Input::TakeTouch(const InputEvent& event) {
  auto touch = std::ranges::find(touches_, event.id, &Touch::id);
  const bool isFree = touch == touches_.end() && event.kind == InputEvent::move;  // only a mouse moves so
  // Once the mouse is known it is followed during a drag, too. An event of any other finger makes
  // it unknown again.
  if (isFree || (mouse_ && event.id == 0)) mouse_ = event.position;
  if (event.id != 0) mouse_.reset();
  if (touch == touches_.end()) {
    if (event.kind == InputEvent::down)
      touches_.push_back({event.id, event.position, Phase::began, Ago(event)});
    return true;  // a mouse that moves without its button is no finger
  }
  // Down, move and up between two frames show as began in the first. The next one takes both the
  // move and the up, and shows ended with the whole way in moved.
  if (touch->phase != Phase::stationary && touch->phase != Phase::moved) return false;
  touch->ago = Ago(event);
  if (event.kind == InputEvent::cancel) {
    touch->phase = Phase::cancelled;
    return true;
  }
  touch->phase = event.kind == InputEvent::up ? Phase::ended : Phase::moved;
  touch->moved += event.position - touch->position;
  touch->position = event.position;
  return true;
}

// ---- sticks and triggers ----
static constexpr int firstPush = 100;  // behind all buttons; each axis has two ways

// Exactly one half is not yet a push.
static int WayOf(float value) { return value < -0.5f ? -1 : value > 0.5f ? 1 : 0; }

void Input::SetAxis(const InputEvent& event) {
  auto axis = std::ranges::find(axes_, event.name, &NamedAxis::name);
  // Added at the end, so earlier axes keep their index, on which the numbers in PressAxes and Push
  // rest. The event's pad must be 0 or 1, as there are two readings.
  if (axis == axes_.end()) axis = axes_.insert(axis, {event.name});
  Reading& reading = axis->pads[std::size_t(event.pad)];
  if (WayOf(reading.value) != WayOf(event.value)) reading.ago = Ago(event);
  reading.value = event.value;
}

void Input::PressAxes() {
  int button = firstPush;
  for (const NamedAxis& axis : axes_)
    for (int way : {-1, 1}) {
      for (int pad : {0, 1}) {
        const Reading& reading = axis.pads[std::size_t(pad)];
        // Said anew in each frame; Take ignores it while nothing changes. A stick thrown from one
        // side to the other releases one way and presses the other in the same frame.
        buttons_.Take(button + pad * otherPad, WayOf(reading.value) == way, reading.ago);
      }
      ++button;
    }
}

int Input::Push(const std::string& way) const {
  for (std::size_t i = 0; i < axes_.size(); ++i)
    for (int up : {0, 1})
      if (way == axes_[i].name + "-+"[up]) return firstPush + 2 * int(i) + up;
  return noButton;
}

}  // namespace engine
