#include "hud/boost_offer.h"

#include <map>

#include "ads/ads_manager.h"
#include "catalogue/level_controller.h"
#include "core/format.h"
#include "core/player_data.h"
#include "core/text_translator.h"
#include "economy/active_boosts.h"
#include "economy/wallet.h"
#include "engine/assets/assets.h"
#include "engine/objects/random.h"
#include "ui/common_popup.h"
#include "ui/rewarded_ad.h"

namespace quorvel {

std::vector<BoostType> BoostOffer::Possible() {
  const auto& level = *LevelController::ins;
  if (level.IsPracticeMode()) return {};  // where nobody loses
  std::vector<BoostType> boosts{BoostType::Health};
  if (level.HasGhostTappingItem()) boosts.push_back(BoostType::GhostTap);
  if (level.HasLuckyStarBoostItem()) boosts.push_back(BoostType::LuckyStar);
  std::erase_if(boosts, [](BoostType boost) {
    const bool isThere =
        PlayerData::GetBoostItemCount(boost) > 0 || AdsManager::Instance().IsRewardedInterstitialAdReady();
    return ActiveBoosts::Has(boost) || !isThere;
  });
  return boosts;
}

void BoostOffer::Show(std::function<void()> goOn) {
  const auto boosts = Possible();
  if (boosts.empty()) return goOn();
  ShowBoostItemAutoUse(boosts[std::size_t(Dice().Int(0, int(boosts.size())))], std::move(goOn));
}

void BoostOffer::ShowBoostItemAutoUse(BoostType boost, std::function<void()> goOn) {
  struct Text {
    const char *name, *effect;
  };
  static const std::map<BoostType, Text> texts = {
      {BoostType::Health, {"Boost Health", "Start with {0}x health?"}},
      {BoostType::GhostTap, {"Ghost Tap", "Make wrong taps harmless?"}},
      {BoostType::LuckyStar, {"Lucky Star", "Let a lucky star fly by?"}}};
  const auto& [name, effect] = texts.at(boost);
  const int stock = PlayerData::GetBoostItemCount(boost);
  const std::string yes = stock > 0 ? Format(Translated("Yes ({0})"), stock) : Translated("Watch an ad");
  auto refuse = [goOn] {
    CommonPopup::ins().Hide();
    goOn();
  };
  CommonPopup::ins().ShowWithIcon(Translated(name), Format(Translated(effect), GameConfig.BOOST_HEALTH_RATE),
                                  Assets::Load<Picture>("ui/reward/" + std::string(NameOf(boost))),
                                  {{yes, [boost, goOn] { Use(boost, goOn); }}, {Translated("No"), refuse}},
                                  false);
}

void BoostOffer::Use(BoostType boost, std::function<void()> goOn) {
  auto use = [boost, goOn] {
    CommonPopup::ins().Hide();
    ActiveBoosts::Set(boost, true);
    goOn();
    return true;
  };
  if (!Wallet::Pay({Currency::boost, 1, std::string(NameOf(boost))}, "boost", use)) ShowRewardedAd(use);
}

}  // namespace quorvel
