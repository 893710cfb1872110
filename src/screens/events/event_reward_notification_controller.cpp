/*
 * Grants a list of event rewards one at a time and adds a card to the panel for each one that
 * comes through. Grant takes the head of the list, and the success callback calls it again with
 * the rest, until an empty list reports the event's id. A failure breaks the chain and gives the
 * unserved rest to the error popup, whose retry goes on from there.
 */
#include "screens/events/event_reward_notification_controller.h"

#include "content/image_downloader.h"
#include "core/common_utils.h"
#include "core/sounds/audio_manager2.h"
#include "engine/draw/label.h"
#include "engine/motion/tween.h"

namespace quorvel {

REGISTER(BaseRewardItem)
REGISTER(EventRewardNotificationController)

void BaseRewardItem::Show(const SongEventReward& reward) {
  if (!reward.IconUrl.empty())
    ImageDownloader::LoadFromUrl(*iconImageLoader, reward.IconUrl, reward.IconCachePath, 0);
  txtTitle->SetText(reward.Label);
  PunchScale(Owner(), {0.3f, 0.3f}, 0.5f);
}

void EventRewardNotificationController::Show(const std::vector<SongEventReward>& rewards,
                                             const std::string& event) {
  eventId = event;
  CommonUtils::RemoveAllChildren(*rewardContainer);
  panel->Show();
  Grant(rewards);
}

void EventRewardNotificationController::Grant(std::vector<SongEventReward> left) {
  circleLoading->SetActive(!left.empty());
  if (left.empty()) return OnCollectedAllRewardEvent(eventId);
  const Ref<EventRewardNotificationController> self = this;
  // The callback holds its own copy of the list and a reference it can test, since the answer may
  // come when this controller is gone.
  auto take = [self, left] {
    if (!self) return;  // it is the player's all the same
    Object& view = Object::Copy(left.front().isCoins ? *self->coinRewardPrefab : *self->characterRewardPrefab,
                                self->rewardContainer.Get());
    view.SetActive(true);
    view.Get<BaseRewardItem>()->Show(left.front());
    AudioManager2::Instance().PlaySFX("coins");
    // With rewards A, B and C, the success of A passes on B and C; that of C passes on nothing,
    // which ends the chain.
    self->Grant({left.begin() + 1, left.end()});
  };
  auto fail = [self, left] {
    if (self) self->Fail(left);
  };
  left.front().Grant(take, fail);
}

// Whoever does not try again sees what has come, or else finds the board as it was.
void EventRewardNotificationController::Fail(const std::vector<SongEventReward>& left) {
  circleLoading->SetActive(false);
  if (rewardContainer->Children().empty()) panel->Hide();
  somethingWentWrong->Show([self = Ref<EventRewardNotificationController>(this), left] {
    if (!self) return;
    self->panel->Show();
    self->Grant(left);
  });
}

}  // namespace quorvel
