#include "play/health.h"

#include <algorithm>

#include "play/game_controller.h"
#include "play/health_bar.h"
#include "play/lucky_items.h"
#include "stage/map_data.h"

namespace quorvel {

static constexpr float unset = -1;

void Health::ResetHpReduceWhenMissNote(Difficulty difficulty) {
  const MapDataConfig& by = game_.mapData->mapDataConfig;
  float& damage = damageReceivedWhenMissNote;
  switch (difficulty) {
    case Difficulty::easy: damage = by.damageReceivedWhenMissNoteEasy; break;
    case Difficulty::normal: damage = by.damageReceivedWhenMissNoteNormal; break;
    case Difficulty::hard: damage = by.damageReceivedWhenMissNoteHard; break;
    case Difficulty::hell: damage = by.damageReceivedWhenMissNoteHell; break;
  }
  if (damage == unset) damage = float(GameConfig.HEALTH_DESCREASE_AMOUNT);
}

void Health::ResetHPReduceWhenPressWrongNote(Difficulty difficulty) {
  const MapDataConfig& by = game_.mapData->mapDataConfig;
  float& damage = damageReceivedWhenPressWrongNote;
  switch (difficulty) {
    case Difficulty::easy: damage = by.damageReceivedWhenPressWrongNoteEasy; break;
    case Difficulty::normal: damage = by.damageReceivedWhenPressWrongNoteNormal; break;
    case Difficulty::hard: damage = by.damageReceivedWhenPressWrongNoteHard; break;
    case Difficulty::hell: damage = by.damageReceivedWhenPressWrongNoteHell; break;
  }
  if (damage == unset) damage = float(game_.mapData->hpReduceWhenPressWrong);
  if (damage == unset) damage = float(GameConfig.HEALTH_DESCREASE_AMOUNT);
}

bool Health::IsProtected() const {
  return GameController::notDie || game_.IsUnDying() ||
         (LuckyItems::ins && LuckyItems::ins->IsNotLoseHpWhenMissNote());
}

void Health::DecreaseHP(float damage, int minimumHealth) {
  if (IsProtected() || !game_.healthBar) return;
  game_.healthBar->Decrease(damage, minimumHealth);
  if (damage > 0 && LuckyItems::ins) LuckyItems::ins->GenerateLuckyItem(LuckyItemType::LuckyStar);
}

void Health::TakeEnemyDamage() {
  if (!game_.healthBar || !game_.mapData || game_.mapData->enemyDamage <= 0) return;
  game_.hits.deathCause.gameOverReason = GameOverReason::OP_DAMAGE;
  game_.healthBar->Decrease(game_.mapData->enemyDamage * game_.load.bfDamageReceivedRatio,
                            game_.mapData->minHPRemainWhenEnemyDamage);
}

void Health::HealByLongNote(int pieces) {
  if (pieces <= 0 || !game_.healthBar || !game_.mapData) return;
  int gain = int(game_.load.hpBonusByLongNoteRatio * float(pieces));
  game_.healthBar->Decrease(float(-gain), game_.mapData->minHPRemainWhenEnemyDamage);
}

}  // namespace quorvel
