/*
 * Lays out the play field: it fits both cameras to the screen, moves the anchors and tap areas by
 * the ratio of that fit, puts the stage into a layer of its own, and finds the target or exit line
 * that a note needs. FitCameraToScreen has to set the tap area's height before it tells of the new
 * size, since the areas are then placed from that height and screenSizeRatio.
 */
#include "play/lanes.h"

#include <algorithm>

#include "core/debug_log.h"
#include "core/game_config.h"
#include "core/setting_controller.h"
#include "engine/motion/tween.h"
#include "play/lane_target.h"
#include "play/note_object.h"
#include "stage/map_data.h"

namespace quorvel {

Vec3 Lanes::WhereIs(const Ref<Object>& thing) { return thing ? thing->WorldPlacement().Origin() : Vec3(); }

void Lanes::RecordTapAreas() {
  tTapAreaPosition = WhereIs(game_.tTapArea);
  tTapArea2Position = WhereIs(game_.tTapArea2);
}

Ref<LaneTarget> Lanes::Target(int lane, bool upward) const {
  Ref<Object> area = game_.GetPerfectArea(upward);
  if (!area || lane < 0 || lane >= std::ssize(area->Children())) return nullptr;
  return area->Children()[std::size_t(lane)]->Get<LaneTarget>();
}

void Lanes::Splash(const BoxBase& note) const {
  if (!SettingController::IsShowNoteSplash) return;
  if (auto target = Target(note.lane, note.isNoteDownToUp)) target->Splash();
}

// With two players y = 0 already belongs to the upper one; otherwise y is not looked at.
bool Lanes::IsUpward(float y) const { return game_.isTwoVimmerMode ? y >= 0 : game_.isNoteDownToUp; }

float Lanes::ExitLine(bool upward) const {
  // A missing second anchor has the place (0, 0, 0), which would let rising notes leave at y = 0,
  // so the first line is used instead.
  return (upward && game_.bottom2Transform ? secondBottomPosition : bottomLinePosition).y;
}

// ---- the screen ----

// Scenes are laid out for a screen of 9 to 16. A taller one sees more above and below, never less at the
// sides.
void Lanes::FitCameraToScreen() {
  Ref<Camera> main = game_.mainCamera, stage = game_.mapCamera;
  if (!main || !stage) return;
  Vec2 picture = main->PictureSize();
  // On a screen of 9 to 20 this is 0.5625 / 0.45 = 1.25, so a play camera of size 5 grows to 6.25.
  // Only the play camera is held between 3.5 and 10.
  float taller = 9.f / 16 / (picture.x / picture.y);
  float before = main->size;
  mainCameraSize = main->size = std::clamp(before * taller, 3.5f, 10.f);
  mapCameraBaseSize = mapCameraRestSize = stage->size = stage->size * taller;
  if (game_.mapData) mapBaseScale = mapZoomFactor = game_.mapData->Owner().scale.x;
  tapAreaPositionY = game_.CalculateTapAreaPositionY();
  game_.OnSizeChange(before, mainCameraSize);
}

static Vec3 Scaled(const Ref<Object>& anchor, float by) {
  if (anchor) anchor->position = anchor->position * by;
  return Lanes::WhereIs(anchor);
}

void Lanes::OnSizeChange(float before, float now) {
  DebugLog::Log("onSizeChange ", before, " -> ", now);
  screenSizeRatio = now / before;
  // Each anchor is scaled from where it stands, then read back in world space: at a ratio of 1.25
  // a height of -4 becomes -5.
  bottomLinePosition = Scaled(game_.bottom1Transform, screenSizeRatio);
  secondBottomPosition = Scaled(game_.bottom2Transform, screenSizeRatio);
  topLinePosition = Scaled(game_.topTransform, screenSizeRatio);
  game_.UpdateTapAreaPosition(0);
  if (game_.background) game_.background->scale = game_.background->scale * screenSizeRatio;
}

// ---- the stage, which a camera of its own draws ----

void Lanes::SetupMapLayer() {
  if (!game_.mapData) return;
  UpdateMapSize();
  std::vector<Ref<Object>> skipped;
  if (game_.mapData->animCustomGameOver) skipped.push_back(game_.mapData->animCustomGameOver->Owner());
  SetLayerRecursively(game_.mapData->Owner(), mapLayer, skipped);
}

void Lanes::UpdateMapSize() {
  if (!game_.mapData) return;
  // Counted from the base and not from the present scale, so that repeated calls do not pile up: a
  // base of 0.5 at zoom 1.2 stays 0.6.
  float size = SettingController::GetMapZoomSetting(game_.songID) * mapBaseScale;
  game_.mapData->Owner().scale = {size, size};
}

void Lanes::SetLayerRecursively(Object& object, int layer, const std::vector<Ref<Object>>& skipped) {
  // Returning before the loop leaves out all that hangs below a skipped object too.
  if (object.tag == "LayerSkip" || std::ranges::find(skipped, Ref<Object>(object)) != skipped.end()) return;
  object.layer = layer;
  for (Object* child : object.Children()) SetLayerRecursively(*child, layer, skipped);
}

void Lanes::ResetTapAreaLayer() {
  for (auto& area : {game_.tTapArea, game_.tTapArea2})
    if (area) SetLayerRecursively(*area, defaultLayer, {});
}

// ---- the lines on which notes are tapped ----

float Lanes::CalculateTapAreaPositionY() const {
  if (game_.IsHasNoteDownToUp()) return GameConfig.LINE_POS_Y;
  return SettingController::TapAreaPosition(game_.mainCamera.Get());
}

void Lanes::LoadTapAreaPositionConfig() {
  tapAreaPositionY = game_.CalculateTapAreaPositionY();
  tapArea2PositionY = GameConfig.PERFECT_LINE_POS_Y;
}

// Notes in flight hang on the line and move with it.
void Lanes::ApplyTapAreaPosition() {
  float y = game_.CalculateTapAreaPositionY();
  // Both heights are taken before the screen's ratio, so they can be compared directly, and an
  // unchanged one moves no notes.
  if (y == tapAreaPositionY) return;
  tapAreaPositionY = y;
  game_.UpdateTapAreaPosition(0);
  game_.RepositionBoxes();
}

void Lanes::UpdateTapAreaPosition(float seconds) {
  if (!game_.tTapArea) return;
  auto move = [&](Ref<Object> area, float y, const char* name) {
    // The name lets a new move replace one still running, so that two tweens do not pull one area
    // to different heights.
    Tweens::Stop(name);
    return MoveYTo(area, y * screenSizeRatio, seconds).Named(name);
  };
  move(game_.tTapArea, tapAreaPositionY, "UpdateTapAreaPosition1").Ended(game_, [this] {
    game_.notes.RefreshTimeMoving();
  });
  for (auto& spawnPoint : game_.defaulBoxPos)
    if (spawnPoint) spawnPoint->position.z = game_.tTapArea->position.z;
  if (game_.IsReverseLayout() && game_.tTapArea2)
    move(game_.tTapArea2, tapArea2PositionY, "UpdateTapAreaPosition2");
}

}  // namespace quorvel
