// The looks that the player has chosen for the next song. Each loader hands out a LoadedResult with the
// template; while the usual look is in use, or one that the game does not know, it hands out nothing.
#pragma once
#include "content/custom_object_resource.h"

namespace quorvel {

struct SelectedCountDownStartGameResource {
  static constexpr const char* collection = "countdownstartgame/CountDownStartGameResourceCollection";
  static Routine GetCountDownStartGame();
};

struct SelectedHealthBarResource {
  static constexpr const char* collection = "healthbars/HealthBarResourceCollection";
  static Routine GetCustomHealthBar();
};

}  // namespace quorvel
