#include "catalogue/asset_packs.h"

#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "engine/objects/log.h"

namespace quorvel {

REGISTER(ProgressBar)
REGISTER(AssetPackInfoController, StartDownload)

using enum AssetPackStatus;

static constexpr float bytesInMB = 1 << 20;

void ProgressBar::Set(float percentComplete, int totalDownloadSizeInMB) {
  slider->Set(percentComplete, false);
  const std::string percent = TextUtils::FormatPercent(percentComplete * 100, "0.0");
  percentLabel->SetText(totalDownloadSizeInMB ? percent + Translated(" - {0}MB", totalDownloadSizeInMB)
                                              : percent);
}

void AssetPackInfoController::SetAssetPack(const std::string& name, bool isSingleBundle) {
  gameAssetPack = {.AssetPackName = name, .IsSingleAssetBundlePack = isSingleBundle};
  assetPackNameLabel->SetText(name);
  assetPackStatusLabel->SetText(Translated("Pending"));
}

void AssetPackInfoController::Frame() {
  if (!gameAssetPack || status == PACKSTATUS_READY) return;
  if (status != PACKSTATUS_NEEDS_PERMISSION) return SetReady();
  if (!cellularRetryRequested || gameAssetPack->IsCellularConfirmationActive) return;
  cellularRetryRequested = false;
  PermissionResult(gameAssetPack->DidApproveCellularData);
}

void AssetPackInfoController::StartDownload() {
  if (status == PACKSTATUS_NEEDS_DOWNLOAD) return SetDownloading();
  if (status != PACKSTATUS_NEEDS_PERMISSION || cellularRetryRequested) return;
  Log("Cellular data request retry");
  cellularRetryRequested = true;
}

void AssetPackInfoController::PermissionResult(bool approved) {
  if (approved) return SetDownloading();
  SetNeedsDownload();
  status = PACKSTATUS_NEEDS_PERMISSION;
}

// ---- what the entry shows ----

void AssetPackInfoController::Show(AssetPackStatus now, const char* text, bool canDownload,
                                   bool isDownloading) {
  status = now;
  assetPackStatusLabel->SetText(Translated(text));
  assetPackDownloadButton->Owner().SetActive(canDownload);
  assetPackProgressBar->Owner().SetActive(isDownloading);
}

void AssetPackInfoController::SetReady() { Show(PACKSTATUS_READY, "Ready", false, false); }

void AssetPackInfoController::SetDownloading() {
  Show(PACKSTATUS_DOWNLOADING, "Downloading", false, true);
  assetPackProgressBar->Set(0, int(float(gameAssetPack->AssetPackSize) / bytesInMB));
}

void AssetPackInfoController::SetNeedsDownload() {
  if (!gameAssetPack->IsAssetPackSizeValid) return;
  Show(PACKSTATUS_NEEDS_DOWNLOAD, "Needs Download", true, false);
  assetPackDownloadLabel->SetText(
      Translated("Download {0:0.#} MB", float(gameAssetPack->AssetPackSize) / bytesInMB));
}

}  // namespace quorvel
