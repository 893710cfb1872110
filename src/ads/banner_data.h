// Promotion banners as the older service knows them.
#pragma once
#include "core/quorvel.h"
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

inline std::vector<BannerData> listWeekBanner;  // pages behind the last week

}  // namespace quorvel
