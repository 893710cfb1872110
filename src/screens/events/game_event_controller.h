// The screen "events": what is going on in town, as a list of cards. One of them is the gift of seven days,
// the others lead to the events of the season.
#pragma once
#include "achievements/game_activity_center.h"
#include "catalogue/event_service.h"
#include "engine/widgets/image.h"
#include "online/client/login_event.h"
#include "screens/events/event_reward_notification_controller.h"
#include "ui/scenes/screens.h"

namespace quorvel {

// The gift of seven days: a lamp for each of them.
class ConsecutiveLoginEventItemController : public Component {
 public:
  void Show(std::shared_ptr<const LoginEventModel> model,
            Ref<EventRewardNotificationController> notification);
  void OnCollectRewardButtonClicked();
  void OnCollectedReward();

  const std::string& EventId() const { return model->EventId; }
  bool IsCollected() const { return model->IsCollected(); }
  bool Expired() const { return model->Expired(); }

 private:
  void Refresh();

  std::shared_ptr<const LoginEventModel> model;
  Ref<EventRewardNotificationController> notification;
  Ref<Label> txtTitle, txtContent, txtCollected;
  Ref<Object> collected, collectButton;
  std::vector<Ref<Image>> lamps;
  PicturePtr lit, unlit;

  FIELDS(ConsecutiveLoginEventItemController, Component, txtTitle, txtContent, txtCollected, collected,
         collectButton, lamps, lit, unlit)
};

// An event of the season, with songs to sing. When it is over, it only waits for those who have won a prize
// in its weeks and not fetched it.
class SeasonEventItem : public Component {
 public:
  static EventPtrs Offered();
  void Show(const EventPtr& event);
  void OnClick();

 private:
  EventPtr event_;
  Ref<Label> txtTitle, txtContent;
  Ref<Image> picture;

  FIELDS(SeasonEventItem, Component, txtTitle, txtContent, picture)
};

class GameEventController : public Page, public IGameActivityHandler {
 public:
  void Show(const std::string& about) override;
  void Dispose();

  ActivityTypes Accepted() const override { return {typeid(FinishedSongActivity)}; }
  void Handle(const GameActivity&) override { Log("handler actvitity FinishedSongActivity"); }

 private:
  void Started() override;
  void Enabled() override { Run(WaitForTomorrow()); }
  void Destroyed() override { Dispose(); }
  Routine WaitForTomorrow();

  std::vector<Ref<ConsecutiveLoginEventItemController>> LoginCards() const;
  void ShowLoginEvent();
  void ShowSeason();
  void OnCollectedAllReward(const std::string& eventId);
  void Refresh();

  Ref<Object> consecutiveLoginEventPrefab, seasonEventPrefab;
  Ref<Object> reminder;  // something can be collected
  Ref<Object> eventContainer, noEvent;
  Ref<EventRewardNotificationController> eventRewardNotificationController;

  FIELDS(GameEventController, Page, consecutiveLoginEventPrefab, seasonEventPrefab, reminder, eventContainer,
         noEvent, eventRewardNotificationController)
};

// In the menu, on the button that leads there.
class GameEventReminder : public Component {
  void Enabled() override { Run(Watch()); }
  Routine Watch();

  Ref<Object> mark;  // as long as something can be collected

  FIELDS(GameEventReminder, Component, mark)
};

}  // namespace quorvel
