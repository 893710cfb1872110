/*
 * Fills the rows of an event's road, one kind for a week and one for its prize. Both compare their
 * index with the level controller's current week: a lower index is finished, and for week rows an
 * equal one is the present week. Prize rows also ask the player's data whether the reward was
 * received, and that decides colour, mark and button.
 */
#include "screens/events/event_weeks_ui.h"

#include "catalogue/level_controller.h"
#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "core/values/player_data.h"
#include "engine/draw/label.h"
#include "engine/motion/tween.h"
#include "engine/widgets/late_picture.h"

namespace quorvel {

REGISTER(WeekEventRegularItemUI)
REGISTER(WeekEventRewardRegularItemUI)

static constexpr Color white, grey{0.5f, 0.5f, 0.5f};
static constexpr Color orange{1, 0.63529414f, 0.05490196f}, yellow{1, 0.92156863f, 0.015686275f};

// ---- a week ----

void WeekEventRegularItemUI::SetData(int index, int weekCount, const EventWeekData& week) {
  const auto& level = *LevelController::ins;
  Owner().name = week.weekId;
  txtName->SetText(TextUtils::ToUpper(Translated(week.weekName)));
  const Ref<Object> icons[] = {iconEasy, iconNormal, iconHard, iconHell};
  // The difficulty's number is the index into the array, so the order of the icons must match that
  // of the enum; the value 2 leaves iconHard visible.
  for (auto& icon : icons) icon->SetActive(icon == icons[int(week.gameDifficultMode)]);
  const bool isFinished = index < level.currentWeek();
  bg->color = index == level.currentWeek() ? orange : isFinished ? grey : white;
  gFinished->SetActive(isFinished);
  // The last week still needs a road on when it has a prize. Of 4 weeks, index 3 shows it if there
  // are rewards, while indices 0 to 2 show it anyway.
  gNext->SetActive(index < weekCount - 1 || !week.rewards.empty());
  const SongPtrs songs = level.songs.GetWeekSong(index);
  // Labels without a song are emptied, and songs beyond the last label are left out.
  for (std::size_t i = 0; i < listTxtTrackName.size(); ++i)
    listTxtTrackName[i]->SetText(i < songs.size() ? songs[i]->songName : "");
  LatePicture::Show(*cover, "ui/covers/" + week.weekId);
}

// Once the screen can be seen.
void WeekEventRegularItemUI::Celebrate() { PunchScale(gFinished, {0.6f, 0.6f}, 0.8f).After(0.5f); }

// ---- its prize ----

void WeekEventRewardRegularItemUI::SetData(Id eventId, int index, int weekCount, const EventWeekData& week) {
  Owner().name = "Prize of " + week.weekId;
  gNext->SetActive(index < weekCount - 1);
  ShowRewards(week.rewards);
  UpdateReceivedRewardStatus(index < LevelController::ins->currentWeek(),
                             PlayerData::IsEventRewardReceived(eventId, week.weekId));
}

void WeekEventRewardRegularItemUI::ShowRewards(const std::vector<RewardData>& rewards) {
  for (auto& reward : rewards) {
    Object& cell = Object::Copy(*gPrefabRewardItem, tRewardHolder.Get());
    cell.SetActive(true);
    cell.InChildren<Image>(true)->picture = reward.icon.Picture();
    cell.InChildren<Label>(true)->SetText("x" + std::to_string(reward.num));
  }
}

// With current week 2, the prizes of weeks 0 and 1 are reached: yellow with the button on until
// received, then grey with it off. Later ones stay white and cannot be tapped.
void WeekEventRewardRegularItemUI::UpdateReceivedRewardStatus(bool reached, bool received) {
  button->SetOn(reached && !received);
  gFinished->SetActive(received);
  bg->color = !reached ? white : received ? grey : yellow;
}

}  // namespace quorvel
