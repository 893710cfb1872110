/*
 * Draws one boost that is not active yet and can be had, and asks about it in a popup. Stock and
 * ad both lead to Use, which switches the boost on before goOn runs; a refusal goes to goOn
 * directly.
 */
#include "hud/boost_offer.h"

#include "ads/ads_manager.h"
#include "core/texts/text_translator.h"
#include "economy/active_boosts.h"
#include "economy/wallet.h"
#include "engine/assets/assets.h"
#include "engine/objects/random.h"
#include "ui/popups/common_popup.h"
#include "ui/popups/rewarded_ad.h"

namespace quorvel {

std::vector<BoostType> BoostOffer::Possible() {
  // An ad that is ready also admits boosts with no stock; without one, a stock of 0 rules a boost
  // out.
  const bool hasAd = AdsManager::Instance().IsRewardedInterstitialAdReady();
  std::vector<BoostType> boosts;
  for (auto& [boost, name, effect, rate] : boostTexts)
    if (boost != BoostType::Speed && ActiveBoosts::Exists(boost) && !ActiveBoosts::Has(boost) &&
        (hasAd || PlayerData::GetBoostItemCount(boost) > 0))
      boosts.push_back(boost);
  return boosts;
}

void BoostOffer::Show(std::function<void()> goOn) {
  const auto boosts = Possible();
  // The draw below needs at least one entry to index.
  if (boosts.empty()) return goOn();
  ShowBoostItemAutoUse(boosts[std::size_t(Dice().Int(0, int(boosts.size())))], std::move(goOn));
}

void BoostOffer::ShowBoostItemAutoUse(BoostType boost, std::function<void()> goOn) {
  const int stock = PlayerData::GetBoostItemCount(boost);
  // The answers hold copies of boost and goOn, because they can be called after this function has
  // returned.
  auto use = [boost, goOn] { Use(boost, goOn); };
  auto watch = [boost, use] {
    ShowRewardedAd([boost, use] {
      // Earned first, then used like one from stock.
      Wallet::Earn({Currency::boost, 1, std::string(NameOf(boost))}, "ad");
      use();
    });
  };
  auto refuse = [goOn] {
    CommonPopup::ins().Hide();
    goOn();
  };
  const CommonPopup::Answer yes = stock > 0 ? CommonPopup::Answer{Translated("Use ({0})", stock), use}
                                            : CommonPopup::Answer{Translated("Watch an ad"), watch};
  CommonPopup::ins().ShowWithIcon(Translated(TextOf(boost).name), EffectOf(boost),
                                  Assets::Load<Picture>(PictureOf(boost)), {yes, {Translated("No"), refuse}},
                                  false);
}

void BoostOffer::Use(BoostType boost, const std::function<void()>& goOn) {
  CommonPopup::ins().Hide();
  ActiveBoosts::Set(boost, true);
  goOn();
}

}  // namespace quorvel
