// Which song it was, how it was sung, and when.
#pragma once
#include "achievements/result_filters.h"
#include "core/asks.h"

namespace quorvel {

struct SongFilter : RecordFilter {
  bool targetSpecificSong = false;  // by its id; otherwise by its place in the present list
  int songIndex = 0;
  std::string songId;

  SongPtr GetSong() const;  // none: a newer catalogue has it no more

  bool Matches(const MatchRecorder& record) override;
  std::string Description() const override;
  quorvel::Icon Icon() const override;
  std::string ReplaceKeywords(const std::string& text) const override;

  FIELDS(SongFilter, RecordFilter, targetSpecificSong, songIndex, songId)
};

struct WeekFilter : RecordFilter {
  int week = 0;
  std::string weekId;
  bool useWeekId = false;

  int Week() const;
  SongPtr FirstSong() const;  // none: there is no such week any more

  bool Matches(const MatchRecorder& record) override;
  std::string Description() const override;
  quorvel::Icon Icon() const override;
  std::string ReplaceKeywords(const std::string& text) const override;

  FIELDS(WeekFilter, RecordFilter, week, weekId, useWeekId)
};

// All songs of a week, sung in the story with few enough misses. They may be sung on several evenings; the
// last one that wins the week is when it counts.
struct StoryModeWeekFilter : RecordFilter {
  WeekFilter weekFilter;
  MissFilter missFilter;

  bool Matches(const MatchRecorder& record) override;
  std::string Description() const override;
  quorvel::Icon Icon() const override { return weekFilter.Icon(); }
  std::string ReplaceKeywords(const std::string& text) const override {
    return weekFilter.ReplaceKeywords(text);
  }
  // What opens a way to play, however many misses it takes.
  static std::shared_ptr<StoryModeWeekFilter> ToUnlock(GameMode mode);

  FIELDS(StoryModeWeekFilter, RecordFilter, weekFilter, missFilter)
};

struct DifficultyModeFilter : RecordFilter {
  explicit DifficultyModeFilter(Difficulty difficulty) : difficultMode(difficulty) {}
  static DifficultyModeFilter Easy() { return DifficultyModeFilter(Difficulty::easy); }
  static DifficultyModeFilter Normal() { return DifficultyModeFilter(Difficulty::normal); }
  static DifficultyModeFilter Hard() { return DifficultyModeFilter(Difficulty::hard); }
  static DifficultyModeFilter Hell() { return DifficultyModeFilter(Difficulty::hell); }

  Difficulty difficultMode{};
  bool Matches(const MatchRecorder& record) override { return record.play.difficulty == difficultMode; }
  std::string Description() const override;
  FIELDS(DifficultyModeFilter, RecordFilter, difficultMode)
};

struct GameModeFilter : RecordFilter {
  GameMode gameMode{};
  bool playedInMode = true;  // false: in any other

  static inline Asks<std::string(GameMode)> DisplayName{"GameModeFilter::DisplayName"};  // as menus call it

  bool Matches(const MatchRecorder& record) override {
    return (record.GetGameMode() == gameMode) == playedInMode;
  }
  std::string Description() const override;
  std::string ReplaceKeywords(const std::string& text) const override;
  FIELDS(GameModeFilter, RecordFilter, gameMode, playedInMode)
};

ENUM(DayOfWeek, Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday)

// On the player's own clock: from 20 to 23 is until midnight.
struct PlayAtDayOfWeekFilter : RecordFilter {
  DayOfWeek dayOfWeek{};
  float fromHour = 0, toHour = 0;
  bool Matches(const MatchRecorder& record) override;
  std::string Description() const override;
  FIELDS(PlayAtDayOfWeekFilter, RecordFilter, dayOfWeek, fromHour, toHour)
};

struct LimitLaneFilter : RecordFilter {
  int limitLane = 0;  // exactly so many were touched
  bool Matches(const MatchRecorder& record) override { return record.GetPressedLaneCount() == limitLane; }
  std::string Description() const override;
  FIELDS(LimitLaneFilter, RecordFilter, limitLane)
};

// Something that a stage tells: FireActionEvent of play/animation_tool.h.
struct ActionEventFilter : BaseAchievementFilter {
  std::string eventId;
  bool check(const IAchievementCondition& condition) override;
  std::string Description() const override;
  FIELDS(ActionEventFilter, BaseAchievementFilter, eventId)
};

}  // namespace quorvel
