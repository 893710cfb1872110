// Performance points as servers last told them: rankings, and the songs that brought them. They show at once,
// and without a connection, too.
#pragma once
#include <optional>

#include "core/servers/leaderboard_records.h"

namespace quorvel {

struct KnownRankings {
  static std::optional<GetTotalPPLeaderboardResponse> OfPlayers(const std::string& table);
  static void KeepPlayers(const std::string& table, const GetTotalPPLeaderboardResponse& answer);

  // Of other players, only those last seen stay.
  static std::optional<GetPlayerPPLeaderboardResponse> OfSongs(const std::string& table,
                                                               const std::string& player);
  static void KeepSongs(const std::string& table, const std::string& player,
                        const GetPlayerPPLeaderboardResponse& answer);
};

}  // namespace quorvel
