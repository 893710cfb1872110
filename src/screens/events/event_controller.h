// The scene "EventRegular": an event that is told in weeks, each with songs to sing in a row and perhaps a
// prize. Whoever leads there has chosen the event before:
//
//   if (level.eventService.SetCurrentEvent(id)) scene.LoadScene(SceneController::SCENE_EVENT_REGULAR);
#pragma once
#include "catalogue/event_service.h"
#include "engine/widgets/scroll_view.h"
#include "screens/events/event_weeks_ui.h"
#include "selection/weeks/week_stage.h"
#include "ui/scenes/scene_controller.h"

namespace quorvel {

class ShopKeeper;

class EventController : public SceneController {
 public:
  void OnNextClicked();  // fetches what there is to fetch, or sings on
  void OnQuitClicked();

 private:
  void Started() override;
  void BuildList();
  void AddWeek(int index);
  void AddReward(int index);
  void Refresh();

  bool IsRewardWaiting(int index) const;
  bool ReceiveRewards();  // false: there is none
  void HandleReceiveReward(int index);
  void PlayWeek();

  EventPtr eventData;
  std::vector<Ref<WeekEventRewardRegularItemUI>> rewardRows;  // by week; none: it has no prize
  Ref<WeekEventRegularItemUI> finishedWeek;                   // the latest

  Ref<Object> tListHolder, gWeekItem, gRewardItem;
  Ref<Label> txtName, txtNext;
  Ref<ScrollView> scrollbar;
  Ref<WeekStage> stage;    // of the present week
  Ref<ShopKeeper> teller;  // says what the event is about

  FIELDS(EventController, SceneController, tListHolder, gWeekItem, gRewardItem, txtName, txtNext, scrollbar,
         stage, teller)
};

}  // namespace quorvel
