// On the title screen after the first victory: the harbour lies dark, then its lamps go on, and the song that
// waits there is one tap away.
#pragma once
#include "core/quorvel.h"
#include "engine/motion/figure.h"

namespace engine {
class Label;
}

namespace quorvel {

class NextLamp : public Component {
 public:
  void Show(const std::string& week);

 private:
  Routine LightUp();
  void Darken(float dark);  // from 0 to 1

  Ref<Figure> harbour;
  Ref<Object> way;  // what leads there, once there is light
  Ref<Label> name;

  FIELDS(NextLamp, Component, harbour, way, name)
};

}  // namespace quorvel
