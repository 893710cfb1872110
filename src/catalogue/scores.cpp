#include "catalogue/scores.h"

#include "catalogue/neighbours.h"
#include "core/main_storage.h"
#include "core/player_data.h"

namespace quorvel {

// A song has one best score, whether it is sung in the story or by itself.
GameMode Scores::SongMode() const {
  if (play_.gameMode == GameMode::StoryMode) return GameMode::FreePlay;
  if (play_.gameMode == GameMode::StoryModeNoteUp) return GameMode::FreePlayNoteUp;
  return play_.gameMode;
}

void Scores::AddScore(int score, bool isCustomPlay) {
  SongPtr song = play_.GetCurrentSong();
  if (play_.isBotPlay || play_.IsPracticeMode() || !song) return;

  if (song->week != weekScoreWeek) weekScore = 0;
  weekScoreWeek = song->week;
  weekScore += score;
  currentScore += score;
  songScore_ = score;
  if (isCustomPlay) return;

  const std::string& event = play_.eventId;
  PlayerData::SetHighScore(play_.gameMode, event + "mode-story", currentScore);
  PlayerData::SetHighScore(play_.gameMode, event + "week-" + song->weekId, weekScore);
  PlayerData::SetHighScore(SongMode(), event + song->id, score);
  Post(*song, PlayerData::GetHighScore(SongMode(), event + song->id));
}

bool Scores::IsSongLeaderboardEnable() {
  return GameConfig.IS_ENABLE_SONG_LEADERBOARD >= 1 && GameConfig.IS_CALL_API_REQUEST > 0;
}

void Scores::Post(const Song& song, int best) const {
  GameMode mode = SongMode();
  std::string key = play_.eventId + song.id;
  bool hasBoard = play_.gameMode == GameMode::FreePlay || play_.gameMode == GameMode::StoryMode;
  if (!hasBoard || song.week <= 0 || !IsSongLeaderboardEnable() || !MainStorage::HasPlayerName()) return;
  if (PlayerData::IsHighScorePosted(mode, key, best)) return;
  Neighbours::PostSongScore(song, mode, best, [=] { PlayerData::SetHighScorePosted(mode, key, best); });
}

int Scores::GetHighScore(int score, Id songId) const {
  const std::string& of = play_.IsStoryMode() ? "mode-story" : songId;
  return std::max(score, PlayerData::GetHighScore(play_.gameMode, play_.eventId + of));
}

// ---- the run ----

void Scores::StartOver() {
  currentScore = 0;
  EndWeek();
}

void Scores::EndWeek() {
  weekScore = 0;
  weekScoreWeek = -1;
}

void Scores::TakeBack() {
  if (!play_.IsStoryMode()) return StartOver();
  currentScore -= songScore_;
  if (weekScoreWeek != -1) weekScore -= songScore_;
  BeginSong();
}

void Scores::ConvertHighScoreOldToNew(const std::vector<WeekInfo>& weeks) const {
  if (PlayerData::IsConvertHighScoreOldToNew()) return;
  for (auto& week : weeks)
    for (auto mode : {GameMode::StoryMode, GameMode::StoryModeNoteUp}) {
      int old = PlayerData::GetHighScore(mode, "week-" + std::to_string(week.week));
      PlayerData::SetHighScore(mode, "week-" + week.weekId, old);
    }
  PlayerData::SetConvertHighScoreOldToNew(1);
}

}  // namespace quorvel
