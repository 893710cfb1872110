// Makes sure that the bundle of a play is on the device and loaded before its song is sung, wherever it comes
// from, and gives the stage that is in it. Any number of plays can be prepared at the same time.
//
//   Ref<Object> stage = co_await AssetDeliveryDownload::Instance().CheckAndDownloadMap(play);
#pragma once
#include "catalogue/play.h"
#include "content/asset_client.h"
#include "core/asks.h"
#include "core/singleton.h"
#include "engine/assets/asset_bundle.h"

namespace quorvel {

class AssetDeliveryDownload : public Singleton<AssetDeliveryDownload> {
 public:
  using OnProgress = std::function<void(float part)>;

  static inline Asks<bool()> IsSongPlayed{"AssetDeliveryDownload::IsSongPlayed"};

  // ---- fetching ----
  // The stage, which may be sung on at once; none: there is none to be had, and the log says why.
  Answer<Ref<Object>> CheckAndDownloadMap(Play play, OnProgress onProgress = nullptr);
  // The file only. One that is there counts for so long; 0: it stays until another has come in its place.
  Answer<bool> DownloadMap(Play play, OnProgress onProgress = nullptr, int cachedHours = 1);

  // ---- what is there: its stage and difficulty decide ----
  bool IsLoaded(const Play& play) const;      // it can be sung now
  bool IsDownloaded(const Play& play) const;  // of songs that came with the game only developers hear it
  bool CanBeHad(const Play& play) const;      // it came with the game, or a server has it
  bool IsOnDevice(const Play& play) const { return play.song->isIncludeInBuild || IsDownloaded(play); }
  Ref<Object> GetMap(const Play& play) const;
  Ref<Object> GetMapAssetFromBunlde(const Play& play, const std::string& name) const;
  std::string PathOfText(const std::string& songId, const std::string& text) const;  // "maps/tiltDialogue"
  NoFile WhyNot(const Play& play) const;  // for one that could not be had, or not be sung

  // ---- letting go ----
  void RemoveDownloadedSong(const Play& play);
  void Refuse(const Play& play);  // what was downloaded is no good: it comes anew when it is wanted next
  void UnloadAllCurrentAssets(const std::vector<std::string>& songIdsToKeep);

 private:
  void Created() override;

  Routine Download(Play play, OnProgress onProgress);
  Routine LoadDownloaded(Play play, OnProgress onProgress, bool isFromCache);
  Routine LoadDoubtful(Play play);
  Routine LoadPackaged(Play play);
  Routine PrepareMap(Play play);

  void Remember(Ref<AssetBundle> bundle);
  Ref<Object> FindMapAsset(const Play& play, const std::string& name) const;

  std::vector<Ref<AssetBundle>> loadedBundles;
  bool isDebugMode = false;

  FIELDS(AssetDeliveryDownload, Component)
};

}  // namespace quorvel
