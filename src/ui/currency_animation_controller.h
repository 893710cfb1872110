// Coins that fly into the purse, or run out of it. They are booked before: this only shows it, so whoever
// leaves in the middle has lost nothing.
#pragma once
#include "core/quorvel.h"
#include "engine/motion/tween.h"

namespace quorvel {

class CurrencyAnimationController : public Component {
 public:
  void HoldBack(int coins);  // the purse shows them when they have flown there
  void PlayCoinAnimation(int coins, Ref<Object> from);
  void SpendCoinAnimation(int coins);

 private:
  void Destroyed() override;
  Routine Fly(int coins, Ref<Object> from);
  Tween FlyOne(Object& coin) const;
  void Arrive(int coins);
  void Count(int coins);
  Vec2 PlaceOf(const Object& object) const;

  Ref<Object> coinPrefab, toPosition;
  // Lengths are those of the canvas, times are seconds.
  float spawnInterval = 0.01f;
  float minScatterRadius = 40, scatterRadius = 130;
  float minScatterDuration = 0.2f, maxScatterDuration = 0.5f;
  float waitBeforeCollect = 0.2f, collectDuration = 0.5f;
  float fadeOutStart = 0.8f;  // the part of the flight after which a coin fades
  float coinCounterDuration = 0.5f;

  FIELDS(CurrencyAnimationController, Component, coinPrefab, toPosition, spawnInterval, minScatterRadius,
         scatterRadius, minScatterDuration, maxScatterDuration, waitBeforeCollect, collectDuration,
         fadeOutStart, coinCounterDuration)
};

}  // namespace quorvel
