/*
 * Lists the rewards of an event, one row for each band of ranks and in it one cell for each
 * reward. The cells are copies of a template, and the screen of a single prize fills its list
 * through the same ShowAll.
 */
#include "online/features/event_ranking_reward_controller.h"

#include "catalogue/event_service.h"
#include "catalogue/events.h"
#include "core/common_utils.h"
#include "core/texts/text_translator.h"
#include "engine/draw/label.h"
#include "engine/widgets/image.h"

namespace quorvel {

REGISTER(EventRewardItemUI)
REGISTER(EventRankingRewardItemUI)
REGISTER(EventRankingRewardController)

void EventRewardItemUI::ShowAll(const std::vector<RewardData>& rewards, const Object& cell,
                                Object& container) {
  // Emptied first, or a second showing would add its cells to the old ones.
  CommonUtils::RemoveAllChildren(container);
  for (auto& reward : rewards)
    Object::Copy(cell, &container).Get<EventRewardItemUI>()->SetInfo(reward.icon, reward.num);
}

void EventRewardItemUI::SetInfo(const Icon& icon, int num) {
  iconImg->picture = icon.Picture();
  numText->SetText(std::to_string(num));
}

void EventRankingRewardItemUI::SetInfo(const std::string& rankText, const std::vector<RewardData>& rewards) {
  textRank->SetText(rankText);
  EventRewardItemUI::ShowAll(rewards, *rewardItemPrefab, *rewardContainer);
}

static std::string TextOf(const RankingRewardData& band) {
  const bool isOneRank = band.rankFrom == band.rankTo;
  // A band from 1 to 1 reads "Top 1", one from 4 to 10 "Top 4 ~ 10". The first text has no place
  // for the second number.
  return Translated(isOneRank ? "Top {0}" : "Top {0} ~ {1}", band.rankFrom, band.rankTo);
}

void EventRankingRewardController::Show(const std::string& eventId) {
  const EventPtr event = EventService::FindEventById(eventId);
  // An unknown event closes the screen before anything is filled in.
  if (!event) return Close();
  CommonUtils::RemoveAllChildren(*container);
  for (auto& band : event->rankingRewards)
    Object::Copy(*itemPrefab, container.Get())
        .Get<EventRankingRewardItemUI>()
        ->SetInfo(TextOf(band), band.rewards);
}

}  // namespace quorvel
