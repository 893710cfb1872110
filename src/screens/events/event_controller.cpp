/*
 * Runs the scene of an event told in weeks. Started takes the event from LevelController, puts the
 * level into event mode, builds the rows and sets the button and stage. The current week in
 * LevelController is the shared progress: weeks below it are finished, and it equals the number of
 * weeks when all are. OnNextClicked first hands out waiting prizes and only plays a week when none
 * was left.
 */
#include "screens/events/event_controller.h"

#include <algorithm>

#include "ads/analytics.h"
#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "core/texts/text_translator.h"
#include "core/values/player_data.h"
#include "economy/reward_system.h"
#include "engine/draw/label.h"
#include "engine/motion/tween.h"
#include "screens/shop/shop_keeper.h"
#include "selection/songs/tapped_song.h"
#include "ui/money/reward_received_popup.h"
#include "ui/popups/scene_loading.h"
#include "ui/popups/scene_loading_icon.h"
#include "ui/popups/toast_manager.h"

namespace quorvel {

REGISTER(EventController, OnNextClicked, OnQuitClicked)

// How far the player has seen an event, since the game was started.
static std::pair<std::string, int> seen;

void EventController::Started() {
  SceneController::Started();
  if (SceneLoadingIcon::Exists()) SceneLoadingIcon::Instance().EndLoading();
  auto& level = *LevelController::ins;
  eventData = level.eventService.currentRegularEvent;
  // Reached without an event, the scene goes back to the mode selection. eventData stays empty
  // until it has left, which is why OnNextClicked tests it too.
  if (!eventData) {
    LogError("Event data null error");
    return LoadScene(SCENE_MODE_SELECT);
  }
  SceneLoading::Instance().EndLoading();
  level.EnterEventMode();
  // A newer catalogue may have fewer weeks than the player has finished.
  level.ChooseWeek(std::clamp(level.currentWeek(), 0, int(eventData->eventWeeksData.size())));
  txtName->SetText(Translated(eventData->eventName));
  teller->lines = {eventData->eventDescription};
  BuildList();
  Refresh();
}

// ---- its weeks ----

void EventController::BuildList() {
  const auto& weeks = eventData->eventWeeksData;
  const int current = LevelController::ins->currentWeek(), count = int(weeks.size());
  // Sized for all weeks, so a row is found by its week; weeks without a prize keep an empty Ref.
  rewardRows.resize(weeks.size());
  for (int i = 0; i < count; ++i) {
    AddWeek(i);
    if (!weeks[i].rewards.empty()) AddReward(i);
  }
  if (count > 0) {
    scrollbar->SetPart({0.5f, 1});
    // Scrolls from the start to the present week: with 8 weeks and 2 finished, the part goes from
    // 1 to 1 - 2/8 = 0.75. The test above keeps the division from a count of zero.
    quorvel::Change(scrollbar, 1.f, 1 - float(current) / float(count), 2, [list = scrollbar](float part) {
      list->SetPart({0.5f, part});
    });
  }
  // Stores the new progress and compares with the old. If the same event was last seen at 2 and is
  // now at 3, the row of week index 2 celebrates. On the first visit since the start there is
  // nothing to compare with, so nothing celebrates.
  const auto before = std::exchange(seen, {eventData->eventId, current});
  if (finishedWeek && before.first == eventData->eventId && before.second < current)
    finishedWeek->Celebrate();
}

void EventController::AddWeek(int index) {
  const auto& weeks = eventData->eventWeeksData;
  Object& row = Object::Copy(*gWeekItem, tListHolder.Get());
  row.SetActive(true);
  const auto week = row.Get<WeekEventRegularItemUI>();
  week->SetData(index, int(weeks.size()), weeks[index]);
  // Index and progress differ by one: at a current week of 3, the latest finished row has index 2.
  if (index + 1 == LevelController::ins->currentWeek()) finishedWeek = week;
}

void EventController::AddReward(int index) {
  const auto& weeks = eventData->eventWeeksData;
  Object& row = Object::Copy(*gRewardItem, tListHolder.Get());
  row.SetActive(true);
  rewardRows[index] = row.Get<WeekEventRewardRegularItemUI>();
  rewardRows[index]->SetData(eventData->eventId, index, int(weeks.size()), weeks[index]);
  rewardRows[index]->button->onTap.Add(*this, [this, index] { HandleReceiveReward(index); });
}

void EventController::Refresh() {
  const auto& weeks = eventData->eventWeeksData;
  const int current = LevelController::ins->currentWeek();
  bool isAnyWaiting = false;
  for (int i = 0; i < current; ++i) isAnyWaiting |= IsRewardWaiting(i);
  txtNext->SetText(Translated(isAnyWaiting ? "Claim" : "Play"));
  // The remainder keeps a finished event in range: with 5 of 5 weeks done, 5 % 5 shows week 0,
  // where the next round begins.
  if (!weeks.empty()) stage->Show(weeks[current % weeks.size()].weekId, true);
}

// ---- their prizes ----

bool EventController::IsRewardWaiting(int index) const {
  return index < LevelController::ins->currentWeek() && eventData->IsWeekRewardLeft(index);
}

// Whoever begins anew has all that the weeks gave.
bool EventController::ReceiveRewards() {
  bool isAny = false;
  for (int i = 0; i < LevelController::ins->currentWeek(); ++i) {
    if (!IsRewardWaiting(i)) continue;
    HandleReceiveReward(i);
    isAny = true;
  }
  return isAny;
}

// The mark and what it stands for are kept in one frame.
void EventController::HandleReceiveReward(int index) {
  // The row's own button comes straight here, even for a week that is not finished or whose prize
  // is gone, so the test cannot be left to ReceiveRewards.
  if (!IsRewardWaiting(index)) return;
  const EventWeekData& week = eventData->eventWeeksData[index];
  PlayerData::SetEventRewardReceived(eventData->eventId, week.weekId, 1);
  RewardReceivedPopup::Instance().Show(RewardSystem::HandleReceivedRewards(week.rewards));
  Analytics::SendDesignEvent(Key("Event:", eventData->eventId, ":receive_reward_week_", index));
  rewardRows[index]->UpdateReceivedRewardStatus(true, true);
  // Sets the button anew, since this may have been the last waiting prize and "Claim" then becomes
  // "Play".
  Refresh();
}

// ---- ways on ----

void EventController::OnNextClicked() {
  // A tap that hands out prizes ends here, and it takes another to play. This comes before the
  // test for a running event, so prizes of finished weeks can still be fetched after the end.
  if (IsLeaving() || !eventData || ReceiveRewards()) return;
  if (!eventData->IsRunning()) return ToastTranslated("Event has ended");
  auto& level = *LevelController::ins;
  // Happens only when no prize is waiting, because at week 0 no week counts as finished and its
  // prize could not be claimed.
  if (level.currentWeek() >= std::ssize(eventData->eventWeeksData)) level.ChooseWeek(0);  // it begins anew
  PlayWeek();
}

void EventController::PlayWeek() {
  auto& level = *LevelController::ins;
  const SongPtrs songs = level.songs.GetWeekSong(level.currentWeek());
  if (songs.empty()) return ToastTranslated("This song cannot be played.");
  const Difficulty difficulty = eventData->eventWeeksData[level.currentWeek()].gameDifficultMode;
  TappedSong{{.play = level.MakePlay(songs.front(), GameMode::EventMode, difficulty)}}.Sing(*this);
  Analytics::SendDesignEvent(Key("Event:", eventData->eventId, ":play_week_", level.currentWeek()));
}

void EventController::OnQuitClicked() {
  if (IsLeaving()) return;
  // Event mode is left before the scene changes; PlayWeek keeps it, since the song belongs to the
  // event.
  LevelController::ins->QuitEventMode();
  Leave(SCENE_MODE_SELECT);
}

}  // namespace quorvel
