// Promotion banners as the older service knows them.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/event.h"
#include "engine/objects/reflect.h"

namespace quorvel {

struct BannerData : Record {
  std::string gameId, adsId, url, imageUrl, bgUrl, text, week;

  FIELDS(BannerData, Record, gameId, adsId, url, imageUrl, bgUrl, text, week)
};

struct BannerDataList : Record {
  std::vector<BannerData> list;

  FIELDS(BannerDataList, Record, list)
};

inline std::vector<BannerData> listBanner;      // all that the service has handed out
inline std::vector<BannerData> listWeekBanner;  // pages behind the last week
inline Event<> onListBanner;                    // when they have come

// A banner that fills the screen is seen once a run, whichever service it comes from.
inline bool fullscreenShown = false;

}  // namespace quorvel
