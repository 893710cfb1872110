/*
 * Checks the leaderboard screens against a client whose answers are set by hand. The fixture
 * answers from its own lists of players and neighbours, which tests fill before opening a screen;
 * then frames are played so that the answer can arrive and be drawn. What was asked and posted is
 * kept for comparison. Fates make a question fail or stay silent, and as they outlive a test, they
 * are put back at its end.
 */
#include <fmt/format.h>

#include "catalogue/events.h"
#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "core/servers/application_client.h"
#include "core/texts/text_utils.h"
#include "core/values/main_storage.h"
#include "core/values/player_data.h"
#include "online/client/application_server.h"
#include "ui/scenes/screens.h"
#include "ui/screen_test.h"

using namespace quorvel;
using testing::ElementsAre;

namespace {

class BoardScreens : public ScreenTest {
 protected:
  BoardScreens() {
    GameConfig.IS_CALL_API_REQUEST = 1;
    MainStorage::SetPlayerName("Hannah");
    auto catalogue = std::make_shared<SongData>();
    Song& song = catalogue->listSong.emplace_back();
    song.id = "salt";
    song.songName = "Salt and Sparks";
    world.Kept().Add<LevelController>().PrepareListSong(catalogue);
    auto& boards = ApplicationClient::LeaderboardClient();
    // The answers read the fixture's lists when they are asked, so a test can change the players
    // between two openings of a screen.
    boards.GetSongLeaderboard.Answer([this](auto& request) {
      asked = request.leaderboardKey;
      GetSongLeaderboardResponse answer;
      answer.board = players;
      return answer;
    });
    boards.PostSongScore.Answer([this](auto& request) {
      posted.push_back(request.value);
      return Arrived();
    });
    const auto withNeighbours = [this](auto&) {
      GetLeaderboardResponse answer;
      answer.board = players;
      answer.playerPosition = near;
      return answer;
    };
    boards.GetTotalPPLeaderboard.Answer(withNeighbours);
    boards.GetGameModeLeaderboard.Answer(withNeighbours);
  }
  ~BoardScreens() override {
    // The answers hold on to this fixture, so they have to go before it does.
    ApplicationClient::Forget();
    ServerQuestion::SetFate("GetSongLeaderboard", Fate::comes);
    GameConfig.IS_CALL_API_REQUEST = 0;
  }
  static LeaderboardPlayer Somebody(const std::string& key, int index, float score) {
    LeaderboardPlayer player;
    player.playerId = key;
    player.index = index;
    player.score = score;
    return player;
  }
  // Adds to the players already there, with places from 1 and scores falling from 5000. In a key,
  // the id and the name are parted by underscores, as in d0 and Foe 1.
  void HavePlayers(int count) {
    for (int i = 0; i < count; ++i)
      players.push_back(Somebody(fmt::format("d{}_Foe {}_|gold", i, i + 1), i + 1, float(5000 - i)));
  }
  void OpenBoard(const std::string& screen, const std::string& about) {
    Screens::Open(screen, about);
    Play(0.2f);
  }

  LeaderboardPlayers players, near;
  std::string asked;
  std::vector<float> posted;
};

}  // namespace

TEST_F(BoardScreens, TheOwnRowLeadsToTheOwnPlace) {
  HavePlayers(60);
  // Place 51 is far below what fits on the screen, so the own row stands apart until the list has
  // moved there. Foe 50 is the neighbour who proves that it moved.
  players[50] = Somebody(LeaderboardPlayer::KeyOfCurrentPlayer(), 51, 4321);
  OpenBoard("song-leaderboard", "salt");
  EXPECT_TRUE(IsTextShown("Salt and Sparks"));
  EXPECT_TRUE(IsTextShown("Foe 1"));
  EXPECT_TRUE(IsTextShown("51"));
  EXPECT_TRUE(IsTextShown("4,321"));
  EXPECT_FALSE(IsTextShown("Foe 50"));
  Tap("Own");
  Play(0.7f);
  EXPECT_TRUE(IsTextShown("Foe 50"));
  EXPECT_TRUE(IsTextShown("4,321"));
  EXPECT_FALSE(FindShown("Own")) << "the list shows it now";
}

TEST_F(BoardScreens, TheBestScoreIsPostedOnceAndOnTheBoardOfFreePlay) {
  PlayerData::SetHighScore(GameMode::FreePlay, "salt", 900);
  // Neither the mode being played nor its scores may matter here: the board belongs to free play.
  LevelController::ins->SetGameMode(GameMode::StoryMode);
  for (int time = 0; time < 2; ++time) {
    OpenBoard("song-leaderboard", "salt");
    EXPECT_TRUE(IsTextShown("900")) << "below an empty board, too";
    Screens::Close();
    Play(0.2f);
  }
  // The second opening finds the same best score and posts nothing.
  EXPECT_THAT(posted, ElementsAre(900));
  EXPECT_TRUE(asked.ends_with("_FreePlay_salt")) << asked;
}

