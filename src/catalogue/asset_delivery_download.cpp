#include "catalogue/asset_delivery_download.h"

#include <algorithm>

#include "catalogue/level_controller.h"
#include "content/asset_bundle_center.h"
#include "content/asset_client.h"
#include "content/loading_text.h"
#include "content/streaming_asset_paths.h"
#include "core/debug_log.h"
#include "core/format.h"
#include "core/local_file_system.h"
#include "core/main_storage.h"
#include "core/player_data.h"
#include "core/setting_controller.h"
#include "core/text_translator.h"
#include "engine/assets/prepare.h"
#include "engine/objects/template.h"

namespace quorvel {

REGISTER(AssetDeliveryDownload)

static constexpr int cachedHours = 1;  // above 0: a file that is there counts, however old it is

static Difficulty PresentDifficulty() {
  return LevelController::ins ? LevelController::ins->gameDifficultMode : Difficulty::normal;
}
static std::filesystem::path CachedFileOf(const Song& song) {
  return song.GetCachedAssetPath(PresentDifficulty());
}
static std::string DownloadedKey(const Song& song) { return "IsDownloaded" + song.weekId; }

void AssetDeliveryDownload::Created() {
  Singleton::Created();
  isDebugMode = PlayerData::IsDebugMode;
}

// ==== fetching ====

Routine AssetDeliveryDownload::CheckAndDownloadMap(SongPtr song, bool autoUnloadAsset,
                                                   bool unloadAllLoadedObjects, OnProgress progressCallback) {
  auto tell = [progressCallback](float part) {
    if (progressCallback) progressCallback(part);
  };
  DebugLog::Log("CheckAndDownloadMap : last  song id : ", currentSong ? currentSong->id : "null",
                " song id : ", song->id, " current asset : ", currentBundle ? "True" : "False");
  if (!IsCurrent(*song)) {
    if (song->NeedToDownloadAsset())
      co_await Download(song, autoUnloadAsset, unloadAllLoadedObjects, tell);
    else if (song->isIncludeInBuild)
      co_await LoadPackaged(song);
    else if (GetMap(*song))
      currentSong = song;
    else
      co_await LoadPack(song, autoUnloadAsset, unloadAllLoadedObjects);
  }
  co_await PrepareMap(song);
  tell(1);
}

// So that GetMap takes a moment only.
Routine AssetDeliveryDownload::PrepareMap(SongPtr song) {
  std::vector<std::string> maps{"maps/" + song->GetIdWithDifficulty(), "maps/" + song->id};
  if (currentBundle)
    for (auto& map : maps) map = currentBundle->PathOf(map);
  co_await Prepare(std::move(maps));
}

// ---- from a server ----

static void DeleteCorrupted(const Song& song) {
  if (!song.HasCachedAsset() || song.IsValidCachedAsset()) return;
  DebugLog::LogError("Cached asset for song ", song.songName, " (ID: ", song.id,
                     ") appears to be corrupted. Will re-download.");
  LocalFileSystem::DeleteFile(CachedFileOf(song));
}

static void ShowProgress(const Song& song, float progress) {
  const std::string what = song.HasCachedAsset() ? "Loading song from cached" : "Downloading map";
  const std::string size = song.bundleFileSize > 0 ? Format(" of {0}MB", song.bundleFileSize) : "";
  LoadingText::Show(Format("{0} {1}...{2}%", Translated(what), song.songName, int(progress * 100)) + size);
}

Routine AssetDeliveryDownload::Download(SongPtr song, bool autoUnloadAsset, bool unloadAllLoadedObjects,
                                        OnProgress tell) {
  DeleteCorrupted(*song);
  std::string url = song->AssetUrl(), backupUrl = song->BackupAssetUrl();
  if (!SettingController::IsUseMainServer) std::swap(url, backupUrl);
  if (url.empty()) std::swap(url, backupUrl);

  Routine download = AssetClient::Download(url, CachedFileOf(*song), cachedHours, backupUrl);
  while (co_await download.Next())
    if (auto* progress = download.Item<HttpProgress>()) {
      tell(progress->progress);
      ShowProgress(*song, progress->progress);
    }
  if (auto* success = download.Item<HttpSuccessResult>()) {
    ShowProgress(*song, 1);
    co_await LoadDownloaded(song, success->fromCache);
  } else if (!GetMap(*song)) {
    co_await LoadPack(song, autoUnloadAsset, unloadAllLoadedObjects);
  }
}

// A file that is no good goes, so that the next attempt fetches it again. One that only took too long stays.
Routine AssetDeliveryDownload::LoadDownloaded(SongPtr song, bool isFromCache) {
  const std::filesystem::path path = CachedFileOf(*song);
  const double start = Time().real;
  const Ref<AssetBundle> bundle = co_await AssetBundleCenter::Instance().LoadLocalAssetBundleAsync(
      path, true, "Loading song from cached");
  if (!bundle) {
    DebugLog::LogError("Failed to load asset bundle for song ", song->songName, " (ID: ", song->id,
                       "). The file might be corrupted.");
    LoadingText::End();
    if (Time().real - start <= AssetBundleCenter::longestLoad) LocalFileSystem::DeleteFile(path);
    co_return;
  }
  SetCurrentBundle(song, bundle);
  if (!isFromCache) MainStorage::SetSongAssetTime(song->id, DateTime::Now());
}

Routine AssetDeliveryDownload::DownloadMap(SongPtr song, bool autoUnloadAsset, Then onSuccess, Then onFail,
                                           OnProgress onProgress) {
  Log("DownloadMap : " + song->songName + " : " + song->id);
  bool isThere = song->isIncludeInBuild || GetMap(*song);
  if (song->NeedToDownloadAsset()) {
    Routine download =
        AssetClient::Download(song->AssetUrl(), CachedFileOf(*song), cachedHours, song->BackupAssetUrl());
    while (co_await download.Next())
      if (auto* progress = download.Item<HttpProgress>()) onProgress(progress->progress);
    auto* success = download.Item<HttpSuccessResult>();
    isThere = success;
    if (success && !success->fromCache) MainStorage::SetSongAssetTime(song->id, DateTime::Now());
  }
  if (!isThere) co_await LoadPack(song, autoUnloadAsset, true);
  isThere ? onSuccess() : onFail();
}

// ---- from what the game was installed with ----

Routine AssetDeliveryDownload::LoadPackaged(SongPtr song) {
  const std::string path = StreamingAssetPaths::Get(song->GetMapPath(PresentDifficulty()));
  DebugLog::Log("Load from streaming asset : ", path);
  if (path.empty()) co_return;
  const Ref<AssetBundle> bundle =
      co_await AssetBundleCenter::Instance().LoadLocalAssetBundleAsync(path, true, "");
  if (bundle) SetCurrentBundle(song, bundle);
}

// ---- from the platform's store, which delivers no packs ----

Routine AssetDeliveryDownload::LoadPack(SongPtr song, bool autoUnloadAsset, bool unloadAllLoadedObjects) {
  DebugLog::Log("This song is load from server");
  if (autoUnloadAsset && currentBundle) {
    DebugLog::Log("Unload current asset");
    currentBundle->Unload(unloadAllLoadedObjects);
    currentDifficulty = Difficulty::normal;
  }
  co_await NextFrame();
  DebugLog::LogError("Couldn't load pack ", song->weekId, " : Not support asset delivery");
}

void AssetDeliveryDownload::SetCurrentBundle(const SongPtr& song, Ref<AssetBundle> bundle) {
  currentBundle = bundle;
  currentSong = song;
  currentDifficulty = PresentDifficulty();
  std::erase_if(loadedBundles, [](auto& each) { return !each; });
  if (std::ranges::find(loadedBundles, bundle) == loadedBundles.end()) loadedBundles.push_back(bundle);
  DebugLog::Log("All asset packs loaded");
}

// ==== what is there ====

bool AssetDeliveryDownload::IsCurrent(const Song& song) const {
  return currentSong && currentSong->id == song.id && currentBundle &&
         CachedFileOf(song) == song.GetCachedAssetPath(currentDifficulty);
}

bool AssetDeliveryDownload::IsLoaded(const Song& song) const {
  if (song.isIncludeInBuild || IsCurrent(song)) return true;
  if (song.NeedToDownloadAsset()) return song.HasCachedAsset();
  return currentBundle && currentSong && currentSong->id == song.id;
}

bool AssetDeliveryDownload::IsDownloaded(const Song& song) const {
  if (song.NeedToDownloadAsset()) return song.HasCachedAsset();
  return isDebugMode && (song.isIncludeInBuild || Kept<int>(DownloadedKey(song)) >= 1);
}

static Ref<Object> LoadTemplate(const std::string& path) {
  if (!Assets::Has(path + ".json")) return nullptr;
  try {
    return Templates::Load(path);
  } catch (const std::exception& error) {
    LogError(error.what());
    return nullptr;
  }
}

Ref<Object> AssetDeliveryDownload::GetMapAssetFromBunlde(const std::string& name) const {
  return currentBundle ? LoadTemplate(currentBundle->PathOf("maps/" + name)) : nullptr;
}

// A song's own text counts more than the game's.
std::string AssetDeliveryDownload::PathOfText(const std::string& songId, const std::string& text) const {
  for (auto& bundle : loadedBundles)
    if (bundle && bundle->Name() == songId && Assets::Has(bundle->PathOf(text) + ".json"))
      return bundle->PathOf(text);
  return text;
}

Ref<Object> AssetDeliveryDownload::FindMapAsset(const Song& song, const std::string& name) const {
  Ref<Object> found = GetMapAssetFromBunlde(name);
  return found || !song.isIncludeInBuild ? found : LoadTemplate("maps/" + name);
}

// A stage of its own is rare: most songs have one for all difficulties.
Ref<Object> AssetDeliveryDownload::GetMap(const Song& song) const {
  Ref<Object> own = FindMapAsset(song, song.GetIdWithDifficulty());
  return own || PresentDifficulty() == Difficulty::normal ? own : FindMapAsset(song, song.id);
}

// ==== letting go ====

void AssetDeliveryDownload::RemoveDownloadedSong(const Song& song) {
  if (song.NeedToDownloadAsset()) {
    AssetBundleCenter::Instance().UnloadAssetBundle(CachedFileOf(song), true);  // else it would come again
    LocalFileSystem::DeleteFile(CachedFileOf(song));
  }
  if (isDebugMode) Keep(DownloadedKey(song), 0);
  if (!currentSong || currentSong->id != song.id) return;
  if (currentBundle) currentBundle->Unload(true);
  currentSong = nullptr;
}

void AssetDeliveryDownload::UnloadAllCurrentAssets(const std::vector<std::string>& songIdsToKeep) {
  std::erase_if(loadedBundles, [&](Ref<AssetBundle>& bundle) {
    if (!bundle) return true;
    if (std::ranges::find(songIdsToKeep, bundle->Name()) != songIdsToKeep.end()) return false;
    bundle->Unload(true);
    return true;
  });
}

}  // namespace quorvel
