// Gives the figure beside it the looks of whoever sings for the player: in this song, or else the one whom
// the player has chosen.
#pragma once
#include "core/quorvel.h"
#include "engine/motion/figure.h"

namespace quorvel {

class PlayersSinger : public Component {
 public:
  void Speak();  // the player has touched it

 private:
  void Enabled() override;
  void TakeUsualPlaces();
  Routine ShowChosen();
  void ShowLike(Object& singer);

  std::vector<Ref<Figure>> others;  // nobody stands there twice: who does changes places with this one
  std::vector<RigPtr> usual;        // who stood there at first: here, and then in their places

  FIELDS(PlayersSinger, Component, others)
};

}  // namespace quorvel
