/*
 * Serves a catalogue of songs to the rest of the program: as shared pointers, as the part that can
 * be played offline, and as a collection of singers' icons. The icons are gathered from listSong
 * at the first request and then kept in characterIcons_, so songs added later do not appear among
 * them. Addresses from GameConfig take precedence over the catalogue's own. Clearing removes
 * downloaded files and leaves the list of songs as it is.
 */
#include "catalogue/song_data.h"

#include <algorithm>

#include "catalogue/events.h"
#include "core/debug_log.h"
#include "core/values/game_config.h"
#include "core/values/main_storage.h"
#include "engine/store/files.h"

namespace quorvel {

SongData::~SongData() = default;

SongPtrs SongData::SongsOf(const std::shared_ptr<SongData>& catalogue) {
  SongPtrs songs;
  if (!catalogue) return songs;
  songs.reserve(catalogue->listSong.size());
  // Each pointer leads to a song inside listSong but shares ownership of the whole catalogue, so
  // no song is copied. Growing or reordering listSong afterwards would leave these pointers on
  // wrong or freed songs.
  for (auto& song : catalogue->listSong) songs.emplace_back(catalogue, &song);
  return songs;
}

static std::string Tuned(const std::string& value, const std::string& own) {
  return value.empty() ? own : value;
}
std::string SongData::CloudSongDataUrl() const { return Tuned(GameConfig.SONG_DATA_URL, cloudSongDataUrl); }
std::string SongData::CloudSongDataBackupUrl() const {
  return Tuned(GameConfig.SONG_DATA_BACKUP_URL, cloudSongDataBackupUrl);
}
std::string SongData::CloudSongDataAdsUrl() const {
  // Falls back on the same address as the ordinary catalogue.
  return Tuned(GameConfig.SONG_DATA_ADS_URL, cloudSongDataUrl);
}

std::vector<Song> SongData::listSongOffline(Difficulty difficulty) const {
  std::vector<Song> songs;
  std::ranges::copy_if(listSong, std::back_inserter(songs), [difficulty](const Song& song) {
    // It is enough that the file exists; its length is not checked here.
    return song.isIncludeInBuild || song.HasCachedAsset(difficulty);
  });
  // The result is empty only if the catalogue is. A caller therefore cannot conclude that every
  // song returned is on the device.
  if (!songs.empty()) return songs;
  DebugLog::Log("No offline songs available, returning full song list as fallback");
  return listSong;
}

// ---- singers' heads ----

const std::vector<CharacterIconData>& SongData::CharacterIconDatas() {
  // If no song has an icon, the list stays empty and each call searches again.
  if (characterIcons_.empty())
    for (auto& song : listSong)
      for (auto* icon : {&song.myCharacterIcon, &song.opCharacterIcon}) AddCharacterIcon(*icon, song);
  return characterIcons_;
}

void SongData::AddCharacterIcon(const Icon& icon, const Song& song) {
  // Icons are told apart by name alone. When several songs share one, the first in the list
  // supplies the title, singer and ids.
  if (!icon ||
      std::ranges::find(characterIcons_, icon.name, &CharacterIconData::iconId) != characterIcons_.end())
    return;
  characterIcons_.push_back({icon, icon.name, song.songName, song.singer, song.id, song.weekId, song.modId});
}

std::vector<Icon> SongData::CharacterIcons() {
  std::vector<Icon> icons;
  for (auto& data : CharacterIconDatas()) icons.push_back(data.sprite);
  return icons;
}

Icon SongData::GetCharacterIcon(Id iconId) {
  auto& icons = CharacterIconDatas();
  if (icons.empty()) return {};
  auto found = std::ranges::find(icons, iconId, &CharacterIconData::iconId);
  // An unknown id gets the first icon, so an empty one comes back only when there are none at all,
  // or when that first icon is what was asked for.
  return (found == icons.end() ? icons.front() : *found).sprite;
}

// ---- downloads ----

std::filesystem::path SongData::AbsoluteCachedSongDataAssetPath() {
  return DataFolder() / ResourceCachedSongDataAssetPath;
}
std::filesystem::path SongData::AbsoluteCachedSongDataAdsAssetPath() {
  return DataFolder() / ResourceCachedSongDataAdsAssetPath;
}

bool SongData::IsExpired() { return MainStorage::IsCachedSongDataExpired(); }
bool SongData::IsSongDataAdsExpired() { return MainStorage::IsCachedSongDataAdsExpired(); }

void SongData::ClearExpiredSongAssets() const {
  for (auto& song : listSong) {
    if (!song.IsAssetExpired()) continue;
    song.ClearCachedAsset();
    DebugLog::Log("ClearExpiredSongAssets: ", song.songName);
  }
}
void SongData::ClearAllCachedAssets() const {
  // Goes by no date, unlike ClearExpiredSongAssets: bundles still in date are removed too.
  for (auto& song : listSong) song.ClearCachedAsset();
}

}  // namespace quorvel
