#include "play/player_health2.h"

#include <algorithm>

#include "play/game_controller.h"
#include "play/health.h"

namespace quorvel {

REGISTER(PlayerHealth2, SetHP, Change, RecoverFull)

void PlayerHealth2::Started() {
  ins = this;
  FireHealthTriggers();
}

void PlayerHealth2::SetHP(int health) {
  auto game = GameController::THIS;
  if (!game || !game->isPlaying()) return;
  currentHealth = std::clamp(health, 0, maxHealth);
  FireHealthTriggers();
  if (currentHealth >= 1) return;
  game->health.deathCause = {};
  game->PreGameOver();
}

void PlayerHealth2::RecoverFull() {
  currentHealth = maxHealth;
  FireHealthTriggers();
}

void PlayerHealth2::FireHealthTriggers() {
  for (auto& change : listHealthChangeTrigger)
    if (change.minHealth <= currentHealth && currentHealth <= change.maxHealth) change.animationTrigger();
}

}  // namespace quorvel
