// The best score of whoever plays, whatever the song.
#pragma once
#include "core/singleton.h"

namespace quorvel {

class SavingHandler : public Singleton<SavingHandler> {
 public:
  void LoadData();
  void SaveData();

  int bestScore = 0;

 private:
  void Created() override;

  FIELDS(SavingHandler, Component)
};

}  // namespace quorvel
