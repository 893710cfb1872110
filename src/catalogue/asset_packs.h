// Packs that the platform's store delivers: an entry for each, with its download. No store delivers any to
// this game, so whatever is asked for is there already.
#pragma once
#include <map>

#include "core/quorvel.h"
#include "engine/assets/asset_bundle.h"
#include "engine/draw/label.h"
#include "engine/widgets/button.h"
#include "engine/widgets/slider.h"

namespace quorvel {

ENUM(AssetPackStatus, PACKSTATUS_PENDING, PACKSTATUS_NEEDS_DOWNLOAD, PACKSTATUS_NEEDS_PERMISSION,
     PACKSTATUS_DOWNLOADING, PACKSTATUS_READY, PACKSTATUS_ERROR)

// The store's side of one.
struct GameAssetPack {
  std::string AssetPackName;
  std::int64_t AssetPackSize = 0;  // bytes
  bool IsSingleAssetBundlePack = false;
  bool IsAssetPackSizeValid = false;
  bool IsCellularConfirmationActive = false;  // the player is being asked
  bool DidApproveCellularData = false;

  bool IsDownloaded() const { return true; }
  bool IsDownloadActive() const { return false; }
  int GetError() const { return 0; }
  void StartDownload() {}
  void RequestCellularDataDownload() {}
};

// The pictures that packs have brought, by their names. It stands on an object of the scene with its own
// name.
class GameAssetManager : public Component {
 public:
  static Ref<GameAssetManager> Find();  // none: the log says so
  void AddSpriteAsset(const std::string& name, PicturePtr sprite);
  PicturePtr GetSpriteAsset(const std::string& name) const;

  Event<> onAssetsChanged;

 private:
  std::map<std::string, PicturePtr> sprites;

  FIELDS(GameAssetManager, Component, onAssetsChanged)
};

class ProgressBar : public Component {
 public:
  void Set(float percentComplete, int totalDownloadSizeInMB);  // 0 to 1; a size of 0 is not shown

 private:
  Ref<Slider> slider;
  Ref<Label> percentLabel;

  FIELDS(ProgressBar, Component, slider, percentLabel)
};

class AssetPackInfoController : public Component {
 public:
  void SetAssetPack(const std::string& name, bool isSingleBundle);
  void StartDownload();
  void PermissionResult(bool approved);             // to download over mobile data
  Routine LoadSprites(Ref<AssetBundle> delivered);  // its pictures, which all may use then

  AssetPackStatus status = AssetPackStatus::PACKSTATUS_PENDING;
  std::optional<GameAssetPack> gameAssetPack;  // none before it was set

 private:
  void Created() override { gameAssetManager = GameAssetManager::Find(); }
  void Frame() override;
  void SetReady();
  void SetDownloading();
  void SetNeedsDownload();
  void Show(AssetPackStatus now, const char* text, bool canDownload, bool isDownloading);

  Ref<Label> assetPackNameLabel, assetPackStatusLabel, assetPackDownloadLabel;
  Ref<Button> assetPackDownloadButton;
  Ref<ProgressBar> assetPackProgressBar;
  Ref<GameAssetManager> gameAssetManager;
  bool cellularRetryRequested = false;

  FIELDS(AssetPackInfoController, Component, assetPackNameLabel, assetPackStatusLabel, assetPackDownloadLabel,
         assetPackDownloadButton, assetPackProgressBar)
};

// The screen that lists them. Nothing is delivered, so that it makes no entry by itself.
class AssetPackListController : public Component {
 public:
  AssetPackInfoController& Add(const std::string& name, bool isSingleBundle);

 private:
  void Created() override { gameAssetManager = GameAssetManager::Find(); }

  Ref<Object> assetPackInfoPrefab, assetPackListContent;
  Ref<GameAssetManager> gameAssetManager;

  FIELDS(AssetPackListController, Component, assetPackInfoPrefab, assetPackListContent)
};

}  // namespace quorvel
