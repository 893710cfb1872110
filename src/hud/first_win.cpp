/*
 * Runs the medal scene as one routine: the giver's gesture, the medal's rise, its glow, then the
 * coins, if any were won, and a last pause before the object hides. It needs the play outcome to
 * be set beforehand.
 */
#include "hud/first_win.h"

#include "core/sounds/audio_manager2.h"
#include "engine/assets/assets.h"
#include "engine/draw/label.h"
#include "engine/motion/tween.h"
#include "play/data_transaction.h"
#include "ui/money/currency_animation_controller.h"
#include "ui/money/purse.h"

namespace quorvel {

REGISTER(FirstWin, End)

void FirstWin::Load(const std::string&, std::function<void()>) {
  Owner().SetActive(true);
  Run(HandOver());
}

void FirstWin::End() { Owner().SetActive(false); }

Routine FirstWin::HandOver() {
  const PlayOutcome& outcome = *DataTransaction::Instance().outcome;
  const int earned = outcome.wonWeek ? outcome.wonWeek->coins : 0;
  // Held back before the first wait and released once the coins are flying, so the purse does not
  // run ahead of them. With nothing earned, the hold lasts until the routine is done.
  auto toCome = Purse::HoldBack({Currency::coin, earned});
  medal->picture = Assets::Load<Picture>("ui/ratings/" + std::string(NameOf(outcome.ratingLevel)));
  co_await Seconds(0.2f);
  giver->Play("Yay");
  AudioManager2::Instance().PlaySFX("ratingIn");
  // The glow and its sound wait until the medal has arrived.
  co_await Done(Rise());
  AudioManager2::Instance().PlaySFX("ratingGreat");
  glory->SetActive(true);
  if (earned > 0) {
    coins->SetText("+" + std::to_string(earned));
    coins->Owner().Parent()->SetActive(true);
    CurrencyAnimationController::Instance().PlayCoinAnimation(earned, coins->Owner());
    toCome.reset();
  }
  co_await Seconds(1.15f);
  End();
}

// Out of her hand to where everybody sees it.
Tween FirstWin::Rise() {
  constexpr float seconds = 0.7f;
  Object& object = medal->Owner();
  // The medal's place in the scene is its goal, so it is noted before the medal moves to the hand.
  const Vec2 place = object.position.Flat(), size = object.scale;
  object.position = hand->position;
  object.scale = size * 0.2f;
  object.SetActive(true);
  // All three run together. Steady across but fast at first upwards, the medal flies in a curve
  // while it grows from a fifth of its size.
  return Sequence(object)
      .Then(MoveXTo(object, place.x, seconds).With(Ease::linear))
      .And(MoveYTo(object, place.y, seconds).With(Ease::outQuad))
      .And(ScaleTo(object, size, seconds).With(Ease::outBack));
}

}  // namespace quorvel
