// What can be downloaded for a record of a list: for a look of the player's, or for a pose of a singer of
// pictures.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/reflect.h"

namespace quorvel {

// A further file of such a record.
struct CloudAssetItem : Record {
  static constexpr const char *Main_AssetFile = "Main_AssetFile", *MainMeta_AssetFile = "MainMeta_AssetFile";

  std::string propertyName, downloadUrl, assetFilePath;

  FIELDS(CloudAssetItem, Record, propertyName, downloadUrl, assetFilePath)
};

class ICloudAsset {
 public:
  virtual ~ICloudAsset() = default;
  virtual const std::string& Id() const = 0;
  virtual const std::string& CloudAssetUrl() const = 0;  // empty: it comes with the game
  virtual void SetCloudAssetUrl(const std::string& url) = 0;
  virtual std::vector<CloudAssetItem> CloudAssetItems() const { return {}; }

  // Of all its files.
  std::vector<std::string> Addresses() const {
    std::vector<std::string> addresses{CloudAssetUrl()};
    for (auto& item : CloudAssetItems()) addresses.push_back(item.downloadUrl);
    std::erase(addresses, "");
    return addresses;
  }
};

}  // namespace quorvel
