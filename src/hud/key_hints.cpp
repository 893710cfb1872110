#include "hud/key_hints.h"

#include "engine/draw/group.h"
#include "engine/draw/label.h"
#include "engine/input/keys.h"
#include "engine/input/window_input.h"
#include "engine/motion/tween.h"
#include "engine/objects/clock.h"
#include "engine/widgets/canvas.h"
#include "play/game_controller.h"
#include "play/game_input_manager.h"

namespace quorvel {

REGISTER(KeyHints)

void KeyHints::Started() {
  auto game = GameController::THIS;
  if (!game || WindowInput::hasTouchScreen) return Owner().SetActive(false);
  Owner().GetOrAdd<Group>().opacity = 0;
  game->onGameStart.Add(this, [this] { Run(Tell()); });
}

void KeyHints::Place() const {
  const auto game = GameController::THIS;
  const auto board = game->lanes.BoardOf(false);
  if (!board) return;
  const float below = 0.95f * board->Way().Facing().y;
  const auto& keys = JOV::GameInputManager::Instance().KeyboardMappings();
  for (std::size_t lane = 0; lane < std::min(caps.size(), keys.size()); ++lane) {
    const Vec3 place{board->LaneX(int(lane)), board->tapY - below};
    caps[lane]->position = FromScreen(*caps[lane]->Parent(), game->mainCamera->WorldToScreen(place));
    caps[lane]->Find("Text")->Get<Label>()->SetText(KeySign(keys[lane]));
  }
}

Routine KeyHints::Tell() {
  Place();
  auto& all = Owner().GetOrAdd<Group>();
  FadeTo(all, 1, 0.3f);
  const double leastTime = Time().now + 6;
  co_await Until([game = GameController::THIS, leastTime] {
    const bool isLesson = game && game->flow.gameState == GameState::PAUSE_TUTORIAL;
    if (!game || (!game->isPlaying() && !isLesson)) return true;
    const ScoreCard& card = game->scoring.card;
    const bool hasHit = card.perfectCount + card.goodCount + card.coolCount + card.badCount > 0;
    return hasHit && Time().now > leastTime;
  });
  FadeTo(all, 0, 0.3f);
}

}  // namespace quorvel
