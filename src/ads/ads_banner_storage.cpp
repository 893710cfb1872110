#include "ads/ads_banner_storage.h"

#include <algorithm>

#include "core/date_time.h"
#include "core/values/application_storage.h"
#include "core/values/game_config.h"

namespace quorvel {

static const bool answers = [] {
  ApplicationStorage::GetAdsBannerStorage = []() -> AdsBannerStorage& {
    static AdsBannerStorage storage;
    return storage;
  };
  return true;
}();

// ---- the list ----

constexpr const char* listKey = "AdsBannersCacheKey";

CloudAdsBannerCollection AdsBannerStorage::GetCachedBanners() {
  return KeptRecord<CloudAdsBannerCollection>(listKey);
}

void AdsBannerStorage::SetCachedBanners(CloudAdsBannerCollection banners) {
  if (banners.savedDate.empty()) banners.savedDate = DateTime::Now().Text("MM/dd/yyyy HH:mm:ss");
  Keep(listKey, ToJson(banners, Layout::compact));
}

bool AdsBannerStorage::AreBannersExpired() {
  const auto saved = DateTime::Parse(GetCachedBanners().savedDate);
  return !saved ||
         Hours(std::chrono::abs(DateTime::Now() - *saved)) >= GameConfig.CLOUD_ADS_BANNER_EXPIRED_HOURS;
}

// ---- what is counted ----

namespace {
struct BannerCounterCollection : Record {
  std::vector<BannerCounter> bannerCounters;
  FIELDS(BannerCounterCollection, Record, bannerCounters)
};
}  // namespace

constexpr const char* countersKey = "GetBannerCounters_key";

static void Count(const std::vector<std::string>& banners, int BannerCounter::*what) {
  constexpr std::size_t most = 100;
  auto kept = KeptRecord<BannerCounterCollection>(countersKey);
  auto& counters = kept.bannerCounters;
  for (auto& banner : banners) {
    auto counter = std::ranges::find(counters, banner, &BannerCounter::bannerId);
    if (counter == counters.end()) {
      if (counters.size() >= most) continue;
      counter = counters.emplace(counters.end());
      counter->bannerId = banner;
    }
    ++((*counter).*what);
  }
  Keep(countersKey, ToJson(kept, Layout::compact));
}

void AdsBannerStorage::MarkBannerClicked(Id banner) {
  Keep("BannerClickedKey_" + banner, 1);
  Count({banner}, &BannerCounter::clicked);
}

void AdsBannerStorage::CountBannerViews(const std::vector<std::string>& banners) {
  Count(banners, &BannerCounter::viewed);
}

std::vector<BannerCounter> AdsBannerStorage::TakeBannerCounters() {
  auto kept = KeptRecord<BannerCounterCollection>(countersKey);
  DeleteKey(countersKey);
  return std::move(kept.bannerCounters);
}

// ---- when the server has heard of it ----

constexpr const char* timeKey = "SaveBannerEventSubmittionDate_Key";
constexpr const char* timePattern = "MM/dd/yyyy HH:mm";

void AdsBannerStorage::SaveBannerEventSubmissionTime() {
  Keep(timeKey, DateTime::UtcNow().Text(timePattern));
}

bool AdsBannerStorage::CanSubmitBannerEvents() {
  const auto last = DateTime::Parse(Kept<std::string>(timeKey), timePattern);
  return !last || Hours(std::chrono::abs(DateTime::UtcNow() - *last)) > 24;
}

}  // namespace quorvel
