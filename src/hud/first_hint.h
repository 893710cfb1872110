// Tells where to press, for the first seconds of a song and until the player has hit a note.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/component.h"

namespace quorvel {

class FirstHint : public Component {
 protected:
  void Started() override;
  virtual void Place() {}  // it is about to show

  FIELDS(FirstHint, Component)

 private:
  Routine Tell();
};

}  // namespace quorvel
