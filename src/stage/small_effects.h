// Things that a stage shows for a moment.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace quorvel {

// Sparks and a sound, each time that its object appears.
class PlayOnEnable : public Component {
  void Enabled() override;

  std::string soundFx;  // "Audio/<name>"; empty: none

  FIELDS(PlayOnEnable, Component, soundFx)
};

class ECdestroyMe : public Component {
  void Frame() override;

  float deathtimer = 10;  // seconds that its object lives
  float elapsed = 0;

  FIELDS(ECdestroyMe, Component, deathtimer)
};

}  // namespace quorvel
