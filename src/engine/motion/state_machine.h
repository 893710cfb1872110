// What an Animator plays: states, each with a clip, and the ways from one to another. Shared by all who play
// it.
//
// <name>.animator.json (or the clips of a figure, each as a state that a trigger of the same name leads to):
//
//   {"parameters": {"level": 0, "ready": false},
//    "clips": {"Show": {"length": 0.4,
//                       "parts": {"": {"scale": [[0, 0, "outBack"], [0.3, 1]]},
//                                 "Frame/Icon": {"opacity": [[0, 0], [0.2, 1]],
//                                                "picture": [[0, "@icons/lamp"], [0.1, "@icons/lamp.lit"]]}},
//                       "events": [[0.3, "Landed"],
//                                  [0.4, {"on": "/Frame", "do": "Object.SetActive", "with": false}]]}},
//    "start": "Show",
//    "states": {"Show": {"next": "Idle"},
//               "Idle": {"clip": "Breathe", "speed": 1, "speedBy": "IdleSpeed"},
//               "Hide": {"on": "Close", "blend": 0.1}},
//    "ways": [{"from": "Idle", "to": "Hide", "when": ["ready", "level > 3"], "after": 1, "blend": 0.2}]}
//
// - A state plays the clip of its name unless it names another. `next` follows when the clip is over; `on` is
// the
//   condition that leads to the state from anywhere.
// - A condition is a parameter ("ready", "!ready", "level > 3"). One that nobody declared is a trigger, which
// is
//   used up by the way that it opens. A way without `from` starts anywhere. `after` waits for so many passes
//   of the clip. Ways are tried in the order of the file, those from anywhere first.
// - A part's field is a number or a row of them ("position.y", "color", "fill" …), "opacity", "active", or a
//   picture. A plain list of pictures is spread evenly over the clip.
// - An event tells its name to whoever listens to the animator, or makes a call as buttons do. There "/" is
//   the object of the animator.
#pragma once
#include <map>
#include <optional>

#include "engine/draw/picture.h"
#include "engine/motion/clip.h"
#include "engine/motion/rig.h"
#include "engine/motion/track.h"

namespace engine {

// A clip over the parts of any object.
struct PartsClip : AnimationClip {
  struct Values {
    int part;  // which of StateMachine::parts
    Track track;
  };
  struct Pictures {
    int part;
    std::vector<std::pair<float, PicturePtr>> keys;
    const PicturePtr& At(float time) const;
  };
  std::vector<Values> values;
  std::vector<Pictures> pictures;
};

class StateMachine : public Asset {
 public:
  struct Parameter {
    std::string name;
    float value = 0;  // flags and triggers: 0 or 1
    bool isTrigger = false;
  };
  struct Condition {
    enum Test { equals, differs, above, below } test;
    int parameter;
    float value;
    bool Holds(float now) const;
  };
  struct Way {
    int to;
    std::vector<Condition> conditions;
    float after = 0;
    float blend = 0;
  };
  struct State {
    std::string name;
    AnimationClipPtr clip;  // none: it only waits
    float speed = 1;
    std::optional<int> speedBy{};  // the parameter that it is multiplied by
    float blend = 0;               // the time to come over into it
    std::vector<Way> ways{};
  };
  struct Part {  // a field that some clip moves
    std::string path, field;
    bool isPicture;
  };

  // Each clip of a figure is a state, and a trigger that leads to it from anywhere.
  static std::shared_ptr<const StateMachine> Of(const RigPtr& rig);

  std::string path;  // of its file
  std::vector<Parameter> parameters;
  std::vector<State> states;
  std::vector<Way> fromAnywhere;
  std::vector<Part> parts;
  std::vector<AnimationClipPtr> clips;
  int start = 0;

  std::optional<int> FindState(std::string_view name) const;
  std::optional<int> FindParameter(std::string_view name) const;
  AnimationClipPtr FindClip(std::string_view name) const;
};
using StateMachinePtr = std::shared_ptr<const StateMachine>;

}  // namespace engine
