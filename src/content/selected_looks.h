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

struct SelectedNoteResource {
  static constexpr const char* collection = "notes/ListNoteResourceCollection";
  static Answer<Ref<Object>> GetInUseNote();
};

struct SelectedTouchEffectResource {
  static constexpr const char* collection = "toucheffects/TouchEffectResourceCollection";
  static Answer<Ref<Object>> GetCustomTouchEffect();
};

struct SelectedComboTextResource {
  static constexpr const char* collection = "combotexts/ComboTextResourceCollection";
  static Answer<Ref<Object>> GetCustomComboText();
};

struct SelectedComboTextEachTurnResource {
  static constexpr const char* collection = "ComboTextEachTurns/ComboTextEachTurnResourceCollection";
  static Answer<Ref<Object>> GetCustomComboTextEachTurn();
};

}  // namespace quorvel
