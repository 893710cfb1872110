#include "play/health.h"

#include <algorithm>

#include "core/given.h"
#include "core/values/main_storage.h"
#include "engine/objects/log.h"
#include "play/game_controller.h"
#include "play/game_value_change_event_handler.h"
#include "play/health_bar.h"
#include "play/lucky_items.h"
#include "play/play_flow.h"
#include "play/scoring.h"
#include "play/song_looks.h"
#include "play/song_screen.h"
#include "stage/map_data.h"

namespace quorvel {

void Health::ResetHpReduceWhenMissNote(Difficulty difficulty) {
  const DifficultyTuning tuning = game_.mapData->mapDataConfig.Of(difficulty);
  damageReceivedWhenMissNote =
      Given(tuning.damageReceivedWhenMissNote).value_or(float(GameConfig.HEALTH_DESCREASE_AMOUNT));
}

void Health::ResetHPReduceWhenPressWrongNote(Difficulty difficulty) {
  const DifficultyTuning tuning = game_.mapData->mapDataConfig.Of(difficulty);
  const int usual = Given(game_.mapData->hpReduceWhenPressWrong).value_or(GameConfig.HEALTH_DESCREASE_AMOUNT);
  damageReceivedWhenPressWrongNote = Given(tuning.damageReceivedWhenPressWrongNote).value_or(float(usual));
}

bool Health::IsProtected() const {
  return GameController::notDie || game_.IsUnDying() ||
         (LuckyItemManager::ins && LuckyItemManager::ins->IsNotLoseHpWhenMissNote());
}

void Health::DecreaseHP(float damage, int minimumHealth) {
  if (IsProtected() || !game_.healthBar) return;
  game_.healthBar->Decrease(damage, minimumHealth);
  if (damage > 0 && LuckyItemManager::ins) LuckyItemManager::ins->GenerateLuckyItem(LuckyItemType::LuckyStar);
}

void Health::Heal(float by) {
  if (game_.healthBar) game_.healthBar->Decrease(-by, 0);
}

void Health::MeetNothing() {
  healsNothing_ = forNothing;
  missedAt_ = hand_;
}

void Health::FollowHand(float place, bool rests) {
  constexpr float halfALane = 70;  // on the screen
  const auto hasLeft = [place](auto& from) { return from && std::abs(place - *from) > halfALane; };
  hand_ = place;
  if (hasLeft(missedAt_)) missedAt_.reset();
  if (hasLeft(stop_)) {
    if (!hasMet_) healsNothing_ = forNothing;
    stop_.reset();
  }
  if (!rests || stop_) return;
  stop_ = place;
  hasMet_ = false;
}

void Health::HealByHit() {
  hasMet_ = true;
  if (missedAt_) return;
  if (healsNothing_ > 0) return void(--healsNothing_);
  if (game_.healthBar) game_.healthBar->Increase(1);
}

void Health::TakeEnemyDamage() {
  if (!game_.healthBar || !game_.mapData || game_.mapData->enemyDamage <= 0) return;
  deathCause.gameOverReason = GameOverReason::OP_DAMAGE;
  game_.healthBar->Decrease(game_.mapData->enemyDamage * bfDamageReceivedRatio,
                            game_.mapData->minHPRemainWhenEnemyDamage);
}

void Health::HealByLongNote(int pieces) {
  const bool isLost = game_.flow.gameState == GameState::GAME_OVER;  // a hold that ends then saves nobody
  const bool isByChance = missedAt_ || healsNothing_ > 1;
  if (pieces <= 0 || isLost || isByChance || !game_.healthBar || !game_.mapData) return;
  Heal(float(int(hpBonusByLongNoteRatio * float(pieces))));
}

int Health::OfHold(int pieces) {
  return std::clamp((pieces + 1) / 2, 1, GameConfig.MAX_HEALTH_LONG_NOTE_CHANGE);
}

// Without a song's mechanisms nothing that the stage plans hurts more than a mistake does.
float Health::LimitDamage(float planned) const {
  if (MainStorage::IsEnableMechanism()) return planned;
  const auto [least, most] = std::minmax(damageReceivedWhenMissNote, damageReceivedWhenPressWrongNote);
  return planned > most ? least : planned;
}

// ==== the bar ====

void Health::OnUpdateHealthBar() {
  if (!game_.mapData || !game_.healthBar) return;
  for (const Object* place : {&game_.mapData->Owner(), &game_.healthBar->Owner()})
    TellHandlers<GameHealthChangeEventHandler>(*place, game_.healthBar->Share());
}

void Health::ReplaceHealthBar(Object& look) {
  Ref<HealthBar> before = game_.healthBar;
  if (!before) return;
  if (!look.Get<HealthBar>()) return LogError(look.Path() + " is no health bar; the usual one stays");
  Object& old = before->Owner();
  Object& place = TakePlace(look, old);
  game_.healthBar = place.Get<HealthBar>();
  game_.healthBar->Copy(*before);
  if (game_.gameUI) game_.gameUI->ReplacePart(old, place);
  old.DestroyNow();
}

}  // namespace quorvel
