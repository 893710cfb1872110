// What mistakes cost the player. The bar holds the health itself.
#pragma once
#include <optional>

#include "core/difficulty.h"
#include "core/quorvel.h"
#include "engine/objects/object.h"
#include "play/hit.h"

namespace quorvel {

class GameController;

ENUM(GameOverReason, NONE, MISS_NOTE, WRONG_NOTE, OP_DAMAGE, HURT_NOTE)

// What took the player's health last, for the scene that follows when it was the end.
struct DeathCause {
  GameOverReason gameOverReason = GameOverReason::NONE;
  Hit hit{};
};

class Health {
 public:
  explicit Health(GameController& game) : game_(game) {}

  DeathCause deathCause;

  // ---- as the stage has it, by difficulty ----
  float hpBonusByLongNoteRatio = 1, bfDamageReceivedRatio = 1;
  std::optional<float> maxHealth;  // none: the game's own rules hold

  // ---- of one mistake; a stage may set its own ----
  float damageReceivedWhenMissNote = 1, damageReceivedWhenPressWrongNote = 1;
  void ResetHpReduceWhenMissNote(Difficulty difficulty);
  void ResetHPReduceWhenPressWrongNote(Difficulty difficulty);

  void DecreaseHP(float damage, int minimumHealth);  // unless something protects the player
  void Heal(float by);                               // also while something does
  void HealByHit();
  // Nobody wins a song without looking: after a press or a move that has met nothing, also where that was
  // free, the next hits heal nothing. Hands that press or wipe at random meet many notes, but few in a row.
  void MeetNothing();
  int forNothing = 2;      // so many
  void TakeEnemyDamage();  // nothing protects from the opponent's song
  void HealByLongNote(int pieces);
  static int OfHold(int pieces);  // what a hold of so many pieces of a note does to it
  // Where a hand need not press for each note, it says in each frame where it is, and whether it rests there.
  // One that stops somewhere and goes on without a note has moved for nothing. Where it has missed one it
  // heals nothing at all, or songs would be won by leaving a thumb there.
  void FollowHand(float place, bool rests);
  void OnUpdateHealthBar();  // tells the stage and the bar
  float LimitDamage(float planned) const;

  // A stage's own bar comes where the present one stands, and goes on with its health.
  void ReplaceHealthBar(Object& look);

 private:
  bool IsProtected() const;

  GameController& game_;
  int healsNothing_ = 0;                         // so many of the next hits
  std::optional<float> hand_, missedAt_, stop_;  // none: it has moved on since
  bool hasMet_ = false;                          // a note, since it stopped there
};

}  // namespace quorvel
