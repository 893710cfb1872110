// The weeks of the story, one card below the other.
#pragma once
#include "ads/ads_manager.h"
#include "catalogue/level_controller.h"
#include "core/player_data.h"
#include "engine/widgets/list_view.h"
#include "selection/select_mode.h"

namespace quorvel {

class WeekSelect : public Component, public ListView::Source {
 public:
  void SelectWeek(int week);
  static bool CanPlayWeek(int week);

  Event<> onStart;              // the chosen week shall begin
  Event<> onUnlock, onWatchAd;  // though it is closed: the player pays a gem, or watches an ad

 private:
  void Enabled() override;
  static bool CanBuyWeek() { return PlayerData::GetGem() >= GameConfig.NUM_GEM_UNLOCK_WEEK; }
  static bool CanWatchAd() { return AdsManager::IsRewardedInterstitialAdReady(); }
  void OfferToUnlock();
  bool IsNext(const WeekInfo& info) const;

  int Count() override;
  float Size(int row) override;
  void Build(Object& cell, int kind) override;
  void Bind(Object& cell, int row) override;

  Ref<ListView> list;
  Ref<Object> cardTemplate;
  Ref<SelectMode> selectMode;
  std::vector<WeekInfo> weeks;

  FIELDS(WeekSelect, Component, list, cardTemplate, selectMode, onStart, onUnlock, onWatchAd)
};

}  // namespace quorvel
