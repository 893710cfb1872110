// Console commands that change what the player has, and read it.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace quorvel {

void AddPlayerCommands();  // once, when the game starts

// On a screen with things that only developers need: they show in debug mode.
class DebugList : public Component {
 public:
  void UnlockStoryModeWeek(int week);  // with all before it, as if they had been won

 private:
  void Created() override;

  std::vector<Ref<Object>> listTestObjects;

  FIELDS(DebugList, Component, listTestObjects)
};

}  // namespace quorvel
