// The coins and gems in the head of a screen: what the player has, less what is still flying there.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace engine {
class Label;
}

namespace quorvel {

class Purse : public Component {
 public:
  static inline int coinsToCome = 0;  // booked already; below 0: spent, and still to be seen leaving

 private:
  void Enabled() override { Frame(); }  // never shows an old amount
  void Frame() override;

  Ref<Label> coins, gems;
  int shownCoins = -1, shownGems = -1;

  FIELDS(Purse, Component, coins, gems)
};

}  // namespace quorvel
