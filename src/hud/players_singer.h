// Gives the figure beside it the looks of whoever sings for the player in this song.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace quorvel {

class PlayersSinger : public Component {
  void Enabled() override;

  FIELDS(PlayersSinger, Component)
};

}  // namespace quorvel
