/*
 * Searches songs by identifier, one entry after the other, so that each call of Add or AddOrUpdate
 * leaves at most one new entry for a song.
 */
#include "core/values/cloud_song_records.h"

#include <algorithm>

namespace quorvel {

bool CloudSongMarks::Contains(const std::string& identifier) const {
  return std::ranges::find(songs, identifier, &CloudSongMark::identifier) != songs.end();
}

void CloudSongMarks::Add(const std::string& identifier) {
  if (!Contains(identifier)) songs.emplace_back().identifier = identifier;
}

// For a known song only the ad count changes, and its entry keeps its place.
void AdsCloudSongWrapper::AddOrUpdate(const AdsCloudSong& song) {
  auto known = std::ranges::find(songs, song.identifier, &AdsCloudSong::identifier);
  if (known == songs.end())
    songs.push_back(song);
  else
    known->requireAds = song.requireAds;
}

int AdsCloudSongWrapper::IsRequireAds(const std::string& identifier, int unknown) const {
  auto known = std::ranges::find(songs, identifier, &AdsCloudSong::identifier);
  return known == songs.end() ? unknown : known->requireAds;
}

}  // namespace quorvel
