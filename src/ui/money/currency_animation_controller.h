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

 private:
  void Created() override;
  Routine Fly(std::shared_ptr<const Money> money, Vec2 from, Ref<Object> purse);
  Tween FlyOne(Object& flying, Vec2 to) const;
  Vec2 PlaceOf(const Object& object) const;

  Ref<Object> coinPrefab, gemPrefab;
  // Lengths are those of the canvas, times are seconds.
  float spawnInterval = 0.01f;
  float minScatterRadius = 40, scatterRadius = 130;
  float minScatterDuration = 0.2f, maxScatterDuration = 0.5f;
  float waitBeforeCollect = 0.2f, collectDuration = 0.5f;
  float fadeOutStart = 0.8f;  // the part of the flight after which a coin fades

  FIELDS(CurrencyAnimationController, Component, coinPrefab, gemPrefab, spawnInterval, minScatterRadius,
         scatterRadius, minScatterDuration, maxScatterDuration, waitBeforeCollect, collectDuration,
         fadeOutStart)
};

}  // namespace quorvel
