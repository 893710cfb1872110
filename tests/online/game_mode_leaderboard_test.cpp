#include "online/client/game_mode_leaderboard.h"

#include "core/new_player.h"

using namespace quorvel;

namespace {

struct Server : ILeaderboardClient {
  void PostGameModeScore(const PostGameModeScoreRequest& request, Then onSuccess, Then) override {
    posted.push_back(request.value);
    onSuccess();
  }
  void GetGameModeLeaderboard(const GetGameModeLeaderboardRequest&,
                              ThenTake<GetGameModeLeaderboardResponse> onSuccess, Then) override {
    onSuccess(answer);
  }
  GetGameModeLeaderboardResponse answer;
  std::vector<float> posted;
};

class Boards : public NewPlayer {
 protected:
  Boards() { ApplicationClient::leaderboardClient.reset(&server); }
  ~Boards() override { ApplicationClient::leaderboardClient.reset(); }

  Server& server = *new Server;
};

}  // namespace

TEST_F(Boards, TakeOnlyScoresThatMayStandThere) {
  GameModeLeaderboardService service(GameMode::StoryMode);
  IGameModeLeaderboard& board = service;
  board.PostScore(5);
  board.PostScore(5);  // it is there
  EXPECT_THAT(server.posted, testing::ElementsAre(5));

  for (int place = 0; place < 100; ++place) server.answer.board.emplace_back().score = float(10 + place);
  board.GetBoard({}, {});
  EXPECT_EQ(board.GetEntries().front().score, 109);
  board.PostScore(10);
  board.PostScore(11);
  EXPECT_THAT(server.posted, testing::ElementsAre(5, 11));
}

TEST_F(Boards, StandForFourWaysToPlay) {
  auto board = GameModeLeaderboardRegistry::GetByGameMode(GameMode::TilesHopFreePlay);
  EXPECT_EQ(board->GameMode(), GameMode::TilesHopFreePlay);
  EXPECT_EQ(GameModeLeaderboardRegistry::GetByGameMode(GameMode::TilesHopFreePlay), board);

  bool done = false;
  auto none = GameModeLeaderboardRegistry::GetByGameMode(GameMode::EventMode);
  none->PostScore(5, [&] { done = true; });
  EXPECT_TRUE(done);
  EXPECT_TRUE(server.posted.empty());
}
