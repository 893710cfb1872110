// The player's health in a song, as a rope that both sides pull. Ways to play bring bars of their own that
// draw it otherwise.
#pragma once
#include "engine/draw/label.h"
#include "engine/widgets/image.h"
#include "engine/widgets/slider.h"
#include "stage/map_data.h"

namespace quorvel {

class HealthBar : public Component {
 public:
  // ---- start ----
  virtual void Init();                                                  // to look at, without a song
  void Reset(const MapData& stage, std::optional<float> highest = {});  // half of it; none: the usual one

  // ---- changes ----
  virtual void Decrease(float amount);
  // Health that is above the minimum does not fall below it. Less than 0 heals.
  virtual void Decrease(float amount, int minimumHealth);
  virtual void Increase(int steps);
  virtual void RefillHealth(int percent);
  void RefillFull() { SetPlayerHealth(MAX_HEALTH); }
  void SetPlayerHealth(float value);  // never kills
  void SetMaxHealth(float value);
  virtual void Copy(const HealthBar& other);  // that this one takes the place of
  void ChangeHealthIncreaseRatio(float ratio) { healthIncreaseRatio = ratio; }
  void ResetHealthIncreaseRatio();

  virtual void UpdateBar(bool = false);
  void ShowColors(const Ref<Character>& player, const Ref<Character>& opponent);  // of singers who have any
  float Share() const { return MAX_HEALTH > 0 ? currentHealth / MAX_HEALTH : 0; }

  float currentHealth = 30, MAX_HEALTH = 30;
  float healthIncreaseRatio = 1;  // health for a hit
  Event<> onDie;

  Ref<Image> fillImage;    // the lost part
  Ref<Slider> iconSlider;  // stands where the two parts meet, and carries the icons
  Ref<Image> myIcon, opIcon;
  Ref<Image> myHealthImage, opHealthImage;  // the two parts, for the singers' own colours
  Ref<Label> txtHealth;
  Ref<Object> timeBarTransformPosition;  // the song's time bar comes here

  FIELDS(HealthBar, Component, fillImage, iconSlider, myIcon, opIcon, myHealthImage, opHealthImage, txtHealth,
         timeBarTransformPosition, onDie)

 protected:
  void Created() override;
  void Started() override;

 private:
  void Change(float health);
  void Wince(float damage);  // the player's face does
  void UpdateIcons(const MapData& stage);
};

}  // namespace quorvel
