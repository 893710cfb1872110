// The switch for how hard the next song is.
#pragma once
#include "core/difficulty.h"
#include "engine/objects/object.h"

namespace quorvel {

class SelectMode : public Component {
 public:
  void NextMode() { Step(1); }
  void PreviousMode() { Step(-1); }
  void OnClickCurrentMode() { NextMode(); }
  void UpdateTextDifficultMode();

  Difficulty currentDifficultMode = Difficulty::normal;
  std::function<void()> onValueChanged;  // for its owner

 private:
  void Enabled() override;  // songs may have changed the difficulty since
  void Step(int by);

  std::vector<Ref<Object>> listDifficultMode;  // what it shows for each one, from easy to hell

  FIELDS(SelectMode, Component, listDifficultMode)
};

}  // namespace quorvel
