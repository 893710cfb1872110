/*
 * Decides which achievements an activity completes, and puts together what players read about
 * them. CheckActivity asks each uncollected achievement; its kind first accepts or refuses the
 * type of activity, then its filters judge the condition, and if all agree its id is marked in
 * AchievementStorage. Whether something is collected is looked up there by id and not kept in the
 * object, which is why the achievements for unlocked modes can be built anew on each call.
 */
#include "achievements/achievement.h"

#include <algorithm>

#include "achievements/song_filters.h"
#include "catalogue/level_controller.h"
#include "core/data/data_asset.h"
#include "core/modes.h"
#include "core/texts/text_translator.h"
#include "core/values/feature_storages.h"
#include "core/values/setting_controller.h"
#include "engine/objects/unique_name.h"

namespace quorvel {

REGISTER(GeneralAchievement)
REGISTER(HiddenAchievement)
REGISTER(LostGameAchievement)

static const DataFiles<AchievementCollection> collections("achievements/AchievementCollection");
static const UniqueName names(&BaseAchievement::Class, "id");

// ---- words and pictures ----

std::string BaseAchievement::Title() const { return ReplaceKeywords(Translated(title)); }

std::string BaseAchievement::Content() const {
  const auto language = std::size_t(SettingController::CurrentLanguage);
  // Falls back to the translated content when the language has no entry: with two contents,
  // language 2 does. An entry that is there but empty is used as it is.
  const bool hasOwn = GameConfig.SETTING_LANGUAGE_ENABLE != 0 && language < contents.size();
  return ReplaceKeywords(hasOwn ? contents[language] : Translated(content));
}

std::string BaseAchievement::ReplaceKeywords(std::string text) const {
  // Each filter works on the text that the one before it returned, so their order can matter.
  for (auto& filter : filters) text = filter->ReplaceKeywords(text);
  return text;
}

quorvel::Icon BaseAchievement::SecondaryIcon() const {
  if (usedSongOrWeekSprite)
    for (auto& filter : filters)
      if (auto icon = filter->Icon()) return icon;
  return {};
}

// ---- what it takes ----

bool BaseAchievement::Collected() const { return AchievementStorage::IsCollected(id); }

AchievementProgress BaseAchievement::Progress() const {
  AchievementProgress sum;
  for (auto& filter : filters) {
    filter->achievementId = id;
    // Adds up unlike goals: 3 of 5 and 1 of 1 become 4 of 6.
    const auto [current, target] = filter->Progress();
    sum.current += current;
    sum.target += target;
  }
  return sum;
}

// A refused activity returns before any filter sees it, so filters that count don't count it.
// Without filters, every accepted activity is enough.
bool BaseAchievement::MeetsAll(const GameActivity& activity) {
  if (!Accepts(activity)) return false;
  const auto condition = activity.GetCondition();
  bool isMet = true;
  for (auto& filter : filters) {
    filter->achievementId = id;
    isMet &= filter->check(*condition);
  }
  return isMet;
}

// Doesn't ask whether it is collected already; CheckActivity leaves those out beforehand.
bool BaseAchievement::Collect(const GameActivity& activity) {
  if (!MeetsAll(activity)) return false;
  AchievementStorage::MarkCollected(id);
  return true;
}

// ---- the kinds ----

static bool IsOfLessons(const GameActivity& activity) {
  const auto* song = dynamic_cast<const FinishedSongActivity*>(&activity);
  return song && song->Recorder->SongId() == Song::TutorialId;
}
static bool IsWonSong(const GameActivity& activity) {
  // Compares the exact type, so an activity derived from FinishedSongActivity is no won song,
  // whereas the dynamic_cast above would take it.
  return typeid(activity) == typeid(FinishedSongActivity);
}

bool GeneralAchievement::Accepts(const GameActivity& activity) const {
  return typeid(activity) == typeid(ActionEventActivity) || (IsWonSong(activity) && !IsOfLessons(activity));
}
bool HiddenAchievement::Accepts(const GameActivity& activity) const {
  return IsWonSong(activity) && !IsOfLessons(activity);
}
bool LostGameAchievement::Accepts(const GameActivity& activity) const {
  return typeid(activity) == typeid(FailedSongActivity);
}

// ---- those that tell of a new way to play ----

namespace {

// The week that opens most of them is that of the lessons.
struct UnlockedMode : GeneralAchievement {
  // Lets the lessons through, but not the ActionEventActivity that GeneralAchievement takes.
  bool Accepts(const GameActivity& activity) const override { return IsWonSong(activity); }
  FIELDS(UnlockedMode, GeneralAchievement)
};

// The id is the key under which it is stored as collected. Changing one, even its spelling, would
// make the achievement uncollected again.
constexpr struct {
  GameMode mode;
  const char *id, *title, *content;
} unlockedModes[] = {
    {GameMode::TwoVimmer, "TwoVimmerModeAchievement", "Two Vimmer mode is unlocked",
     "You unlock Two Vimmer mode! Let's enjoy!"},
    {GameMode::FreePlayShottingGame, "ShottingModeAchievement", "Shooting mode is unlocked",
     "You unlock Shooting mode! Let's enjoy!"},
    {GameMode::TilesHopFreePlay, "TilesHopModeAchievement", "Zodir Edo mode is unlocked",
     "You unlock Zodir Edo mode! Let's enjoy!"},
    {GameMode::Challenge, "ChallengeAchievement", "Challenge mode is unlocked",
     "You unlock Challenge mode! Let's enjoy!"},
    {GameMode::StoryModeNoteUp, "NodeUpModeAchievement", "Note Up mode is unlocked",
     "You unlock Note Up mode! Let's enjoy!"},
};

}  // namespace

static Achievements MakeUnlockedModes() {
  Achievements all;
  for (auto& [mode, id, title, content] : unlockedModes) {
    auto achievement = std::make_shared<UnlockedMode>();
    achievement->id = id;
    achievement->title = title;
    achievement->content = content;
    achievement->icon.name = "achievements/unlock_mode_icon";
    // Makes Show return false, yet it stays in AllAchievements and can be collected.
    achievement->show = false;
    achievement->filters = {StoryModeWeekFilter::ToUnlock(mode)};
    all.push_back(std::move(achievement));
  }
  return all;
}

// ---- all of them ----

static bool IsOfMissingWeek(const AchievementPtr& achievement) {
  // The first week filter decides, and later ones aren't looked at. Achievements without one are
  // kept.
  for (auto& filter : achievement->filters)
    if (auto* week = dynamic_cast<const StoryModeWeekFilter*>(filter.get()))
      return !week->weekFilter.FirstSong();
  return false;
}

Achievements AchievementCollection::AllAchievements() const {
  // These objects are new on each call, so compare them by id and not by pointer.
  Achievements all = MakeUnlockedModes();
  all.insert(all.end(), allAchievements.begin(), allAchievements.end());
  std::erase_if(all, IsOfMissingWeek);
  return all;
}

Achievements AchievementCollection::UncollectedAchievements() const {
  Achievements rest = AllAchievements();
  std::erase_if(rest, [](auto& achievement) { return achievement->Collected(); });
  return rest;
}

Achievements AchievementCollection::CheckActivity(const GameActivity& activity) const {
  Achievements completed;
  // The try is the body of the loop: an achievement that throws is logged and left out, and the
  // rest are still asked.
  for (auto& achievement : UncollectedAchievements()) try {
      if (achievement->check(activity)) completed.push_back(achievement);
    } catch (const std::exception& error) {
      LogError("The achievement " + achievement->id + " cannot be reached: " + error.what());
    }
  return completed;
}

}  // namespace quorvel
