// The harbour of the title screen, which is dark until somebody has sung there. After the first victory one
// row of lamps goes on, and the song that waits below it is one tap away.
#pragma once
#include "core/quorvel.h"
#include "engine/motion/figure.h"

namespace engine {
class Label;
}

namespace quorvel {

class NextLamp : public Component {
 public:
  void LieDark();
  void Show(const std::string& week);

 private:
  Routine LightUp();
  void Light(float lamps);  // from 0 to 1

  Ref<Figure> harbour;
  Ref<Object> way;  // what leads there, once there is light
  Ref<Label> name;

  FIELDS(NextLamp, Component, harbour, way, name)
};

}  // namespace quorvel
