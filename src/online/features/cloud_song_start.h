// The one way into a song that players share, wherever it was found:
//
//   if (co_await SingCloudSong(song, Difficulty::normal) == CloudSongStart::sings) Count(song);
#pragma once
#include "online/client/cloud_song.h"

namespace quorvel {

enum class CloudSongStart {
  sings,       // its scene is on the way
  stays,       // the player did not want to wait, or is leaving for something else
  notFetched,  // one of its files could not be had
  unplayable   // they are there, and no good: they have gone again
};

// Under the overlay, all its files are fetched and tried out. Before that nobody hears of a play.
Answer<CloudSongStart> SingCloudSong(CloudSongPtr song, Difficulty difficulty);

}  // namespace quorvel
