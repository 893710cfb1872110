#include "play/health_bar.h"

#include <algorithm>

#include "core/debug_log.h"
#include "economy/active_boosts.h"
#include "engine/motion/tween.h"
#include "play/game_controller.h"
#include "stage/map_data.h"
#include "ui/widgets/image_animate.h"

namespace quorvel {

REGISTER(HealthBar, RefillHealth, SetPlayerHealth, SetMaxHealth, ResetHealthIncreaseRatio)

static constexpr float drawSeconds = 0.5f;

void HealthBar::Created() { ResetHealthIncreaseRatio(); }

void HealthBar::Started() {
  if (!myIcon || !opIcon) DebugLog::LogError("HealthBar: myIcon or opIcon is null");
}

void HealthBar::ResetHealthIncreaseRatio() { healthIncreaseRatio = float(GameConfig.HEALTH_INCREASE_AMOUNT); }

// ==== start ====

void HealthBar::Init() {
  MAX_HEALTH = float(GameConfig.MAX_HEALTH);
  currentHealth = MAX_HEALTH / 2;
  UpdateBar();
}

void HealthBar::Reset(const MapData& stage, std::optional<float> highest) {
  MAX_HEALTH = float(GameConfig.MAX_HEALTH);
  if (stage.maxHealth >= 1) MAX_HEALTH = float(stage.maxHealth);
  if (highest) MAX_HEALTH = *highest;
  MAX_HEALTH *= ActiveBoosts::GetHealthRate();
  Change(MAX_HEALTH / 2);
}

// ==== changes ====

void HealthBar::Change(float health) {
  currentHealth = std::min(health, MAX_HEALTH);
  UpdateBar();
  if (auto game = GameController::THIS) game->OnUpdateHealthBar();
}

void HealthBar::Wince(float damage) {
  if (!myIcon || damage <= 0) return;
  Tweens::Finish(myIcon);
  ShakeTurn(myIcon, 18, 0.35f);
}

void HealthBar::Decrease(float amount) {
  Wince(amount);
  Change(std::max(0.f, currentHealth - amount));
  if (currentHealth <= 0) onDie();
}

void HealthBar::Decrease(float amount, int minimumHealth) {
  if (auto game = GameController::THIS) amount = game->LimitDamage(amount);
  float floor = float(std::min(int(currentHealth), minimumHealth));
  Wince(amount);
  Change(std::max(floor, currentHealth - amount));
  if (currentHealth <= 0) onDie();
}

void HealthBar::Increase(int steps) {
  Change(std::max(0.f, currentHealth + healthIncreaseRatio * float(steps)));
}

void HealthBar::RefillHealth(int percent) {
  Log("REFILL HEALTH");
  Increase(int(MAX_HEALTH * float(percent) / 100));
}

void HealthBar::SetPlayerHealth(float value) { Change(std::max(0.f, value)); }

void HealthBar::SetMaxHealth(float value) {
  MAX_HEALTH = value;
  currentHealth = std::clamp(currentHealth, 0.f, value);
  UpdateBar();
}

void HealthBar::Copy(const HealthBar& other) {
  MAX_HEALTH = other.MAX_HEALTH;
  currentHealth = other.currentHealth;
  UpdateBar();
}

// ==== what is seen ====

void HealthBar::UpdateBar(bool) {
  const float left = Share();
  if (fillImage) {
    Tweens::Stop(fillImage);
    engine::Change(fillImage, &Image::amount, 1 - left, drawSeconds);
  }
  if (iconSlider) {
    Tweens::Stop(iconSlider);
    engine::Change(iconSlider, iconSlider->Value(), left, drawSeconds,
                   [this](float value) { iconSlider->Set(value); });
  }
  if (txtHealth) txtHealth->SetText(std::to_string(int(currentHealth)));
  auto game = GameController::THIS;
  if (!game || !game->mapData) return;
  UpdateIcons(*game->mapData);
  ShowColors(game->mapData->CurrentMyPlayer(), game->mapData->CurrentOpPlayer());
}

void HealthBar::ShowColors(const Ref<Character>& player, const Ref<Character>& opponent) {
  auto show = [](const Ref<Image>& part, const Ref<Character>& singer) {
    if (part && singer && singer->isCustomHealthBarColor) part->color = singer->healthBarColor;
  };
  show(myHealthImage, player);
  show(opHealthImage, opponent);
}

// The face of a singer who holds that share of the health.
struct Face {
  PicturePtr picture;
  const std::vector<PicturePtr>& film;
};
static Face FaceOf(const Character& singer, float share) {
  const float losing = 0.25f, winning = 0.75f;
  if (share <= losing) return {singer.iconDie, singer.iconDieAnimated};
  if (share >= winning) return {singer.iconFull, singer.iconFullAnimated};
  return {singer.icon, singer.iconAnimated};
}

void HealthBar::UpdateIcons(const MapData& stage) {
  auto show = [&](const Ref<Image>& icon, const Ref<Character>& singer, float share) {
    if (!icon || !singer) return;
    const Face face = FaceOf(*singer, share);
    if (auto shown = icon->Owner().Get<ImageAnimate>()) {
      if (!face.film.empty()) shown->spriteList = face.film;
      return;
    }
    const PicturePtr picture = face.picture ? face.picture : singer->icon;
    if (!picture || icon->picture == picture) return;
    icon->picture = picture;
    Tweens::Finish(icon);
    PunchScale(icon, {0.25f, 0.25f}, 0.3f);
  };
  show(myIcon, stage.CurrentMyPlayer(), Share());
  show(opIcon, stage.CurrentOpPlayer(), 1 - Share());
}

}  // namespace quorvel
