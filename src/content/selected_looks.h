// The templates of the looks that the player has chosen for the next song. There is none while the usual look
// is in use, or one that the game does not know.
#pragma once
#include "content/custom_object_resource.h"

namespace quorvel {

struct SelectedCountDownStartGameResource {
  static constexpr const char* collection = "countdownstartgame/CountDownStartGameResourceCollection";
  static Answer<Ref<Object>> GetCountDownStartGame();
};

struct SelectedHealthBarResource {
  static constexpr const char* collection = "healthbars/HealthBarResourceCollection";
  static Answer<Ref<Object>> GetCustomHealthBar();
};

}  // namespace quorvel
