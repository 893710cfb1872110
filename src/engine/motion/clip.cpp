/*
 * Turns times that count on through all passes into places within a clip, and limits a warning to
 * once for each name.
 */
#include "clip.h"

#include <algorithm>
#include <set>

#include "engine/objects/log.h"

namespace engine {

void SayTooOften(const std::string& name) {
  static std::set<std::string> said;
  if (said.insert(name).second) LogWarning(name + " repeats more often than a frame can hold");
}

float AnimationClip::Within(double time) const {
  if (length <= 0) return 0;
  // In a loop of 2 s, time 5 is place 1, and -0.5 is 1.5.
  return float(loop ? time - std::floor(time / length) * length : std::clamp(time, 0.0, double(length)));
}

double AnimationClip::After(double time, double step) const {
  return loop && length > 0 ? time + step : std::clamp(time + step, 0.0, double(length));
}

}  // namespace engine
