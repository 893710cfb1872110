/*
 * Decides, when the component is enabled, whether its button can still offer a lucky star, and
 * turns the offer into a popup, a rewarded ad and then the game UI's reward. The button keeps that
 * state until the component is enabled again.
 */
#include "hud/ad_banner_reward_controller.h"

#include "core/texts/text_translator.h"
#include "economy/active_boosts.h"
#include "engine/assets/assets.h"
#include "hud/game_ui.h"
#include "play/game_controller.h"
#include "play/lucky_items.h"
#include "play/play_flow.h"
#include "ui/popups/common_popup.h"
#include "ui/popups/rewarded_ad.h"

namespace quorvel {

REGISTER(AdBannerRewardController, Offer)

static bool IsStarToCome() {
  const auto game = GameController::THIS;
  const auto manager = LuckyItemManager::ins;
  if (!game || !game->flow.isGameStarted || game->songID == Song::TutorialId || !manager) return false;
  const auto stars = manager->GetListLuckyItemsByType(LuckyItemType::LuckyStarItemBoost);
  const bool hasOne = ActiveBoosts::Has(BoostType::LuckyStar);  // which comes with the first note
  // One star already brought, or the boost already active, is enough to withdraw the offer; a
  // missing list withdraws it as well.
  return stars && !stars->HasBroughtAny() && !hasOne && ActiveBoosts::Exists(BoostType::LuckyStar);
}

void AdBannerRewardController::Enabled() { button->SetActive(IsStarToCome()); }

void AdBannerRewardController::Offer() {
  // Looked up now but tested after the ad: without a game UI there is nobody to go on with.
  auto watch = [ui = Owner().InParents<GameUI>()] {
    CommonPopup::ins().Hide();
    ShowRewardedAd([ui] {
      if (ui) ui->GoOnWithReward();
    });
  };
  CommonPopup::ins().ShowWithIcon(Translated(TextOf(BoostType::LuckyStar).name),
                                  EffectOf(BoostType::LuckyStar),
                                  Assets::Load<Picture>(PictureOf(BoostType::LuckyStar)),
                                  {{Translated("Watch an ad"), watch}, {Translated("No"), {}}}, true);
}

}  // namespace quorvel
