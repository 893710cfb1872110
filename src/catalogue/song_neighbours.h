// What stands beside a song in the list that is open, and what there still is to open.
#pragma once
#include "catalogue/song.h"

namespace quorvel {

class SongNeighbours {
 public:
  // None at the ends of the list, and of a song that is not in it.
  static SongPtr getNextSong(Id song);
  static SongPtr getPreviousSong(Id song);
  static int getStarOfNextSong(Id song);
  static int getStarOfLastSong(Id song);  // of the one before

  static SongPtrs getListSongUnLocked(GameMode mode);
  static SongPtrs getListSongLocked(GameMode mode);
  static int getFirstSongLock(GameMode mode);  // the place before the first closed one, from 0
  static std::vector<std::string> getListSongIDToUnlock(GameMode mode, Id except, int count);

  // ---- songs that came on their own, as files of the player's data ----
  static bool hasSongData(Id song);  // or it is in the list
  static bool HasSongAudioFile(const Song& song);
};

}  // namespace quorvel
