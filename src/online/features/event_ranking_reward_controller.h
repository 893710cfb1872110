// The screen "event-rewards": what each rank of an event wins.
//
//   Screens::Open("event-rewards", event->eventId);
#pragma once
#include "content/reward_data.h"
#include "ui/scenes/screens.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace quorvel {

class EventRewardItemUI : public Component {
 public:
  // One cell for each reward, in place of those that were there.
  static void ShowAll(const std::vector<RewardData>& rewards, const Object& cell, Object& container);
  void SetInfo(const Icon& icon, int num);

 private:
  Ref<Image> iconImg;
  Ref<Label> numText;

  FIELDS(EventRewardItemUI, Component, iconImg, numText)
};

class EventRankingRewardItemUI : public Component {  // from one rank to another
 public:
  void SetInfo(const std::string& rankText, const std::vector<RewardData>& rewards);

 private:
  Ref<Label> textRank;
  Ref<Object> rewardContainer, rewardItemPrefab;

  FIELDS(EventRankingRewardItemUI, Component, textRank, rewardContainer, rewardItemPrefab)
};

class EventRankingRewardController : public Page {
 public:
  void Show(const std::string& eventId) override;

 private:
  Ref<Object> container, itemPrefab;

  FIELDS(EventRankingRewardController, Page, container, itemPrefab)
};

}  // namespace quorvel
