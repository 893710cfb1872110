// One board for each of four ways to play, with the best scores of all players.
#pragma once
#include "core/modes.h"
#include "core/servers/application_client.h"

namespace quorvel {

class IGameModeLeaderboard {
 public:
  virtual ~IGameModeLeaderboard() = default;
  virtual quorvel::GameMode GameMode() const = 0;
  virtual LeaderboardPlayers GetEntries() const = 0;  // as they were fetched last; the best one first
  virtual Answer<std::optional<GetGameModeLeaderboardResponse>> GetBoard() = 0;  // none: it cannot be had
  virtual void PostScore(float score, Then onEnd = {}) = 0;                      // which comes in any case
};

// Each new best is posted once: also whoever is far below the first hundred has a rank.
class GameModeLeaderboardService : public IGameModeLeaderboard {
 public:
  explicit GameModeLeaderboardService(quorvel::GameMode mode) : mode_(mode) {}

  quorvel::GameMode GameMode() const override { return mode_; }
  LeaderboardPlayers GetEntries() const override { return players_; }
  Answer<std::optional<GetGameModeLeaderboardResponse>> GetBoard() override;
  void PostScore(float score, Then onEnd = {}) override;

 private:
  quorvel::GameMode mode_;
  LeaderboardPlayers players_;
};

// For all other ways to play: nobody stands on it.
class EmptyLeaderboard : public IGameModeLeaderboard {
 public:
  quorvel::GameMode GameMode() const override { return quorvel::GameMode::FreePlay; }
  LeaderboardPlayers GetEntries() const override { return {}; }
  Answer<std::optional<GetGameModeLeaderboardResponse>> GetBoard() override {
    co_return GetGameModeLeaderboardResponse();
  }
  void PostScore(float, Then onEnd = {}) override {
    if (onEnd) onEnd();
  }
};

struct GameModeLeaderboardRegistry {
  static std::shared_ptr<IGameModeLeaderboard> GetByGameMode(GameMode mode);
  static bool Has(GameMode mode);
};

}  // namespace quorvel
