#include "lanes/board_layout.h"

#include <algorithm>
#include <cmath>

#include "core/debug_log.h"
#include "core/values/game_config.h"
#include "core/values/setting_controller.h"
#include "engine/motion/tween.h"
#include "lanes/board.h"
#include "lanes/lane_game_controller.h"
#include "play/play_flow.h"
#include "play/scroll_speed.h"
#include "play/song_view.h"

namespace quorvel {

// ---- boards ----

Ref<Board> BoardLayout::BoardOf(bool isOpponent) const {
  for (auto& board : game_.boards)
    if (board->Has(isOpponent)) return board;
  return game_.boards.empty() ? nullptr : game_.boards[0];
}

std::vector<Ref<Board>> BoardLayout::PlayedBoards() const {
  std::vector<Ref<Board>> played;
  for (auto& board : game_.boards)
    if (board->IsPlayed()) played.push_back(board);
  return played;
}

// The one with the nearest target, whether boards stand above each other or side by side.
Ref<Board> BoardLayout::BoardAt(Vec2 place) const {
  Ref<Board> nearest;
  float least = 0;
  for (auto& board : PlayedBoards()) {
    const int lane = board->NearestLane(place.x);
    if (lane < 0) continue;
    const float distance = std::hypot(board->LaneX(lane) - place.x, board->tapY - place.y);
    if (nearest && distance > least) continue;
    nearest = board;
    least = distance;
  }
  return nearest;
}

void BoardLayout::RecordPlaces() {
  for (auto& board : game_.boards) board->RecordPlaces();
}

// Otherwise they would fail in every frame of the song, or in silence.
void BoardLayout::CheckBoards() {
  auto isFree = [&](bool isOpponent) {
    return std::ranges::none_of(game_.boards, [=](auto& board) { return board->Has(isOpponent); });
  };
  for (auto& board : std::exchange(game_.boards, {})) {
    if (!board) continue;  // its template has said why
    const bool getsNotes = (board->Has(false) && isFree(false)) || (board->Has(true) && isFree(true));
    const std::string missing =
        getsNotes ? board->Missing() : "a \"side\" whose notes go to no board before it";
    if (missing.empty())
      game_.boards.push_back(board);
    else
      LogError(board->Owner().Path() + ": a board needs " + missing + ". This one is left out");
  }
}

// ---- the screen ----

// Notes come and go beyond the edges of every screen.
void BoardLayout::OnSizeChange(float before, float now) {
  const float by = now / before;
  for (auto& board : game_.boards) {
    board->Owner().position.y *= by;
    if (board->exit) board->exit->position.y *= by;
    for (auto& lane : board->lanes) lane->position.y *= by;
  }
  game_.UpdateTapAreaPosition(0);
  RecordPlaces();
}

float BoardLayout::CalculateTapAreaPositionY(const Board& board) const {
  if (!board.followsSetting) return board.lineHeight;
  const float wanted = board.rises ? GameConfig.PERFECT_LINE_POS_Y
                                   : SettingController::TapAreaPosition(game_.mainCamera.Get());
  // On a wide screen the words of the song and the score line are below.
  return game_.view.isWide ? std::max(wanted, -3.1f) : wanted;
}

// Notes in flight hang on their line and move with it.
void BoardLayout::UpdateTapAreaPosition(float seconds) {
  auto move = [&](const Ref<Object>& targets, float height) {
    Tweens::Stop(targets);
    return MoveYTo(targets, height * game_.view.screenSizeRatio, seconds);
  };
  for (auto& board : game_.boards) {
    if (!board->line) continue;
    move(board->line, game_.CalculateTapAreaPositionY(*board)).Ended(game_, [this] { RefreshTimeMoving(); });
    if (board->tapArea)
      move(board->tapArea, board->followsSetting ? GameConfig.LINE_POS_Y : board->tapHeight);
    for (auto& lane : board->lanes) lane->position.z = board->line->position.z;
  }
}

void BoardLayout::RefreshTimeMoving() {
  RecordPlaces();
  float distance = 0;
  for (auto& board : game_.boards)
    distance = std::max(distance, std::abs(board->Way().Past(board->entryY, board->lineY)));
  if (distance > 0 && game_.speed.boxSpeed > 0) game_.flow.clock.timeMoving = distance / game_.speed.boxSpeed;
}

// They slide to their places from outside of the screen.
void BoardLayout::Show(bool shown) {
  for (auto& board : game_.boards)
    for (auto& targets : {board->line, board->tapArea}) {
      if (!targets || targets->IsActive() == shown) continue;
      const float outside = targets->position.y > 0 ? 10 : -10;
      if (shown) targets->position.y = outside;
      targets->SetActive(shown);
    }
  if (shown) game_.UpdateTapAreaPosition(0.5f);
}

}  // namespace quorvel
