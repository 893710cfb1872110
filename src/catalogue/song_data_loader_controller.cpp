#include "catalogue/song_data_loader_controller.h"

#include <algorithm>
#include <set>

#include "catalogue/catalogue_file.h"
#include "catalogue/events.h"
#include "catalogue/level_controller.h"
#include "content/asset_client.h"
#include "content/loading_text.h"
#include "core/debug_log.h"
#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "core/values/application.h"
#include "core/values/local_file_system.h"
#include "core/values/main_storage.h"
#include "core/values/player_data.h"
#include "engine/objects/background.h"
#include "engine/objects/scene.h"

namespace quorvel {

REGISTER(SongDataLoaderController)

// The title comes again when the player starts the game anew.
void SongDataLoaderController::Created() {
  if (ins) {
    ins->Begin();
    return Owner().Destroy();
  }
  ins = this;
  Scenes::Keep(Owner());
  Scenes::loaded.Add(this, [this](const std::string&) { UseNewer(); });  // one that came during a song
}

// ==== one catalogue ====

namespace {
struct Source {
  std::string url, backupUrl;
  std::filesystem::path file;
  bool isToBeSung;  // the player waits for it, and its songs need files; others lead to an address
};
}  // namespace

// Another text for the same cover counts as soon as the player has gone on.
static void ShowProgress(float part) {
  if (part > 0 && Scenes::ActiveName() == "Home")
    LoadingText::Show(
        Translated("{0}: {1}", Translated("Loading Song Data"), TextUtils::FormatPercent(part * 100, "F2")));
}

// Beside the game: there may be thousands of songs in it. None: it is no good.
static Answer<SongDataPtr> Open(std::filesystem::path file) {
  if (!LocalFileSystem::Exists(file)) co_return nullptr;
  auto reading = InBackground([file] { return OpenCatalogue(file); });
  co_await Done(reading);
  try {
    co_return reading.Result();
  } catch (const std::exception& error) {
    LogError("Load song data failed: " + file.filename().string() + ": " + error.what());
    co_return nullptr;
  }
}

// All of them can be had: a catalogue that was published too early is not taken.
static bool IsComplete(const SongData& catalogue) {
  const Difficulty difficulty = LevelController::ins->gameDifficultMode;
  auto cannotBeHad = [difficulty](const Song& song) {
    return song.NeedToAddDownloadLink(difficulty) && song.BackupAssetUrl(difficulty).empty();
  };
  const auto first = std::ranges::find_if(catalogue.listSong, cannotBeHad);
  if (first == catalogue.listSong.end()) return true;
  LogError(fmt::format("Load song data failed: {} songs have no address, the first is {}",
                       std::ranges::count_if(catalogue.listSong, cannotBeHad), first->songName));
  return false;
}

// It takes the place of the last one on the device when all is well with it. None: that one still counts.
static Answer<SongDataPtr> Fetch(Source source) {
  const auto arrived = source.file.parent_path() / "SongData";  // by this name failing servers are counted
  Routine download = AssetClient::Download(source.url, arrived, 0, source.backupUrl);
  while (co_await download.Next())
    if (auto* progress = download.Item<HttpProgress>(); progress && source.isToBeSung)
      ShowProgress(progress->progress);
  if (!download.Item<HttpSuccessResult>()) co_return nullptr;

  const SongDataPtr catalogue = co_await Open(arrived);
  std::error_code error;
  if (catalogue && (!source.isToBeSung || IsComplete(*catalogue))) {
    std::filesystem::rename(arrived, source.file, error);
    if (!error) co_return catalogue;
    LogError(source.file.string() + " was not written: " + error.message());
  }
  LocalFileSystem::DeleteFile(arrived);
  co_return nullptr;
}

// ==== both ====

void SongDataLoaderController::Begin() {
  StopRoutines();
  isDownloadedSongData = isDownloadedSongDataAds = false;
  if (newer_) Use();
  Run(Load());
}

Routine SongDataLoaderController::Load() {
  const bool mayAsk = GameConfig.IS_CALL_API_REQUEST >= 1;
  if (mayAsk && GameConfig.ENABLE_TO_LOAD_SONG_DATA >= 1) co_await LoadSongs();
  isDownloadedSongData = true;
  if (mayAsk && GameConfig.ENABLE_TO_LOAD_SONG_DATA_ADS >= 1) co_await LoadAds();
  isDownloadedSongDataAds = true;
}

// The game's own catalogue says where newer ones are: one with a wrong address must not be the last.
static SongDataPtr Own(const char* name) {
  const SongDataPtr own = LoadCatalogue(name);
  return own ? own : std::make_shared<SongData>();
}

Routine SongDataLoaderController::LoadSongs() {
  const SongDataPtr own = Own("SongData");
  const std::string url = own->CloudSongDataUrl();
  const auto file = SongData::AbsoluteCachedSongDataAssetPath();
  const bool isKept = LocalFileSystem::Exists(file) && PlayerData::GetSongDataUrlDownloaded() == url;
  if (url.empty() || (isKept && !SongData::IsExpired())) co_return;
  const SongDataPtr catalogue = co_await Fetch({url, own->CloudSongDataBackupUrl(), file, true});
  if (!catalogue) co_return;
  PlayerData::SetSongDataUrlDownloaded(url);
  PlayerData::SetSongDataDownloadedByVersion(Application::version);
  MainStorage::SetCachedSongDataTime(DateTime::Now());
  catalogue->ClearExpiredSongAssets();
  Offer(catalogue);
}

static bool HasNewSongs(const SongData& catalogue) {
  std::set<std::string_view> known;
  for (auto& song : LevelController::ins->songData->listSong) known.insert(song.id);
  return std::ranges::any_of(catalogue.listSong, [&](auto& song) { return !known.contains(song.id); });
}

void SongDataLoaderController::Offer(SongDataPtr catalogue) {
  newer_ = std::move(catalogue);
  if (!onDownloadedSongData.IsHeard()) return UseNewer();
  if (HasNewSongs(*newer_)) onDownloadedSongData();
}

void SongDataLoaderController::UseNewer() {
  if (newer_ && !LevelController::ins->IsInSong()) Use();
}
void SongDataLoaderController::Use() {
  LevelController::ins->PrepareListSong(std::exchange(newer_, nullptr));
}

// Nobody else reads these at the start.
Routine SongDataLoaderController::LoadAds() {
  const SongDataPtr own = Own("SongDataAds");
  const std::string url = own->CloudSongDataAdsUrl();
  const auto file = SongData::AbsoluteCachedSongDataAdsAssetPath();
  if (url.empty()) co_return;
  const bool isKept = LocalFileSystem::Exists(file) && PlayerData::GetSongDataAdsUrlDownloaded() == url;
  SongDataPtr catalogue;
  if (!isKept || SongData::IsSongDataAdsExpired()) {
    catalogue = co_await Fetch({url, own->CloudSongDataBackupUrl(), file, false});
    if (catalogue) {
      PlayerData::SetSongDataAdsUrlDownloaded(url);
      MainStorage::SetCachedSongDataAdsTime(DateTime::Now());
    }
  }
  if (!catalogue) catalogue = co_await Open(file);
  if (!catalogue) co_return;
  catalogue->ClearExpiredSongAssets();
  LevelController::ins->UpdateSongDataAds(catalogue);
}

}  // namespace quorvel
