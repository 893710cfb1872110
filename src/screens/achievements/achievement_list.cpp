#include "screens/achievements/achievement_list.h"

#include <algorithm>

#include "achievements/combined_filters.h"
#include "achievements/song_filters.h"
#include "ads/analytics_hub.h"
#include "catalogue/level_controller.h"
#include "content/reward_type.h"
#include "core/format.h"
#include "core/modes.h"
#include "core/texts/text_translator.h"
#include "engine/draw/label.h"
#include "engine/widgets/image.h"
#include "engine/widgets/late_picture.h"
#include "screens/mode_select_controller.h"
#include "screens/ways_to_play.h"

namespace quorvel {

REGISTER(AchievementItemController, OnClick)
REGISTER(AchievementListController)
REGISTER(AchievementCenterController)

void AchievementCenterController::Show(const std::string&) {
  achievementListController->Show();
  AnalyticsHub::NavigationMenuEvents.OnMenuClicked("Achievement");
}

// ---- the list ----

void AchievementListController::Show() {
  shown = collection->AllAchievements();
  std::erase_if(shown, [](auto& achievement) { return !achievement->Show(); });
  std::ranges::stable_partition(shown, &BaseAchievement::Collected,
                                [](auto& each) -> auto& { return *each; });
  achievementContainer->SetSource(this);
}

// ---- one of them ----

// What a reward says of itself; of most things it is enough how many there are.
static std::string Describe(const RewardData& reward) {
  std::string text = reward.Description();
  if (text.empty())
    text = Translated(reward.title) + (reward.num > 1 ? " x" + std::to_string(reward.num) : "");
  if (GameConfig.CUSTOM_MAP_OR_SONG_ENABLE != GameConfig.CUSTOM_SONG_ENABLE) return text;
  const std::string background = "Background";
  for (auto at = text.find(background); at != text.npos; at = text.find(background, at))
    text.replace(at, background.size(), "custom music of song");
  return text;
}

static std::string RewardsOf(const BaseAchievement& achievement) {
  std::string text;
  if (GameConfig.IS_REWARD_ACHIEVEMENT_ENABLED < 1) return text;
  for (auto& reward : achievement.rewards) {
    const bool isOfSong = reward.rewardType == RewardType::UNLOCK_BACKGROUND ||
                          reward.rewardType == RewardType::UNLOCK_MUSIC_SONG;
    if (isOfSong && GameConfig.CUSTOM_MAP_OR_SONG_ENABLE == GameConfig.DISABLE_ALL) continue;
    text += "\n" + Describe(reward);
  }
  return text.empty() ? text : Translated("Reward:") + text;
}

void AchievementItemController::Show(const AchievementPtr& shown) {
  achievement = shown;
  const bool isCollected = achievement->Collected();
  Owner().name = achievement->id;
  txtTitle->SetText(achievement->Title());
  txtContent->SetText(achievement->Content());
  txtReward->SetText(RewardsOf(*achievement));
  locked->SetActive(!isCollected);
  blur->SetActive(!isCollected);
  LatePicture::Show(*icon, achievement->icon.name);
  icon->color = isCollected ? Color(1, 1, 1) : Color(0.5f, 0.45f, 0.7f);  // the lantern is not lit yet
  secondaryIcon->Owner().SetActive(achievement->UseAvatarAchievementFilter());
  secondaryIcon->picture = achievement->SecondaryIcon().Picture();
  ShowProgress(isCollected);
}

void AchievementItemController::ShowProgress(bool isCollected) const {
  const auto [current, target] = achievement->Progress();
  progressContainer->SetActive(!isCollected && target > 0);
  if (target <= 0) return;
  progress->amount = std::clamp(float(current) / float(target), 0.f, 1.f);
  txtProgressDetail->SetText(Format("{0} / {1}", current, target));
}

// ---- on the way to it ----

template <class Filter>
static const Filter* First(const AchievementFilters& filters) {
  for (auto& filter : filters) {
    if (auto* found = dynamic_cast<const Filter*>(filter.get())) return found;
    if (auto* several = dynamic_cast<const BaseMultipleFilter*>(filter.get()))
      if (auto* found = First<Filter>(several->targets)) return found;
  }
  return nullptr;
}

static void GoToSongs(const SongPtr& song) {
  song ? void(Screens::Open("songs", song->songName)) : ModeSelectController::ins->OpenSubScreen("FreePlay");
}

static void GoToStory(int week) {
  LevelController::ins->ChooseWeek(week);
  ModeSelectController::ins->OpenSubScreen("StoryMode");
}

// One that the story still has to open says so there.
static void GoToWay(GameMode mode) {
  const WayToPlay* way = FindWay(mode);
  const bool isOpen = way && way->IsOffered() && !way->IsLocked();
  isOpen ? ModeSelectController::ins->Choose(mode) : void(Screens::Open("ways"));
}

void AchievementItemController::OnClick() {
  if (achievement->Collected() || !ModeSelectController::ins) return;
  const auto& filters = achievement->filters;
  const auto* song = First<SongFilter>(filters);
  const auto* week = First<StoryModeWeekFilter>(filters);
  const auto* mode = First<GameModeFilter>(filters);
  const bool isElsewhere = mode && mode->playedInMode && mode->gameMode != GameMode::FreePlay;
  if (isElsewhere) return GoToWay(mode->gameMode);
  if (week) return GoToStory(week->weekFilter.Week());
  GoToSongs(song ? song->GetSong() : nullptr);
}

}  // namespace quorvel
