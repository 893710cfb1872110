/*
 * Keeps one label in step with the challenge that is being sung. The text is written when the
 * component starts and again on each hit, from the record of the running game.
 */
#include "modes/challenge/challenge_game_controller.h"

#include "engine/draw/label.h"
#include "engine/motion/tween.h"
#include "play/song_result.h"

namespace quorvel {

REGISTER(ChallengeGameController)
REGISTER(ShootingChallengeGameController)
REGISTER(TilesHopChallengeGameController)
REGISTER(ChallengeGameLiveUpdate)

void ChallengeGameLiveUpdate::Started() {
  Show();
  if (auto game = GameController::THIS) game->onHit.Add(this, [this](const Hit&) { Show(); });
}

void ChallengeGameLiveUpdate::Show() {
  const auto game = GameController::THIS;
  const auto errand = game ? ChallengeErrand::Of(game->play) : nullptr;
  // With no game, or a play that is no challenge, the label is left empty.
  if (!errand) return txtChallengeGameInformation->SetText("");
  const ChallengeAchievement& achievement = *errand->PlayingChallengeAchievement;
  const MatchRecorder& record = game->result.SoFar();
  txtChallengeGameInformation->SetText(achievement.GetLiveText(record));
  // Runs on each refresh, so a failed challenge punches the label again with every further hit.
  if (achievement.IsFailed(record)) PunchScale(txtChallengeGameInformation, {0.4f, 0.4f}, 0.6f);
}

}  // namespace quorvel
