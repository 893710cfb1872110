// Hands out the rewards of an event one after the other, as far as a server gives them, and shows each.
#pragma once
#include "online/client/server_events.h"
#include "ui/popups/network_error_controller.h"
#include "ui/widgets/reveal.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace quorvel {

class BaseRewardItem : public Component {
 public:
  void Show(const SongEventReward& reward);

 private:
  Ref<Image> iconImageLoader;  // keeps its picture where the reward brings none
  Ref<Label> txtTitle;

  FIELDS(BaseRewardItem, Component, iconImageLoader, txtTitle)
};

class EventRewardNotificationController : public Component {
 public:
  void Show(const std::vector<SongEventReward>& rewards, const std::string& eventId);

  Event<const std::string&> OnCollectedAllRewardEvent;  // the id of the event

 private:
  void Grant(std::vector<SongEventReward> left);
  void Fail(const std::vector<SongEventReward>& left);

  std::string eventId;
  Ref<Reveal> panel;
  Ref<Object> circleLoading, rewardContainer;
  Ref<Object> coinRewardPrefab, characterRewardPrefab;
  Ref<NetworkErrorController> somethingWentWrong;

  FIELDS(EventRewardNotificationController, Component, panel, circleLoading, rewardContainer,
         coinRewardPrefab, characterRewardPrefab, somethingWentWrong)
};

}  // namespace quorvel
