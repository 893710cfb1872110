// One played song in short: for achievements, challenges, and whatever else wants to know how it went.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/date_time.h"
#include "core/modes.h"

namespace quorvel {

struct MatchRecorder {
  virtual ~MatchRecorder() = default;
  virtual GameMode GetGameMode() const { return gameMode; }

  std::string SongId;
  int Week = 0;
  std::string WeekId;
  quorvel::Difficulty Difficulty = quorvel::Difficulty::easy;
  GameMode gameMode = GameMode::FreePlay;
  DateTime Date;  // when it ended

  bool IsWin = true;
  bool IsClearWeek = false;  // it was the last of its week
  bool IsTryWeek = false;

  int Score = 0;
  int PerfectCount = 0, GoodCount = 0, CoolCount = 0, MissCount = 0;
  float Accuracy = 0;  // in percent
  int TopPercent = 0;
  std::vector<int> pressedLanes;  // each of them once
  int GetPressedLaneCount() const { return int(pressedLanes.size()); }

  std::string ToString() const;  // for the log
};
using MatchRecorderPtr = std::shared_ptr<MatchRecorder>;

}  // namespace quorvel
