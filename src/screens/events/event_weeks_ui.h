// The rows of the scene "EventRegular": the weeks of an event as stops of one road, and the prizes between
// them.
#pragma once
#include "catalogue/events.h"
#include "core/values/kept_values.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"

namespace engine {
class Label;
}

namespace quorvel {

// A week before the present one is finished.
class WeekEventRegularItemUI : public Component {
 public:
  void SetData(int index, int weekCount, const EventWeekData& week);
  void Celebrate();  // it has just been finished

 private:
  Ref<Label> txtName;
  Ref<Object> iconEasy, iconNormal, iconHard, iconHell;
  Ref<Image> bg, cover;
  Ref<Object> gFinished, gNext;  // a crown; the road on
  std::vector<Ref<Label>> listTxtTrackName;

  FIELDS(WeekEventRegularItemUI, Component, txtName, iconEasy, iconNormal, iconHard, iconHell, bg, cover,
         gFinished, gNext, listTxtTrackName)
};

// What finishing the week above it gives. Once that is reached, a tap fetches it.
class WeekEventRewardRegularItemUI : public Component {
 public:
  void SetData(Id eventId, int index, int weekCount, const EventWeekData& week);
  void UpdateReceivedRewardStatus(bool reached, bool received);

  Ref<Button> button;  // on while there is something to fetch

 private:
  void ShowRewards(const std::vector<RewardData>& rewards);

  Ref<Image> bg;
  Ref<Object> gFinished, gNext;
  Ref<Object> tRewardHolder, gPrefabRewardItem;

  FIELDS(WeekEventRewardRegularItemUI, Component, button, bg, gFinished, gNext, tRewardHolder,
         gPrefabRewardItem)
};

}  // namespace quorvel
