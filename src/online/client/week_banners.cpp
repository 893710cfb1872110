/*
 * Fetches banners once per run, from the remote settings or from the older service, and hands them
 * to whoever listens to onListBanner. Started asks at once and again when settings load; Load
 * waits for the song catalogue, because Take compares the banners' weeks with it.
 */
#include "online/client/week_banners.h"

#include <algorithm>

#include "catalogue/level_controller.h"
#include "catalogue/song_data_loader_controller.h"
#include "content/remote_config.h"
#include "core/debug_log.h"
#include "core/texts/text_utils.h"
#include "core/values/application.h"
#include "core/values/game_config.h"
#include "online/client/gs_rest_api.h"

namespace quorvel {

REGISTER(WeekBanners)

static bool IsNew(const BannerData& banner) {
  // Needs LevelController::ins. The last test looks at the pages gathered so far, so two banners
  // of one week in the same batch make one page.
  const auto& weeks = LevelController::ins->weeks.weeksInfo;
  return !banner.week.empty() && TextUtils::ToLower(banner.gameId).find("android") != std::string::npos &&
         std::ranges::find(weeks, banner.week, &WeekInfo::weekName) == weeks.end() &&
         std::ranges::find(listWeekBanner, banner.week, &BannerData::week) == listWeekBanner.end();
}

static void Take(const std::optional<BannerDataList>& banners) {
  // A failed read leaves the earlier banners in place and tells no listener.
  if (!banners) return;
  listBanner = banners->list;
  for (auto& banner : listBanner)
    if (IsNew(banner)) listWeekBanner.push_back(banner);
  onListBanner();
}

static std::optional<BannerDataList> ReadRemoteBanners() {
  const std::string text = RemoteConfig::GetRemoteString("banner", "{}");
  if (RemoteConfig::IsRemoteConfigsReady())
    DebugLog::Log(text);
  else
    DebugLog::Log("No settings loaded this session; using ",
                  text == "{}" ? "default values." : "cached values from a previous session.");
  return GSHelper::ReadBanners(text);
}

// A remote value may switch them on.
void WeekBanners::Started() {
  // Registered first, so that settings which arrive later get their turn if the switches are still
  // off now.
  RemoteConfig::onRemoteConfigLoad.Add(this, [this] { Ask(); });
  Ask();
}

void WeekBanners::Ask() {
  static bool wasAsked = false;
  if (GameConfig.USE_VASK_ADS_BANNER == 0 || GameConfig.IS_SHOW_MY_ADS_POPUP < 1) return;
  // The switches are tested before this, so a call they refuse does not use up the single turn.
  // The flag is shared by all instances.
  if (!std::exchange(wasAsked, true)) Run(Load());
}

// A newer catalogue may bring what they promise.
Routine WeekBanners::Load() {
  co_await Until([] {
    // Without a loader there is nothing to wait for.
    auto loader = SongDataLoaderController::ins;
    return !loader || loader->isDownloadedSongData;
  });
  if (GameConfig.IS_GET_BANNER_FROM_REMOTE_CONFIG > 0 && GameConfig.IS_CALL_API_REQUEST > 0)
    co_return Take(ReadRemoteBanners());
  GSHelper::RQGetAdsData(std::string(Application::identifier) + ".Android", "week-select", Take);
}

}  // namespace quorvel
