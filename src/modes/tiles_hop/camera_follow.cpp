/*
 * Moves a camera after its target along y with a spring, and lays a fixed set of copies again and
 * again ahead of a camera.
 */
#include "modes/tiles_hop/camera_follow.h"

#include <cmath>

#include "engine/objects/clock.h"

namespace quorvel::TilesHop {

REGISTER(CameraFollow)
REGISTER(RoadRow)

void CameraFollow::Started() {
  offset_ = Owner().position.y - target->position.y;
  way_.Rest(before_ = Owner().position.y);
}

void CameraFollow::LateFrame() {
  const float to = target->position.y + offset_, stiffness = 2 / smoothDamp;
  // With smoothDamp 0.5 the stiffness is 4, so the spring gets 16 and 8, the critically damped
  // pair that settles without swinging over.
  way_.Follow(std::exchange(before_, to), to, Time().step, stiffness * stiffness, 2 * stiffness);
  Owner().position.y = way_.value;
}

void RoadRow::Created() {
  things_ = {thing};
  while (std::ssize(things_) < count) things_.push_back(Object::Copy(*thing, &Owner()));
}

// Each of them keeps its place until it is behind the camera.
void RoadRow::LateFrame() {
  // With the camera at 37 and a spacing of 10, places 3 to 12 are filled. Adding count before the
  // second remainder keeps negative places valid: -3 of 10 becomes 7.
  const int first = int(std::floor(camera->position.y / every));
  for (int place = first; place < first + count; ++place)
    things_[std::size_t((place % count + count) % count)]->position.y = float(place) * every;
}

}  // namespace quorvel::TilesHop
