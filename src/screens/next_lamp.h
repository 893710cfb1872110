// The harbour of the title screen, which is as light as the player's story has come. After the first victory
// its first lamps go on before the player's eyes, and the song that waits below them is one tap away.
#pragma once
#include "core/quorvel.h"
#include "engine/motion/figure.h"
#include "engine/objects/component.h"

namespace engine {
class Label;
}

namespace quorvel {

class Scenery;

class NextLamp : public Component {
 public:
  void Light(float story);  // the part of it that has been won, from 0 to 1
  void Show(const std::string& week, float story);

 private:
  Routine LightUp(float story);

  Ref<Scenery> harbour;
  std::vector<Ref<Figure>> neighbours;  // whom only the lamps light
  Ref<Object> way;                      // what leads there, once there is light
  Ref<Label> name;

  FIELDS(NextLamp, Component, harbour, neighbours, way, name)
};

}  // namespace quorvel
