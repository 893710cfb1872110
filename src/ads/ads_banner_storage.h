// The list of promotion banners as it last came, and what the player has done with them.
#pragma once
#include "core/servers/server_records.h"
#include "core/values/base_storage.h"

namespace quorvel {

class AdsBannerStorage : public BaseStorage {
 public:
  static std::optional<CloudAdsBannerCollection> GetCachedBanners();  // none: it is time to ask again
  static void SetCachedBanners(const CloudAdsBannerCollection& banners);

  static bool IsBannerClicked(Id banner) { return Kept<int>("BannerClickedKey_" + banner) > 0; }
  static void MarkBannerClicked(Id banner);
  static void CountBannerViews(const std::vector<std::string>& banners);

  // ---- the server hears of them once a day ----
  static bool CanSubmitBannerEvents();
  static void SaveBannerEventSubmissionTime();
  static std::vector<BannerCounter> GetBannerCounters();            // of which it has not heard
  static std::vector<BannerCounter> TakeBannerCounters();           // they begin anew
  static void AddCounters(const std::vector<BannerCounter>& more);  // also those that no server took
};

}  // namespace quorvel