TEST_F(BoardScreens, AFailureCanBeTriedAgain) {
  const std::string sorry = "The leaderboard didn't load.";
  HavePlayers(3);
  ServerQuestion::SetFate("GetSongLeaderboard", Fate::fails);
  OpenBoard("song-leaderboard", "salt");
  EXPECT_TRUE(IsTextShown(sorry));
  ServerQuestion::SetFate("GetSongLeaderboard", Fate::comes);
  Tap("Try again");
  Play(0.2f);
  EXPECT_TRUE(IsTextShown("Foe 3"));
  EXPECT_FALSE(IsTextShown(sorry));
  Screens::Close();

  // With requests switched off, the boards must say that they failed and not stay empty.
  GameConfig.IS_CALL_API_REQUEST = 0;
  for (auto screen : {"leaderboard", "song-leaderboard", "pp-ranking", "trophies"}) {
    OpenBoard(screen, "salt");
    EXPECT_TRUE(IsTextShown(sorry)) << screen;
    Screens::Close();
  }
}

TEST_F(BoardScreens, WhoHasNoNameIsAskedForOneAndHasNoRowWithoutIt) {
  // This name counts as having none. The board waits until the question for a name is closed, then
  // shows the others with a button in place of the own row.
  MainStorage::SetPlayerName("Anonymous");
  HavePlayers(3);
  OpenBoard("song-leaderboard", "salt");
  EXPECT_FALSE(IsTextShown("Foe 3"));
  Play(0.5f);
  Tap("Close");
  Play(0.5f);
  EXPECT_TRUE(IsTextShown("Foe 3"));
  EXPECT_TRUE(IsTextShown("Choose a name"));
  EXPECT_FALSE(FindShown("Own"));
}

TEST_F(BoardScreens, PlayersFarBelowTheBestSeeTheirNeighbours) {
  HavePlayers(3);
  // The third player is on the board and among the neighbours as well. The own row shows Hannah,
  // the stored name, since the key made by Somebody carries no name of its own here.
  near = {players[2], Somebody("x_Lou_|", 811, 12),
          Somebody(LeaderboardPlayer::KeyOfCurrentPlayer(), 812, 11)};
  for (auto board : {"pp-ranking", "leaderboard"}) {
    OpenBoard(board, "pp10");
    for (auto text : {"811", "Lou", "812", "Hannah"}) EXPECT_TRUE(IsTextShown(text)) << board << " " << text;
    Screens::Close();
  }
}

TEST_F(BoardScreens, TheBestOfARankingStandOnAPodiumWithRoomForMore) {
  HavePlayers(2);
  OpenBoard("pp-ranking", "pp10");
  EXPECT_LT(FindShown("Foe 1")->at.x, FindShown("???")->at.x);
  // The second stands left of the first and the third to the right, with question marks while
  // there is no third.
  EXPECT_LT(FindShown("Foe 2")->at.x, FindShown("Foe 1")->at.x);
  Screens::Close();
  // These four join the two from before, so six rows come in the answer.
  HavePlayers(4);
  OpenBoard("pp-ranking", "pp10");
  EXPECT_FALSE(IsTextShown("???"));
  EXPECT_LT(FindShown("Foe 4")->at.y, FindShown("Foe 3")->at.y);
}

