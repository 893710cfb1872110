/*
 * Keeps the songs listed in this run: pages by the key of their filter, and the newest and the
 * favorites in lists of their own. When a mark changes, ChangeCopies goes through all three stores
 * and writes it into each record with the same identifier, so that separate records of one song
 * agree.
 */
#include "online/client/cloud_song_cache.h"

namespace quorvel {

CloudSongCache& CloudSongCache::Instance() {
  static CloudSongCache cache;
  return cache;
}

CloudSongs CloudSongCache::GetPage(const RequestFilter& filter) const {
  const auto page = pages_.find(filter.CachedKey());
  return page == pages_.end() ? CloudSongs() : page->second;
}

void CloudSongCache::AddPage(const RequestFilter& filter, const CloudSongs& songs) {
  // An empty answer is not stored, since GetPage could not tell it from a page never listed.
  // try_emplace leaves a page that is already there untouched.
  if (!songs.empty()) pages_.try_emplace(filter.CachedKey(), songs);
}

// A song that several lists hold has a record in each of them.
void CloudSongCache::ChangeCopies(const CloudSong& song, void (*change)(CloudSong&, const CloudSong&)) {
  auto changeIn = [&](const CloudSongs& list) {
    for (auto& each : list)
      if (each->identifier == song.identifier) change(*each, song);
  };
  changeIn(newest_);
  changeIn(favorites_);
  for (auto& [key, page] : pages_) changeIn(page);
}

void CloudSongCache::OnFavoriteChanged(const CloudSongPtr& song) {
  // Erased first, so that a song marked twice stands in the list once. A favorite then goes to the
  // end.
  std::erase_if(favorites_, [&](auto& each) { return each->identifier == song->identifier; });
  if (song->isFavorite) favorites_.push_back(song);
  ChangeCopies(*song, [](CloudSong& copy, const CloudSong& from) { copy.isFavorite = from.isFavorite; });
}

void CloudSongCache::OnLiked(const CloudSong& song) {
  ChangeCopies(song, [](CloudSong& copy, const CloudSong& from) {
    copy.isLiked = true;
    copy.like = from.like;
  });
}

void CloudSongCache::OnDisliked(const CloudSong& song) {
  ChangeCopies(song, [](CloudSong& copy, const CloudSong& from) {
    copy.isDisliked = true;
    copy.dislike = from.dislike;
  });
}

}  // namespace quorvel
