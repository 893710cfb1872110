// The shared songs that were listed in this run, so that going back to a list asks nobody. Lists show these
// very records: a mark that the player gives one of them is seen wherever that song stands.
#pragma once
#include <map>

#include "online/client/application_server_records.h"

namespace quorvel {

class CloudSongCache {
 public:
  static CloudSongCache& Instance();

  CloudSongs GetPage(const RequestFilter& filter) const;               // empty: it has not been listed yet
  void AddPage(const RequestFilter& filter, const CloudSongs& songs);  // the first one with songs stays
  void AddNewest(const CloudSongs& songs) { Add(newest_, songs); }
  void AddFavorites(const CloudSongs& songs) { Add(favorites_, songs); }
  const CloudSongs& Newest() const { return newest_; }
  const CloudSongs& Favorites() const { return favorites_; }

  // ---- the player has changed the mark of that song ----
  void OnFavoriteChanged(const CloudSongPtr& song);
  void OnLiked(const CloudSong& song);
  void OnDisliked(const CloudSong& song);

 private:
  static void Add(CloudSongs& list, const CloudSongs& songs) {
    list.insert(list.end(), songs.begin(), songs.end());
  }
  void ChangeCopies(const CloudSong& song, void (*change)(CloudSong& copy, const CloudSong& song));

  std::map<std::string, CloudSongs> pages_;  // by RequestFilter::CachedKey
  CloudSongs newest_, favorites_;
};

}  // namespace quorvel