TEST_F(BoardScreens, TheBoardsOfAnEventTellItsPanelHowThePlayerStands) {
  LevelController::ins->songData->eventDataMasters.emplace_back().eventId = "regatta";
  ApplicationClient::LeaderboardClient().GetLeaderboard.Answer([this](auto&) {
    GetLeaderboardResponse answer;
    answer.board = players;
    answer.playerPosition = near;
    return answer;
  });
  const auto own = LeaderboardPlayer::KeyOfCurrentPlayer() + "|-1";
  for (auto screen : {"event-leaderboard", "pp-ranking"}) {
    // Set anew for each screen, since the round before leaves a billion points behind.
    PlayerData::SetEventPoint("regatta", 50);
    players = {Somebody("d1_Lou_|gold|2", 1, 90), Somebody(own, 2, 40.9f)};
    near = {};
    OpenBoard(screen, "regatta");
    EXPECT_TRUE(IsTextShown("Lou"));
    EXPECT_EQ(PlayerData::GetEventRank("regatta"), 2);
    // The board says 40.9, less than the 50 known here, so the larger number is kept while the
    // rank is still taken over.
    EXPECT_EQ(PlayerData::GetEventPoint("regatta"), 50) << "the last post did not arrive";
    Screens::Close();

    players.pop_back();
    // The player is no longer on the board itself, so rank and points come from the neighbours.
    // 70.5 is cut to 70.
    near = {Somebody(own, 412, 70.5f)};
    OpenBoard(screen, "regatta");
    EXPECT_EQ(PlayerData::GetEventRank("regatta"), 412);
    EXPECT_EQ(PlayerData::GetEventPoint("regatta"), 70);
    Screens::Close();

    // A negative place becomes 0, for no rank. The score would not fit into an int, so it stops at
    // a billion, which leaves more than a billion of room below the limit.
    near = {Somebody(own, -3, 1e20f)};
    OpenBoard(screen, "regatta");
    EXPECT_EQ(PlayerData::GetEventRank("regatta"), 0);
    EXPECT_EQ(PlayerData::GetEventPoint("regatta"), 1'000'000'000) << "to which songs can still add";
    Screens::Close();
  }
}

TEST_F(BoardScreens, APlayerOfTheRankingShowsWhatTheSongsAreWorth) {
  HavePlayers(2);
  std::string key;
  ApplicationClient::LeaderboardClient().GetPlayerPPLeaderboard.Answer([&](auto& request) {
    key = request.leaderboardKey;
    GetPlayerPPLeaderboardResponse answer;
    // The parts are song, difficulty, the most points possible and speed, here with a decimal
    // comma. 150 of 200 is 75%. The second song has a plus for its underscore, no speed, and a
    // maximum of 0 that must not be divided by; not being in the catalogue, it shows its id.
    for (std::string song : {"salt_2_200_1,5", "gone+song_9_0"}) {
      auto& entry = answer.board.emplace_back();
      entry.playerId = song;
      entry.score = 150;
    }
    return answer;
  });
  OpenBoard("pp-ranking", "pp10");
  Tap("Foe 2");
  Play(0.2f);
  EXPECT_TRUE(key.ends_with("_pp10_d1")) << key;
  // Each further song weighs less: 96% of 150 makes 144.
  for (auto text : {"Foe 2", "Salt and Sparks", "HARD - Speed: x1.5\nCOMPLETE: 75.00% PP MAX", "150pp/150pp",
                    "WEIGHT: 100%", "gone_song", "HELL - Speed: x1\nCOMPLETE: 0.00% PP MAX", "144pp/150pp",
                    "WEIGHT: 96%"})
    EXPECT_TRUE(IsTextShown(text)) << text << DescribeShown();
  EXPECT_FALSE(FindShown("Own"));
}

// Songs of a player, and the ranking itself: whoever was there before sees them at once.
TEST_F(BoardScreens, WhatPointsWereWorthLastShowsAgainWithoutAServer) {
  HavePlayers(14);
  auto& boards = ApplicationClient::LeaderboardClient();
  boards.GetPlayerPPLeaderboard.Answer([](auto& request) {
    GetPlayerPPLeaderboardResponse answer;
    // The song is named after the id at the end of the key, so the screen tells whose songs it
    // shows.
    answer.board.emplace_back().playerId =
        "song of " + request.leaderboardKey.substr(request.leaderboardKey.rfind('_') + 1);
    return answer;
  });
  auto songsOf = [](int player) { return fmt::format("pp10\nd{}_Foe_|", player); };
  // Twelve players are looked at, two more than are remembered, so d0 and d1 are forgotten and d11
  // is kept.
  for (int i = 0; i < 12; ++i) {
    OpenBoard("player-songs", songsOf(i));
    Screens::Close();
  }
  // Opened once while the server still answers, so that there is a ranking to remember.
  OpenBoard("pp-ranking", "pp10");
  Screens::Close();
  for (auto question : {"GetTotalPPLeaderboard", "GetPlayerPPLeaderboard"})
    ServerQuestion::SetFate(question, Fate::fails);
  OpenBoard("pp-ranking", "pp10");
  EXPECT_TRUE(IsTextShown("Foe 1"));
  Screens::Close();
  OpenBoard("player-songs", songsOf(11));
  EXPECT_TRUE(IsTextShown("song of d11"));
  Screens::Close();
  OpenBoard("player-songs", "regatta\nd11_Foe_|");
  EXPECT_FALSE(IsTextShown("song of d11")) << "other songs count there";
  Screens::Close();
  OpenBoard("player-songs", songsOf(0));
  EXPECT_FALSE(IsTextShown("song of d0")) << "of strangers, only the last ten";
  for (auto question : {"GetTotalPPLeaderboard", "GetPlayerPPLeaderboard"})
    ServerQuestion::SetFate(question, Fate::comes);
}

TEST_F(BoardScreens, ANewNameStandsInTheRankingWithoutANewQuestion) {
  MainStorage::SetPlayerName("Anonymous");
  HavePlayers(3);
  OpenBoard("pp-ranking", "pp10");
  Play(0.5f);
  Tap("Close");
  Play(0.5f);
  // A question asked from here on would stay open, so the rows seen below can only come from what
  // was loaded before.
  ServerQuestion::SetFate("GetTotalPPLeaderboard", Fate::never);
  Tap("Choose a name");
  Play(0.5f);
  MainStorage::SetPlayerName("Hannah");
  Tap("Close");
  Play(0.5f);
  EXPECT_TRUE(IsTextShown("Foe 1"));
  EXPECT_TRUE(IsTextShown("Hannah"));
  // The fixture puts back the fate of song boards alone, so this one has to be put back here.
  ServerQuestion::SetFate("GetTotalPPLeaderboard", Fate::comes);
}

TEST_F(BoardScreens, WhoHasNoRankIsToldWhy) {
  GameConfig.IS_ENABLE_ONLINE_MODE = 1;
  auto& server = ApplicationServerHost::Server();
  // Captured by reference, so changing it later changes the next answer. A reason that isn't empty
  // is shown in place of the rank, even though 41 comes along.
  std::string why = "Win a battle first!";
  server.GetPlayerRank.Answer([&](auto&) {
    GetPlayerRankResponse answer;
    answer.rank = 41;
    answer.message = why;
    return answer;
  });
  ServerQuestion::SetFate("GetPlayerRank", Fate::fails);
  OpenBoard("trophies", "");
  EXPECT_TRUE(IsTextShown("Your rank could not be loaded."));
  ServerQuestion::SetFate("GetPlayerRank", Fate::comes);
  Tap("Again");
  Play(0.2f);
  EXPECT_TRUE(IsTextShown(why));
  EXPECT_FALSE(FindShown("Again"));
  EXPECT_FALSE(FindShown("Own"));
  why = "";
  Screens::Close();
  OpenBoard("trophies", "");
  EXPECT_TRUE(IsTextShown("41"));
  EXPECT_FALSE(FindShown("No rank"));
  // The server's answer refers to a local string and must not outlive this test.
  ApplicationServerHost::server.reset();
  GameConfig.IS_ENABLE_ONLINE_MODE = 0;
}

TEST_F(BoardScreens, NobodyLeadsToTheOwnPage) {
  // The id before the first underscore is empty. Such a row has no page to lead to and must not be
  // taken for the player's own.
  players = {Somebody("_Bob_|", 1, 30)};
  for (auto [screen, about] : {std::pair{"pp-ranking", "pp10"}, {"song-leaderboard", "salt"}}) {
    OpenBoard(screen, about);
    Tap("Bob");
    Play(0.2f);
    EXPECT_EQ(Screens::GetSeen().screen, screen);
    EXPECT_FALSE(IsTextShown("Favourite song"));
    Screens::Close();
  }
}

TEST_F(BoardScreens, WhateverAServerMakesUpIsShortAndPlain) {
  players = {Somebody("d1_" + std::string(5000, 'W') + "_|", 1, 3e38f)};
  ApplicationClient::LeaderboardClient().GetPlayerPPLeaderboard.Answer([](auto&) {
    GetPlayerPPLeaderboardResponse answer;
    // The name holds a line break and shows as question marks. The speed of 400 digits is beyond
    // what a number can hold and falls back to 1, and the share of the maximum stops at 100%.
    answer.board.emplace_back().playerId = "a\nb" + std::string(5000, 'c') + "_1_1_" + std::string(400, '9');
    answer.board.back().score = 3e38f;
    return answer;
  });
  OpenBoard("pp-ranking", "pp10");
  // Names are cut after 60 letters, however long they come.
  EXPECT_TRUE(IsTextShown(std::string(60, 'W')));
  EXPECT_FALSE(IsTextShown(std::string(61, 'W')));
  Tap("Order");
  Play(0.2f);
  EXPECT_TRUE(IsTextShown("NORMAL - Speed: x1\nCOMPLETE: 100.00% PP MAX")) << DescribeShown();
  EXPECT_TRUE(IsTextShown("???"));
}

TEST(NamesOfOthers, ThatCannotBeDrawnRightlyAreNotDrawn) {
  // Markup in a name comes back unchanged, to be shown as plain letters.
  for (std::string name : {"Lou", "<b>Lou", "Étoile", "Юля", "夜明けの灯台", "Đường", "한나"})
    EXPECT_EQ(TextUtils::NameToShow(name), name);
  // One sign that can't be drawn gives up the whole name. The last two are broken UTF-8: a
  // character of three bytes that ends too early, and a byte that never occurs in it.
  for (std::string name : {"", "  ", "สวัสดี", "مرحبا", "Lou 🎉", "Lou\n", "\xe0\x80", "\xff"})
    EXPECT_EQ(TextUtils::NameToShow(name), "???") << name;
}
