// Tells the player as soon as nothing can be saved any more: a full disk, a folder that is protected.
#pragma once
#include "core/singleton.h"

namespace quorvel {

// Once for each time that it begins. It waits for its turn behind other messages, and follows the player into
// the next scene until it has been read.
class SavingNotice : public Singleton<SavingNotice> {
 private:
  void Frame() override;
  void Tell();

  bool isTold = false;
  double lastTrouble = 0;

  FIELDS(SavingNotice, Component)
};

}  // namespace quorvel
