// What core has to know of the floors above it. Each of them gives its answers when the game starts; until
// then there are no songs, there is no event, and nobody listens.
#pragma once
#include <functional>
#include <optional>
#include <vector>

#include "core/modes.h"

namespace quorvel {

// As much of a song as decides whether the player may sing it.
struct SongEntry {
  std::string id, weekId;
  SongUnlockType unlockType = SongUnlockType::BY_ADS;
};

struct Above {
  static inline std::function<std::vector<SongEntry>()> Songs = [] { return std::vector<SongEntry>(); };
  static inline std::function<std::string()> EventId = [] { return std::string(); };  // empty outside events
  static inline std::function<std::optional<GameMode>()> Mode = [] { return std::optional<GameMode>(); };
  // The player listens to a song outside of play: no menu music then.
  static inline std::function<bool()> MusicPlayerPlays = [] { return false; };
  static inline std::function<void(const std::string& id)> AchievementCollected = [](const std::string&) {};
};

}  // namespace quorvel
