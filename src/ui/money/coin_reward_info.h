// What a song or a week has earned: coins, which one ad can multiply, and tickets for lucky draws.
#pragma once
#include "content/item_master.h"
#include "economy/wallet.h"
#include "engine/widgets/button.h"

namespace engine {
class Label;
}

namespace quorvel {

// All of it is booked before it is shown: the coins only fly from here into the purse.
// While an ad is offered, a needle sweeps over a wheel of factors, and the tap decides which one it is.
class CoinRewardInfo : public Component {
 public:
  void HoldBack(int coins);  // the purse does not show them before this panel does
  void SetInfo(int coins);
  void SetItemRewardInfo(const std::vector<GachaItemData>& items);
  void OnBoostCoin();
  void OnClickGacha();

 private:
  void Created() override { PaintWheel(); }
  void PaintWheel();
  void StartBoostSlider();
  void OnBoostSliderMoved(float to);
  void OnBoostAdSuccess(int coins);

  Ref<Label> coinText;
  Ref<Object> boost;  // the offer: the wheel, and the button below it
  Ref<Button> boostCoinButton;
  Ref<Label> boostCoinText;     // the factor at the needle
  Ref<Object> boostCoinSlider;  // the needle. It points to the left at the start of the wheel
  Ref<Image> wheelPart;         // copied for each factor
  std::vector<Ref<Object>> listItemReward;
  std::vector<Ref<Image>> listItemRewardIcon;
  std::vector<Ref<Label>> listItemRewardNum;
  Ref<Object> buttonGacha, forDraws;  // the way to the draws, and a word for their tickets
  Event<> OnBoostCoinCallback;        // an ad has multiplied the coins

  std::shared_ptr<const Money> held;
  int shownCoins = 0;
  float sliderPosition = 0;  // from 0 to 1
  bool isCoinBoosted = false;

  FIELDS(CoinRewardInfo, Component, coinText, boost, boostCoinButton, boostCoinText, boostCoinSlider,
         wheelPart, listItemReward, listItemRewardIcon, listItemRewardNum, buttonGacha, forDraws,
         OnBoostCoinCallback)
};

}  // namespace quorvel
