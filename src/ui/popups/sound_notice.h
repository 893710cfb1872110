// Says so when there is nothing to hear the game with: somebody who plays it in silence would think that it
// has none.
#pragma once
#include "core/singleton.h"

namespace quorvel {

class SoundNotice : public Singleton<SoundNotice> {
 private:
  void Frame() override;

  double silentFor = 0;  // seconds
  bool isTold = false;   // once for each silence

  FIELDS(SoundNotice, Component)
};

}  // namespace quorvel
