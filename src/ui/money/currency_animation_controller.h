// Coins and gems that fly into the purse. They are booked before: this only shows it, so whoever leaves in
// the middle has lost nothing.
//
//   Wallet::Earn({Currency::coin, 20}, "chest");
//   CurrencyAnimationController::Instance().PlayCoinAnimation(20, chest);
#pragma once
#include "economy/wallet.h"
#include "engine/motion/tween.h"
#include "ui/popups/shared_view.h"

namespace quorvel {

class CurrencyAnimationController : public SharedView<CurrencyAnimationController> {
 public:
  static constexpr const char* path = "ui/CurrencyAnimationCanvas";

  void PlayCoinAnimation(int coins, Ref<Object> from) { Play({Currency::coin, coins}, from); }
  void Play(const Money& money, Ref<Object> from);

  // From the template's own places to the purse, or to where the template says.
  void PlayCoinAnimation(int coins) { FlyAsUsual({Currency::coin, coins}, fromPosition, toPosition); }
  void PlayGemAnimation(int gems) { FlyAsUsual({Currency::gem, gems}, gemFromPosition, gemToPosition); }

  // Between any two places of the screen. What they reach pulses; it may be none.
  void PlayCoinAnimation(Vec2 from, Vec2 to, int coins, Ref<Object> pulseTarget) {
    FlyTo({Currency::coin, coins}, from, to, pulseTarget);
  }
  void PlayGemAnimation(Vec2 from, Vec2 to, int gems, Ref<Object> pulseTarget) {
    FlyTo({Currency::gem, gems}, from, to, pulseTarget);
  }

  // Any place of the screen, as one in the world at this depth: a thing of the stage may come from there.
  Vec3 GetRandomWorldPosition() const;

 private:
  void Created() override;
  void FlyAsUsual(const Money& money, Ref<Object> from, Ref<Object> to);
  void FlyTo(const Money& money, Vec2 from, Vec2 to, Ref<Object> pulseTarget);
  Routine Fly(std::shared_ptr<const Money> money, Vec2 from, Vec2 to, Ref<Object> pulseTarget);
  Tween FlyOne(Object& flying, Vec2 to) const;

  Ref<Object> coinPrefab, gemPrefab;
  Ref<Object> fromPosition, toPosition, gemFromPosition, gemToPosition;  // none: the middle, and the purse
  float worldPositionZ = 10;
  // Lengths are those of the canvas, times are seconds.
  float spawnInterval = 0.01f;
  float minScatterRadius = 40, scatterRadius = 130;
  float minScatterDuration = 0.2f, maxScatterDuration = 0.5f;
  float waitBeforeCollect = 0.2f, collectDuration = 0.5f;
  float fadeOutStart = 0.8f;       // the part of the flight after which a coin fades
  bool animateCoinCounter = true;  // the purse's number runs; otherwise it jumps
  float coinCounterDuration = 0.5f;

  FIELDS(CurrencyAnimationController, Component, coinPrefab, gemPrefab, fromPosition, toPosition,
         gemFromPosition, gemToPosition, worldPositionZ, spawnInterval, minScatterRadius, scatterRadius,
         minScatterDuration, maxScatterDuration, waitBeforeCollect, collectDuration, fadeOutStart,
         animateCoinCounter, coinCounterDuration)
};

}  // namespace quorvel
