// Events that our servers publish: some songs for a short time, sung in their order.
#pragma once
#include <algorithm>

#include "core/date_time.h"
#include "core/main_storage.h"

namespace quorvel {

struct SongEvent {
  std::string identifier;  // of the shared song; empty: this stands for none
  std::string songName;
  int coin = 0;  // for whoever has sung it

  bool Finished() const { return !identifier.empty() && MainStorage::IsEventSongPlayed(identifier); }
};

struct GameEvent {
  std::string EventId, Title, BackgroundUrl;
  DateTime LocalExpiredDate;
  std::vector<SongEvent> SongEvents;

  // The first that the player has not sung yet.
  SongEvent GetCurrentSongEvent() const {
    auto next = std::ranges::find_if(SongEvents, [](const SongEvent& song) { return !song.Finished(); });
    return next == SongEvents.end() ? SongEvent() : *next;
  }
};
using ModeGameEvent = GameEvent;

}  // namespace quorvel
