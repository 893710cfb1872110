#include "clip.h"

#include <algorithm>
#include <cmath>

namespace engine {

float AnimationClip::Within(double time) const {
  if (length <= 0) return 0;
  return float(loop ? time - std::floor(time / length) * length : std::clamp(time, 0.0, double(length)));
}

double AnimationClip::After(double time, double step) const {
  return loop && length > 0 ? time + step : std::clamp(time + step, 0.0, double(length));
}

// An event belongs to the step that begins at it; one at the very end of a clip that stops there, to the
// last.
void AnimationClip::Pass(double from, double to,
                         const std::function<bool(const std::string& event)>& tell) const {
  if (events.empty() || to <= from) return;
  bool repeats = loop && length > 0;
  bool stops = !repeats && to >= length;
  double pass = repeats ? std::floor(from / length) * length : 0;
  do {
    for (auto& event : events) {
      double at = pass + event.time;
      if (at >= from && (at < to || stops) && !tell(event.name)) return;
    }
    pass += length;
  } while (repeats && pass < to);
}

}  // namespace engine
