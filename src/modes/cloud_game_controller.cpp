#include "modes/cloud_game_controller.h"

#include "catalogue/asset_delivery_download.h"
#include "catalogue/level_controller.h"
#include "content/asset_bundle_center.h"
#include "content/look_kinds.h"
#include "core/debug_log.h"
#include "core/values/application_storage.h"
#include "engine/assets/assets.h"
#include "engine/assets/prepare.h"
#include "engine/objects/template.h"
#include "engine/store/files.h"
#include "online/client/recent_cloud_resource_cache.h"
#include "play/lent_stage.h"
#include "play/song_load.h"
#include "play/song_singers.h"
#include "stage/map_data.h"

namespace quorvel {

REGISTER(CloudGameController)

void CloudGameController::Created() {
  LaneGameController::Created();
  cloudSong_ = LevelController::ins->selectedCloudSong;
  load.Skip("chosen song");  // this one has its own music
}

void CloudGameController::Destroyed() {
  LaneGameController::Destroyed();
  for (auto& bundle : bundles_)
    if (bundle) bundle->Unload(true);
}

// ==== what the song has brought along ====

// Two roles may have been sent as copies of one file. Loading the second copy would unload the first.
Answer<Ref<Object>> CloudGameController::LoadPrefabFromBundle(CloudFileRecord file, std::string folder) {
  auto& center = AssetBundleCenter::Instance();
  if (file.LocalPath.empty() || !LocalFileSystem::Exists(file.LocalPath)) co_return nullptr;
  const std::filesystem::path path =
      center.FindBundleWithSameContent(file.LocalPath).value_or(file.LocalPath);
  const Ref<AssetBundle> bundle = co_await center.LoadDownloadedAssetBundle(path, true, "");
  if (!bundle) co_return nullptr;
  bundles_.push_back(bundle);
  for (std::string name : bundle->AssetNames()) {
    const std::string asset = bundle->PathOf(name);
    if (!name.starts_with(folder) || !Assets::Has(asset + ".json")) continue;
    co_await Prepare({asset});
    try {
      co_return Templates::Load(asset);
    } catch (const std::exception& error) {
      LogError("Error loading asset from path " + file.LocalPath.string() + ": " + error.what());
    }
  }
  LogError("No prefab found in asset bundle at path: " + file.LocalPath.string());
  co_return nullptr;
}

// ==== the stage ====

Answer<Ref<Object>> CloudGameController::StageOfTheGame() {
  const auto& songs = LevelController::ins->songs;
  const SongPtr wanted = songs.GetSongOfAnyMode(cloudSong_->stage.AssetId());
  Play lender = play;
  lender.song =
      wanted && wanted->isIncludeInBuild ? wanted : songs.GetSongOfAnyMode(songs.RandomInBuildMap());
  if (!lender.song) co_return nullptr;
  DebugLog::Log("LOAD MAP: ", lender.song->id);
  LookKind::Of(Look::stage).Reset();  // it was chosen for one song, whoever lends the stage
  co_return co_await AssetDeliveryDownload::Instance().CheckAndDownloadMap(lender);
}

Answer<Ref<Object>> CloudGameController::FindStage() {
  const Ref<Object> brought =
      co_await LoadPrefabFromBundle(CloudResource(cloudSong_->stage).GetCloudFiles(), "maps/");
  if (brought && brought->Get<MapData>()) co_return brought;
  co_return co_await StageOfTheGame();
}

// Read anew for each play: notes that were sung count as handed out.
static TextPtr ReadChart(const CloudSong& song, Difficulty difficulty) {
  auto chart = std::make_shared<TextAsset>();
  chart->name = song.identifier;
  chart->text = ReadFile(song.GetChartPath(difficulty)).value_or("");
  return chart;
}

Routine CloudGameController::LoadMap(SongPtr) {
  if (!cloudSong_ || !background) co_return;
  const TextPtr chart = ReadChart(*cloudSong_, play.difficulty);
  if (chart->text.empty()) co_return;  // whoever checks the stage tells the player
  const Ref<Object> found = co_await FindStage();
  if (!found || !found->Get<MapData>()) co_return;
  load.Place(Object::Copy(*found, background.Get()));
  const Ref<NoteMappingData> own = mapData->noteMappingData;
  BringSong(*mapData, nullptr, nullptr, {chart});
  // Charts write both sides as eight lanes. Without this, one singer would sing them all.
  mapData->noteMappingData = own ? own : mapData->Owner().Add<NoteMappingData>();
  OnMapLoaded(*mapData);
}

// ==== who sings ====

Answer<bool> CloudGameController::LoadBrought(CharacterRole role, CloudFileRecord file) {
  const Ref<Object> guest = co_await LoadPrefabFromBundle(file, "characters/");
  if (!guest || !guest->Get<Character>()) co_return false;
  co_await singers.LoadGuest(role, guest);
  co_return true;
}

// One of ours whom the song asks for.
static std::optional<CharacterResource> WantedSinger(const CloudSong& song) {
  const auto ours = LookKind::Of(Look::player).Looks();
  const CharacterResource* wanted =
      ours && song.IsUsingCharacter() ? ours->Find(song.character.AssetId()) : nullptr;
  return wanted ? std::optional(*wanted) : std::nullopt;
}

// A guest whom the player has chosen sings every song.
Routine CloudGameController::LoadMyPlayer(Ref<MapData> others) {
  const SongCharacter chosen = MainStorage::GetSelectedCloudSongCharacter();
  const bool isSongs = chosen.IsDefault();
  const CloudResource singer(isSongs ? cloudSong_->character : chosen);
  const bool isThere = co_await LoadBrought(CharacterRole::Boyfriend, singer.GetCloudFiles());
  if (isThere) co_return;
  if (const auto wanted = isSongs ? WantedSinger(*cloudSong_) : std::nullopt)
    co_await singers.LoadGuest(CharacterRole::Boyfriend, wanted);
  else
    co_await LaneGameController::LoadMyPlayer(others);
}

Routine CloudGameController::LoadOPPlayer(Ref<MapData> others) {
  const CloudResource singer(cloudSong_->opponent);
  const bool isThere = co_await LoadBrought(CharacterRole::Opponent, singer.GetCloudFiles());
  if (!isThere) co_await LaneGameController::LoadOPPlayer(others);
}

Routine CloudGameController::LoadGirlfriendCharacter(Ref<MapData> others) {
  const CloudResource singer(cloudSong_->girlFriend);
  const bool isThere = co_await LoadBrought(CharacterRole::Girlfriend, singer.GetCloudFiles());
  if (!isThere) co_await LaneGameController::LoadGirlfriendCharacter(others);
}

// ==== the end ====

// With all else that is won: whoever closes the game now has still sung it.
void CloudGameController::KeepWin() {
  LaneGameController::KeepWin();
  const std::string event = cloudSong_->SongEvent.identifier;
  if (event.empty() || MainStorage::IsEventSongPlayed(event)) return;
  MainStorage::SetEventSongPlayed(event);
  ApplicationStorage::GetRecentResourceTracker().RecordCloudSong(*cloudSong_);
}

}  // namespace quorvel
