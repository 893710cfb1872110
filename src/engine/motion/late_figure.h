// A drawing that loads beside the game once somebody sees its figure, and goes when nobody does. So a screen
// with a whole stage in a window opens at once, and no memory waits for it.
#pragma once
#include <string>

#include "engine/motion/figure.h"

namespace engine {

class LateFigure : public Component {
 public:
  std::string drawing;  // "stages/tilt"

 private:
  void Enabled() override;
  void Destroyed() override;
  Routine Fetch(Ref<Figure> figure);

  FIELDS(LateFigure, Component, drawing)
};

}  // namespace engine
