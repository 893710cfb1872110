// How hard a stage is on each difficulty. A value of -1 leaves the matter to the game's own rules.
#pragma once
#include <algorithm>

#include "core/difficulty.h"
#include "engine/objects/reflect.h"

namespace quorvel {

// A stage as it is on one difficulty.
struct DifficultyTuning {
  float bfDamageReceivedRatio;
  float minTimeBetweenTwoNote, minTimeBetweenTwoSpecialNote;  // seconds; closer ones are left out
  float maxHealth;
  float damageReceivedWhenMissNote, damageReceivedWhenPressWrongNote;
};

struct MapDataConfig : Record {
  DifficultyTuning Of(Difficulty difficulty) const;

  float bfDamageReceivedRatioEasy = 0, bfDamageReceivedRatioNormal = 1;
  float bfDamageReceivedRatioHard = 1, bfDamageReceivedRatioHell = 1;
  float minTimeBetweenTwoNoteEasy = 0.2f, minTimeBetweenTwoNoteNormal = -1;
  float minTimeBetweenTwoNoteHard = -1, minTimeBetweenTwoNoteHell = -1;
  float minTimeBetweenTwoSpecialNoteEasy = -1, minTimeBetweenTwoSpecialNoteNormal = -1;
  float minTimeBetweenTwoSpecialNoteHard = -1, minTimeBetweenTwoSpecialNoteHell = -1;
  float maxHealthEasy = -1, maxHealthNormal = -1, maxHealthHard = -1, maxHealthHell = -1;
  float damageReceivedWhenMissNoteEasy = -1, damageReceivedWhenMissNoteNormal = -1;
  float damageReceivedWhenMissNoteHard = -1, damageReceivedWhenMissNoteHell = -1;
  float damageReceivedWhenPressWrongNoteEasy = -1, damageReceivedWhenPressWrongNoteNormal = -1;
  float damageReceivedWhenPressWrongNoteHard = -1, damageReceivedWhenPressWrongNoteHell = -1;

  FIELDS(MapDataConfig, Record, bfDamageReceivedRatioEasy, bfDamageReceivedRatioNormal,
         bfDamageReceivedRatioHard, bfDamageReceivedRatioHell, minTimeBetweenTwoNoteEasy,
         minTimeBetweenTwoNoteNormal, minTimeBetweenTwoNoteHard, minTimeBetweenTwoNoteHell,
         minTimeBetweenTwoSpecialNoteEasy, minTimeBetweenTwoSpecialNoteNormal,
         minTimeBetweenTwoSpecialNoteHard, minTimeBetweenTwoSpecialNoteHell, maxHealthEasy, maxHealthNormal,
         maxHealthHard, maxHealthHell, damageReceivedWhenMissNoteEasy, damageReceivedWhenMissNoteNormal,
         damageReceivedWhenMissNoteHard, damageReceivedWhenMissNoteHell, damageReceivedWhenPressWrongNoteEasy,
         damageReceivedWhenPressWrongNoteNormal, damageReceivedWhenPressWrongNoteHard,
         damageReceivedWhenPressWrongNoteHell)
};

// What the opponent's notes do to the player, and how fast notes scroll at least.
struct MapConfig : Record {
  float enemyDamage = -1;
  int minHPRemainWhenEnemyDamage = -1;
  float minSpeed = -1;

  // Into the stage's own values, as far as they are set here.
  void ApplyTo(float& stageEnemyDamage, int& stageMinHPRemain) const;

  FIELDS(MapConfig, Record, enemyDamage, minHPRemainWhenEnemyDamage, minSpeed)
};

struct MapDataConfigV2 : Record {
  std::vector<MapConfig> difficultyConfigs;  // easy, normal, hard, hell

  // Of this difficulty, or the hardest there is. An untuned hell hurts as the game's rules say.
  MapConfig GetCurrentConfig(Difficulty difficulty) const;

  FIELDS(MapDataConfigV2, Record, difficultyConfigs)
};

// What a list by difficulty holds for one of them: the last entry stands for all that are harder.
template <class Entry>
const Entry* OfDifficulty(const std::vector<Entry>& byDifficulty, Difficulty difficulty) {
  return byDifficulty.empty() ? nullptr
                              : &byDifficulty[std::min(std::size_t(difficulty), byDifficulty.size() - 1)];
}

}  // namespace quorvel
