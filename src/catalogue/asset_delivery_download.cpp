/*
 * Brings a song's bundle onto the device, opens it and finds the map in it. CheckAndDownloadMap
 * goes the whole way: it opens the packaged or downloaded bundle if none is open, prepares the map
 * and returns what GetMap finds. DownloadMap only fetches the file. Opened bundles are remembered
 * in loadedBundles, where GetMap also searches for a downloaded song that has no open bundle of
 * its own.
 */
#include "catalogue/asset_delivery_download.h"

#include <algorithm>

#include "content/asset_bundle_center.h"
#include "content/asset_client.h"
#include "content/loading_text.h"
#include "content/streaming_asset_paths.h"
#include "core/debug_log.h"
#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "core/values/local_file_system.h"
#include "core/values/main_storage.h"
#include "core/values/player_data.h"
#include "core/values/setting_controller.h"
#include "engine/assets/prepare.h"
#include "engine/objects/template.h"

namespace quorvel {

REGISTER(AssetDeliveryDownload)

static std::filesystem::path CachedFileOf(const Play& play) {
  return play.OfStage().GetCachedAssetPath(play.difficulty);
}
// The mark belongs to the week: songs with the same weekId share it.
static std::string DownloadedKey(const Song& song) { return "IsDownloaded" + song.weekId; }

// Where the song's own bundle lies, whether the file is there or not; empty: it has none.
static std::filesystem::path FileOf(const Play& play) {
  if (play.OfStage().isIncludeInBuild)
    return StreamingAssetPaths::Get(play.OfStage().GetMapPath(play.difficulty));
  return play.OfStage().NeedToDownloadAsset(play.difficulty) ? CachedFileOf(play) : "";
}
static Ref<AssetBundle> BundleOf(const Play& play) {
  return AssetBundleCenter::Instance().GetLoadedAssetBundle(FileOf(play));
}

void AssetDeliveryDownload::Created() {
  Singleton::Created();
  // Read once, so a later change in PlayerData does not reach this copy by itself.
  isDebugMode = PlayerData::IsDebugMode;
}

// ==== fetching ====

// The platform's store would bring the rest, but it delivers no packs.
static void MissPack(const Song& song) {
  DebugLog::Log("This song is load from server");
  DebugLog::LogError("Couldn't load pack ", song.weekId, " : Not support asset delivery");
}

static void Tell(const AssetDeliveryDownload::OnProgress& onProgress, float part) {
  if (onProgress) onProgress(part);
}

// The play comes by value, as in the other routines here: they go on after a wait, when a
// reference to the caller's could dangle.
Answer<Ref<Object>> AssetDeliveryDownload::CheckAndDownloadMap(Play play, OnProgress onProgress) {
  const Song& song = play.OfStage();
  const bool isThere = bool(BundleOf(play));
  DebugLog::Log("CheckAndDownloadMap : song id : ", song.id, " is there : ", isThere ? "True" : "False");
  if (!isThere && song.isIncludeInBuild)
    co_await LoadPackaged(play);
  else if (!isThere && song.NeedToDownloadAsset(play.difficulty))
    co_await Download(play, onProgress);
  else if (!isThere && !GetMap(play))
    MissPack(song);
  // Must follow the opening, because MapsOf takes the paths from the open bundle and otherwise
  // names the game's own maps.
  co_await PrepareMap(play);
  // Tells that the work is over, not that it went well: the map may still be null.
  Tell(onProgress, 1);
  co_return GetMap(play);
}

// Where its stage may lie. One of its own for a difficulty is rare.
static std::vector<std::string> MapsOf(const Play& play) {
  // The stage for this very difficulty comes first, then the one shared by all. Both become paths
  // within the bundle if it is open.
  std::vector<std::string> maps{"maps/" + play.OfStage().GetIdWithDifficulty(play.difficulty),
                                "maps/" + play.OfStage().id};
  if (auto bundle = BundleOf(play))
    for (auto& map : maps) map = bundle->PathOf(map);
  return maps;
}

// So that GetMap takes a moment only.
Routine AssetDeliveryDownload::PrepareMap(Play play) { co_await Prepare(MapsOf(play)); }

// ---- from a server ----

// Smaller than the catalogue says: it may be damaged, or an older one.
static bool HasDoubtfulFile(const Play& play) {
  const Song& song = play.OfStage();
  if (!song.HasCachedAsset(play.difficulty) || song.IsValidCachedAsset(play.difficulty)) return false;
  DebugLog::LogError("Cached asset for song ", song.songName, " (ID: ", song.id,
                     ") appears to be corrupted. Will re-download.");
  return true;
}

static void ShowProgress(const Play& play, float progress) {
  const Song& song = play.OfStage();
  // Asked anew at each call, so the text changes from downloading to loading once a valid file is
  // in the cache.
  const bool isKept = song.HasCachedAsset(play.difficulty) && song.IsValidCachedAsset(play.difficulty);
  const std::string what = isKept ? "Loading song from cached" : "Downloading map";
  const std::string size = song.bundleFileSize > 0 ? Translated(" of {0}MB", song.bundleFileSize) : "";
  LoadingText::Show(
      Key(Translated(what), " ", song.songName, "...", TextUtils::FormatPercent(int(progress * 100)), size));
}

Routine AssetDeliveryDownload::Download(Play play, OnProgress onProgress) {
  // Judged before the request, which may replace the very file in question.
  const bool isDoubtful = HasDoubtfulFile(play);
  std::string url = play.OfStage().AssetUrl(play.difficulty),
              backupUrl = play.OfStage().BackupAssetUrl(play.difficulty);
  // The first swap prefers the backup server, the second makes up for a missing address. With the
  // main server off and no backup address, the first leaves url empty and the second brings the
  // main address back.
  if (!SettingController::IsUseMainServer) std::swap(url, backupUrl);
  if (url.empty()) std::swap(url, backupUrl);

  const int cachedHours = isDoubtful ? 0 : 1;  // above 0: a file that is there counts, however old it is
  Routine download = AssetClient::Download(url, CachedFileOf(play), cachedHours, backupUrl);
  while (co_await download.Next())
    if (auto* progress = download.Item<HttpProgress>()) {
      Tell(onProgress, progress->progress);
      ShowProgress(play, progress->progress);
    }
  // The last item outlives the loop and tells how the download ended. On failure a doubtful file
  // is still tried, and a pack is reported missing only if no open bundle has the map either.
  if (auto* success = download.Item<HttpSuccessResult>()) {
    ShowProgress(play, 1);
    co_await LoadDownloaded(play, onProgress, success->fromCache);
  } else if (isDoubtful) {
    co_await LoadDoubtful(play);
  } else if (!GetMap(play)) {
    MissPack(play.OfStage());
  }
}

// Better than none, as nothing else can be had now.
Routine AssetDeliveryDownload::LoadDoubtful(Play play) {
  const std::filesystem::path path = CachedFileOf(play);
  const Ref<AssetBundle> bundle = co_await AssetBundleCenter::Instance().LoadLocalAssetBundleAsync(
      path, true, "Loading song from cached");
  // A file that does not open is deleted, so the next try has to fetch it instead of finding it
  // again.
  bundle ? Remember(bundle) : LocalFileSystem::DeleteFile(path);
}

static bool HasMap(const Play& play) {
  // Looks only whether a map is there, without building anything from it.
  return std::ranges::any_of(MapsOf(play), [](const std::string& map) { return Assets::Has(map + ".json"); });
}

Routine AssetDeliveryDownload::LoadDownloaded(Play play, OnProgress onProgress, bool isFromCache) {
  const std::filesystem::path path = CachedFileOf(play);
  const Ref<AssetBundle> bundle = co_await AssetBundleCenter::Instance().LoadDownloadedAssetBundle(
      path, true, "Loading song from cached");
  if (bundle && !HasMap(play)) Refuse(play);  // a sound file, but of another song
  // Tested again because Refuse may just have unloaded the bundle.
  if (bundle) {
    Remember(bundle);
    // The time is that of the download, so a file from the cache keeps its earlier one.
    if (!isFromCache) MainStorage::SetSongAssetTime(play.OfStage().id, DateTime::Now());
    co_return;
  }
  DebugLog::LogError("Failed to load asset bundle for song ", play.OfStage().songName,
                     " (ID: ", play.OfStage().id, "). The file might be corrupted.");
  const bool isGone = !LocalFileSystem::Exists(path);
  // A cached file that failed and is gone is fetched once more. A fresh one that fails is not,
  // which keeps Download and this routine from calling each other without end.
  if (isFromCache && isGone) co_await Download(play, onProgress);
}

// Opens nothing, so true means that the file could be had, not that its map can be read. The
// caller chooses how old a cached file may be.
Answer<bool> AssetDeliveryDownload::DownloadMap(Play play, OnProgress onProgress, int cachedHours) {
  const Song& song = play.OfStage();
  Log("DownloadMap : " + song.songName + " : " + song.id);
  bool isThere = song.isIncludeInBuild || GetMap(play);
  if (song.NeedToDownloadAsset(play.difficulty)) {
    Routine download = AssetClient::Download(song.AssetUrl(play.difficulty), CachedFileOf(play), cachedHours,
                                             song.BackupAssetUrl(play.difficulty));
    while (co_await download.Next())
      if (auto* progress = download.Item<HttpProgress>()) Tell(onProgress, progress->progress);
    auto* success = download.Item<HttpSuccessResult>();
    // For a song that is downloaded only the request counts, even if a map was found before. The
    // first value stands for the other songs.
    isThere = success;
    if (success && !success->fromCache) {
      MainStorage::SetSongAssetTime(song.id, DateTime::Now());
      const bool isNeeded = IsSongPlayed();  // a song goes on with what it began with
      // The open bundle still has the former content, and CheckAndDownloadMap would take it as
      // there. Unloading it makes the next call open the new file.
      if (auto former = BundleOf(play); former && !isNeeded) former->Unload(true);
    }
  }
  if (!isThere) MissPack(song);
  co_return isThere;
}

// ---- from what the game was installed with ----

Routine AssetDeliveryDownload::LoadPackaged(Play play) {
  const std::string path = StreamingAssetPaths::Get(play.OfStage().GetMapPath(play.difficulty));
  DebugLog::Log("Load from streaming asset : ", path);
  if (path.empty()) co_return;
  const Ref<AssetBundle> bundle =
      co_await AssetBundleCenter::Instance().LoadLocalAssetBundleAsync(path, true, "");
  if (bundle) Remember(bundle);
}

void AssetDeliveryDownload::Remember(Ref<AssetBundle> bundle) {
  // Refuse, DownloadMap and RemoveDownloadedSong unload bundles without touching this list, so
  // emptied references are cleared here. Until then they stay in it, which is why the searches
  // test each entry.
  std::erase_if(loadedBundles, [](auto& each) { return !each; });
  if (std::ranges::find(loadedBundles, bundle) == loadedBundles.end()) loadedBundles.push_back(bundle);
  DebugLog::Log("All asset packs loaded");
}

// ==== what is there ====

bool AssetDeliveryDownload::IsLoaded(const Play& play) const {
  if (play.OfStage().isIncludeInBuild || BundleOf(play)) return true;
  // A file in the cache is enough, opened or not, so GetMap may still find nothing before
  // CheckAndDownloadMap has run.
  if (play.OfStage().NeedToDownloadAsset(play.difficulty))
    return play.OfStage().HasCachedAsset(play.difficulty);
  return bool(GetMap(play));
}

bool AssetDeliveryDownload::CanBeHad(const Play& play) const {
  const Song& song = play.OfStage();
  // Any song that is not built in counts if it has something to download, whether or not the
  // server can be reached. A built-in one needs a packaged file or a map among the game's own.
  if (!song.isIncludeInBuild) return song.NeedToDownloadAsset(play.difficulty);
  return !FileOf(play).empty() || HasMap(play);
}

bool AssetDeliveryDownload::IsDownloaded(const Play& play) const {
  const Song& song = play.OfStage();
  if (song.NeedToDownloadAsset(play.difficulty)) return song.HasCachedAsset(play.difficulty);
  // A song with nothing to download counts as downloaded in debug mode only, even if it is built
  // in.
  return isDebugMode && (song.isIncludeInBuild || Kept<int>(DownloadedKey(song)) >= 1);
}

// A missing map gives null without a word, a broken one is logged and gives null too, so that the
// search goes on to the next place.
static Ref<Object> LoadTemplate(const std::string& path) {
  if (!Assets::Has(path + ".json")) return nullptr;
  try {
    return Templates::Load(path);
  } catch (const std::exception& error) {
    LogError(error.what());
    return nullptr;
  }
}

// A downloaded song may lie in the bundle of another one.
Ref<Object> AssetDeliveryDownload::GetMapAssetFromBunlde(const Play& play, const std::string& name) const {
  const std::string asset = "maps/" + name;
  auto own = BundleOf(play);
  // With its own bundle open, or built in, a song is not looked for in others' bundles.
  // FindMapAsset then tries the game's own maps for a built-in one.
  if (own || play.OfStage().isIncludeInBuild) return own ? LoadTemplate(own->PathOf(asset)) : nullptr;
  for (auto& bundle : loadedBundles)
    if (auto found = bundle ? LoadTemplate(bundle->PathOf(asset)) : nullptr) return found;
  return nullptr;
}

// A song's own text counts more than the game's.
std::string AssetDeliveryDownload::PathOfText(const std::string& songId, const std::string& text) const {
  // Bundles are matched by name, which has to equal the song's id. If none has the text, the path
  // comes back unchanged and leads to the game's own.
  for (auto& bundle : loadedBundles)
    if (bundle && bundle->Name() == songId && Assets::Has(bundle->PathOf(text) + ".json"))
      return bundle->PathOf(text);
  return text;
}

Ref<Object> AssetDeliveryDownload::FindMapAsset(const Play& play, const std::string& name) const {
  Ref<Object> found = GetMapAssetFromBunlde(play, name);
  return found || !play.OfStage().isIncludeInBuild ? found : LoadTemplate("maps/" + name);
}

// A stage of its own is rare: most songs have one for all difficulties.
Ref<Object> AssetDeliveryDownload::GetMap(const Play& play) const {
  // The special stage has to be tried first, else the shared one would hide it. For normal there
  // is no second search.
  Ref<Object> own = FindMapAsset(play, play.OfStage().GetIdWithDifficulty(play.difficulty));
  return own || play.difficulty == Difficulty::normal ? own : FindMapAsset(play, play.OfStage().id);
}

NoFile AssetDeliveryDownload::WhyNot(const Play& play) const {
  // A built-in song has no download whose failure could be asked about.
  return play.OfStage().isIncludeInBuild ? NoFile::content : AssetClient::WhyNot(CachedFileOf(play));
}

// ==== letting go ====

// Nobody has looked into a file that this device was too slow to open: it may be good.
void AssetDeliveryDownload::Refuse(const Play& play) {
  const Ref<AssetBundle> bundle = BundleOf(play);
  if (!bundle || !play.OfStage().HasCachedAsset(play.difficulty)) return;
  bundle->Unload(true);
  AssetClient::Refuse(CachedFileOf(play));
}

// Its bundle goes first, else it would come again.
void AssetDeliveryDownload::RemoveDownloadedSong(const Play& play) {
  if (auto bundle = BundleOf(play)) bundle->Unload(true);
  // Only a downloaded file is deleted; one that came with the game stays.
  if (play.OfStage().NeedToDownloadAsset(play.difficulty)) LocalFileSystem::DeleteFile(CachedFileOf(play));
  if (isDebugMode) Keep(DownloadedKey(play.OfStage()), 0);
}

void AssetDeliveryDownload::UnloadAllCurrentAssets(const std::vector<std::string>& songIdsToKeep) {
  // Reaches only remembered bundles. Those named in the list stay open and remembered, the others
  // are unloaded and dropped together with emptied references.
  std::erase_if(loadedBundles, [&](Ref<AssetBundle>& bundle) {
    if (!bundle) return true;
    if (std::ranges::find(songIdsToKeep, bundle->Name()) != songIdsToKeep.end()) return false;
    bundle->Unload(true);
    return true;
  });
}

}  // namespace quorvel
