// Makes sure that the bundle of a song is on the device and loaded before the song is sung, wherever it comes
// from, and gives the stage that is in it.
//
//   auto& delivery = AssetDeliveryDownload::Instance();
//   co_await delivery.CheckAndDownloadMap(song, false, false, nullptr);
//   Ref<Object> stage = delivery.GetMap(*song);
#pragma once
#include "catalogue/song.h"
#include "core/singleton.h"
#include "engine/assets/asset_bundle.h"

namespace quorvel {

class AssetDeliveryDownload : public Singleton<AssetDeliveryDownload> {
 public:
  using Then = std::function<void()>;
  using OnProgress = std::function<void(float part)>;

  // ---- fetching. Whether it has worked is what IsLoaded and IsDownloaded say afterwards ----
  Routine CheckAndDownloadMap(SongPtr song, bool autoUnloadAsset, bool unloadAllLoadedObjects,
                              OnProgress progressCallback);
  Routine DownloadMap(SongPtr song, bool autoUnloadAsset, Then onSuccess, Then onFail,
                      OnProgress onProgress);  // the file only

  // ---- what is there, at the present difficulty ----
  bool IsLoaded(const Song& song) const;      // it can be sung now
  bool IsDownloaded(const Song& song) const;  // of songs that came with the game only developers hear it
  Ref<Object> GetMap(const Song& song) const;
  Ref<Object> GetMapAssetFromBunlde(const std::string& name) const;
  std::string PathOfText(const std::string& songId, const std::string& text) const;  // "maps/tiltDialogue"

  // ---- letting go ----
  void RemoveDownloadedSong(const Song& song);
  void UnloadAllCurrentAssets(const std::vector<std::string>& songIdsToKeep);

 private:
  void Created() override;

  Routine Download(SongPtr song, bool autoUnloadAsset, bool unloadAllLoadedObjects, OnProgress tell);
  Routine LoadDownloaded(SongPtr song, bool isFromCache);
  Routine LoadPackaged(SongPtr song);
  Routine PrepareMap(SongPtr song);
  Routine LoadPack(SongPtr song, bool autoUnloadAsset, bool unloadAllLoadedObjects);

  bool IsCurrent(const Song& song) const;
  void SetCurrentBundle(const SongPtr& song, Ref<AssetBundle> bundle);
  Ref<Object> FindMapAsset(const Song& song, const std::string& name) const;

  Ref<AssetBundle> currentBundle;
  std::vector<Ref<AssetBundle>> loadedBundles;
  SongPtr currentSong;
  Difficulty currentDifficulty = Difficulty::normal;  // of the current bundle
  bool isDebugMode = false;

  FIELDS(AssetDeliveryDownload, Component)
};

}  // namespace quorvel
