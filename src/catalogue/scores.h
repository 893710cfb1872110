// The scores of a play run, and the player's best ones.
#pragma once
#include <optional>
#include <set>

#include "catalogue/weeks.h"

namespace quorvel {

class Scores {
 public:
  explicit Scores(PlayState& play) : play_(play) {}

  int currentScore = 0;              // of all songs since the start of the run
  int weekScore = 0;                 // of the week that is sung
  std::optional<int> weekScoreWeek;  // which one that is
  std::set<int> weeksWon;            // in this run: each is paid once

  void AddScore(const Play& play, int score, bool isCustomPlay);  // of a song that was won or lost
  int GetHighScore(int score, Id songId) const;                   // this one, or the best before it
  static int BestOf(const Play& play);  // of its song alone, as lists of songs show it
  static bool IsSongLeaderboardEnable();

  void StartOver();
  void BeginSong() { songScore_ = 0; }
  void TakeBack();  // what the song gave that was just sung: it is sung again
  void EndWeek();

  // Older versions kept the best scores of weeks under their numbers.
  void ConvertHighScoreOldToNew(const std::vector<WeekInfo>& weeks) const;

 private:
  void Post(const Play& play, int best) const;  // to the song's leaderboard

  PlayState& play_;
  int songScore_ = 0;  // until the next song begins
};

}  // namespace quorvel
