// All that the player can choose for songs: singers, notes, words, bars … and the collections that list it.
// content/look_kinds.h tells which kinds there are.
#pragma once
#include "content/asset_client.h"
#include "content/cloud_asset.h"
#include "content/skill.h"
#include "engine/objects/object.h"

namespace quorvel {

// What a look that is still closed asks for; NONE leaves it to its place in the list.
ENUM(UnlockType, NONE, BY_ADS, BY_COIN, BY_GEM, BY_EVENT)

struct CustomObjectResource : Record, ICloudAsset {
  std::string id;       // of its template, too,
  std::string assetId;  // unless this is given
  std::string characterName;
  std::string characterDescription;  // a line about it, below its name
  std::string iconSprite;            // a picture, loaded when a list shows it
  std::string prefabFolder;          // where its template stands
  std::string cloudAssetUrl;         // of the bundle that holds its template instead; empty: the game has it
  std::string packageUrl;            // where a list says that all of it is packed together
  std::vector<CloudAssetItem> cloudAssetItems;
  std::string assetBundleFilePath;  // of an installed bundle with it, which developers see; and of a pack
  std::string avaiableInEventId;    // it is offered only while this event runs
  std::vector<Skill> skills;        // of a singer
  bool canUnlockByAds = true;       // otherwise only events give it away
  UnlockType unlockType = UnlockType::NONE;
  int price = 0;

  // What AssignUnlockTypes has made of the last two.
  UnlockType UnlockTypeRuntime = UnlockType::NONE;
  int priceRuntime = 0;

  const std::string& Id() const override { return id; }
  const std::string& CloudAssetUrl() const override { return cloudAssetUrl; }
  void SetCloudAssetUrl(const std::string& url) override { cloudAssetUrl = url; }
  std::vector<CloudAssetItem> CloudAssetItems() const override { return cloudAssetItems; }

  int Price() const { return price >= 1 ? price : priceRuntime; }
  std::string GetDisplayName() const;        // in the player's language
  const std::vector<Skill>& Skills() const;  // none while skills are switched off
  int GetCoinMultiplier() const;             // what they make of the coins of a song

  bool IsVoiceEnabled() const;  // whether this singer may sing with a voice of its own
  void SetVoiceEnabled(bool on) const;

  // ---- its template ----
  std::string TemplatePath() const { return prefabFolder + "/" + (assetId.empty() ? id : assetId); }
  bool IsBundled() const { return !assetBundleFilePath.empty(); }
  bool IsDownloaded() const;  // it can be had without a server
  // None: it cannot be had. The first one loads beside the game, the second one as songs begin: at once.
  Answer<Ref<Object>> Load() const;
  Answer<Ref<Object>> LoadNow() const;
  // From this device alone, for whoever wants to be told.
  void Load(Ref<Component> host, std::function<void(Ref<Object>)> onSuccess,
            std::function<void()> onFailed) const;
  NoFile WhyNot() const;
  void LetGo() const;  // Assets::ReleaseUnused then gives back its memory. Copies stay
  void DeleteDownloaded() const;

  FIELDS(CustomObjectResource, Record, id, assetId, characterName, characterDescription, iconSprite,
         prefabFolder, cloudAssetUrl, packageUrl, cloudAssetItems, assetBundleFilePath, avaiableInEventId,
         skills, canUnlockByAds, unlockType, price, UnlockTypeRuntime, priceRuntime)
};
using CharacterResource = CustomObjectResource;  // one that sings

// All looks of one kind. The first is the one that everybody has.
struct BaseCustomObjectCollection : Asset, Record {
  std::vector<CustomObjectResource> collection;
  std::string cloudAssetUrl;  // where a newer list lies, unless GameConfig names a place
  std::string Id;             // its own name: "HealthBarResourceCollection"

  const CustomObjectResource* Find(const std::string& id) const;  // in capitals or not; may be none

  FIELDS(BaseCustomObjectCollection, Record, collection, cloudAssetUrl, Id)
};

// Gives every look that says no more its way to be opened: a gem, coins and a short break take turns.
void AssignUnlockTypes(std::vector<CustomObjectResource>& looks);
// The same for singers that other players have made: an ad opens them, and every so many cost coins.
void AssignPricesOfOthers(std::vector<CharacterResource>& singers);

}  // namespace quorvel
