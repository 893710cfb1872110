#include "lanes/lanes.h"

#include <algorithm>
#include <cmath>

#include "core/debug_log.h"
#include "core/values/setting_controller.h"
#include "engine/motion/tween.h"
#include "lanes/note_object.h"
#include "stage/map_data.h"
#include "stage/placing.h"

namespace quorvel {

Vec3 Lanes::WhereIs(const Ref<Object>& thing) { return thing ? thing->WorldPlacement().Origin() : Vec3(); }

// ---- boards ----

Ref<Board> Lanes::BoardOf(bool isOpponent) const {
  for (auto& board : game_.boards)
    if (board->Has(isOpponent)) return board;
  return game_.boards.empty() ? nullptr : game_.boards[0];
}

std::vector<Ref<Board>> Lanes::PlayedBoards() const {
  std::vector<Ref<Board>> played;
  for (auto& board : game_.boards)
    if (board->IsPlayed()) played.push_back(board);
  return played;
}

// The one with the nearest target, whether boards stand above each other or side by side.
Ref<Board> Lanes::BoardAt(Vec2 place) const {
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

void Lanes::RecordPlaces() {
  for (auto& board : game_.boards) board->RecordPlaces();
}

// Otherwise they would fail in every frame of the song, or in silence.
void Lanes::CheckBoards() {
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

// One that is taller than the scene was laid out for sees more above and below, never less at the sides. A
// scene that plays several songs fits once for each.
void Lanes::FitCameraToScreen(float zoomOut) {
  Ref<Camera> main = game_.mainCamera, stage = game_.mapCamera;
  if (!main || !stage) return;
  if (mainCameraSize == 0) laidOutSize_ = {main->size, stage->size};
  const Vec2 picture = main->PictureSize(), usual = game_.screenShape;
  const float taller = usual.x / usual.y / (picture.x / picture.y);
  const float before = mainCameraSize == 0 ? main->size : mainCameraSize;  // a stage may have zoomed it
  mainCameraSize = main->size = std::clamp(laidOutSize_.x * taller, 3.5f, 10.f) * zoomOut;
  game_.camera.Fit(laidOutSize_.y * taller);
  game_.OnSizeChange(before, mainCameraSize);
}

// Notes come and go beyond the edges of every screen.
void Lanes::OnSizeChange(float before, float now) {
  DebugLog::Log("onSizeChange ", before, " -> ", now);
  const float by = now / before;
  screenSizeRatio *= by;
  for (auto& board : game_.boards) {
    board->Owner().position.y *= by;
    if (board->exit) board->exit->position.y *= by;
    for (auto& lane : board->lanes) lane->position.y *= by;
  }
  game_.UpdateTapAreaPosition(0);
  RecordPlaces();
  if (game_.background) game_.background->scale = game_.background->scale * by;
}

float Lanes::CalculateTapAreaPositionY(const Board& board) const {
  return board.followsSetting ? SettingController::TapAreaPosition(game_.mainCamera.Get()) : board.lineHeight;
}

// Notes in flight hang on their line and move with it.
void Lanes::UpdateTapAreaPosition(float seconds) {
  auto move = [&](const Ref<Object>& targets, float height) {
    Tweens::Stop(targets);
    return MoveYTo(targets, height * screenSizeRatio, seconds);
  };
  for (auto& board : game_.boards) {
    if (!board->line) continue;
    move(board->line, game_.CalculateTapAreaPositionY(*board)).Ended(game_, [this] {
      game_.notes.RefreshTimeMoving();
    });
    if (board->tapArea) move(board->tapArea, board->tapHeight);
    for (auto& lane : board->lanes) lane->position.z = board->line->position.z;
  }
}

// ---- the stage, which a camera of its own draws ----

void Lanes::SetupMapLayer() {
  if (!game_.mapData) return;
  game_.camera.TakeStage();
  UpdateMapSize();
  std::vector<Ref<Object>> skipped;
  if (game_.mapData->animCustomGameOver) skipped.push_back(game_.mapData->animCustomGameOver->Owner());
  SetLayerRecursively(game_.mapData->Owner(), mapLayer, skipped);
  if (!game_.mapCamera) return;
  for (auto& pinned : game_.mapData->Owner().AllInChildren<WorldObjectPositionController>(true))
    pinned->OnUpdatePosition(*game_.mapCamera);
}

void Lanes::UpdateMapSize() {
  if (!game_.mapData) return;
  float size = SettingController::GetMapZoomSetting(game_.songID) * game_.camera.mapBaseScale;
  game_.mapData->Owner().scale = {size, size};
}

void Lanes::SetLayerRecursively(Object& object, int layer, const std::vector<Ref<Object>>& skipped) {
  if (object.tag == "LayerSkip" || std::ranges::find(skipped, Ref<Object>(object)) != skipped.end()) return;
  object.layer = layer;
  for (Object* child : object.Children()) SetLayerRecursively(*child, layer, skipped);
}

}  // namespace quorvel
