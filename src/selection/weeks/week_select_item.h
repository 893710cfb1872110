// The stage of a week while it is chosen, and who sings there.
#pragma once
#include "engine/motion/figure.h"
#include "stage/character.h"

namespace quorvel {

class WeekSelectItem : public Component {
 public:
  void SetLit(bool isOpen);  // a week that is closed lies dark

  Ref<Character> character;  // who dances

 private:
  Ref<Figure> stage;

  FIELDS(WeekSelectItem, Component, character, stage)
};

}  // namespace quorvel
