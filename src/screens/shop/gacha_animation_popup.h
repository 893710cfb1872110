// The screen "gacha-carousel": cards run past the middle, ever slower, until the one that was drawn stops
// there. All of it was booked before, so that whoever closes the game meanwhile has lost nothing.
#pragma once
#include "economy/gacha.h"
#include "engine/media/clip.h"
#include "screens/shop/gacha_reward_effect.h"
#include "screens/shop/gacha_reward_probability_popup.h"

namespace quorvel {

class GachaAnimationPopup : public Page {
 public:
  using OnComplete = std::function<void(const DrawnReward&)>;
  void PlayGachaAnimation(const GachaMaster& master, const DrawnReward& result, OnComplete onComplete = {});
  void Leave();  // once the player has seen it

 private:
  void Frame() override;
  void BuildCards(const GachaMaster& master);
  float PlaceOf(int card) const { return itemWidth / 2 + float(card) * (itemWidth + itemSpacing); }
  void Reveal();

  Ref<Object> carouselContent, itemPrefab, closeButton;
  Ref<Label> titleText, guideText;
  Ref<GachaRewardEffect> gachaRewardEffect;

  float spinDuration = 3, itemWidth = 280, itemSpacing = 20, itemScaleAmount = 1.2f;
  int numRoundsBeforeStop = 3;
  ClipPtr itemPassSound, rewardRevealSound;

  std::vector<Ref<Object>> items;
  std::optional<DrawnReward> result;
  std::shared_ptr<const Money> held;  // purses show it when it is revealed
  OnComplete onComplete;
  int targetIndex = 0;
  float lastPassX = 0;
  bool spinning = false;

  FIELDS(GachaAnimationPopup, Page, carouselContent, itemPrefab, closeButton, titleText, guideText,
         gachaRewardEffect, spinDuration, itemWidth, itemSpacing, itemScaleAmount, numRoundsBeforeStop,
         itemPassSound, rewardRevealSound)
};

}  // namespace quorvel
