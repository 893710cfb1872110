// The weeks of the story: which there are, which one follows, and which are open to the player.
#pragma once
#include <optional>

#include "catalogue/play_state.h"
#include "catalogue/unlock_week.h"

namespace quorvel {

struct WeekInfo {
  int week = 0;
  std::string weekId, weekName;
  std::string modId, modName;
  Icon iconMyPlayer, iconOP;
  bool canExpand = true, isExpand = false, isMainWeek = false;
  bool isOfStory = true;  // all songs of the others are for free play only, and no road leads there

  bool IsBanner() const { return weekId.empty(); }  // no week, but a page behind them that promotes one
};

class Weeks {
 public:
  explicit Weeks(PlayState& play) : play_(play), songs_(play.songs) {}

  std::vector<WeekInfo> weeksInfo;                      // in their order
  std::vector<WeekRelationship> listWeekRelationships;  // one for each of them
  void BuildWeeks();                                    // after the catalogue has changed
  std::vector<WeekInfo> GetWeekInfos() const;
  std::vector<WeekInfo> GetPlayableWeeks() const;  // those that have songs in the present mode
  std::vector<WeekInfo> GetPages() const;          // and the banners behind them
  int CompareWeekIds(Id a, Id b) const { return GetWeekByWeekId(a) - GetWeekByWeekId(b); }

  // ---- numbers, ids and names ----
  std::string GetWeekIdByWeek(int week) const;
  int GetWeekByWeekId(Id weekId) const;
  int GetWeekIndexByWeek(int week) const;
  int GetWeekByWeekIndex(int weekIndex) const;
  std::vector<int> GetWeekNumbers() const;
  std::string GetWeekName(int week) const;
  std::vector<std::string> GetListWeekName() const;  // without the last week
  int GetMaxWeekLocal() const;
  int GetMaxWeek() const;          // with the pages of banners behind the weeks
  int GetWeekBannerIndex() const;  // of the page that is shown; below 0: a week is
  int GetMaxWeekUnlocked(GameMode mode) const;
  // The last one that the player has come to. The first one of a large mod is open to everybody, and says
  // nothing.
  int GetLastWeekReached(GameMode mode) const;

  // ---- what is open, and what is done ----
  int RequiredWeek(GameMode mode) const;  // whoever wins it may play in this way; -1: everybody may
  bool IsWeekUnlocked(GameMode mode, int week) const;
  void UnlockWeek(int week, GameMode mode) { SetWeekUnlockStatus(mode, week, 1); }
  void SetWeekUnlockStatus(GameMode mode, int week, int value);
  void UnlockToWeek(int week);
  void UnlockFirstWeek();
  int GetCurrentWeekUnlock() const;
  void SetCurrentWeekUnlock(int week);
  void CheckAndUnlockNextWeek(int week);  // which has just been won
  SongPtr FirstSongBehind(int week) const;
  bool IsWeekCompleted(GameMode mode, int week) const;
  void SetWeekCompleteStatus(GameMode mode, int week, int value);
  bool IsWeekDownloaded(Id weekId) const;
  bool IsClearWeek() const;  // the song just sung was the last of its week
  int GetCoinBonusWhenClearWeek() const;

  // ---- what follows a week; none or an empty id after the last ----
  std::vector<int> GetNextWeeks(int week) const { return Numbers(GetNextWeeksId(week)); }
  std::vector<int> GetNextWeeksCanUnlock(int week) const { return Numbers(GetNextWeeksIdCanUnlock(week)); }
  std::optional<int> GetNextWeek(int week) const;
  std::optional<int> GetNextWeekCanUnlock(int week) const;
  std::vector<std::string> GetNextWeeksId(int week) const;
  std::vector<std::string> GetNextWeeksIdCanUnlock(int week) const;
  std::string GetNextWeekId(int week) const;
  std::string GetNextWeekIdCanUnlock(int week) const;

  // Prices of all weeks in battles. Those that the server does not know yet go on as its table does.
  UnlockWeekCollection LoadUnlockWeek(const UnlockWeekCollection& table) const;

 private:
  const WeekInfo* Find(int week) const;
  const WeekInfo* Find(Id weekId) const;
  const WeekRelationship* RelationshipOf(int week) const;
  WeekRelationship LinksOf(std::size_t place) const;
  std::vector<std::string> Beside(std::size_t place, int step) const;
  std::vector<int> Numbers(const std::vector<std::string>& weekIds) const;

  PlayState& play_;
  SongLists& songs_;
};

}  // namespace quorvel
