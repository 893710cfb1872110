// Something with a length that can be played: keys of a figure, or tracks over the parts of any object.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/objects/reflect.h"

namespace engine {

class AnimationClip : public Asset {
 public:
  struct Event {
    float time;
    std::string name;
  };

  std::string name;
  float length = 0;  // seconds
  bool loop = false;
  std::string next;           // what follows when it is over; empty: it stands at its end
  std::string speedBy;        // the parameter of a state machine that sets its speed
  std::vector<Event> events;  // by time

  // A time that grows for ever, as a place inside the clip.
  float Within(double time) const;
  // The time after a step of this length: a clip that does not loop ends at its end.
  double After(double time, double step) const;
  // Tells of each event from one time to another, once for every pass, however far they lie apart. Telling
  // ends when `tell` answers false.
  void Pass(double from, double to, const std::function<bool(const std::string& event)>& tell) const;
};
using AnimationClipPtr = std::shared_ptr<const AnimationClip>;

}  // namespace engine
