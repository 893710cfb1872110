/*
 * Shows an entry for an asset pack and takes it through its states, while the pictures of
 * delivered bundles are gathered by name in one store. Status and widgets change together in
 * Show(), and PermissionResult() alone corrects the status afterwards. SetAssetPack() has to come
 * first, since the states that show a size read the pack. From then on Frame() makes an entry
 * ready unless it waits for leave to use mobile data.
 */
#include "catalogue/asset_packs.h"

#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "engine/assets/prepare.h"
#include "engine/objects/log.h"
#include "engine/objects/scene.h"
#include "engine/objects/world.h"

namespace quorvel {

REGISTER(GameAssetManager)
REGISTER(ProgressBar)
REGISTER(AssetPackListController)
REGISTER(AssetPackInfoController, StartDownload)

using enum AssetPackStatus;

static constexpr float bytesInMB = 1 << 20;

Ref<GameAssetManager> GameAssetManager::Find() {
  const Ref<Object> holder = World::The().ActiveScene().Find("GameAssetManager");
  const Ref<GameAssetManager> found = holder ? holder->Get<GameAssetManager>() : nullptr;
  if (!found) LogError("Failed to find GameAssetManager");
  return found;
}

void GameAssetManager::AddSpriteAsset(const std::string& name, PicturePtr sprite) {
  sprites[name] = std::move(sprite);
  onAssetsChanged();
}

PicturePtr GameAssetManager::GetSpriteAsset(const std::string& name) const {
  const auto found = sprites.find(name);
  return found == sprites.end() ? nullptr : found->second;
}

// percentComplete is a part of one, so 0.5 is written as 50, while the slider takes the part
// itself.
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

// An entry without a pack, or one that is ready, rests. One that waits for leave stays until
// StartDownload() has asked and the player's question is closed. The request is cleared before the
// answer is used, so that one press leads to one PermissionResult().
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
  // Show() has just written its own status, so the waiting one has to come after it. Otherwise the
  // next Frame() would take the entry for one that needs no leave and make it ready.
  status = PACKSTATUS_NEEDS_PERMISSION;
}

Routine AssetPackInfoController::LoadSprites(Ref<AssetBundle> delivered) {
  // The names are copied because the bundle may go away while Prepare() is awaited, and the loop
  // would then run over a list that is gone. For the same reason the bundle is checked at each
  // turn and again after the wait.
  for (const std::string& name : std::vector(delivered->AssetNames())) {
    if (!delivered) co_return;
    std::vector<std::string> wanted{delivered->PathOf(name)};
    co_await Prepare(wanted);
    const auto sprite = delivered ? Assets::Load<Picture>(wanted.front()) : nullptr;
    Log("Finished load of " + name);
    if (sprite && gameAssetManager) gameAssetManager->AddSpriteAsset(name, sprite);
  }
  SetReady();
}

AssetPackInfoController& AssetPackListController::Add(const std::string& name, bool isSingleBundle) {
  Object& entry = Object::Copy(*assetPackInfoPrefab, assetPackListContent.Get());
  entry.SetActive(true);
  entry.Get<AssetPackInfoController>()->SetAssetPack(name, isSingleBundle);
  return *entry.Get<AssetPackInfoController>();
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
  // The bar gets whole megabytes, cut off and not rounded: 5767168 bytes are 5.5 MB and give 5.
  // Less than 1 MB gives 0, and the bar then leaves the size out.
  assetPackProgressBar->Set(0, int(float(gameAssetPack->AssetPackSize) / bytesInMB));
}

void AssetPackInfoController::SetNeedsDownload() {
  // Without a valid size there is nothing to write on the button, so the entry keeps the look and
  // status it had.
  if (!gameAssetPack->IsAssetPackSizeValid) return;
  Show(PACKSTATUS_NEEDS_DOWNLOAD, "Needs Download", true, false);
  assetPackDownloadLabel->SetText(
      Translated("Download {0:0.#} MB", float(gameAssetPack->AssetPackSize) / bytesInMB));
}

}  // namespace quorvel
