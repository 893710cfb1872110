/*
 * Groups the flat list of songs into weeks, links each week to those around it, and answers from
 * both what is open, won or next. BuildWeeks fills weeksInfo and listWeekRelationships, which the
 * lookups by number or id read, so it must run first and again after the catalogue has changed.
 * Questions about the present mode go to play_.listSong() instead, which may hold fewer weeks.
 * What the player has opened and won is kept in PlayerData by mode and week id; the week number
 * serves to find the id.
 */
#include "catalogue/weeks.h"

#include <algorithm>
#include <functional>
#include <set>

#include "ads/banner_data.h"
#include "catalogue/asset_delivery_download.h"
#include "core/debug_log.h"
#include "core/modes.h"
#include "core/texts/text_translator.h"
#include "core/values/main_storage.h"
#include "core/values/player_data.h"
#include "core/values/reward_amount.h"

namespace quorvel {

// ---- building ----

// The tutorial lends its week neither name nor face, unless it is alone there.
static const Song& Representative(const SongPtrs& songs) {
  return *songs[songs.front()->id == Song::TutorialId && songs.size() > 1 ? 1 : 0];
}

static WeekInfo Describe(const Song& song) {
  WeekInfo info;
  info.week = song.week;
  info.weekId = song.weekId;
  info.weekName = song.singer;
  info.modId = song.ModOrWeekId();
  info.modName = song.modName.empty() ? song.singer : song.modName;
  info.iconOP = song.opCharacterIcon;
  return info;
}

std::vector<WeekInfo> Weeks::GetWeekInfos() const {
  std::vector<WeekInfo> infos;
  SongPtrs week;  // the songs of one lie side by side
  // Closes a run of songs with the same number. A week above the limit is dropped whole, and one
  // song that is not for free play only is enough to put the week into the story.
  auto finish = [&] {
    if (!week.empty() && week.front()->week <= GameConfig.MAX_WEEK_SHOW_IN_GAME) {
      infos.push_back(Describe(Representative(week)));
      infos.back().isOfStory = !std::ranges::all_of(week, &Song::isFreePlayOnly);
    }
    week.clear();
  };
  for (auto& song : songs_.allSongs) {
    if (!week.empty() && week.front()->week != song->week) finish();
    week.push_back(song);
  }
  // No further song closes the last run.
  finish();
  return infos;
}

std::vector<WeekInfo> Weeks::GetPlayableWeeks() const {
  const std::vector<int> numbers = GetWeekNumbers();
  std::vector<WeekInfo> weeks = weeksInfo;
  // binary_search needs the numbers in ascending order, as GetWeekNumbers returns them.
  std::erase_if(weeks, [&](auto& info) { return !std::ranges::binary_search(numbers, info.week); });
  return weeks;
}

std::vector<WeekInfo> Weeks::GetPages() const {
  std::vector<WeekInfo> pages = GetPlayableWeeks();
  for (auto& banner : listWeekBanner) {
    WeekInfo& page = pages.emplace_back();
    // Banners are numbered on from the last week: if that is 7, they get 8, 9 and so on, and
    // GetWeekBannerIndex turns 8 back into 0. The weekId stays empty, which is how IsBanner knows
    // them.
    page.week = GetMaxWeekLocal() + 1 + int(&banner - listWeekBanner.data());
    page.weekName = page.modId = page.modName = banner.week;
    page.iconOP.name = banner.imageUrl;
  }
  return pages;
}

void Weeks::BuildWeeks() {
  // The weeks must stand before the links are made, as LinksOf searches them.
  weeksInfo = GetWeekInfos();
  listWeekRelationships.clear();
  for (std::size_t place = 0; place < weeksInfo.size(); ++place)
    listWeekRelationships.push_back(LinksOf(place));
}

// The next week of the story in that direction; none at its ends.
std::vector<std::string> Weeks::Beside(std::size_t place, int step) const {
  // The place is signed here, so that a step back from the first week gives -1 and ends the loop.
  // Weeks of free play are stepped over.
  for (int at = int(place) + step; at >= 0 && at < std::ssize(weeksInfo); at += step)
    if (weeksInfo[std::size_t(at)].isOfStory) return {weeksInfo[std::size_t(at)].weekId};
  return {};
}

// As the catalogue says; else the weeks follow each other as they stand there.
WeekRelationship Weeks::LinksOf(std::size_t place) const {
  const std::string& id = weeksInfo[place].weekId;
  if (play_.songData) {
    auto& known = play_.songData->weeksRelationships;
    if (auto found = std::ranges::find(known, id, &WeekRelationship::weekId); found != known.end()) {
      WeekRelationship links = *found;
      // Ids of weeks that are not listed go first: CompareWeekIds would log an error for them and
      // take them for week 0.
      for (auto* ids : {&links.nextWeeksId, &links.previousWeeksId, &links.nextWeeksIdCanUnlock})
        std::erase_if(*ids, [&](Id other) { return !Find(other); });
      std::ranges::stable_sort(links.nextWeeksId, [&](Id a, Id b) { return CompareWeekIds(a, b) < 0; });
      return links;
    }
  }
  WeekRelationship links;
  links.weekId = id;
  links.previousWeeksId = Beside(place, -1);
  links.nextWeeksId = links.nextWeeksIdCanUnlock = Beside(place, 1);
  return links;
}

// ---- numbers, ids and names ----

const WeekInfo* Weeks::Find(int week) const {
  // Points into weeksInfo, so the result is good only until BuildWeeks runs again.
  auto found = std::ranges::find(weeksInfo, week, &WeekInfo::week);
  return found == weeksInfo.end() ? nullptr : &*found;
}
const WeekInfo* Weeks::Find(Id weekId) const {
  auto found = std::ranges::find(weeksInfo, weekId, &WeekInfo::weekId);
  return found == weeksInfo.end() ? nullptr : &*found;
}

std::string Weeks::GetWeekIdByWeek(int week) const {
  if (auto* info = Find(week)) return info->weekId;
  DebugLog::LogError("Not found week: ", week);
  return "";
}
// An unknown id gives 0, which is also the number of the first week; where the difference matters,
// ask Find.
int Weeks::GetWeekByWeekId(Id weekId) const {
  if (auto* info = Find(weekId)) return info->week;
  DebugLog::LogError("Not found week id: ", weekId);
  return 0;
}

// The index counts the groups of ByWeek, not the numbers: if these hold weeks 0, 2 and 5, week 5
// has index 2. GetWeekByWeekIndex goes the other way.
int Weeks::GetWeekIndexByWeek(int week) const {
  auto weeks = songs_.ByWeek();
  auto found = std::ranges::find_if(weeks, [&](auto& songs) { return songs.front()->week == week; });
  if (found != weeks.end()) return int(found - weeks.begin());
  DebugLog::LogWarning("Week ", week, " not found. Returning 0 (first week)");
  return 0;
}

int Weeks::GetWeekByWeekIndex(int weekIndex) const {
  auto weeks = songs_.ByWeek();
  if (weekIndex >= 0 && weekIndex < std::ssize(weeks)) return weeks[std::size_t(weekIndex)].front()->week;
  DebugLog::LogWarning("Invalid weekIndex: ", weekIndex, ". Available weeks: ", weeks.size());
  return weeks.empty() ? 1 : weeks.front().front()->week;
}

std::vector<int> Weeks::GetWeekNumbers() const {
  std::set<int> numbers;
  for (auto& song : play_.listSong()) numbers.insert(song->week);
  return {numbers.begin(), numbers.end()};
}

std::string Weeks::GetWeekName(int week) const {
  auto songs = songs_.GetWeekSong(week);
  return songs.empty() ? "" : Translated(songs.front()->singer);
}

std::vector<std::string> Weeks::GetListWeekName() const {
  std::vector<std::string> names;
  for (int week : GetWeekNumbers())
    if (week >= 0 && week < GetMaxWeekLocal()) names.push_back(GetWeekName(week));
  return names;
}

int Weeks::GetMaxWeekLocal() const {
  // Takes the last song's week for the highest, so the list must be in the order of its weeks.
  return play_.listSong().empty() ? 0
                                  : std::min(play_.listSong().back()->week, GameConfig.MAX_WEEK_SHOW_IN_GAME);
}
int Weeks::GetMaxWeek() const { return GetMaxWeekLocal() + int(listWeekBanner.size()); }
int Weeks::GetWeekBannerIndex() const { return play_.currentWeek() - GetMaxWeekLocal() - 1; }

int Weeks::GetMaxWeekUnlocked(GameMode mode) const {
  for (auto info = weeksInfo.rbegin(); info != weeksInfo.rend(); ++info)
    if (IsWeekUnlocked(mode, info->week)) return info->week;
  return 0;
}

int Weeks::GetLastWeekReached(GameMode mode) const {
  const std::vector<WeekInfo> weeks = GetPlayableWeeks();
  // Asks PlayerData itself, since IsWeekUnlocked would also count the first week of a large mod.
  // If nothing is reached, the first playable week is given, or 0 if there is none.
  auto isReached = [&](auto& info) { return PlayerData::IsWeekUnlocked(mode, info.weekId); };
  const auto last = std::find_if(weeks.rbegin(), weeks.rend(), isReached);
  return last != weeks.rend() ? last->week : weeks.empty() ? 0 : weeks.front().week;
}

// ---- what is open, and what is done ----

// A mod of several weeks opens its first one.
static bool OpensItsMod(const WeekInfo& week, const std::vector<WeekInfo>& all) {
  int needed = GameConfig.MIN_WEEK_IN_MOD_TO_UNLOCK_FIRST_WEEK;
  // With 3 needed, a mod with weeks 4, 5 and 6 opens week 4, and a mod of two weeks opens none.
  // Below 1 the rule is off.
  if (needed < 1 || std::ranges::count(all, week.modId, &WeekInfo::modId) < needed) return false;
  return std::ranges::none_of(
      all, [&](auto& other) { return other.modId == week.modId && other.week < week.week; });
}

static int WeekBefore(GameMode mode) {
  // opensAfter holds the name of a GameConfig field, read by reflection as a double; without a
  // name there is no condition, which is -1.
  const std::string value = Of(mode).opensAfter;
  return value.empty() ? -1 : int(std::get<double>(*GetField(GameConfig.Class(), &GameConfig, value)));
}

int Weeks::RequiredWeek(GameMode mode) const {
  const auto last = std::find_if(weeksInfo.rbegin(), weeksInfo.rend(), std::mem_fn(&WeekInfo::isOfStory));
  // A condition beyond the last week of the story is lowered to it, so that it can be met: 12
  // becomes 9 if the story ends at 9. A -1 stays as it is.
  return std::min(WeekBefore(mode), last == weeksInfo.rend() ? 0 : last->week);
}

bool Weeks::IsWeekUnlocked(GameMode mode, int week) const {
  const WeekInfo* info = Find(week);
  return info && (OpensItsMod(*info, weeksInfo) || PlayerData::IsWeekUnlocked(mode, info->weekId));
}

void Weeks::SetWeekUnlockStatus(GameMode mode, int week, int value) {
  if (auto* info = Find(week)) PlayerData::SetWeekUnlocked(mode, info->weekId, value);
}

static void UnlockInStory(Id weekId) {
  for (const Mode& mode : Modes())
    if (mode.isStory) PlayerData::SetWeekUnlocked(mode.mode, weekId, 1);
}

void Weeks::UnlockToWeek(int week) {
  // The stored number is that of the present mode, while the weeks below are opened in every story
  // mode.
  SetCurrentWeekUnlock(week);
  for (auto& info : weeksInfo)
    if (info.week <= week) UnlockInStory(info.weekId);
}

// Each begins with its own songs, whichever list is open meanwhile.
void Weeks::UnlockFirstWeek() {
  for (const Mode& mode : Modes()) {
    if (!mode.isStory) continue;
    const SongPtrs& story = songs_.Of({.mode = mode.mode});
    if (!story.empty()) PlayerData::SetWeekUnlocked(mode.mode, story.front()->weekId, 1);
  }
}

int Weeks::GetCurrentWeekUnlock() const {
  // StoryModeNoteUp has its own stored number and all other modes share one. The setter must
  // choose in the same way.
  return play_.gameMode() == GameMode::StoryModeNoteUp ? MainStorage::GetCurrentWeekUnlockNoteUp()
                                                       : MainStorage::GetCurrentWeekUnlock();
}
void Weeks::SetCurrentWeekUnlock(int week) {
  if (play_.gameMode() == GameMode::StoryModeNoteUp)
    MainStorage::SetCurrentWeekUnlockNoteUp(week);
  else
    MainStorage::SetCurrentWeekUnlock(week);
}

void Weeks::CheckAndUnlockNextWeek(int week) {
  // The stored number moves on only for a week without links. With links, each id they name is
  // opened in the mode just played, and the play moves to the first song of the next week if the
  // present list has one.
  if (!RelationshipOf(week)) SetCurrentWeekUnlock(week + 1);
  auto opened = GetNextWeeksIdCanUnlock(week);
  if (opened.empty()) return;
  for (auto& weekId : opened) PlayerData::SetWeekUnlocked(play_.presentPlay.mode, weekId, 1);

  if (SongPtr first = FirstSongBehind(week)) play_.presentPlay.SetSong(first);
}

SongPtr Weeks::FirstSongBehind(int week) const {
  auto found = std::ranges::find(play_.listSong(), GetNextWeekIdCanUnlock(week), &Song::weekId);
  return found == play_.listSong().end() ? nullptr : *found;
}

bool Weeks::IsWeekCompleted(GameMode mode, int week) const {
  auto* info = Find(week);
  return info && PlayerData::IsWeekComplete(mode, info->weekId);
}
void Weeks::SetWeekCompleteStatus(GameMode mode, int week, int value) {
  if (auto* info = Find(week)) PlayerData::SetWeekComplete(mode, info->weekId, value);
}

bool Weeks::IsWeekDownloaded(Id weekId) const {
  // A week without songs counts as downloaded, as all_of holds for an empty list.
  return std::ranges::all_of(songs_.GetWeekSong(weekId), [&](auto& song) {
    return AssetDeliveryDownload::Instance().IsOnDevice(
        {.song = song, .difficulty = play_.gameDifficultMode});
  });
}

bool Weeks::IsClearWeek() const {
  const Play& sung = play_.presentPlay;
  return !sung.isBotPlay && Of(sung.mode).isStory && !play_.GetNextSongInCurrentWeek();
}

static int UsualBonus(Difficulty difficulty) {
  switch (difficulty) {
    case Difficulty::easy: return GameConfig.NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR_EASY;
    case Difficulty::hard: return GameConfig.NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR_HARD;
    case Difficulty::hell: return GameConfig.NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR_HELL;
    default: return GameConfig.NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR;
  }
}

int Weeks::GetCoinBonusWhenClearWeek() const {
  if (GameConfig.IS_COIN_SYSTEM_ENABLED == 0) return 0;
  float coins = 0;
  const Play& sung = play_.presentPlay;
  // A song's own bonus replaces the usual one, even if it is 0. With a usual bonus of 20, three
  // songs of which one has 50 of its own give 90, and the ratio goes in once, with the sum.
  for (auto& song : songs_.GetWeekSong(songs_.WeekOf(sung.List())))
    coins += float(song->GetCoinBonus(sung.difficulty).value_or(UsualBonus(sung.difficulty)));
  return RewardAmount(coins, GameConfig.REWARD_COIN_BOOST_RATIO);
}

// ---- what follows a week ----

const WeekRelationship* Weeks::RelationshipOf(int week) const {
  auto found = std::ranges::find(listWeekRelationships, GetWeekIdByWeek(week), &WeekRelationship::weekId);
  return found == listWeekRelationships.end() ? nullptr : &*found;
}

std::vector<std::string> Weeks::GetNextWeeksId(int week) const {
  // An empty list in the links is an answer too: nothing follows. Only a week without links falls
  // back on the next number.
  if (auto* links = RelationshipOf(week)) return links->nextWeeksId;
  return Find(week + 1) ? std::vector{Find(week + 1)->weekId} : std::vector<std::string>();
}
std::vector<std::string> Weeks::GetNextWeeksIdCanUnlock(int week) const {
  if (auto* links = RelationshipOf(week)) return links->nextWeeksIdCanUnlock;
  return GetNextWeeksId(week);
}

std::vector<int> Weeks::Numbers(const std::vector<std::string>& weekIds) const {
  std::vector<int> numbers;
  // LinksOf has taken out ids that are not listed; they would come out as 0 here.
  for (auto& id : weekIds) numbers.push_back(GetWeekByWeekId(id));
  return numbers;
}

template <class T>
static std::optional<T> FirstOf(const std::vector<T>& list) {
  // None is an empty optional, because 0 is a valid week.
  return list.empty() ? std::nullopt : std::optional(list.front());
}
std::optional<int> Weeks::GetNextWeek(int week) const { return FirstOf(GetNextWeeks(week)); }
std::optional<int> Weeks::GetNextWeekCanUnlock(int week) const {
  return FirstOf(GetNextWeeksCanUnlock(week));
}
std::string Weeks::GetNextWeekId(int week) const { return FirstOf(GetNextWeeksId(week)).value_or(""); }
std::string Weeks::GetNextWeekIdCanUnlock(int week) const {
  return FirstOf(GetNextWeeksIdCanUnlock(week)).value_or("");
}

UnlockWeekCollection Weeks::LoadUnlockWeek(const UnlockWeekCollection& table) const {
  return table.For(GetWeekNumbers());
}

}  // namespace quorvel
