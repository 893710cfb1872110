#include "modes/tiles_hop/player.h"

#include <algorithm>

#include "charts/lanes.h"
#include "core/values/game_config.h"
#include "core/values/setting_controller.h"
#include "engine/objects/clock.h"
#include "modes/tiles_hop/hop.h"

namespace quorvel::TilesHop {

REGISTER(Player)

// ==== when it runs ====

void Player::StartMoving() {
  isMoving = true;
  sensitivity_ = SettingController::PlayerSensitivity;
}

void Player::StopMoving() {
  if (std::exchange(isMoving, false)) fall_ = {.along = SpeedMoving};
}

void Player::Reset(float songTime) {
  songTime_ = songTime;
  Revive();
}

void Player::Revive() {
  isMoving = false;
  fall_.reset();
  dragged_ = 0;
  draggedFrom_ = lateralX_ = road->From().At().x;
  songTime_ = std::min(songTime_, road->From().plan.timePlay);
  Show();
  jumpingPart->scale = {baseSize, baseSize};
}

// ==== hands ====

void Player::ReadHands() {
  steering_.Frame();
  const bool isDragging = steering_.isHeld && !steering_.lane;
  dragged_ = isDragging ? dragged_ + steering_.moved.x : 0;
  if (!isDragging) draggedFrom_ = lateralX_;
}

// A key leads to the platform that shows its arrow, and those for left and right to whatever lies there.
static bool Leads(int key, const Platform& to, float x) {
  enum { left, down, up, right };
  const float way = to.At().x - x;
  return key == Lanes::Of(to.plan.NoteID()) || (key == left && way < 0) || (key == right && way > 0);
}

// One that is early for the hop after this one leads there. Long before a platform comes, nobody can be
// wrong.
std::optional<int> Player::PressedAstray() const {
  constexpr float soon = 1;
  const Platform &to = road->To(), &then = *road->platforms[2];
  const bool isDue = to.plan.noteData && to.plan.timePlay - songTime_ < soon && !GameConfig.AUTO_PLAY;
  if (!isDue || !steering_.lane || steering_.pressed == 0) return std::nullopt;
  const int key = *steering_.lane;
  return Leads(key, to, lateralX_) || Leads(key, then, to.At().x) ? std::nullopt : std::optional(key);
}

// None: it stays where it is.
std::optional<float> Player::Wanted() const {
  const Platform& to = road->To();
  if (GameConfig.AUTO_PLAY) return to.At().x;
  if (steering_.lane) return Leads(*steering_.lane, to, lateralX_) ? std::optional(to.At().x) : std::nullopt;
  const auto seen = [&](float x) { return mainCamera->WorldToScreen({x, Owner().position.y}).x; };
  if (!steering_.isHeld) return std::nullopt;
  return draggedFrom_ + dragged_ / (seen(1) - seen(0)) * sensitivity_;
}

// ==== its way ====

bool Player::MoveUntil(float songTime) {
  const float next = road->To().plan.timePlay;
  const bool arrives = isMoving && next <= songTime;
  const float now = arrives ? next : songTime;
  if (const auto wanted = Wanted())
    lateralX_ = Steered(lateralX_, *wanted, std::clamp(now - songTime_, 0.f, 1.f),
                        steering_.lane ? leftByKey : leftByFinger);
  songTime_ = now;
  if (!arrives) Show();
  return arrives;
}

void Player::Land(const Platform& on) {
  hitEffect->Owner().position = on.Owner().position;
  hitEffect->Play();
}

void Player::Show() {
  const Platform &from = road->From(), &to = road->To();
  const Hop hop{from.At(), to.At()};
  const float y = isMoving ? std::max(songTime_ * SpeedMoving, hop.from.y) : hop.from.y;
  height_ = hop.Height(y, jumpHeigh);
  Owner().position.y = y;
  const float flight = to.plan.timePlay - from.plan.timePlay;
  tail->rate = isMoving && flight > 1.5f ? 60 : 14;
  Place();
}

void Player::Place() {
  const Vec2 at{lateralX_, height_};
  jumpingPart->position = {lateralX_, 0, -height_};
  shadow->position.x = lateralX_;
  const float size = 1 / (1 + height_ * 0.12f);
  shadow->scale = {size, size};
  Stretch({at.x - lastBallPosition_.x, at.y - lastBallPosition_.y});
  lastBallPosition_ = at;
}

// It grows long on its way and thin across it, as far as that is seen from behind.
void Player::Stretch(Vec2 moved) {
  const float step = Time().step;
  if (step <= 0) return;
  moved = moved * (1 / (60 * step));
  const float across = moved.Length(), ahead = isMoving ? SpeedMoving / 60 : 0;
  const float way = std::hypot(across, ahead) * scaleMultiplyer;
  const float thin = std::clamp(baseSize - way, 0.4f, 2.f), longer = std::clamp(baseSize + way, 0.4f, 3.f);
  const float seen = across > 0 ? across / std::hypot(across, ahead) : 0;
  jumpingPart->scale = {thin, Between(thin, longer, seen)};
  const float degrees = across > 0 ? Degrees(std::atan2(moved.y, moved.x)) - 90 : 0;
  jumpingPart->rotation = degrees;
  look->rotation = -degrees;
}

void Player::Frame() {
  if (!fall_) return;
  constexpr float gravity = 40, bounce = 0.5f, friction = 1.6f;
  const float step = Time().step;
  fall_->speed -= gravity * step;
  height_ += fall_->speed * step;
  if (height_ < 0) {
    height_ = 0;
    fall_->speed *= -bounce;
  }
  fall_->along *= std::exp(-friction * step);
  Owner().position.y += fall_->along * step;
  Place();
}

}  // namespace quorvel::TilesHop
