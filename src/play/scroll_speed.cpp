#include "play/scroll_speed.h"

#include <algorithm>
#include <cmath>

#include "core/debug_log.h"
#include "economy/active_boosts.h"
#include "play/game_controller.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"

namespace quorvel {

static bool IsSpeed(float speed) { return std::isfinite(speed) && speed > 0; }  // notes arrive with it

static float OwnSpeed(const GameController& game) {
  const auto music = game.musicController;
  return music && music->levelData ? music->levelData->offsetSpeed : 0;
}

float ScrollSpeed::GetStartSpeed() const {
  float start = (baseBoxSpeed + OwnSpeed(game_)) * speedMultiple * ActiveBoosts::GetSpeedRate();
  if (!IsSpeed(start)) start = baseBoxSpeed;
  if (!game_.mapData) return start;
  const float least = game_.mapData->mapDataConfigV2.GetCurrentConfig(game_.play.difficulty).minSpeed;
  return std::max(start, least * baseBoxSpeed);
}

float ScrollSpeed::GetMaxSpeedRate() const {
  const float usual = GameConfig.DEFAULT_BOX_SPEED;
  const SongPtr& song = game_.play.song;
  const float hell = song ? song->GetSpeedMultiple(Difficulty::hell) : 1;
  const float boosted = (usual + OwnSpeed(game_)) * hell * GameConfig.BOOST_SPEED_UP_RATE;
  return ToOneDecimal(std::max(boosted, usual * float(GameConfig.HELL_MODE_MIN_SPEED)) / usual);
}

void ScrollSpeed::Take(float speed) {
  boxSpeed = speed;
  game_.OnSpeedChange();
}

void ScrollSpeed::ChangeSpeed(float to) {
  if (!IsSpeed(to)) return;
  change_.reset();
  Take(to);
}

void ScrollSpeed::Ease(float to, float seconds) {
  DebugLog::Log("Change scroll speed from ", boxSpeed, " to ", to, " in ", seconds);
  if (IsSpeed(to)) change_ = {boxSpeed, to, seconds};
}

void ScrollSpeed::ChangeScrollSpeed(float multiple, float seconds) {
  const float to = GetStartSpeed() * multiple;
  const float least = std::abs(to - boxSpeed) / GameConfig.MIN_TIME_CHANGE_SPEED_RATIO;
  Ease(to, std::max(seconds, least));
}

void ScrollSpeed::AddScrollSpeed(float by, float seconds) {
  seconds <= 0 ? ChangeSpeed(boxSpeed + by) : Ease(boxSpeed + by, seconds);
}

void ScrollSpeed::Frame() {
  if (!change_) return;
  change_->passed += Time().step;
  const Change now = *change_;
  if (now.passed >= now.seconds) return ChangeSpeed(now.to);
  Take(now.from + now.passed / now.seconds * (now.to - now.from));
}

}  // namespace quorvel
