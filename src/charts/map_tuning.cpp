/*
 * Picks the values that hold for one difficulty, either from the columns of MapDataConfig or from
 * the list of MapDataConfigV2, and lays the chosen MapConfig over a stage's own values.
 */
#include "map_tuning.h"

#include "core/given.h"
#include "core/values/game_config.h"

namespace quorvel {

DifficultyTuning MapDataConfig::Of(Difficulty difficulty) const {
  // Rows have to follow the values of Difficulty, which serve as the index, and columns the
  // members of DifficultyTuning.
  const DifficultyTuning tunings[] = {
      {bfDamageReceivedRatioEasy, minTimeBetweenTwoNoteEasy, minTimeBetweenTwoSpecialNoteEasy, maxHealthEasy,
       damageReceivedWhenMissNoteEasy, damageReceivedWhenPressWrongNoteEasy},
      {bfDamageReceivedRatioNormal, minTimeBetweenTwoNoteNormal, minTimeBetweenTwoSpecialNoteNormal,
       maxHealthNormal, damageReceivedWhenMissNoteNormal, damageReceivedWhenPressWrongNoteNormal},
      {bfDamageReceivedRatioHard, minTimeBetweenTwoNoteHard, minTimeBetweenTwoSpecialNoteHard, maxHealthHard,
       damageReceivedWhenMissNoteHard, damageReceivedWhenPressWrongNoteHard},
      {bfDamageReceivedRatioHell, minTimeBetweenTwoNoteHell, minTimeBetweenTwoSpecialNoteHell, maxHealthHell,
       damageReceivedWhenMissNoteHell, damageReceivedWhenPressWrongNoteHell}};
  return tunings[std::size_t(difficulty)];
}

void MapConfig::ApplyTo(float& stageEnemyDamage, int& stageMinHPRemain) const {
  // Each value is decided alone: one that is not given leaves the stage's own in place.
  stageEnemyDamage = Given(enemyDamage).value_or(stageEnemyDamage);
  stageMinHPRemain = Given(minHPRemainWhenEnemyDamage).value_or(stageMinHPRemain);
}

MapConfig MapDataConfigV2::GetCurrentConfig(Difficulty difficulty) const {
  const MapConfig* found = OfDifficulty(difficultyConfigs, difficulty);
  if (!found) return {};
  // A copy, so that the rules for hell do not change the list.
  MapConfig config = *found;
  // Only the damage is asked for, but all three values are replaced. With entries for easy and
  // normal alone, hell takes the one for normal, and the game's rules if that sets no damage.
  if (difficulty == Difficulty::hell && !Given(config.enemyDamage)) {
    config.enemyDamage = float(GameConfig.HELL_MODE_ENEMY_DAMAGE);
    config.minHPRemainWhenEnemyDamage = GameConfig.HELL_MODE_ENEMY_DAMAGE_MIN_HEALTH;
    config.minSpeed = float(GameConfig.HELL_MODE_MIN_SPEED);
  }
  return config;
}

}  // namespace quorvel
