#include "hud/key_hints.h"

#include <cmath>

#include "core/values/player_data.h"
#include "engine/draw/group.h"
#include "engine/draw/label.h"
#include "engine/input/keys.h"
#include "engine/input/window_input.h"
#include "engine/motion/tween.h"
#include "engine/widgets/canvas.h"
#include "lanes/board.h"
#include "lanes/board_layout.h"
#include "lanes/lane_game_controller.h"
#include "play/game_input_manager.h"
#include "ui/widgets/wide.h"

namespace quorvel {

REGISTER(KeyHints)

void KeyHints::Started() {
  constexpr int firstSongs = 3;
  const auto game = LaneGameController::THIS;
  const bool isKnown = PlayerData::GetNumberTimePlaySong() >= firstSongs && game && !game->AreTwoPlaying();
  if (WindowInput::isTouched || !game || isKnown) return Owner().SetActive(false);
  FirstHint::Started();
}

void KeyHints::Ask(int lane) {
  EndAsking();
  if (std::size_t(lane) >= caps.size()) return;
  isNeeded = true;
  Show();
  const Ref<Object> cap = caps[std::size_t(lane)];
  Sequence(this)
      .Then(ScaleTo(cap, 1.5f, 0.25f).With(Ease::outBack))
      .Then(ScaleTo(cap, 1, 0.35f).With(Ease::inOutQuad))
      .Loop();
}

void KeyHints::EndAsking() {
  isNeeded = false;
  Tweens::Stop(this);
  for (auto& cap : caps) cap->scale = {1, 1};
}

bool KeyHints::IsForOpponent() const {
  const auto game = LaneGameController::THIS;
  const auto played = game ? game->lanes.PlayedBoards() : std::vector<Ref<Board>>();
  return std::size_t(board) < played.size() && played[std::size_t(board)]->IsForHands(true);
}

Vec2 KeyHints::BesideScore(const Object& cap, Vec2 place) const {
  if (!score || !score->IsActiveInScene()) return place;
  constexpr float aside = 122, line = 52;  // from the middle of a score of six digits
  const Vec2 middle = FromScreen(*cap.Parent(), ToScreen(*score, {0, 0}));
  const float away = place.x - middle.x;
  if (std::abs(place.y - middle.y) < line && std::abs(away) < aside)
    place.x = middle.x + std::copysign(aside, away);
  return place;
}

void KeyHints::Place() {
  const auto game = LaneGameController::THIS;
  if (!game) return;
  const auto played = game->lanes.PlayedBoards();
  if (std::size_t(board) >= played.size()) return;
  const Board& on = *played[std::size_t(board)];
  // In wide windows the words of a song stand below them, and a little higher where it is laid out for those.
  const float nearer = !IsWide(Owner()) ? 1 : game->screenShape.x > game->screenShape.y ? 0.54f : 0.79f;
  const float away = nearer * distance * on.Way().Facing().y * std::abs(on.size);
  const auto& mappings = JOV::GameInputManager::Instance();
  const auto& keys = board == 0 ? mappings.KeyboardMappings() : mappings.EditorControllerMappings();
  for (std::size_t lane = 0; lane < std::min(caps.size(), keys.size()); ++lane) {
    const Vec3 place{on.LaneX(int(lane)), on.tapY - away};
    const Vec2 below = FromScreen(*caps[lane]->Parent(), game->mainCamera->WorldToScreen(place));
    caps[lane]->position = Vec3(BesideScore(*caps[lane], below));
    caps[lane]->Find("Text")->Get<Label>()->SetText(KeySign(keys[lane]));
  }
}

}  // namespace quorvel
