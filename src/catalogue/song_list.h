// A list of songs and the place in it where the player is: what one chooses from, and what follows a song.
// Three keys, which mean the same in a newer catalogue. Its songs: level.songs.Of(list).
#pragma once
#include <string>

#include "core/quorvel.h"

namespace quorvel {

enum class GameMode;

struct SongList {
  GameMode mode{};      // free play, where nothing else is said
  std::string event{};  // empty outside events
  std::string week{};   // its id. What has none goes by its number: a week of an event, or a page of news

  bool HasSongsOf(const SongList& other) const { return mode == other.mode && event == other.event; }
  bool operator==(const SongList&) const = default;
};

}  // namespace quorvel
