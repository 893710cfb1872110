// What comes of a play: how it was sung, and what that has earned. The song fills it in as it ends. Results
// show it, and activities carry it on to achievements and challenges, who call it a MatchRecorder.
#pragma once
#include <optional>

#include "catalogue/play.h"
#include "catalogue/score_card.h"
#include "content/item_master.h"
#include "core/date_time.h"

namespace quorvel {

ENUM(GameResultType, WIN, LOSE, CHALLENGE_BROKEN)

// What the last song of a week has brought, beside its own coins.
struct WonWeek {
  int score = 0, highScore = 0;  // of all its songs
  int coins = 0;
  std::optional<int> opened;  // a week that was closed before
};

struct PlayOutcome {
  Play play;
  SongPtr next;  // that could follow; none after the last one
  GameResultType gameResult = GameResultType::LOSE;
  ScoreCard card;
  DateTime date;                    // when it ended
  int runScore = 0, highScore = 0;  // of the songs sung in a row, and the best that there was
  int bestScore = 0;                // of this song alone, before
  int topPercent = 0;  // the player belongs to the best so many of a hundred, as far as one can guess
  RatingLevel ratingLevel = RatingLevel::None;
  bool isClearWeek = false;    // it was the last song of its week
  bool hasCustomSong = false;  // part of a song, or another's music: it sets no records
  bool isWhole = true;         // neither a part nor a few seconds from elsewhere: it earns something

  // ---- earned, and already given ----
  int coinBonus = 0;
  int xCoinTimes = 1;  // for the singer's gift of finding coins
  std::vector<GachaItemData> listGachaItemRewards;
  std::optional<WonWeek> wonWeek;
  int playerPP = 0;      // performance points
  std::string noPoints;  // translated: why there are none, where somebody may have hoped for some

  bool IsWin() const { return gameResult == GameResultType::WIN; }
  std::string ToString() const;  // for the log

  // ---- in the words of achievements and challenges ----
  const std::string& SongId() const { return play.song->id; }
  const std::string& WeekId() const { return play.song->weekId; }
  int Week() const { return play.song->week; }
  GameMode GetGameMode() const { return play.mode; }
  bool IsClearWeek() const { return isClearWeek; }
  bool IsTryWeek() const { return play.isTryWeek; }
  int Score() const { return card.score; }
  int PerfectCount() const { return card.perfectCount; }
  int GoodCount() const { return card.goodCount; }
  int CoolCount() const { return card.coolCount; }
  int MissCount() const { return card.missCount; }
  float Accuracy() const { return card.GetAccuracy(); }
  int TopPercent() const { return topPercent; }
  int GetPressedLaneCount() const { return int(card.pressedLanes.size()); }
};
using PlayOutcomePtr = std::shared_ptr<PlayOutcome>;

using MatchRecorder = PlayOutcome;
using MatchRecorderPtr = PlayOutcomePtr;

}  // namespace quorvel
