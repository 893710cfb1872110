// A second health that some stages have: the player's guard, a boat that takes water.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/component.h"

namespace quorvel {

struct PlayerHealthChange : Record {
  int minHealth = 0, maxHealth = 0;  // both belong to it
  Event<> animationTrigger;

  FIELDS(PlayerHealthChange, Record, minHealth, maxHealth, animationTrigger)
};

class PlayerHealth2 : public Component {
 public:
  static inline Ref<PlayerHealth2> ins;

  // Only while the song plays. Without health it is lost.
  void SetHP(int health);
  void Change(int by) { SetHP(currentHealth + by); }
  void RecoverFull();

  int maxHealth = 20, currentHealth = 20;
  std::vector<PlayerHealthChange> listHealthChangeTrigger;

  FIELDS(PlayerHealth2, Component, maxHealth, currentHealth, listHealthChangeTrigger)

 private:
  void Started() override;
  void FireHealthTriggers();
};

}  // namespace quorvel
