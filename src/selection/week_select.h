// The weeks of the story, one card below the other.
#pragma once
#include "ads/ads_manager.h"
#include "catalogue/level_controller.h"
#include "core/game_config.h"
#include "economy/wallet.h"
#include "engine/widgets/list_view.h"
#include "selection/select_mode.h"

namespace quorvel {

// The scene in which they are chosen, which begins them.
class WeekPlay {
 public:
  virtual ~WeekPlay() = default;
  virtual void OnClickStartStoryMode() = 0;
  virtual void OnClickTryWeekWithGem() = 0;  // though the week is closed
  virtual void OnClickTryWeekWithAds() = 0;
};

class WeekSelect : public Component, public ListView::Source {
 public:
  void SelectWeek(int week);
  static bool CanPlayWeek(int week);

 private:
  void Enabled() override;
  static bool CanBuyWeek() { return Wallet::HasEnough({Currency::gem, GameConfig.NUM_GEM_UNLOCK_WEEK}); }
  static bool CanWatchAd() { return AdsManager::Instance().IsRewardedInterstitialAdReady(); }
  void OfferToUnlock();
  bool IsNext(const WeekInfo& info) const;
  static void ShowWayIn(Object& price, bool isClosed);

  int Count() override;
  float Size(int row) override;
  void Build(Object& cell, int kind) override;
  void Bind(Object& cell, int row) override;

  Ref<ListView> list;
  Ref<Object> cardTemplate;
  Ref<SelectMode> selectMode;
  std::vector<WeekInfo> weeks;

  FIELDS(WeekSelect, Component, list, cardTemplate, selectMode)
};

}  // namespace quorvel
