#include "play/stage_camera.h"

#include <algorithm>
#include <array>

#include "charts/lanes.h"
#include "core/debug_log.h"
#include "core/values/setting_controller.h"
#include "play/game_controller.h"
#include "play/song_screen.h"
#include "stage/action_text.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"
#include "stage/scenery.h"
#include "stage/shakes.h"

namespace quorvel {

static constexpr const char* mapZoom = "MapZoom";
static void Stop(TweenHandle& tween) {
  if (tween) tween->Stop();
}

// ==== the song ====

void StageCamera::Start() {
  if (game_.mapCamera) home_ = game_.mapCamera->Owner().position;
  auto remember = [this](Object& moved) { homes_.push_back({moved, moved.position, moved.rotation}); };
  for (auto& camera : {game_.mainCamera, game_.mapCamera})
    if (camera) remember(camera->Owner());
  if (game_.background) remember(*game_.background);
}

void StageCamera::Return() {
  changeGameSpeed(1);
  FinishSlowMotion();
  Stop(lean_);
  EndZooms();
  for (auto& [object, position, rotation] : homes_) {
    if (!object) continue;
    Tweens::Stop(object);
    object->position = position;
    object->rotation = rotation;
  }
}

void StageCamera::EndZooms() {
  if (lanesBump_) {
    lanesBump_->Stop();
    game_.SwellField(1);
  }
  auto end = [](const Ref<Camera>& camera, float usual) {
    if (!camera) return;
    Tweens::Stop(camera);
    if (usual > 0) camera->size = usual;
  };
  end(game_.mainCamera, lanesCameraSize_);
  end(game_.mapCamera, mapCameraRestSize = mapCameraBaseSize);
  hudRestScale = 1;
  if (const Ref<Object> hud = game_.gameUI ? game_.gameUI->HudContainer() : nullptr) {
    Tweens::Stop(hud);
    hud->scale = {1, 1};
  }
}

void StageCamera::ApplySetting() {
  if (SettingController::IsCameraEffectEnable || !game_.mapData) return;
  Object& stage = game_.mapData->Owner();
  EndShakes(stage);
  if (game_.mainCamera) EndShakes(game_.mainCamera->Owner());
  for (auto& scenery : stage.AllInChildren<Scenery>(true)) scenery->StandStraight();
  EndZooms();
  mapZoomFactor = 1;
  UpdateMapSize();
}

void StageCamera::Fit(float size, float height) {
  home_.y += height - std::exchange(height_, height);
  Stop(lean_);
  game_.mapCamera->Owner().position = home_;
  if (game_.mainCamera) lanesCameraSize_ = game_.mainCamera->size;
  const float zoom = mapCameraBaseSize > 0 ? mapCameraRestSize / mapCameraBaseSize : 1;
  mapCameraBaseSize = size;
  mapCameraRestSize = size * zoom;
  Tweens::Stop(game_.mapCamera);
  if (mapCameraRestSize > 0) game_.mapCamera->size = mapCameraRestSize;
}

void StageCamera::TakeStage() {
  mapBaseScale = game_.mapData->Owner().scale.x;
  mapZoomFactor = 1;
  focusedCharacter = nullptr;
  focusIdleTime = 0;
  UpdateMapSize();
}

void StageCamera::Frame() {
  StartBackgroundZoom();
  focusIdleTime += Time().step;
  const float focusSwitchInterval =
      float(GameConfig.NUM_BPM_CHANGE_FOCUS_CHARACTER) * game_.musicController->timePerBeat;
  if (focusIdleTime > focusSwitchInterval) TurnToOtherSide();
}

void StageCamera::LateFrame() {
  if (isFollowingObject_) FollowObject();
}

void StageCamera::End() { Time().scale = 1; }

// ==== whom it looks at ====

void StageCamera::PanTo(Vec2 place) {
  Tweens::Stop(game_.background);
  MoveTo(game_.background, Vec3(place), cameraFocusTime);
}

static bool IsRightOf(const Character& one, const Ref<Character>& other) {
  return other && one.GetCenterPosition().x > other->GetCenterPosition().x;
}

// The side that faces the other singer.
Vec2 StageCamera::FocusOf(const Character& singer, const MapData& stage, float height) {
  if (auto place = singer.GetFocusTransform()) return place->WorldPlacement().Origin().Flat();
  const bool isOnTheRight = (stage.myPlayer.Get() == &singer && IsRightOf(singer, stage.opPlayer)) ||
                            (stage.opPlayer.Get() == &singer && IsRightOf(singer, stage.myPlayer));
  return {(isOnTheRight ? singer.GetLeftPosition() : singer.GetRightPosition()).x, height};
}

void StageCamera::FocusCharacter(Ref<Character> singer, float height) {
  if (isFocusingObject_ || !game_.background) return;
  focusIdleTime = 0;
  Tweens::Stop(game_.background);
  if (!singer || isFocusLocked || !game_.mapData) {
    MoveXTo(game_.background, 0, cameraFocusTime);
    return;
  }
  focusedCharacter = singer;
  const Vec2 focus = FocusOf(*singer, *game_.mapData, height), now = game_.background->position.Flat();
  PanTo({(now.x - focus.x) * turn, focus.y == 0 ? 0 : now.y - focus.y});
}

void StageCamera::TurnToOtherSide() {
  if (!game_.mapData) return;
  const MapData& stage = *game_.mapData;
  game_.FocusCharacter(focusedCharacter == stage.myPlayer ? stage.opPlayer : stage.myPlayer);
}

void StageCamera::CheckFocusCharacterChange(const BoxBaseData& note, bool isOpponent) {
  if (!game_.mapData) return;
  const MapData& stage = *game_.mapData;
  const double now = Time().now;
  auto turn = [&](const Characters& singers, bool isToOpponent) {
    if (!singers.empty()) game_.FocusCharacter(singers.front());
    lastFocusChangeTime_ = now;
    isFocusOnOpponent_ = isToOpponent;
  };
  if (stage.isUseGfSection && note.gfSection && stage.girlFriendPlayer)
    return turn(stage.GetGirlFriendPlayer(note.note_tag), note.mustHitSection);

  isFocusOnOpponent_ = focusedCharacter && (focusedCharacter == stage.opPlayer ||
                                            std::ranges::count(stage.opPlayers, focusedCharacter) > 0);
  const Characters singing = stage.GetPlayer(note.note_tag);
  const bool isSameTag =
      !focusedCharacter || (!singing.empty() && focusedCharacter->tag == singing.front()->tag);
  if (isSameTag && isFocusOnOpponent_ == isOpponent) return;
  if (now - lastFocusChangeTime_ <= GameConfig.MIN_TIME_CHANGE_FOCUS) return;
  turn(isOpponent ? stage.GetOpPlayer(note.note_tag) : stage.GetMyPlayer(note.note_tag), isOpponent);
}

void StageCamera::LockFocusCharacter() {
  isFocusLocked = true;
  game_.FocusCharacter(nullptr);
}

void StageCamera::FocusObject(Ref<Object> object) {
  if (!object || !game_.background) return;
  focusObject_ = object;
  isFocusingObject_ = true;
  isFollowingObject_ = false;
  focusObjectElapsed_ = 0;
  Tweens::Stop(game_.background);
  const Vec3 place = object->WorldPlacement().Origin(), now = game_.background->position;
  MoveTo(game_.background, Vec3(now.x - place.x, now.y - place.y), cameraFocusTime).Ended(game_, [this] {
    isFollowingObject_ = true;
    if (focusObject_) followedFrom_ = focusObject_->position;
    backgroundFrom_ = game_.background->position;
  });
}

void StageCamera::FollowObject() {
  const bool isOver = focusObjectTime && focusObjectElapsed_ >= *focusObjectTime;
  if (focusObject_ && !isOver) {
    focusObjectElapsed_ += Time().step;
    const Vec3 moved = focusObject_->position - followedFrom_;
    game_.background->position = backgroundFrom_ - moved * game_.background->scale.x;
    return;
  }
  isFocusingObject_ = isFollowingObject_ = false;
  focusObjectTime.reset();
  PanTo({});
}

// ==== zooms ====

static constexpr float farthest = 1e5f;  // from a larger size a float finds no exact way back
static bool IsVisible(float size) { return size > 0 && size < farthest; }

void StageCamera::AddCameraZoom(float zoom, float hudZoom, float seconds) {
  if (!SettingController::IsCameraEffectEnable || !game_.mapCamera) return;
  const float size = mapCameraRestSize * (1 - zoom);
  if (!IsVisible(size)) return;
  Tweens::Stop(game_.mapCamera);
  game_.mapCamera->size = size;
  Change(game_.mapCamera, &Camera::size, mapCameraRestSize, seconds);
  if (hudZoom != 0) AddCameraHudZoom55(hudZoom, seconds, Ease::linear);
}

void StageCamera::SetCameraZoom(float zoom, float seconds, Ease ease) {
  if (zoom == 0 || !SettingController::IsCameraEffectEnable || !game_.mapCamera) return;
  Tweens::Stop(game_.mapCamera);
  mapCameraRestSize = mapCameraBaseSize / zoom;
  if (IsVisible(mapCameraRestSize))
    Change(game_.mapCamera, &Camera::size, mapCameraRestSize, seconds).With(ease);
}

void StageCamera::SetMainCamZoom46(float size, float seconds) {
  if (!SettingController::IsCameraEffectEnable || !game_.mainCamera) return;
  Tweens::Stop(game_.mainCamera);
  if (IsVisible(size)) Change(game_.mainCamera, &Camera::size, size, seconds);
}

void StageCamera::SetMapZoom(float zoom, float seconds) {
  if (!SettingController::IsCameraEffectEnable || !game_.mapData) return;
  mapZoomFactor = zoom + 1;
  HoldMapSize();
  const float size = MapSize();
  if (size < farthest) ScaleTo(game_.mapData->Owner(), size, seconds).Named(mapZoom);
}

void StageCamera::UpdateMapSize() {
  if (!game_.mapData) return;
  HoldMapSize();
  const float size = MapSize();
  if (size < farthest) game_.mapData->Owner().scale = {size, size};
}

// Whatever changes it would end at the size from before.
void StageCamera::HoldMapSize() {
  Tweens::Finish(ShakeOf(game_.mapData->Owner(), Trembling::size));
  Tweens::Stop(mapZoom);
}

float StageCamera::MapSize() const {
  const float usual = mapBaseScale * SettingController::GetMapZoomSetting(game_.songID);
  return mapZoomFactor >= 0 ? mapZoomFactor * usual : -usual / mapZoomFactor;
}

Routine StageCamera::CameraZoomRoutine() {
  const float bpm = game_.musicController ? float(game_.musicController->bpm) : 0;
  if (bpm < 1 || std::exchange(isStartZoomPlayed_, true)) co_return;
  const float seconds = 150 / bpm;  // two beats and a half
  isFocusLocked = true;
  SetCameraZoom(1.4f, 0, Ease::linear);
  co_await EndOfFrame();
  SetCameraZoom(1, seconds, Ease::linear);
  co_await Seconds(seconds);
  isFocusLocked = false;
}

// A zoom that comes meanwhile ends the breath with its way back.
void StageCamera::StartBackgroundZoom() {
  if (!game_.mapCamera || !game_.musicController || Tweens::Running(game_.mapCamera)) return;
  if (!SettingController::IsCameraEffectEnable) return;
  if (game_.musicController->bpm <= 0) return DebugLog::Log("StartBackgroundZoom: currentBpm <= 0");
  const float size = game_.mapCamera->size, halfBeat = 30 / float(game_.musicController->bpm);
  Sequence(game_.mapCamera)
      .Then(Change(game_.mapCamera, &Camera::size, size + size / 30, halfBeat))
      .Then(Change(game_.mapCamera, &Camera::size, size, 2 * halfBeat));
}

// ---- of the interface ----

Ref<Object> StageCamera::Hud() const {
  const bool isZoomed = SettingController::IsCameraEffectEnable && game_.gameUI;
  return isZoomed ? game_.gameUI->HudContainer() : nullptr;
}

// The lanes jump along, but return to their own size: notes must meet them.
void StageCamera::AddCameraHudZoom55(float zoom, float seconds, Ease ease) {
  const Ref<Object> hud = Hud();
  const float size = hudRestScale + zoom;
  if (!hud || !IsVisible(size)) return;
  Tweens::Stop(hud);
  hud->scale = {size, size};
  ScaleTo(hud, hudRestScale, seconds).With(ease);
  Stop(lanesBump_);
  lanesBump_ = Change(game_, 1 + zoom, 1, seconds, [this](float now) { game_.SwellField(now); }).With(ease);
}

void StageCamera::AddCameraHudZoom54(float zoom, float seconds, float returnSeconds, Ease ease) {
  const Ref<Object> hud = Hud();
  const float size = hudRestScale + zoom;
  if (!hud || hudRestScale <= 0 || !IsVisible(size)) return;
  Tweens::Stop(hud);
  Sequence(hud)
      .Then(ScaleTo(hud, size, seconds).With(ease))
      .Then(ScaleTo(hud, hudRestScale, returnSeconds).With(ease));
}

void StageCamera::SetCameraHudZoom54(float scale, float seconds, Ease ease) {
  const Ref<Object> hud = Hud();
  if (scale == 0 || !hud) return;
  Tweens::Stop(hud);
  hudRestScale = scale;
  if (IsVisible(scale)) ScaleTo(hud, scale, seconds).With(ease);
}

// ==== leaning ====

void StageCamera::MoveCameraForLane(int lane) {
  static constexpr std::array<Vec2, Lanes::count> LaneDirection{{{-1, 0}, {0, -1}, {0, 1}, {1, 0}}};
  if (!SettingController::IsCameraMoveEffectEnable || !game_.mapCamera) return;
  Stop(lean_);
  Object& camera = game_.mapCamera->Owner();
  const Vec2 way = lane >= 0 && lane < Lanes::count ? LaneDirection[std::size_t(lane)] : Vec2();
  lean_ = Sequence(camera)
              .Then(MoveTo(camera, camera.position + Vec3(way * laneCameraMoveDistance), laneCameraMoveTime)
                        .With(Ease::outQuad))
              .Then(MoveTo(camera, home_, laneCameraReturnTime).With(Ease::inOutQuad));
}

void StageCamera::ResetLaneCameraMoves() {
  if (!game_.mapCamera) return;
  Stop(lean_);
  lean_ = MoveTo(game_.mapCamera->Owner(), home_, laneCameraReturnTime).With(Ease::inOutQuad);
}

// ==== trembling ====

void StageCamera::ScreenShake(const std::string& stage, const std::string& lanes, bool position,
                              bool rotation, bool scale) {
  // The stage ends as large and as straight as it was.
  if (scale && !stage.empty()) Tweens::Finish(mapZoom);
  if (rotation && !stage.empty()) Tweens::Finish(Scenery::leaning);
  if (game_.mapData) Shake(game_.mapData->Owner(), stage, position, rotation, scale);
  if (game_.mainCamera) Shake(game_.mainCamera->Owner(), lanes, position, rotation, scale);
}

void StageCamera::Shake(Object& what, const std::string& text, bool position, bool rotation, bool scale) {
  const ActionText by(text, "seconds,strength", ',');
  const float seconds = by.Number(0, 0), strength = by.Number(1, 0);
  if (!SettingController::IsCameraEffectEnable || seconds <= 0 || strength == 0) return;
  if (position) ShakeAnew(what, Trembling::place, strength, seconds);
  if (rotation) ShakeAnew(what, Trembling::turn, strength * 90, seconds);
  if (scale) ShakeAnew(what, Trembling::size, strength, seconds);
}

// ==== time ====

void StageCamera::LetTimeRun() { Time().scale = gameSpeed * (isSlow_ ? 0.5f : 1); }

void StageCamera::SetSlowMotionInTime(int seconds) {
  SetSlow(true);
  slowEnds_ = game_.After(float(seconds), [this] { SetSlow(false); });
}

void StageCamera::SetSlow(bool on) {
  if (slowEnds_) slowEnds_->Stop();
  isSlow_ = on;
  LetTimeRun();
}

bool StageCamera::changeGameSpeed(float speed) {
  if (!(speed > 0) || speed == gameSpeed) return false;
  gameSpeed = speed;
  LetTimeRun();
  if (game_.musicController && game_.musicController->musicPlayer)
    game_.musicController->musicPlayer->ChangePlaybackSpeed(speed);
  return true;
}

}  // namespace quorvel
