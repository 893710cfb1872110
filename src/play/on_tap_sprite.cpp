/*
 * Turns touches on a Collider into taps. Follow looks for a finger that begins on it and keeps to
 * that one until it lifts or slides off; TapDown and Release then fire the events and send
 * messages to the components of messageObject. While taps are ignored, in a pause or after the
 * game is over, fingers are still tracked but nothing is fired.
 */
#include "play/on_tap_sprite.h"

#include "core/debug_log.h"
#include "core/values/setting_controller.h"
#include "engine/driver/engine.h"
#include "engine/widgets/canvas.h"
#include "play/game_controller.h"
#include "play/hits.h"
#include "play/play_flow.h"
#include "play/song_view.h"

namespace quorvel {

REGISTER(OnTapSprite)

void OnTapSprite::Created() {
  area_ = Owner().Get<Collider>();
  if (!area_) LogError(Owner().Path() + " cannot be tapped without a Collider");
}

// A touch that the system has taken away leaves it pressed until the last finger has lifted.
void OnTapSprite::Frame() {
  const auto& touches = Input::The().Touches();
  if (touches.empty()) return Release();
  for (std::size_t i = 0; i < touches.size() && area_; ++i) Follow(touches[i]);
}

// What is gone keeps no finger from the notes behind it.
void OnTapSprite::Disabled() {
  // The finger is dropped without onTapUp.
  finger_ = none;
  if (GameController::THIS) GameController::THIS->hits.RemoveObjectPreventTouchDown(area_);
}

void OnTapSprite::Follow(const Touch& touch) {
  if (touch.phase == Phase::cancelled) return;
  const bool isHere = IsUnder(touch);
  // A finger that slides on from outside does not count, nor does a second one while the first
  // holds.
  if (touch.phase == Phase::began && finger_ == none && isHere) {
    finger_ = touch.id;
    TapDown();
  } else if (touch.id == finger_ && (touch.phase == Phase::ended || !isHere)) {
    Release();
  }
}

bool OnTapSprite::IsUnder(const Touch& touch) const {
  const auto game = GameController::THIS;
  const bool isOnStage = game && game->mapCamera && Owner().layer == SongView::mapLayer;
  // Things of the stage are seen through the map's camera, so the touch must be converted by the
  // same one.
  const Camera* camera = isOnStage ? game->mapCamera.Get() : CameraOf(Owner());
  return camera && area_->Contains(camera->ScreenToWorld(touch.position).Flat());
}

// ---- what follows ----

bool OnTapSprite::IsIgnored() const {
  if (!GameController::THIS) return false;
  const GameState state = GameController::THIS->flow.gameState;
  return (ignoreWhenPauseGame && state == GameState::PAUSE) ||
         (ignoreWhenGameOver && state == GameState::GAME_OVER);
}

void OnTapSprite::TapDown() {
  if (IsIgnored()) return;
  DebugLog::Log("OnMouseDown :: ", Owner().name);
  onTap();
  Send("OnTapSpriteDown");
  if (GameController::THIS && isPreventTouchNoteBehide)
    GameController::THIS->hits.PushObjectPreventTouchDown(area_);
  if (SettingController::isVibration) Vibrate(0.02f);
}

void OnTapSprite::Release() {
  // The finger is let go even if the release is ignored; otherwise a pause in mid-tap would shut
  // out the next finger.
  if (std::exchange(finger_, none) == none || IsIgnored()) return;
  DebugLog::Log("OnMouseUp :: ", Owner().name);
  onTapUp();
  Send("OnTapSpriteUp");
}

void OnTapSprite::Send(const char* message) {
  if (!messageObject) return;
  // Walks a copy, because an answer may add or remove components.
  for (Component* component : std::vector(messageObject->Components()))
    if (auto* answer = ClassInfo::Of(typeid(*component)).FindOperation(message))
      answer->call(*component, Ref<Entity>(*this));
}

}  // namespace quorvel
