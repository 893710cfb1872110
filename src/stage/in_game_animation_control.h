// Marks a thing that plays before or after a song.
#pragma once
#include <string>

#include "core/quorvel.h"
#include "engine/objects/component.h"

namespace quorvel {

class InGameAnimationControl : public Component {
 public:
  bool canIgnore = true;  // the player may skip it
  bool isPlayed = false;  // or has skipped it: nothing plays twice
  std::string ending;     // one of "dialogue/endings/", made when its time has come: a song need not carry it

  FIELDS(InGameAnimationControl, Component, canIgnore, isPlayed, ending)
};

}  // namespace quorvel
