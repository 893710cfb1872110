// The weeks of the story, one card below the other.
#pragma once
#include "catalogue/level_controller.h"
#include "core/player_data.h"
#include "engine/widgets/list_view.h"

namespace quorvel {

class WeekSelect : public Component, public ListView::Source {
 public:
  void SelectWeek(int week);
  static bool CanPlayWeek(int week);

  Event<> onStart;   // the chosen week shall begin
  Event<> onUnlock;  // though it is closed: the player pays a gem

 private:
  void Enabled() override;
  static bool CanBuyWeek() { return PlayerData::GetGem() >= GameConfig.NUM_GEM_UNLOCK_WEEK; }
  void OfferToUnlock();

  int Count() override;
  float Size(int row) override;
  void Build(Object& cell, int kind) override;
  void Bind(Object& cell, int row) override;

  Ref<ListView> list;
  Ref<Object> cardTemplate;
  std::vector<WeekInfo> weeks;

  FIELDS(WeekSelect, Component, list, cardTemplate, onStart, onUnlock)
};

}  // namespace quorvel
