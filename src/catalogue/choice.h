// What the lists of songs are made of: the catalogues, and which list one chooses from.
#pragma once
#include "catalogue/event_service.h"
#include "catalogue/play.h"
#include "catalogue/song_data.h"

namespace quorvel {

class Choice {
 public:
  Play presentPlay;  // that is sung, or was last: it stays until another one begins

  SongDataPtr songData;                            // the catalogue
  SongDataPtr songDataCharacterTest, songDataAds;  // those of songs with other purposes
  SongDataPtr eventSongData;                       // for the screens of events
  EventService eventService;

  // ---- the list that one chooses from, or from which one sings. Nothing else ever changes it ----
  void Choose(SongList list) { list_ = std::move(list); }
  const SongList& List() const { return list_; }
  GameMode gameMode() const { return list_.mode; }
  const std::string& eventId() const { return list_.event; }  // empty outside events

 private:
  SongList list_;
};

}  // namespace quorvel
