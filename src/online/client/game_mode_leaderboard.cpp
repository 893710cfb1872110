/*
 * Fetches and posts the scores of one game mode for each board, and finds the board for a mode. A
 * fetched board is sorted and then kept for GetEntries, so a failed fetch leaves the earlier
 * entries in place. The boards are made once and shared by all callers, while a mode without one
 * gets a fresh empty board instead of a null pointer.
 */
#include "online/client/game_mode_leaderboard.h"

#include <algorithm>

#include "core/modes.h"
#include "core/values/kept_values.h"

namespace quorvel {

Answer<std::optional<GetGameModeLeaderboardResponse>> GameModeLeaderboardService::GetBoard() {
  auto answer = co_await Ask(ApplicationClient::LeaderboardClient().GetGameModeLeaderboard,
                             GetGameModeLeaderboardRequest(mode_));
  if (!answer) co_return std::nullopt;
  // Stable, so that players with equal scores keep the order in which the server sent them.
  std::ranges::stable_sort(answer->board, std::greater(), &SongLeaderboardPlayer::score);
  players_ = answer->board;
  co_return answer;
}

void GameModeLeaderboardService::PostScore(float score, Then onEnd) {
  // Calling an empty std::function would throw, so a missing one is replaced by one that does
  // nothing.
  if (!onEnd) onEnd = [] {};
  const std::string key = Key("Leaderboard", mode_);
  if (score <= Kept<float>(key)) return onEnd();
  // The score is kept only once the post has succeeded; after a failure the same score can be
  // posted again. Captured by value, since the answer may come after this call has returned.
  const auto keep = [=](auto&) {
    Keep(key, score);
    onEnd();
  };
  ApplicationClient::LeaderboardClient().PostGameModeScore({mode_, score}, keep, onEnd);
}

static const std::vector<std::shared_ptr<IGameModeLeaderboard>>& Boards() {
  static const auto boards = [] {
    std::vector<std::shared_ptr<IGameModeLeaderboard>> made;
    for (auto each :
         {GameMode::StoryMode, GameMode::FreePlay, GameMode::FreePlayNoteUp, GameMode::TilesHopFreePlay})
      made.push_back(std::make_shared<GameModeLeaderboardService>(each));
    return made;
  }();
  return boards;
}

std::shared_ptr<IGameModeLeaderboard> GameModeLeaderboardRegistry::GetByGameMode(GameMode mode) {
  const auto found =
      std::ranges::find_if(Boards(), [mode](auto& board) { return board->GameMode() == mode; });
  return found == Boards().end() ? std::make_shared<EmptyLeaderboard>() : *found;
}

bool GameModeLeaderboardRegistry::Has(GameMode mode) {
  return std::ranges::any_of(Boards(), [mode](auto& board) { return board->GameMode() == mode; });
}

}  // namespace quorvel
