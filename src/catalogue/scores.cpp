/*
 * Sums the points of a run and of its current week, and saves best scores through PlayerData.
 * AddScore raises both sums, remembers the song's points in songScore_ and passes the song's best
 * to the leaderboard. TakeBack subtracts those remembered points when a song is repeated.
 * BeginSong has to clear them before the next song, or repeating an unfinished one would take away
 * the points of the song before it.
 */
#include "catalogue/scores.h"

#include "core/modes.h"
#include "core/servers/application_client.h"
#include "core/values/main_storage.h"
#include "core/values/player_data.h"

namespace quorvel {

void Scores::AddScore(const Play& play, int score, bool isCustomPlay) {
  if (!play.Counts() || !play.song) return;

  const Song& song = *play.song;
  // An empty weekScoreWeek differs from every number, so the first song after EndWeek also starts
  // a new sum.
  if (song.week != weekScoreWeek) weekScore = 0;
  weekScoreWeek = song.week;
  weekScore += score;
  currentScore += score;
  songScore_ = score;
  // A custom play counts in the running sums, but saves no best score and posts nothing.
  if (isCustomPlay) return;

  const std::string& event = play.event;
  const GameMode songMode = Of(play.mode).scoresOf;
  PlayerData::SetHighScore(play.mode, event + "mode-story", currentScore);
  PlayerData::SetHighScore(play.mode, event + "week-" + song.weekId, weekScore);
  PlayerData::SetHighScore(songMode, event + song.id, score);
  Post(play, PlayerData::GetHighScore(songMode, event + song.id));
}

bool Scores::IsSongLeaderboardEnable() {
  return GameConfig.IS_ENABLE_SONG_LEADERBOARD >= 1 && GameConfig.IS_CALL_API_REQUEST > 0;
}

void Scores::Post(const Play& play, int best) const {
  const Song& song = *play.song;
  const GameMode mode = Of(play.mode).scoresOf;
  std::string key = play.event + song.id;
  if (!Of(play.mode).hasRanking || song.week <= 0 || !IsSongLeaderboardEnable() ||
      !MainStorage::HasPlayerName())
    return;
  if (PlayerData::IsHighScorePosted(mode, key, best)) return;
  // The best is marked as posted only in the callback, so until then a later call may send it
  // again. The callback holds copies, since these locals end with the function.
  ApplicationClient::LeaderboardClient().PostSongScore(
      {song.id, mode, float(best)}, [=](auto&) { PlayerData::SetHighScorePosted(mode, key, best); });
}

int Scores::GetHighScore(int score, Id songId) const {
  const Play& play = play_.presentPlay;
  const std::string& of = Of(play.mode).isStory ? "mode-story" : songId;
  return std::max(score, PlayerData::GetHighScore(play.mode, play.event + of));
}

// The play must have a song.
int Scores::BestOf(const Play& play) {
  return PlayerData::GetHighScore(Of(play.mode).scoresOf, play.event + play.song->id);
}

// ---- the run ----

void Scores::StartOver() {
  currentScore = 0;
  weeksWon.clear();
  EndWeek();
}

void Scores::EndWeek() {
  weekScore = 0;
  weekScoreWeek.reset();
}

void Scores::TakeBack() {
  const GameMode sung = play_.presentPlay.mode;
  const bool isRun = Of(sung).isStory || sung == GameMode::Food;
  // In other modes no earlier songs are worth keeping, so everything is reset.
  if (!isRun) return StartOver();
  currentScore -= songScore_;
  // After EndWeek the sum is already 0, and subtracting would push it below.
  if (weekScoreWeek) weekScore -= songScore_;
  // After songs of 500 and 300 points, 800 falls back to 500; clearing songScore_ keeps a second
  // call from taking the 300 again.
  BeginSong();
}

void Scores::ConvertHighScoreOldToNew(const std::vector<WeekInfo>& weeks) const {
  if (PlayerData::IsConvertHighScoreOldToNew()) return;
  for (auto& week : weeks)
    for (const Mode& mode : Modes()) {
      if (!mode.isStory) continue;
      int old = PlayerData::GetHighScore(mode.mode, "week-" + std::to_string(week.week));
      PlayerData::SetHighScore(mode.mode, "week-" + week.weekId, old);
    }
  // Set after the loop, so a conversion that was cut short runs again in full.
  PlayerData::SetConvertHighScoreOldToNew(1);
}

}  // namespace quorvel
