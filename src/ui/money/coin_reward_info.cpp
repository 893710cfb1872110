/*
 * Shows earned coins and tickets, and lets an ad multiply the coins. SetInfo writes the sum, sends
 * the coins flying and starts the needle, whose tween keeps sliderPosition. OnBoostCoin stops it,
 * takes the factor found there and asks for an ad; the extra coins go into the wallet before
 * OnBoostAdSuccess shows them. HoldBack has to come before SetInfo, which lets go of what was
 * held.
 */
#include "ui/money/coin_reward_info.h"

#include <algorithm>

#include "ads/analytics.h"
#include "core/texts/text_utils.h"
#include "core/values/game_config.h"
#include "core/values/reward_amount.h"
#include "economy/gacha.h"
#include "engine/draw/label.h"
#include "engine/motion/tween.h"
#include "engine/widgets/canvas.h"
#include "ui/money/currency_animation_controller.h"
#include "ui/money/purse.h"
#include "ui/popups/common_popup.h"
#include "ui/popups/rewarded_ad.h"
#include "ui/scenes/screens.h"

namespace quorvel {

REGISTER(CoinRewardInfo, OnBoostCoin, OnClickGacha)

// ---- coins ----

void CoinRewardInfo::HoldBack(int coins) { held = Purse::HoldBack({Currency::coin, coins}); }

void CoinRewardInfo::SetInfo(int coins) {
  if (isCoinBoosted) return;  // it is told again when its screen comes back
  shownCoins = coins;
  coinText->SetText("+" + std::to_string(coins));
  CurrencyAnimationController::Instance().PlayCoinAnimation(coins, coinText->Owner());
  // Let go only now: the flight has taken a hold of its own, so the purse does not jump up before
  // the coins land.
  held.reset();
  const bool isOffered = GameConfig.GET_MORE_COIN_BY_ADS_ENABLE >= 1;
  boost->SetActive(isOffered);
  if (isOffered) StartBoostSlider();
}

// ---- the wheel ----

static float FactorAt(float position) {
  const auto& factors = GameConfig.LIST_COIN_BOOST_RATE_BY_ADS;
  if (factors.empty()) return GameConfig.COIN_BOOST_RATE_BY_ADS;
  // With 4 factors a position of 0.6 gives 2.4, so index 2. At 1 it would be 4, one past the end,
  // and is kept at 3.
  return factors[std::min(std::size_t(position * float(factors.size())), factors.size() - 1)];
}

static Color ColorOf(float factor) {
  static const Color colors[] = {
      {0.54f, 0.36f, 0.84f}, {0.25f, 0.61f, 1}, {1, 0.42f, 0.53f}, {1, 0.75f, 0.24f}};
  // A factor of 3.5 gives 3 - 2 = 1, the second colour. Whatever is below 3 takes the first, and
  // from 5 on the last.
  return colors[std::clamp(int(factor) - 2, 0, 3)];  // from x2 to x5
}

// Half a disc from the left to the right. Each part lies on the longer ones behind it.
void CoinRewardInfo::PaintWheel() {
  const int parts = int(GameConfig.LIST_COIN_BOOST_RATE_BY_ADS.size());
  // The longest is copied first. With 4 factors the amounts are 0.5, 0.375, 0.25 and 0.125 of the
  // full circle.
  for (int part = parts; part > 0; --part) {
    Image& shown = *Object::Copy(wheelPart->Owner(), wheelPart->Owner().Parent()).Get<Image>();
    shown.amount = 0.5f * float(part) / float(parts);
    shown.color = ColorOf(GameConfig.LIST_COIN_BOOST_RATE_BY_ADS[std::size_t(part) - 1]);
    shown.Owner().SetActive(true);
  }
}

void CoinRewardInfo::StartBoostSlider() {
  boostCoinButton->usable = true;
  // A sweep that still runs would pull at the same needle.
  Tweens::Stop(this);
  Change(this, 0.f, 1.f, 1.5f, [this](float to) { OnBoostSliderMoved(to); })
      .With(Ease::inOutSine)
      .ThereAndBack();
}

void CoinRewardInfo::OnBoostSliderMoved(float to) {
  sliderPosition = to;
  boostCoinSlider->rotation = -180 * to;
  boostCoinText->SetText("x" + TextUtils::FormatNumber(FactorAt(to), "0.##"));
}

void CoinRewardInfo::OnBoostCoin() {
  boostCoinButton->usable = false;
  Tweens::Stop(this);
  // One share is booked already, hence the minus one: 100 coins at x2.5 ask for 1.5 times 100
  // more.
  const int more = RewardAmount(float(shownCoins), FactorAt(sliderPosition) - 1);
  // The panel may be gone when the ad ends, so both functions ask this reference first. The sum is
  // copied and outlives it.
  Ref<CoinRewardInfo> self = this;
  auto goOn = [self] {
    if (self) self->StartBoostSlider();
  };
  // An ad that was watched is paid, wherever the player is by then.
  auto pay = [self, more] {
    Wallet::Earn({Currency::coin, more}, "ad");
    Analytics::SendDesignEvent("Coin:GetMore:WatchAds");
    if (self) self->OnBoostAdSuccess(more);
  };
  ShowRewardedAd(pay, goOn);
}

void CoinRewardInfo::OnBoostAdSuccess(int coins) {
  // From now on SetInfo returns at once, so it neither writes the smaller sum again nor offers
  // another ad.
  isCoinBoosted = true;
  const Vec2 wheel = ToScreen(*boost, {}), counter = ToScreen(coinText->Owner(), {});
  CurrencyAnimationController::Instance().PlayCoinAnimation(wheel, counter, coins, coinText->Owner());
  boost->SetActive(false);
  // Added in 64 bits, as two ints together can pass the range of one.
  coinText->SetText("+" + std::to_string(std::int64_t(shownCoins) + coins));
  if (CommonPopup::Exists()) CommonPopup::ins().Hide();
  OnBoostCoinCallback();
}

// ---- tickets ----

void CoinRewardInfo::SetItemRewardInfo(const std::vector<GachaItemData>& items) {
  // While no draws are known, this counts as no items: each slot, the word and the button are
  // hidden. Items beyond the last slot are not shown. The lists of icons and numbers need an entry
  // for each slot.
  const std::size_t told = GachaDraw::IsKnown() ? items.size() : 0;
  for (std::size_t i = 0; i < listItemReward.size(); ++i) {
    const bool isUsed = i < told;
    listItemReward[i]->SetActive(isUsed);
    if (!isUsed) continue;
    listItemRewardIcon[i]->picture = items[i].itemMaster.icon.Picture();
    listItemRewardNum[i]->SetText("x" + std::to_string(items[i].num));
  }
  forDraws->SetActive(told > 0);
  buttonGacha->SetActive(told > 0 && Screens::Has("gacha"));
}

void CoinRewardInfo::OnClickGacha() { Screens::Open("gacha"); }

}  // namespace quorvel
