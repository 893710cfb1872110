// Something with a length that can be played: keys of a figure, or tracks over the parts of any object.
#pragma once
#include <cmath>
#include <memory>
#include <string>
#include <vector>

#include "engine/objects/reflect.h"

namespace engine {

// What repeats by itself comes round this often in one frame at most, however short or quick a file makes it.
// The rest is left out, and the log says so once for each name.
constexpr int mostRounds = 100;
void SayTooOften(const std::string& name);

class AnimationClip : public Asset {
 public:
  struct Event {
    float time;
    std::string name;    // that is told; empty: it calls
    std::string call{};  // in the words of a template, where "/" is the object that plays the clip
  };

  std::string name;
  float length = 0;  // seconds
  bool loop = false;
  std::string next;           // what follows when it is over; empty: it stands at its end
  std::string speedBy;        // the parameter of a state machine that sets its speed
  std::vector<Event> events;  // by time

  // A time that counts on through all passes, as a place inside the clip.
  float Within(double time) const;
  // The time after a step of this length: a clip that does not loop ends at its end.
  double After(double time, double step) const;

  // Tells of each event between two times, once for every pass, until `tell` answers false. An event belongs
  // to the step that begins at it; one at the end of a clip that stops there, to the last.
  template <class Tell>
  void Pass(double from, double to, Tell tell) const {
    if (events.empty() || to <= from) return;
    bool repeats = loop && length > 0, stops = !repeats && to >= length;
    double pass = repeats ? std::floor(from / length) * length : 0;
    for (int round = 0; round < mostRounds && (round == 0 || (repeats && pass < to)); ++round) {
      for (auto& event : events) {
        double at = pass + event.time;
        if (at >= from && (at < to || stops) && !tell(event)) return;
      }
      pass += length;
    }
    if (repeats && pass < to) SayTooOften(name);
  }
};
using AnimationClipPtr = std::shared_ptr<const AnimationClip>;

}  // namespace engine
