/*
 * Opens the panel of a lost song and leads on to the revival popup. Without an animator the singer
 * walks in from his place on the stage, and the button goes on at once. With one, the panel's own
 * parts are hidden, and the button confirms first and waits a second.
 */
#include "hud/game_over_controller.h"

#include "core/texts/text_translator.h"
#include "engine/motion/tween.h"
#include "engine/widgets/canvas.h"
#include "play/death.h"
#include "play/game_controller.h"
#include "play/health.h"
#include "stage/map_data.h"

namespace quorvel {

REGISTER(GameOverController, OnClickNextBtn)

static const char* Excuse() {
  const auto game = GameController::THIS;  // none beside a result
  // Without a game the reason is NONE, which takes the default excuse.
  switch (game ? game->health.deathCause.gameOverReason : GameOverReason::NONE) {
    case GameOverReason::MISS_NOTE: return "That one flew right past me!";
    case GameOverReason::WRONG_NOTE: return "I could have sworn there was a note!";
    case GameOverReason::HURT_NOTE: return "Ouch! Notes can bite?";
    default: return "Who turned off the light?";
  }
}

void GameOverController::Enabled() {
  // Confirm switches this off, so each opening has to restore it.
  Owner().GetOrAdd<Group>().touchable = true;
  for (auto& part : listGameOverObject) part->SetActive(!animator);
  excuse->SetText(Translated(Excuse()));
  auto game = GameController::THIS;
  auto stage = game ? game->mapData : nullptr;
  if (stage) stage->DisableAllInGameTextAnimation();
  auto singer = stage ? stage->CurrentMyPlayer() : nullptr;
  if (!animator && singer) ComeIn(*singer);
}

// ---- the singer ----

void GameOverController::ComeIn(const Character& singer) {
  constexpr float walkTime = 1, popTime = 0.5f, silence = 0.8f;
  sounds->firstDeath();
  After(silence, [this] { sounds->coolStartDeath(); });
  const Object& place = charSprite->Owner();
  // Where the panel has the singer is where the walk ends; it is kept because StandAsOnStage
  // overwrites place and scale.
  const Vec3 middle = place.position;
  const Vec2 size = place.scale;
  StandAsOnStage(singer);
  MoveTo(charSprite, middle, walkTime);
  ScaleTo(charSprite, size, walkTime);
  // Invisible during the walk, the button pops up after 1 second and has its full size at 1.5.
  btnNext->scale = {};
  ScaleTo(btnNext, 1, popTime).After(walkTime).With(Ease::outBack);
}

// The stage has a camera of its own, and a hundred pixels of a drawing are one unit there.
void GameOverController::StandAsOnStage(const Character& singer) {
  const Camera& camera = *GameController::THIS->mapCamera;
  const Placement stage = singer.Owner().WorldPlacement();
  Object& place = charSprite->Owner();
  // From the singer's own space to the stage, to the screen and into the panel.
  auto seen = [&](Vec2 own) { return FromScreen(*place.Parent(), camera.WorldToScreen(stage(own))); };
  const Vec2 foot = seen({0, 0});
  place.position = foot;
  // One pixel of a drawing is 0.01 units on the stage. If that step is 1.5 long in the panel, the
  // scale is 1.5; taking away the foot leaves the length without the position.
  place.scale = {seen({0.01f, 0}).x - foot.x, seen({0, 0.01f}).y - foot.y};
}

// ---- the ways on ----

void GameOverController::Confirm() {
  StopRoutines();  // the panel's music, if it is still to come
  Owner().GetOrAdd<Group>().touchable = false;
  if (animator)
    animator->SetTrigger("Confirm");
  else
    charSprite->Play("cheer");
}

void GameOverController::OnClickNextBtn() {
  if (!animator) return GoOn();
  // Has to come before the wait below, which its StopRoutines would otherwise end.
  Confirm();
  After(1, [this] {
    animator->Owner().SetActive(false);
    GoOn();
  });
}

void GameOverController::GoOn() {
  Owner().SetActive(false);
  // Beside a result there is no game, and closing the panel is all.
  if (GameController::THIS) GameController::THIS->death.CheckAndShowRevivalPopup();
}

}  // namespace quorvel
