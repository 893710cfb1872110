#include "catalogue/scores.h"

#include "core/modes.h"
#include "core/servers/application_client.h"
#include "core/values/main_storage.h"
#include "some_songs.h"

using namespace quorvel;
using testing::ElementsAre;

class ScoresTest : public SomeSongs {
 protected:
  ScoresTest() {
    play.songData = Catalogue({{"shop", {"tutorial"}}, {"quay", {"salt", "rope"}}, {"hill", {"dusk"}}});
    songs.PrepareListSong();
    ApplicationClient::LeaderboardClient().PostSongScore.answer = [this](auto& post, auto& onSuccess, auto&) {
      const auto mode = post.leaderboardKey.find("_") + 1;
      posted.push_back(fmt::format("{} {}", post.leaderboardKey.substr(mode), post.value));
      if (isOnline) onSuccess({});
    };
  }
  ~ScoresTest() override { ApplicationClient::Forget(); }

  void Sing(Id song, int score, bool isCustomPlay = false, bool isBotPlay = false) {
    Play& sung = play.presentPlay = play.MakePlay(songs.GetSong(song), play.gameMode(), Difficulty::normal);
    sung.isBotPlay = isBotPlay;
    scores.AddScore(sung, score, isCustomPlay);
  }

  PlayState play;
  SongLists& songs = play.songs;
  Scores scores{play};

  std::vector<std::string> posted;
  bool isOnline = true;
};

TEST_F(ScoresTest, AddUpByWeek) {
  Sing("salt", 500);
  Sing("rope", 700);
  EXPECT_EQ(scores.weekScore, 1200);
  Sing("dusk", 10);
  EXPECT_EQ(scores.weekScore, 10);
  EXPECT_EQ(scores.currentScore, 1210);
  EXPECT_EQ(PlayerData::GetHighScore(GameMode::FreePlay, "week-quay"), 1200);
}

TEST_F(ScoresTest, CountOnlyWhatThePlayerSang) {
  Sing("salt", 500, true);  // a part of it, or with other music
  EXPECT_EQ(scores.currentScore, 500);
  Sing("salt", 500, false, true);
  play.Choose({GameMode::PracticeFreePlay});
  Sing("salt", 500);
  EXPECT_EQ(scores.currentScore, 500);
  EXPECT_EQ(PlayerData::GetHighScore(GameMode::FreePlay, "salt"), 0);
}

TEST_F(ScoresTest, TakeBackASongThatIsSungAgain) {
  play.Choose({GameMode::StoryMode});
  Sing("salt", 500);
  Sing("rope", 1000);
  scores.TakeBack();
  EXPECT_EQ(scores.currentScore, 500);
  EXPECT_EQ(scores.weekScore, 500);
  scores.TakeBack();  // left in the middle: it had given nothing yet
  EXPECT_EQ(scores.currentScore, 500);

  play.presentPlay.mode = GameMode::FreePlay;
  scores.TakeBack();
  EXPECT_EQ(scores.currentScore, 0);
  EXPECT_FALSE(scores.weekScoreWeek);
}

TEST_F(ScoresTest, ReachTheLeaderboardOnce) {
  GameConfig.IS_CALL_API_REQUEST = 1;
  Sing("salt", 100);  // nobody knows the player yet
  MainStorage::SetPlayerName("Ann");
  Sing("tutorial", 100);
  play.Choose({GameMode::StoryMode});
  isOnline = false;
  Sing("salt", 90);
  isOnline = true;
  Sing("salt", 80);
  Sing("salt", 70);
  play.Choose({GameMode::StoryModeNoteUp});
  Sing("rope", 100);
  EXPECT_THAT(posted, ElementsAre("FreePlay_salt 100", "FreePlay_salt 100"));
}

TEST_F(ScoresTest, MoveFromWeekNumbersToWeekIdsOnce) {
  WeekInfo quay;
  quay.week = 1;
  quay.weekId = "quay";
  PlayerData::SetHighScore(GameMode::StoryMode, "week-1", 900);
  scores.ConvertHighScoreOldToNew({quay});
  EXPECT_EQ(PlayerData::GetHighScore(GameMode::StoryMode, "week-quay"), 900);
  PlayerData::SetHighScore(GameMode::StoryMode, "week-1", 9000);
  scores.ConvertHighScoreOldToNew({quay});
  EXPECT_EQ(PlayerData::GetHighScore(GameMode::StoryMode, "week-quay"), 900);
}
