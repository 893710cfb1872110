// The screen "event": songs that players share, sung in their order for some days. What they earn is handed
// out when the player is back.
//
//   Screens::Open("event", eventId);
#pragma once
#include "online/client/application_server.h"
#include "screens/events/event_reward_notification_controller.h"
#include "ui/popups/network_error_controller.h"
#include "ui/scenes/screens.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace quorvel {

class ModeEventSceneController : public Page {
 public:
  void Show(const std::string& eventId) override;
  void Show(const ModeGameEvent& event);
  void OnNextSongButtonClicked();
  void PlaySongEvent(const std::string& songIdentifier, bool canGetReward);

 private:
  void Started() override;
  Routine FindEvent(std::string eventId);
  void ShowSongs();
  Routine FindCloudSong(std::string songIdentifier, bool canGetReward);
  Routine PlayCloudSong(CloudSongPtr song);
  void Fail(std::function<void()> retry);
  void PayRewards();

  Ref<Object> songEventTemplate, songEventContainer;
  Ref<Label> txtTitle, txtExpireDate;
  Ref<Image> background;
  Ref<Object> circleLoading;  // while a song is looked up or downloaded
  Ref<NetworkErrorController> somethingWentWrong;
  Ref<EventRewardNotificationController> eventRewardNotificationController;
  Ref<Object> nextSong, finishedEvent;  // one of them shows

  ModeGameEvent currentEvent;

  FIELDS(ModeEventSceneController, Page, songEventTemplate, songEventContainer, txtTitle, txtExpireDate,
         background, circleLoading, somethingWentWrong, eventRewardNotificationController, nextSong,
         finishedEvent)
};

}  // namespace quorvel
