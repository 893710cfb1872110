/*
 * Finds the player's unclaimed prizes in ended events and shows each on a screen of its own. The
 * boards are asked one after another, and each prize found is queued for the menu as a text of
 * event, rank and points. Show turns that text back into a prize, and the press on the button
 * claims it.
 */
#include "online/features/event_distrubute_reward_controller.h"

#include "catalogue/level_controller.h"
#include "core/read_number.h"
#include "core/step_routine_runner.h"
#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "core/values/main_storage.h"
#include "core/values/player_data.h"
#include "engine/draw/label.h"
#include "online/client/player_info_controller.h"
#include "online/features/event_ranking_reward_controller.h"
#include "online/features/player_avatars.h"
#include "ui/money/reward_received_popup.h"
#include "ui/popups/toast_manager.h"
#include "ui/scenes/menu_queue.h"

namespace quorvel {

REGISTER(EventDistrubuteRewardController, OnClickClaimReward)

// ---- what there is to claim ----

static void Queue(const PendingEventReward& prize) {
  // A frame is put on as soon as the prize is found, before it is claimed, and those who show the
  // player are told.
  if (const std::string frame = prize.FrameId(); !frame.empty()) {
    PlayerData::SetCurrentLocalFrameId(frame);
    PlayerAvatars::changed();
  }
  // Read takes this text apart from its end, so the order and the single spaces must match there.
  MenuQueue::Instance().OpenScreen("event-prize",
                                   Key(prize.eventData->eventId, " ", prize.rank, " ", prize.points));
}

static Routine CheckAndDistributeEventRewardCoroutine(EventPtr event) {
  const auto board = co_await EventService::GetEventLeaderboard(event->eventId);
  if (!board) {
    // Only players who have sung for the event hear of the failure, and only while IsAnySung is
    // false.
    if (!LevelController::IsAnySung() && EventPrizes::HasSungFor(event))
      ToastTranslated("Could not load the leaderboard, please try again later!");
    co_return;
  }
  const auto prize = EventPrizes::Find(event, *board);
  if (prize && !prize->IsClaimed()) Queue(*prize);
}

static Routine Distribute() {
  // Each board is awaited before the next is asked. One that fails ends only its own event's
  // check.
  for (EventPtr event : EventPrizes::Open()) co_await CheckAndDistributeEventRewardCoroutine(event);
}

void EventDistrubuteRewardController::CheckAndDistributeAllClosedEventRewards() {
  if (GameConfig.IS_CALL_API_REQUEST > 0) StepRoutineRunner::Instance().Run(Distribute());
}

// ---- one prize ----

// "lamps-of-winter 3 1200", where the event comes first.
static PendingEventReward Read(const std::string& prize) {
  // Searched from the end: in "lamps-of-winter 3 1200" the spaces are at 17 and 15, so the points
  // are "1200", the rank is "3" and the rest is the event. Spaces within the event's id would do
  // no harm.
  const auto points = prize.rfind(' '), rank = prize.rfind(' ', points - 1);
  if (points == prize.npos || rank == prize.npos) return {};
  const EventPtr event = EventService::FindEventById(prize.substr(0, rank));
  if (!event) return {};
  auto number = [&](auto from, auto to) {
    // What cannot be read as a number counts as 0.
    return ReadNumber<int>(prize.substr(from + 1, to - from - 1)).value_or(0);
  };
  return {event, number(points, prize.size()), number(rank, points)};
}

void EventDistrubuteRewardController::Show(const std::string& prize) {
  current = Read(prize);
  // The event may be unknown, or the prize claimed since it was queued.
  if (!current.eventData || current.IsClaimed()) return Close();
  const bool hasWon = !current.rewards.empty();
  eventNameText->SetText(Translated(current.eventData->eventName));
  rankText->SetText(current.rank > 0 ? Translated("Top {0}", current.rank) : "");
  const std::string points = TextUtils::FormatThousands(current.points);
  infoText->SetText(Translated("Your Point: {0} - Your Rank: {1}", points, current.rank) +
                    (hasWon ? "" : "\n" + Translated("No rewards")));
  claimText->SetText(Translated(hasWon ? "Claim" : "Continue"));
  PlayerInfoController::GetAvatarIcon(MainStorage::GetPlayerAvatarId(), *avatar);
  const std::string frame = current.FrameId();
  // Without a frame among the prizes, the player's current one is shown.
  playerFrameBorderUI->SetFrame(frame.empty() ? PlayerData::GetCurrentLocalFrameId() : frame);
  EventRewardItemUI::ShowAll(current.rewards, *rewardItemPrefab, *rewardListParent);
  if (hasWon) confetti->Play();
}

void EventDistrubuteRewardController::OnClickClaimReward() {
  RewardReceivedPopup::Instance().Show(current.Claim());
  Close();
}

}  // namespace quorvel
