/*
 * Builds the board of event cards and keeps it up to date while it is open. Show drops expired
 * login cards, adds today's if it is missing, rebuilds the season's cards and then refreshes the
 * marks that depend on them. A tap on a login card hands its rewards to the notification
 * controller, whose final event comes back through OnCollectedAllReward to the card with the same
 * id. WaitForTomorrow runs Show again once a login card has expired, so the steps of Show have to
 * bear being repeated.
 */
#include "screens/events/game_event_controller.h"

#include <algorithm>

#include "ads/analytics_hub.h"
#include "catalogue/events.h"
#include "catalogue/level_controller.h"
#include "core/common_utils.h"
#include "core/texts/text_translator.h"
#include "core/values/feature_storages.h"
#include "core/values/main_storage.h"
#include "engine/draw/label.h"
#include "engine/motion/tween.h"
#include "engine/widgets/late_picture.h"
#include "screens/mode_select_controller.h"
#include "ui/popups/alpha_loading.h"
#include "ui/popups/toast_manager.h"

namespace quorvel {

REGISTER(ConsecutiveLoginEventItemController, OnCollectRewardButtonClicked)
REGISTER(SeasonEventItem, OnClick)
REGISTER(GameEventController)
REGISTER(GameEventReminder)

// ---- the gift of seven days ----

void ConsecutiveLoginEventItemController::Show(std::shared_ptr<const LoginEventModel> of,
                                               Ref<EventRewardNotificationController> with) {
  model = std::move(of);
  notification = with;
  Owner().SetActive(true);
  txtTitle->SetText(Translated(model->Title));
  txtContent->SetText(Translated(model->PrimaryContent));
  Refresh();
}

void ConsecutiveLoginEventItemController::Refresh() {
  collected->SetActive(IsCollected());
  collectButton->SetActive(!IsCollected());
  const int received = LoginRewardStorage::GetReceivedCount();
  const bool isLast = received >= LoginEventModel::days;
  txtCollected->SetText(Translated(isLast ? "All seven lamps are burning!" : "Fetched. More tomorrow!"));
  // The count is also the index of the first unlit lamp: with 3 received, lamps 0 to 2 are lit and
  // the rest are not.
  for (int i = 0; i < std::ssize(lamps); ++i) lamps[i]->picture = i < received ? lit : unlit;
}

void ConsecutiveLoginEventItemController::OnCollectRewardButtonClicked() {
  // A second tap while a grant is under way must not start another one, and neither a collected
  // gift nor the card of a past day may be fetched.
  if (LoginEventModel::IsOnItsWay() || IsCollected() || Expired()) return;
  notification->Show(model->Rewards, model->EventId);
}

void ConsecutiveLoginEventItemController::OnCollectedReward() {
  Refresh();
  const int received = LoginRewardStorage::GetReceivedCount();
  // The count starts at one and the lamps at zero, so the third gift moves lamp 2. The bounds keep
  // a count of zero, or one above the number of lamps, from reaching outside the list.
  if (received > 0 && received <= std::ssize(lamps)) PunchScale(lamps[received - 1], {0.5f, 0.5f}, 0.6f);
}

// ---- an event of the season ----

static bool IsPrizeWaiting(const EventDataMaster& event) {
  bool isAny = false;
  // Weeks before the unlocked one count as finished: with 2 unlocked, weeks 0 and 1 are asked for
  // a reward not yet fetched.
  for (int week = 0; week < std::ssize(event.eventWeeksData); ++week)
    isAny |= week < MainStorage::GetCurrentWeekUnlockOf(event.eventId) && event.IsWeekRewardLeft(week);
  return isAny;
}

EventPtrs SeasonEventItem::Offered() {
  EventPtrs events = EventService::GetRunningEvents();
  std::erase_if(events, [](auto& event) { return event->eventType == EventType::RANKING; });  // no way in
  constexpr int days = 30;
  // Ended events are added after the running ones, and just those of the regular type that are
  // still in their reward period with a prize left. One that ended within the 30 days but has
  // nothing to fetch gets no card.
  for (auto& event : EventService::GetEventsEndedWithinDays(days))
    if (event->eventType == EventType::REGULAR && event->IsInRewardPeriod() && IsPrizeWaiting(*event))
      events.push_back(event);
  return events;
}

void SeasonEventItem::Show(const EventPtr& event) {
  event_ = event;
  Owner().name = event->eventId;
  txtTitle->SetText(Translated(event->eventName));
  txtContent->SetText(Translated(event->IsRunning() ? event->eventDescription
                                                    : "It is over, but your prize is still waiting!"));
  const auto& weeks = event->eventWeeksData;
  LatePicture::Show(*picture, weeks.empty() ? "" : "ui/covers/" + weeks.front().weekId);
}

void SeasonEventItem::OnClick() {
  // The card may still be on the board when its event can no longer be opened, so a refusal is
  // told to the player.
  if (!ModeSelectController::OpenEvent(event_)) ToastTranslated("Event has ended");
}

// ---- the board ----

void GameEventController::Started() {
  // The id arrives after the last reward was granted; a chain that failed and was not retried
  // leaves the cards as they are.
  eventRewardNotificationController->OnCollectedAllRewardEvent.Add(
      *this, [this](const std::string& eventId) { OnCollectedAllReward(eventId); });
}

void GameEventController::Show(const std::string&) {
  ShowLoginEvent();
  ShowSeason();
  // Has to follow the two steps above, since it looks at the cards they leave in the container.
  Refresh();
  GameActivityCenter::Instance().Register(*this);
  AnalyticsHub::ProgressEvents.OnMenuOpened("Event");
  AlphaLoading::Instance().EndLoading(0.5f);
}

void GameEventController::Dispose() { GameActivityCenter::Instance().Unregister(*this); }

std::vector<Ref<ConsecutiveLoginEventItemController>> GameEventController::LoginCards() const {
  return eventContainer->AllInChildren<ConsecutiveLoginEventItemController>(true);
}

// Where no server could ever give it, there is none.
void GameEventController::ShowLoginEvent() {
  // The expired cards go at once, so that the search below no longer finds them. LoginCards
  // returns a list of its own, which the destruction does not disturb.
  for (auto& card : LoginCards())
    if (card->Expired()) card->Owner().DestroyNow();
  const auto today = LoginEventModel::CreateForToday();
  const bool isThere =
      std::ranges::any_of(LoginCards(), [&](auto& card) { return card->EventId() == today->EventId; });
  // A card for today that is already there stays, which keeps a repeated Show from adding a second
  // one.
  if (isThere || GameConfig.IS_ENABLE_ONLINE_MODE == 0 || dynamic_cast<const NoLoginEvent*>(today.get()))
    return;
  Object& card = Object::Copy(*consecutiveLoginEventPrefab, eventContainer.Get());
  card.SetSiblingIndex(0);
  card.Get<ConsecutiveLoginEventItemController>()->Show(today, eventRewardNotificationController);
}

void GameEventController::ShowSeason() {
  // Season cards are made anew each time, as events may have begun or ended; the login cards share
  // the container and are not of this type.
  CommonUtils::DestroyChildComponents<SeasonEventItem>(*eventContainer);
  for (auto& event : SeasonEventItem::Offered()) {
    Object& card = Object::Copy(*seasonEventPrefab, eventContainer.Get());
    card.SetActive(true);
    card.Get<SeasonEventItem>()->Show(event);
  }
}

void GameEventController::Refresh() {
  reminder->SetActive(std::ranges::any_of(LoginCards(), [](auto& card) { return !card->IsCollected(); }));
  noEvent->SetActive(eventContainer->Children().empty());
}

void GameEventController::OnCollectedAllReward(const std::string& eventId) {
  for (auto& card : LoginCards())
    if (card->EventId() == eventId) card->OnCollectedReward();
  Refresh();
}

// Many players never close a game.
Routine GameEventController::WaitForTomorrow() {
  while (true) {
    co_await RealSeconds(0.5f);
    // Show destroys the expired card, so the next look half a second later does not find it again.
    if (std::ranges::any_of(LoginCards(), [](auto& card) { return card->Expired(); })) Show("");
  }
}

// ---- the way there ----

Routine GameEventReminder::Watch() {
  while (true) {
    // Asks the model and not the cards, because the menu's mark has to work without the board
    // being open.
    mark->SetActive(LoginEventModel::CanBeCollected());
    co_await RealSeconds(0.5f);
  }
}

}  // namespace quorvel
