// What mistakes cost the player. The bar holds the health itself.
#pragma once
#include "core/modes.h"
#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace quorvel {

class GameController;

class Health {
 public:
  explicit Health(GameController& game) : game_(game) {}

  // Of one mistake; a stage may set its own.
  float damageReceivedWhenMissNote = 1, damageReceivedWhenPressWrongNote = 1;
  void ResetHpReduceWhenMissNote(Difficulty difficulty);
  void ResetHPReduceWhenPressWrongNote(Difficulty difficulty);

  void DecreaseHP(float damage, int minimumHealth);  // unless something protects the player
  void TakeEnemyDamage();                            // nothing protects from the opponent's song
  void HealByLongNote(int pieces);
  void OnUpdateHealthBar();  // tells the stage and the bar

  // A stage's own bar comes where the present one stands, and goes on with its health.
  void ReplaceHealthBar(Object& look);

 private:
  bool IsProtected() const;

  GameController& game_;
};

}  // namespace quorvel
