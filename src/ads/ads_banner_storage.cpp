/*
 * Keeps the promotion banners, the marks of clicked ones, the counts of views and clicks, and the
 * time of the last report to the server. Views and clicks pass through Count into AddCounters,
 * which adds them to the kept record. TakeBannerCounters hands that record out and empties it, and
 * counts that were not delivered can go back in through AddCounters.
 */
#include "ads/ads_banner_storage.h"

#include <algorithm>

#include "core/date_time.h"
#include "core/debug_log.h"
#include "core/values/application_storage.h"
#include "core/values/game_config.h"

namespace quorvel {

static const bool answers = [] {
  // This runs while the program's statics are set up; the variable exists only to make it run. The
  // storage itself is made when first asked for.
  ApplicationStorage::GetAdsBannerStorage = []() -> AdsBannerStorage& {
    static AdsBannerStorage storage;
    return storage;
  };
  return true;
}();

// ---- the list ----

constexpr const char* listKey = "AdsBannersCacheKey";

// A list without a date stays for good. One from the future was saved before a clock was put right.
static bool IsExpired(const std::string& savedDate) {
  if (savedDate.empty()) return false;
  const auto saved = DateTime::Parse(savedDate);
  if (!saved) {
    DebugLog::LogError("Invalid parse date");
    // An unreadable date counts as expired, or such a list would never be replaced.
    return true;
  }
  const double hours = Hours(DateTime::Now() - *saved);
  DebugLog::Log("Saved date: ", savedDate, " hours ago ", hours,
                " CLOUD ADS HOURS EXPIRED : ", GameConfig.CLOUD_ADS_BANNER_EXPIRED_HOURS);
  return hours < 0 || hours >= GameConfig.CLOUD_ADS_BANNER_EXPIRED_HOURS;
}

std::optional<CloudAdsBannerCollection> AdsBannerStorage::GetCachedBanners() {
  auto cached = FindRecord<CloudAdsBannerCollection>(listKey);
  // An expired list is only withheld, not deleted; the next SetCachedBanners writes over it.
  if (cached && IsExpired(cached->savedDate)) cached.reset();
  return cached;
}

void AdsBannerStorage::SetCachedBanners(const CloudAdsBannerCollection& banners) {
  // The list is kept as it comes, so the caller has to set `savedDate` beforehand.
  Keep(listKey, ToJson(banners, Layout::compact));
}

// ---- what is counted ----

namespace {
struct BannerCounterCollection : Record {
  std::vector<BannerCounter> bannerCounters;
  FIELDS(BannerCounterCollection, Record, bannerCounters)
};
}  // namespace

constexpr const char* countersKey = "GetBannerCounters_key";

void AdsBannerStorage::AddCounters(const std::vector<BannerCounter>& more) {
  constexpr std::size_t most = 100;
  auto kept = KeptRecord<BannerCounterCollection>(countersKey);
  auto& counters = kept.bannerCounters;
  for (auto& each : more) {
    auto counter = std::ranges::find(counters, each.bannerId, &BannerCounter::bannerId);
    if (counter == counters.end()) {
      // Once 100 banners are kept, new ones are dropped while known ones go on counting.
      if (counters.size() >= most) continue;
      // Growing the vector may move its elements, so the iterator is taken anew from emplace.
      counter = counters.emplace(counters.end());
      counter->bannerId = each.bannerId;
    }
    counter->clicked += each.clicked;
    counter->viewed += each.viewed;
  }
  Keep(countersKey, ToJson(kept, Layout::compact));
}

static void Count(const std::vector<std::string>& banners, int BannerCounter::*what) {
  std::vector<BannerCounter> counters(banners.size());
  for (std::size_t i = 0; i < banners.size(); ++i) {
    counters[i].bannerId = banners[i];
    // A banner listed twice gives two counters of 1, which AddCounters sums up to 2.
    counters[i].*what = 1;
  }
  AdsBannerStorage::AddCounters(counters);
}

void AdsBannerStorage::MarkBannerClicked(Id banner) {
  // This mark is apart from the counters and outlasts TakeBannerCounters.
  Keep("BannerClickedKey_" + banner, 1);
  Count({banner}, &BannerCounter::clicked);
}

void AdsBannerStorage::CountBannerViews(const std::vector<std::string>& banners) {
  Count(banners, &BannerCounter::viewed);
}

std::vector<BannerCounter> AdsBannerStorage::GetBannerCounters() {
  return KeptRecord<BannerCounterCollection>(countersKey).bannerCounters;
}

std::vector<BannerCounter> AdsBannerStorage::TakeBannerCounters() {
  auto counters = GetBannerCounters();
  // From here on the caller holds the only copy of the counts.
  DeleteKey(countersKey);
  return counters;
}

// ---- when the server has heard of it ----

constexpr const char* timeKey = "SaveBannerEventSubmittionDate_Key";
constexpr const char* timePattern = "MM/dd/yyyy HH:mm";

void AdsBannerStorage::SaveBannerEventSubmissionTime() {
  Keep(timeKey, DateTime::UtcNow().Text(timePattern));
}

bool AdsBannerStorage::CanSubmitBannerEvents() {
  const auto last = DateTime::Parse(Kept<std::string>(timeKey), timePattern);
  // No report yet, or an unreadable time, lets the next one go out.
  if (!last) return true;
  const double hours = Hours(DateTime::UtcNow() - *last);
  // A time ahead of the clock must not block reports until the clock catches up. The pattern drops
  // seconds: a report saved at 10:00:40 reads as 10:00, so the next may go just after 10:00 a day
  // later.
  return hours < 0 || hours > 24;
}

}  // namespace quorvel
