/*
 * Lets coins fly to the purse and its number run along. Purse::coinsToCome holds what is still
 * kept back: HoldBack raises it, and Count brings it down when the coins land. PlayCoinAnimation
 * therefore relies on an earlier HoldBack of the same amount, while SpendCoinAnimation does both
 * steps itself with the sign turned.
 */
#include "ui/currency_animation_controller.h"

#include <cmath>
#include <numbers>

#include "core/audio_manager2.h"
#include "engine/motion/tween.h"
#include "engine/objects/random.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/image.h"
#include "ui/purse.h"

namespace quorvel {

REGISTER(CurrencyAnimationController)

void CurrencyAnimationController::HoldBack(int coins) { Purse::coinsToCome += coins; }

// The number outlives this object, so coins that never landed must be released here.
void CurrencyAnimationController::Destroyed() { Purse::coinsToCome = 0; }

void CurrencyAnimationController::PlayCoinAnimation(int coins, Ref<Object> from) {
  if (coins > 0) Run(Fly(coins, from));
}

Routine CurrencyAnimationController::Fly(int coins, Ref<Object> from) {
  constexpr int most = 20;
  // For 500 coins 20 fly, and the one with index 10 counts all 500 on landing; a single coin has
  // index 0 and does so itself.
  const int flying = std::min(coins, most);
  for (int i = 0; i < flying; ++i) {
    Object& coin = Object::Copy(*coinPrefab, &Owner());
    coin.position = PlaceOf(*from);
    coin.SetActive(true);
    FlyOne(coin).Ended(this, [this, coins, isMiddle = i == flying / 2, coin = Ref<Object>(coin)] {
      coin->Destroy();
      if (isMiddle) Arrive(coins);
    });
    co_await Seconds(spawnInterval);
  }
}

// It jumps out of the heap, hangs there for a moment and is drawn to the purse.
Tween CurrencyAnimationController::FlyOne(Object& coin) const {
  const float angle = Dice().Float(0, 2 * std::numbers::pi_v<float>);
  // Drawing the square of the radius spreads the coins evenly over the ring instead of crowding
  // them inside. Between 40 and 130 the middle draw is 9250, a radius of about 96 rather than 85.
  const float radius =
      std::sqrt(Dice().Float(minScatterRadius * minScatterRadius, scatterRadius * scatterRadius));
  const float scatter = Dice().Float(minScatterDuration, maxScatterDuration);
  coin.scale = {0, 0};
  // With collectDuration 0.5 and fadeOutStart 0.8, a coin begins to fade 0.4 seconds into its
  // flight and is gone 0.1 later, on arrival.
  return Sequence(coin)
      .Then(MoveBy(coin, {std::cos(angle) * radius, std::sin(angle) * radius}, scatter).With(Ease::outQuad))
      .And(ScaleTo(coin, 1, scatter).With(Ease::outBack))
      .Wait(waitBeforeCollect)
      .Then(MoveTo(coin, PlaceOf(*toPosition), collectDuration).With(Ease::inBack))
      .And(FadeTo(coin.Get<Image>(), 0, collectDuration * (1 - fadeOutStart))
               .After(collectDuration * fadeOutStart));
}

void CurrencyAnimationController::Arrive(int coins) {
  AudioManager2::Instance().PlaySFX("coins");
  Tweens::Finish(toPosition);
  PunchScale(toPosition, {0.5f, 0.5f}, coinCounterDuration);
  Count(coins);
}

void CurrencyAnimationController::SpendCoinAnimation(int coins) {
  // Spending 30 from a settled purse sets coinsToCome to -30, and Count lets it climb back to 0.
  HoldBack(-coins);
  Count(-coins);
}

void CurrencyAnimationController::Count(int coins) {
  Tweens::Finish(this);  // what runs already is counted to its end
  const int now = Purse::coinsToCome;
  Change(this, now, now - coins, coinCounterDuration, [](int toCome) { Purse::coinsToCome = toCome; });
}

Vec2 CurrencyAnimationController::PlaceOf(const Object& object) const {
  return FromScreen(Owner(), ToScreen(object, {}));
}

}  // namespace quorvel
