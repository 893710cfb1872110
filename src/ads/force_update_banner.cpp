/*
 * Decides whether a banner asks for another version of this game, and on a tap requests a backup
 * and reports the click. The id of the backup is fetched once, when the banner is made.
 */
#include "ads/force_update_banner.h"

#include "core/application_client.h"
#include "core/debug_log.h"
#include "core/main_storage.h"

namespace quorvel {

ForceUpdateBanner::ForceUpdateBanner(const RawCloudAdsBanner& banner)
    : id(banner.id),
      gameVersion(banner.gameVersion),
      packageId(banner.gamePackageIds.empty() ? "" : banner.gamePackageIds.front()),
      backupDataId(MainStorage::GetBackupDataId()) {}

bool ForceUpdateBanner::NeedsForceUpdate() const {
  DebugLog::Log("Force update's package id: ", packageId);
  DebugLog::Log("Gameversion: ", Application::version);
  // Versions are compared as text for being different, not for being newer.
  return packageId == Application::identifier && gameVersion != Application::version;
}

void ForceUpdateBanner::OnClick() const {
  // Both callbacks are empty, so the click is reported whatever the backup answers.
  ApplicationClient::BackupClient().Backup(
      backupDataId, [] {}, [] {});
  OnAdsBannerClickedRequest click;
  click.bannerId = id;
  ApplicationClient::AdsBannerClient().OnBannerClicked(click);
}

}  // namespace quorvel
