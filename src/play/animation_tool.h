// What a stage can do with the song that is sung on it. It lies on an object of the stage, and whatever makes
// calls there uses it: clips, triggers, counters.
//
//   {"on": "/Tool", "do": "AnimationTool.SetCameraZoom", "with": "1.2:0.5:OutQuad"}
//
// All of its actions stand in one table (animation_tool.cpp). Where there is no song they do nothing.
#pragma once
#include "core/asks.h"
#include "core/quorvel.h"
#include "engine/objects/component.h"

namespace quorvel {

class AnimationTool : public Component {
 public:
  // A game of words between the notes, which some stages have.
  static inline Asks<void(int seconds)> ShowTextGame{"AnimationTool::ShowTextGame"};

  FIELDS(AnimationTool, Component)
};

}  // namespace quorvel
