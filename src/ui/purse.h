// The coins and gems in the head of a screen: always what the player has.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace engine {
class Label;
}

namespace quorvel {

class Purse : public Component {
  void Started() override { Frame(); }
  void Frame() override;

  Ref<Label> coins, gems;
  int shownCoins = -1, shownGems = -1;

  FIELDS(Purse, Component, coins, gems)
};

}  // namespace quorvel
