#include "online/client/game_mode_leaderboard.h"

#include "core/modes.h"
#include "core/new_player.h"

using namespace quorvel;

namespace {

class Boards : public NewPlayer {
 protected:
  Boards() {
    auto& boards = ApplicationClient::LeaderboardClient();
    boards.GetGameModeLeaderboard.Answer([this](auto&) { return answer; });
    boards.PostGameModeScore.Answer([this](const PostGameModeScoreRequest& request) {
      posted.push_back(request.value);
      return GeneralResponse();
    });
  }
  ~Boards() override { ApplicationClient::Forget(); }

  GetGameModeLeaderboardResponse answer;
  std::vector<float> posted;
};

}  // namespace

TEST_F(Boards, HearOfEachNewBestOnceAlsoFarBelowTheFirstHundred) {
  GameModeLeaderboardService service(GameMode::StoryMode);
  IGameModeLeaderboard& board = service;
  board.PostScore(5);
  board.PostScore(5);  // it is there
  EXPECT_THAT(posted, testing::ElementsAre(5));

  for (int place = 0; place < 100; ++place) answer.board.emplace_back().score = float(10 + place);
  board.GetBoard().Step();
  EXPECT_EQ(board.GetEntries().front().score, 109);
  board.PostScore(7);
  EXPECT_THAT(posted, testing::ElementsAre(5, 7));
}

TEST_F(Boards, StandForFourWaysToPlay) {
  auto board = GameModeLeaderboardRegistry::GetByGameMode(GameMode::TilesHopFreePlay);
  EXPECT_EQ(board->GameMode(), GameMode::TilesHopFreePlay);
  EXPECT_EQ(GameModeLeaderboardRegistry::GetByGameMode(GameMode::TilesHopFreePlay), board);

  GameModeLeaderboardRegistry::GetByGameMode(GameMode::EventMode)->PostScore(5);
  EXPECT_TRUE(posted.empty());
}
