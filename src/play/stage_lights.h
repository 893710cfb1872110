// Lamps burn only while somebody sings: the scenery beside it begins dark, and whatever the player sings
// lights it. So each stage does that whose drawing names its lamps (stage/scenery.h).
#pragma once
#include "core/quorvel.h"
#include "engine/objects/component.h"

namespace quorvel {

class GameController;
class Scenery;

class StageLights : public Component {
 public:
  int notes = 0;  // that light all of it; 0: a part of the song's, and the greatest waits for the last chorus

 private:
  void Started() override;
  void Frame() override;
  float Share(const GameController& game);
  bool MayAllBurn(const GameController& game) const;

  Ref<Scenery> scenery_;
  int partOfSong_ = 0;  // so many notes; 0: not counted yet

  FIELDS(StageLights, Component, notes)
};

}  // namespace quorvel
