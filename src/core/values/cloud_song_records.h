// What the player's device remembers of songs that players share.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/reflect.h"

namespace quorvel {

struct CloudSongMark : Record {
  std::string identifier;

  FIELDS(CloudSongMark, Record, identifier)
};

struct CloudSongMarks : Record {
  std::vector<CloudSongMark> songs;

  bool Contains(const std::string& identifier) const;
  void Add(const std::string& identifier);  // a song stands there once

  FIELDS(CloudSongMarks, Record, songs)
};
using LikedCloudSongWrapper = CloudSongMarks;
using DislikedCloudSongWrapper = CloudSongMarks;

struct AdsCloudSong : Record {
  std::string identifier;
  int requireAds = 0;  // still to be watched before the song can be played

  FIELDS(AdsCloudSong, Record, identifier, requireAds)
};

struct AdsCloudSongWrapper : Record {
  std::vector<AdsCloudSong> songs;

  void AddOrUpdate(const AdsCloudSong& song);
  int IsRequireAds(const std::string& identifier,
                   int unknown) const;  // `unknown` for a song that is not here

  FIELDS(AdsCloudSongWrapper, Record, songs)
};

struct RecentResource : Record {
  std::string id;

  FIELDS(RecentResource, Record, id)
};

// The latest first.
struct RecentResourceCollection : Record {
  std::vector<RecentResource> songs, characters, opponents, girlfriends, stages;

  FIELDS(RecentResourceCollection, Record, songs, characters, opponents, girlfriends, stages)
};

}  // namespace quorvel
