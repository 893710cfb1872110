#include "core/modes.h"
#include "core/servers/application_client.h"
#include "core/values/player_data.h"
#include "engine/driver/script.h"
#include "engine/objects/scene.h"
#include "engine/widgets/shown.h"
#include "played_song.h"
#include "ui/ui_commands.h"

using namespace quorvel;

TEST_F(PlayedSong, LeadsToItsResultAndOnToTheNext) {
  AddUiCommands();
  ASSERT_TRUE(Script::Play("tests/playthrough/song.walk"));
  ASSERT_TRUE(GameController::THIS);
  EXPECT_TRUE(GameController::THIS->isPlaying());
  EXPECT_EQ(GameController::THIS->songID, "rope-and-reel");
  EXPECT_GT(PlayerData::GetHighScore(GameMode::FreePlay, "salt-and-sparks"), 0);
}

TEST_F(PlayedSong, OfAWeekThatIsWonLeadsToTheNextWeek) {
  AddUiCommands();
  const int coins = PlayerData::GetCoin();
  ASSERT_TRUE(Script::Play("tests/playthrough/week.walk"));
  ASSERT_TRUE(GameController::THIS);
  EXPECT_EQ(GameController::THIS->songID, "salt-and-sparks");
  EXPECT_EQ(PlayerData::GetCoin(), coins + 20) << "for the song and for the week";
  EXPECT_TRUE(PlayerData::IsWeekComplete(GameMode::StoryMode, "lamp-shop"));
}

TEST_F(PlayedSong, IsTakenToHeartByFiguresThatKnowHow) {
  const LogCapture log;
  ASSERT_TRUE(Script::Play("moods",
                           "play salt-and-sparks\nwait 5\ntap Pause\nwait 1\n"
                           "result 0\nwait 3\nresult 87\nwait 3"));
  EXPECT_FALSE(log.Has("has no clip"));
}

TEST_F(PlayedSong, ThatNobodyCanTellOfLeadsBackToTheMenu) {
  AddUiCommands();
  for (std::string mode : {"TwoVimmer", "Challenge"}) {
    ASSERT_TRUE(Script::Play("result", "play salt-and-sparks normal " + mode + "\nresult 87\nwait 3"));
    EXPECT_EQ(Scenes::ActiveName(), "ModeSelect5") << mode;
  }
}

TEST_F(PlayedSong, LeadsByABoardToTheSongThatIsTappedThere) {
  AddUiCommands();
  GameConfig.IS_CALL_API_REQUEST = 1;
  ApplicationClient::LeaderboardClient().GetPlayerPPLeaderboard.Answer([](auto&) {
    GetPlayerPPLeaderboardResponse answer;
    answer.board.emplace_back().playerId = "tilt_1_200_1";
    return answer;
  });
  ASSERT_TRUE(Script::Play("board",
                           "play salt-and-sparks\nwait 3\nresult 87\nwait 3\nopen player-songs pp10\nwait 1\n"
                           "tap Tilt\nuntil \"Pier Arcade · ♩163\" 20"));
  EXPECT_FALSE(FindShown("Rope and Reel")) << "only that one was looked for";
  ApplicationClient::Forget();
  GameConfig.IS_CALL_API_REQUEST = 0;
}
