/*
 * Fetches the banners and shares them out to their places on the screen. Load waits for the song
 * data, sends the counters that have gathered, and takes the banners from the cache or the server.
 * ShowBanners then splits them by kind and gives each place its list, through which the player can
 * turn. A tap leads to a screen of this game, to a link or, for a forced update, through a backup
 * of the progress first.
 */
#include "screens/cloud_banners.h"

#include "ads/ads_banner_storage.h"
#include "ads/analytics_hub.h"
#include "ads/banner_data.h"
#include "catalogue/song_data_loader_controller.h"
#include "content/image_downloader.h"
#include "core/common_utils.h"
#include "core/debug_log.h"
#include "core/servers/application_client.h"
#include "core/texts/text_translator.h"
#include "engine/draw/label.h"
#include "engine/driver/engine.h"
#include "engine/input/window_input.h"
#include "engine/objects/json.h"
#include "engine/store/files.h"
#include "engine/widgets/late_picture.h"
#include "online/client/server_clients.h"
#include "screens/backup_popups.h"
#include "screens/home_controller.h"
#include "ui/popups/common_popup.h"
#include "ui/popups/toast_manager.h"

namespace quorvel {

REGISTER(CloudAdsBannerItemController, ShowNext, ShowPrevious, OnClick, OnCopyBackupDataButtonClicked)
REGISTER(CloudAdsBannerController)

static void Copy(const std::string& text) {
  SetClipboardText(text);
  ToastTranslated("Copied to clipboard!");
}

// ---- one place ----

void CloudAdsBannerItemController::Show(CloudAdsBanners list) {
  const bool isSame = list.size() == banners.size();  // the player goes on with the one that was open
  banners = std::move(list);
  // Lists of the same length count as the same, which also keeps the index in range. Index 3 out
  // of 4 would lie past the end of a new list of 2, so a change of length starts again at the
  // first.
  if (!isSame) bannerIndex = 0;
  Owner().SetActive(!banners.empty());
  for (auto& turn : turns) turn->SetActive(banners.size() > 1);
  if (!banners.empty()) Show(*banners[bannerIndex]);
}

// Pictures of the web stay on the device, in a folder for each banner. One whose id is no name for a folder
// has none. Other pictures are the game's own.
static void ShowPicture(const Ref<Image>& image, const std::string& url, const CloudAdsBanner& banner,
                        const char* folder) {
  // A place need not have both an icon and a background.
  if (!image) return;
  if (!LatePicture::IsAddress(url)) return LatePicture::Show(*image, url);
  const std::string path = IsFileName(banner.id) ? CommonUtils::MakeLocalPathForUrl(
                                                       url, "CloudBannerImage/" + banner.id + "/" + folder)
                                                 : "";
  // Without a path there is no file to keep, so the time to keep it is 0 as well.
  ImageDownloader::LoadFromUrl(*image, url, path, path.empty() ? 0 : GameConfig.BANNER_IMAGE_CACHE_IN_HOURS);
}

void CloudAdsBannerItemController::Show(const CloudAdsBanner& banner) {
  content->SetText(banner.content);
  ShowPicture(icon, banner.iconUrl.empty() ? usualIcon : banner.iconUrl, banner, "icon");
  ShowPicture(background, banner.backgroundUrl, banner, "bg");
  // Only banners for a forced update carry a backup id, and only some places have a label for it.
  if (auto* update = dynamic_cast<const ForceUpdateBanner*>(&banner); update && backupDataId)
    backupDataId->SetText(update->backupDataId);
}

void CloudAdsBannerItemController::Turn(int by) {
  const auto count = std::ssize(banners);
  if (count == 0) return;
  // The count is added because the remainder of a negative number is negative in C++. Of three
  // banners, one step back from the first gives (0 - 1 + 3) % 3 = 2, the last; one step on from
  // the last gives (2 + 1 + 3) % 3 = 0.
  bannerIndex = std::size_t((std::ptrdiff_t(bannerIndex) + by + count) % count);
  Show(*banners[bannerIndex]);
  MarkSeen(*banners[bannerIndex]);
}

void CloudAdsBannerItemController::MarkSeen(const CloudAdsBanner& banner) const {
  AdsBannerStorage::MarkBannerClicked(banner.id);  // as well as by a tap
}

// The progress moves first. Where it cannot, it stays here, and the new version finds it. The code is told as
// soon as it has left.
static void UpdateGame(const ForceUpdateBanner& banner) {
  // The link and the id are copied, because the server answers after OnClick has returned and let
  // go of the banner.
  auto update = [url = banner.gameUrl] {
    CommonPopup::ins().Hide();
    OpenLink(url);
  };
  auto tellWhere = [update, id = banner.backupDataId](bool isDone) {
    // Nothing has left the device, so there is no code to tell and the link opens at once.
    if (!isDone && !IsProgressOnItsWay()) return update();
    const char* where =
        isDone ? "Your progress waits on our server. Bring it into the new version with this code:"
               : ProgressOnItsWay::text;
    // The link opens from OK, so the player can copy the code before leaving the game.
    CommonPopup::ins().Show("", Translated(where) + "\n\n" + id,
                            {{Translated("Copy"), [id] { Copy(id); }}, {Translated("OK"), update}}, false);
  };
  MoveProgress(ApplicationClient::BackupClient().Backup, banner.backupDataId, tellWhere);
}

void CloudAdsBannerItemController::OnClick() {
  if (banners.empty()) return;
  const auto banner = banners[bannerIndex];  // which stays until all is done, whatever shows by then
  Open(*banner);
}

void CloudAdsBannerItemController::Open(const CloudAdsBanner& banner) {
  DebugLog::Log("On banner clicked: ", banner.adsId, ", ", banner.GameIdFromUrl());
  banner.OnClick();
  AnalyticsHub::BannerClickEvents.OnBannerClicked(banner.adsId);
  if (auto* update = dynamic_cast<const ForceUpdateBanner*>(&banner)) return UpdateGame(*update);
  // A screen of this game can be opened only from within the home page; anywhere else, or for
  // another game, the banner's link is used.
  const auto home = Owner().InParents<HomeController>();
  if (home && banner.IsMatchedGame())
    home->OnLoadFreePlayScene({"FreePlay", banner.screenId});
  else
    OpenLink(banner.gameUrl);
}

void CloudAdsBannerItemController::OnCopyBackupDataButtonClicked() { Copy(backupDataId->text); }

// ---- all of them ----

// The server counts how often each banner was seen and tapped.
static void SubmitEvents() {
  if (!AdsBannerStorage::CanSubmitBannerEvents()) return;
  AdsBannerEventRequest events;
  // The counters are taken out before they are sent and added back if the call fails, so views
  // counted in between are not lost. The time is saved only when there was something to send.
  events.bannerCounters = AdsBannerStorage::TakeBannerCounters();
  DebugLog::Log("SUBMIT BANNER EVENT ", events.bannerCounters.size());
  if (events.bannerCounters.empty()) return;
  AdsBannerStorage::SaveBannerEventSubmissionTime();
  ApplicationClient::AdsBannerClient().SubmitBannerEvents(
      events, {}, [events] { AdsBannerStorage::AddCounters(events.bannerCounters); });
}

Routine CloudAdsBannerController::Load() {
  // Goes on when there is no loader, when the song data is there, or when the player has skipped
  // the downloads.
  co_await Until([home = Owner().InParents<HomeController>()] {
    auto loader = SongDataLoaderController::ins;
    return !loader || loader->isDownloadedSongData || (home && home->HasSkippedDownloads());
  });
  const bool isOtherService = GameConfig.USE_VASK_ADS_BANNER > 0;
  // Any of these settings turns off the whole of it, the sending of counters included.
  if (isOtherService || GameConfig.IS_SHOW_MY_ADS_POPUP < 1 || GameConfig.IS_CALL_API_REQUEST < 1) co_return;
  SubmitEvents();
  // A cached collection spares the request; what the server sends is cached in turn below, even if
  // this controller is gone by then.
  if (const auto cached = AdsBannerStorage::GetCachedBanners()) {
    DebugLog::Log("LOAD BANNER FROM CACHE");
    co_return ShowBanners(*cached);
  }
  auto take = [self = Ref<CloudAdsBannerController>(this)](const CloudAdsBannerCollection& banners) {
    AdsBannerStorage::SetCachedBanners(banners);
    if (self) self->ShowBanners(banners);
  };
  auto fail = [] { DebugLog::LogError("Could not get banner"); };
  ApplicationClient::AdsBannerClient().GetBanners(take, fail);
}

// The server hears of every kind each time, by an empty id when there is none of it.
void CloudAdsBannerController::ShowBanners(const CloudAdsBannerCollection& all) {
  DebugLog::Log(ToJson(all));
  const auto posters = BannersOfKind(all, "home-fullscreen"), news = BannersOfKind(all, "home-banner"),
             support = BannersOfKind(all, "support"), updates = BannersOfKind(all, "force-update");
  const bool mayFillScreen = GameConfig.CLOUD_ADS_BANNER_FULL_ENABLE > 0 && !fullscreenShown;
  if (mayFillScreen && !posters.empty()) {
    // Set only when a poster is really shown, so a collection without one does not use up the
    // turn.
    fullscreenShown = true;
    fullScreenAdsBanner->Show(posters);
  }
  // These three are given their lists even when empty, as that is what hides a place whose banners
  // have ended.
  homeAdsBanner->Show(news);
  supportAdsBanner->Show(support);
  forceUpdateBanner->Show(updates);

  auto first = [](const CloudAdsBanners& banners) { return banners.empty() ? "" : banners.front()->id; };
  std::vector<std::string> seen = {first(posters), first(news), first(support)};
  // This kind adds no empty id: without updates the list has three entries, with them four.
  if (!updates.empty()) seen.push_back(first(updates));
  AdsBannerStorage::CountBannerViews(seen);
}

}  // namespace quorvel
