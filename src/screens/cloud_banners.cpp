#include "screens/cloud_banners.h"

#include "ads/ads_banner_storage.h"
#include "ads/analytics_hub.h"
#include "catalogue/song_data_loader_controller.h"
#include "core/debug_log.h"
#include "core/servers/application_client.h"
#include "core/texts/text_translator.h"
#include "engine/draw/label.h"
#include "engine/driver/engine.h"
#include "engine/input/window_input.h"
#include "engine/widgets/late_picture.h"
#include "screens/backup_popups.h"
#include "screens/home_controller.h"
#include "ui/popups/common_popup.h"
#include "ui/popups/toast_manager.h"

namespace quorvel {

REGISTER(CloudAdsBannerItemController, ShowNext, ShowPrevious, OnClick, OnCopyBackupDataButtonClicked)
REGISTER(CloudAdsBannerController)

static void Copy(const std::string& text) {
  SetClipboardText(text);
  ToastManager::Instance().showToast(Translated("Copied to clipboard!"));
}

// ---- one place ----

void CloudAdsBannerItemController::Show(CloudAdsBanners list) {
  if (list.empty()) return;
  banners = std::move(list);
  bannerIndex = 0;
  Owner().SetActive(true);
  for (auto& turn : turns) turn->SetActive(banners.size() > 1);
  ShowCurrent();
}

void CloudAdsBannerItemController::ShowCurrent() {
  const CloudAdsBanner& banner = *banners[bannerIndex];
  content->SetText(banner.content);
  if (icon) LatePicture::Show(*icon, banner.iconUrl.empty() ? usualIcon : banner.iconUrl);
  if (background) LatePicture::Show(*background, banner.backgroundUrl);
  if (auto* update = dynamic_cast<const ForceUpdateBanner*>(&banner); update && backupDataId)
    backupDataId->SetText(update->backupDataId);
}

// Whoever turns to a banner has seen it as well as by a tap.
void CloudAdsBannerItemController::Turn(int by) {
  const auto count = std::ssize(banners);
  bannerIndex = std::size_t((std::ptrdiff_t(bannerIndex) + by + count) % count);
  ShowCurrent();
  AdsBannerStorage::MarkBannerClicked(banners[bannerIndex]->id);
}

// The progress moves first. Where it cannot, it stays here, and the new version finds it.
static void UpdateGame(const ForceUpdateBanner& banner) {
  auto update = [url = banner.gameUrl] {
    CommonPopup::ins().Hide();
    OpenLink(url);
  };
  auto tellWhere = [update, id = banner.backupDataId](bool isDone) {
    if (!isDone) return update();
    CommonPopup::ins().Show(
        "",
        Translated("Your progress waits on our server. Bring it into the new version with this code:") +
            "\n\n" + id,
        {{Translated("Copy"), [id] { Copy(id); }}, {Translated("OK"), update}}, false);
  };
  MoveProgress(ApplicationClient::BackupClient().Backup, banner.backupDataId, tellWhere);
}

void CloudAdsBannerItemController::OnClick() {
  const auto banner = banners[bannerIndex];
  banner->OnClick();
  AnalyticsHub::BannerClickEvents.OnBannerClicked(banner->adsId);
  if (auto* update = dynamic_cast<const ForceUpdateBanner*>(banner.get())) return UpdateGame(*update);
  const auto home = Owner().InParents<HomeController>();
  if (home && banner->IsMatchedGame())
    home->OnLoadFreePlayScene({"FreePlay", banner->screenId});
  else
    OpenLink(banner->gameUrl);
}

void CloudAdsBannerItemController::OnCopyBackupDataButtonClicked() { Copy(backupDataId->text); }

// ---- all of them ----

// The server counts how often each banner was seen and tapped.
static void SubmitEvents() {
  if (!AdsBannerStorage::CanSubmitBannerEvents()) return;
  AdsBannerEventRequest events;
  events.bannerCounters = AdsBannerStorage::TakeBannerCounters();
  if (events.bannerCounters.empty()) return;
  AdsBannerStorage::SaveBannerEventSubmissionTime();
  ApplicationClient::AdsBannerClient().SubmitBannerEvents(events);
}

Routine CloudAdsBannerController::Load() {
  co_await Until([] {
    auto loader = SongDataLoaderController::ins;
    return !loader || loader->isDownloadedSongData;
  });
  const bool isOtherService = GameConfig.USE_VASK_ADS_BANNER > 0;
  if (isOtherService || GameConfig.IS_SHOW_MY_ADS_POPUP < 1 || GameConfig.IS_CALL_API_REQUEST < 1) co_return;
  SubmitEvents();
  if (!AdsBannerStorage::AreBannersExpired()) co_return ShowBanners(AdsBannerStorage::GetCachedBanners());
  auto take = [self = Ref<CloudAdsBannerController>(this)](const CloudAdsBannerCollection& banners) {
    AdsBannerStorage::SetCachedBanners(banners);
    if (self) self->ShowBanners(banners);
  };
  ApplicationClient::AdsBannerClient().GetBanners(take);
}

void CloudAdsBannerController::ShowBanners(const CloudAdsBannerCollection& banners) {
  std::vector<std::string> seen;
  auto show = [&](const Ref<CloudAdsBannerItemController>& place, const char* kind) {
    CloudAdsBanners ofKind = BannersOfKind(banners, kind);
    if (ofKind.empty()) return;
    seen.push_back(ofKind.front()->id);
    place->Show(std::move(ofKind));
  };
  if (GameConfig.CLOUD_ADS_BANNER_FULL_ENABLE > 0) show(fullScreenAdsBanner, "home-fullscreen");
  show(homeAdsBanner, "home-banner");
  show(supportAdsBanner, "support");
  show(forceUpdateBanner, "force-update");
  AdsBannerStorage::CountBannerViews(seen);
}

}  // namespace quorvel
