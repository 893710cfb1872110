#include "play/steering.h"

#include <algorithm>
#include <cstdlib>

#include "engine/widgets/fingers.h"
#include "play/pad_parts.h"

namespace quorvel {

void Steering::Frame() {
  lane.reset();
  beside.reset();
  pressed = 0;
  moved = {};
  isHeld = false;
  ReadLane();
  if (!lane) ReadFingers();
  constexpr float asFarAsAKey = 1000;
  hand = lane ? float(*lane) * asFarAsAKey : hand + moved.x;
}

// Of several keys the one that went down last, even within a long frame. Once it is up, another may still be
// held.
void Steering::ReadLane() {
  const int before = latest_;
  float newest = -1;
  std::vector<int> held;
  const auto read = [&](const JOV::LaneKey& key) {
    const float newness = key.phase == Phase::began ? 2 - std::min(key.ago, 1.f) : key.id == before ? 1 : 0;
    if (key.phase == Phase::ended) return;
    pressed += key.phase == Phase::began;
    held.push_back(key.lane);
    if (newness <= newest) return;
    newest = newness;
    latest_ = key.id;
    lane = key.lane;
    isHeld = true;
  };
  const auto& manager = JOV::GameInputManager::Instance();
  for (auto& key : manager.LaneKeys()) read(key);
  const Input& input = Input::The();
  for (auto& push : Pushes()) {
    if (!manager.IsUsingControllerInput()) break;
    const int button = input.Push(push.name);
    if (!push.lane || !input.ButtonHeld(button)) continue;
    read({.lane = *push.lane,
          .id = -button,
          .phase = input.ButtonDown(button) ? Phase::began : Phase::stationary,
          .ago = input.ButtonAgo(button)});
  }
  FindBeside(held);
}

void Steering::FindBeside(const std::vector<int>& held) {
  for (int other : held)
    if (lane && std::abs(other - *lane) == 1) beside = other;
}

// All of them together, so that nothing is lost where two thumbs take turns.
void Steering::ReadFingers() {
  for (const Touch& touch : Input::The().Touches()) {
    if (Fingers::The().MeansButton(touch.id)) continue;
    moved += touch.moved;
    if (touch.phase != Phase::ended && touch.phase != Phase::cancelled) isHeld = true;
  }
}

}  // namespace quorvel
