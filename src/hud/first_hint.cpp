/*
 * Keeps the hint invisible until the game's start signal, then fades it in, places it again while
 * waiting and fades it out once IsOver agrees. The label it replaces is off in the meantime.
 */
#include "hud/first_hint.h"

#include "engine/draw/group.h"
#include "engine/motion/tween.h"
#include "engine/objects/clock.h"
#include "play/game_controller.h"
#include "play/play_flow.h"
#include "play/scoring.h"

namespace quorvel {

REGISTER(FirstHint)

void FirstHint::Started() {
  auto game = GameController::THIS;
  if (!game) return Owner().SetActive(false);
  Owner().GetOrAdd<Group>().opacity = 0;
  game->onGameStart.Add(this, [this] { Show(); });
}

void FirstHint::Show() {
  // Two tellings at once would both fade the same group.
  if (told_) told_->Stop();
  told_ = Run(Tell());
}

bool FirstHint::IsOver(bool wasRead) const {
  const auto game = GameController::THIS;
  const bool isLesson = game && game->flow.gameState == GameState::PAUSE_TUTORIAL;
  // Outside play the hint ends at once, unless a tutorial pause is holding the song.
  if (!game || (!game->isPlaying() && !isLesson)) return true;
  const ScoreCard& card = game->scoring.CardOf(IsForOpponent());
  const bool hasHit = card.perfectCount + card.goodCount + card.coolCount + card.badCount > 0;
  return hasHit && wasRead && !isNeeded;
}

Routine FirstHint::Tell() {
  if (insteadOf) insteadOf->SetOn(false);
  constexpr float fade = 0.3f;
  auto& all = Owner().GetOrAdd<Group>();
  FadeTo(all, 1, fade);
  // A hit after 2 seconds leaves the hint up until 6 have passed; a first hit after 9 ends it
  // then, unless isNeeded holds it. Misses do not count.
  const double leastTime = Time().now + 6;
  co_await Until([this, leastTime] {
    Place();
    return IsOver(Time().now > leastTime);
  });
  FadeTo(all, 0, fade);
  co_await Seconds(fade);
  if (insteadOf) insteadOf->SetOn(true);
}

}  // namespace quorvel
