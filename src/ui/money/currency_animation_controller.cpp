/*
 * Sends copies of a coin or gem across the canvas. The calls that play an animation settle two
 * places on the screen and end in FlyTo, which holds the sum back from the purse and runs Fly.
 * That routine starts the copies one after another, each on a path from FlyOne. When the copy that
 * started first has arrived, the hold ends, the purse counts up and the target pulses.
 */
#include "ui/money/currency_animation_controller.h"

#include <cmath>

#include "core/sounds/audio_manager2.h"
#include "engine/draw/camera.h"
#include "engine/draw/screen.h"
#include "engine/objects/log.h"
#include "engine/objects/random.h"
#include "engine/objects/scene.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/image.h"
#include "ui/money/purse.h"

namespace quorvel {

REGISTER(CurrencyAnimationController)

void CurrencyAnimationController::Created() {
  SharedView::Created();
  // The purse they fly to goes with its scene.
  Scenes::changing.Add(*this, [this](const std::string&) { Owner().Destroy(); });
}

void CurrencyAnimationController::Play(const Money& money, Ref<Object> from) {
  const Ref<Purse> purse = Purse::Of(money.currency);
  if (purse && from) FlyTo(money, ToScreen(*from, {}), ToScreen(*purse->icon, {}), purse->icon);
}

void CurrencyAnimationController::FlyAsUsual(const Money& money, Ref<Object> from, Ref<Object> to) {
  const Ref<Purse> purse = Purse::Of(money.currency);
  // A place given by the caller comes before the purse. With neither, nothing flies and nothing is
  // held back.
  const Ref<Object> target = to || !purse ? to : purse->icon;
  if (target) FlyTo(money, ToScreen(from ? *from : Owner(), {}), ToScreen(*target, {}), target);
}

void CurrencyAnimationController::FlyTo(const Money& money, Vec2 from, Vec2 to, Ref<Object> pulseTarget) {
  if (money.amount < 1) return;
  // One value for all purses. It is set before the hold ends, because Purse::Frame reads it when
  // the number starts to run.
  Purse::counterDuration = animateCoinCounter ? coinCounterDuration : 0;
  // The copies become children of this object, so both places are turned from the screen into its
  // own space.
  Run(Fly(Purse::HoldBack(money), FromScreen(Owner(), from), FromScreen(Owner(), to), pulseTarget));
}

Vec3 CurrencyAnimationController::GetRandomWorldPosition() const {
  const Vec2 screen = Screen::The().Size();
  const Vec2 place{Dice().Float(0, screen.x), Dice().Float(0, screen.y)};
  if (const auto camera = Camera::Main()) {
    const Vec3 found = camera->ScreenToWorld(place);
    return {found.x, found.y, worldPositionZ};
  }
  LogWarning("no camera shows a world: nothing can come from anywhere on the screen");
  return {};
}

Routine CurrencyAnimationController::Fly(std::shared_ptr<const Money> money, Vec2 from, Vec2 to,
                                         Ref<Object> pulseTarget) {
  constexpr int most = 20;
  // 7 coins show 7 copies, 500 show 20. FlyTo turns away sums below 1, so there is a first flight
  // to wait for.
  const int count = std::min(money->amount, most);
  TweenHandle first;
  for (int i = 0; i < count; ++i) {
    Object& flying = Object::Copy(money->currency == Currency::gem ? *gemPrefab : *coinPrefab, &Owner());
    flying.position = from;
    flying.SetActive(true);
    TweenHandle flight =
        FlyOne(flying, to).Ended(this, [flying = Ref<Object>(flying)] { flying->Destroy(); });
    if (i == 0) first = flight;
    co_await RealSeconds(spawnInterval);
  }
  co_await Done(first);
  // This makes the number run: Purse::Seen no longer leaves the sum out.
  money.reset();
  AudioManager2::Instance().PlaySFX("coins");
  if (!pulseTarget) co_return;
  // A pulse that still runs is brought to its end first; otherwise the new one would start from a
  // swollen size.
  Tweens::Finish(pulseTarget);
  PunchScale(pulseTarget, {0.5f, 0.5f}, 0.5f).Unscaled();
}

// It jumps out of the heap, hangs there for a moment and is drawn to the purse.
Tween CurrencyAnimationController::FlyOne(Object& flying, Vec2 to) const {
  const float angle = Radians(Dice().Float(0, 360));
  // The root spreads the copies evenly over the ring; a plain draw of the radius would crowd them
  // near the inner edge. Between 40 and 130, the middle draw is 9250 and gives about 96 instead of
  // 85.
  const float radius =
      std::sqrt(Dice().Float(minScatterRadius * minScatterRadius, scatterRadius * scatterRadius));
  const float scatter = Dice().Float(minScatterDuration, maxScatterDuration);
  flying.scale = {0, 0};
  // The fade ends together with the flight: with 0.5 seconds and a start at 0.8, it waits 0.4 and
  // takes the last 0.1.
  return Sequence(flying)
      .Then(MoveBy(flying, {std::cos(angle) * radius, std::sin(angle) * radius}, scatter).With(Ease::outQuad))
      .And(ScaleTo(flying, 1, scatter).With(Ease::outBack))
      .Wait(waitBeforeCollect)
      .Then(MoveTo(flying, to, collectDuration).With(Ease::inBack))
      .And(FadeTo(flying.Get<Image>(), 0, collectDuration * (1 - fadeOutStart))
               .After(collectDuration * fadeOutStart))
      .Unscaled();
}

}  // namespace quorvel
