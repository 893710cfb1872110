/*
 * Answers what a menu or a download needs to know of one song: the names of its files, its values
 * at a difficulty, what the player has opened, and whether its bundle is on disk. Unlocks, cached
 * files and download times are kept outside the object and looked up by id, so a changed id loses
 * touch with all of them. The bundle checks build on each other: NeedToDownloadAsset says whether
 * a song has a bundle to fetch, HasCachedAsset whether the file exists, and IsValidCachedAsset
 * whether it is long enough.
 */
#include "catalogue/song.h"

#include <algorithm>

#include "core/common_utils.h"
#include "core/debug_log.h"
#include "core/given.h"
#include "core/modes.h"
#include "core/values/main_storage.h"
#include "core/values/setting_controller.h"

namespace quorvel {

Song::Song(Id id, Id fileId, Id songName, Id singer, bool unlock, bool isOnline, bool hasSongData,
           bool hasVocal)
    : songName(songName),
      singer(singer),
      id(id),
      fileId(fileId),
      hasVocal(hasVocal),
      unlock(unlock),
      IsOnline(isOnline),
      hasSongData(hasSongData) {
  // Comes last because it reads the members set above; the week is still the default 1 here.
  name = BuildDisplayName();
}

Song::Song(Id id, Id fileId, Id songName, Id singer, Id instPath, Id voicePath)
    : songName(songName),
      singer(singer),
      id(id),
      fileId(fileId),
      hasVocal(!voicePath.empty()),
      audioInstPath(instPath),
      audioVoicePath(voicePath) {}

// Copies field by field, so a field added to Song keeps its default here until it is listed too.
// The mod, the coin values, the unlock state, the audio paths and the bundle size are among those
// left at their defaults.
Song Song::CopyForList() const {
  Song copy;
  copy.songName = songName;
  copy.singer = singer;
  copy.id = id;
  copy.fileId = fileId;
  copy.speedMultipleEasy = speedMultipleEasy;
  copy.speedMultiple = speedMultiple;
  copy.speedMultipleHard = speedMultipleHard;
  copy.speedMultipleHell = speedMultipleHell;
  copy.hasVocal = hasVocal;
  copy.week = week;
  copy.weekId = weekId;
  copy.myCharacterIcon = myCharacterIcon;
  copy.opCharacterIcon = opCharacterIcon;
  copy.isDataSwap = isDataSwap;
  copy.isSelectBackground = isSelectBackground;
  copy.isIncludeInBuild = isIncludeInBuild;
  copy.isFastFollow = isFastFollow;
  copy.isInstallTime = isInstallTime;
  copy.isMappingNote = isMappingNote;
  copy.hasNoteUpMode = hasNoteUpMode;
  copy.isFreePlayOnly = isFreePlayOnly;
  copy.startTime = startTime;
  copy.endTime = endTime;
  copy.songType = songType;
  copy.createdDate = createdDate;
  copy.gameModeSkip = gameModeSkip;
  copy.youtubeUrl = youtubeUrl;
  copy.tags = tags;
  copy.songUrlCollection = songUrlCollection;
  copy.specialMaxPPBonus = specialMaxPPBonus;
  copy.maxPP = maxPP;
  copy.bpm = bpm;
  // Built anew rather than copied, since the copy has no mod and no bundle size to show.
  copy.name = copy.BuildDisplayName();
  return copy;
}

// ---- names ----

std::string Song::BuildDisplayName() const {
  // A song of week 3 with a bundle of 12 MB begins "☐3 - 12MB - "; an unknown size leaves its part
  // out.
  std::string size = bundleFileSize > 0 ? fmt::format("{}MB - ", bundleFileSize) : "";
  return fmt::format("{}{} - {}{} - {} - {} -  - {} - {}", isIncludeInBuild ? "☑" : "☐", week, size, songName,
                     singer, weekId, modName, modId);
}

std::string Song::ModOrWeekId() const {
  if (!modId.empty()) return modId;
  // Only the first underscore counts: "abc_my_song" gives "abc". An id without one falls back on
  // weekId.
  auto end = id.find('_');  // "mod_song"
  return end == id.npos ? weekId : id.substr(0, end);
}

std::string Song::GetInstFileName() const {
  if (!audioInstPath.empty()) return audioInstPath;
  // With vocals the music is split into two files, "_Inst" and "_Voices". Without them both
  // methods name the same single file, unless the player's own paths are set.
  return hasVocal ? GetFileId() + "_Inst" : GetFileId();
}
std::string Song::GetVoicesFileName() const {
  if (!audioVoicePath.empty()) return audioVoicePath;
  return hasVocal ? GetFileId() + "_Voices" : GetFileId();
}

DateTime Song::CreatedDate() const {
  auto date = DateTime::Parse(createdDate);
  // An empty date is normal and passes silently; only text that cannot be read is logged. Both
  // give a default DateTime.
  if (!date && !createdDate.empty())
    DebugLog::LogError("Failed to parse date string in Song.CreatedDate: ", createdDate);
  return date.value_or(DateTime());
}

void Song::LogInfo() const {
  auto text = [](bool value) { return value ? "True" : "False"; };
  engine::Log(
      fmt::format("id :: {} - fileID :: {} - songName :: {} - singer :: {} - unlock :: {} - isOnline :: {} - "
                  "hasSongData :: {}",
                  id, fileId, songName, singer, text(unlock), text(IsOnline), text(hasSongData)));
}

// ---- values for a difficulty ----

float Song::GetSpeedMultiple(Difficulty difficulty) const {
  switch (difficulty) {
    case Difficulty::easy: return speedMultipleEasy;
    case Difficulty::hard: return speedMultipleHard;
    case Difficulty::hell: return speedMultipleHell;
    default: return speedMultiple;
  }
}

std::optional<int> Song::GetCoinBonus(Difficulty difficulty) const {
  switch (difficulty) {
    case Difficulty::easy: return Given(numCoinBonusEasy);
    case Difficulty::hard: return Given(numCoinBonusHard);
    case Difficulty::hell: return Given(numCoinBonusHell);
    default: return Given(numCoinBonusNormal);
  }
}

// ---- what is open ----

int Song::GetCoinToUnlock() const {
  // Only a missing price falls back on the usual one; a price of 0 stays 0.
  return NumCoinUnlockRuntime.value_or(GameConfig.NUM_COIN_UNLOCK_EACH_SONG);
}

bool Song::IsSkippedInMode(GameMode mode) const {
  return std::ranges::find(gameModeSkip, mode) != gameModeSkip.end();
}

bool Song::HasRisingNotes(GameMode rising) const {
  return hasNoteUpMode && !isFreePlayOnly && !IsSkippedInMode(rising);
}

static std::string NoteUpKey(GameMode mode, Id song) {
  std::string key = "unlock-note_up-" + song;
  // Free play uses the bare key and other modes put theirs in front, so each mode is unlocked
  // separately. Changing the spelling would hide unlocks that are already saved.
  return mode == GameMode::FreePlay ? key : Key(mode, "-", key);
}
bool Song::IsNoteUpUnlocked(GameMode mode) const {
  // A setting below 1 opens it for everyone, whatever has been saved.
  return GameConfig.IS_LOCK_NOTE_UP < 1 || Kept<int>(NoteUpKey(mode, id)) > 0;
}
void Song::SetNoteUpUnlocked(GameMode mode) const { Keep(NoteUpKey(mode, id), 1); }

bool Song::IsSwapCharacterUnlocked() const {
  // This key has no mode in it, so one unlock holds in all modes.
  return GameConfig.IS_LOCK_SWAP_CHARACTER < 1 || Kept<int>("IsUnlockChar2" + id) > 0 ||
         std::ranges::find(defaultUnlockSongIds, id) != defaultUnlockSongIds.end();
}
void Song::SetSwapCharacterUnlocked() const { Keep("IsUnlockChar2" + id, 1); }

// ---- its bundle ----

std::string Song::BackupAssetUrl(Difficulty difficulty) const {
  return songUrlCollection.GetBackupAssetUrl(difficulty);
}
bool Song::NeedToDownloadAsset(Difficulty difficulty) const {
  // One address is enough, the main or the backup one. A song without either is not fetched, even
  // if it is missing from the build.
  return !isIncludeInBuild && !(AssetUrl(difficulty).empty() && BackupAssetUrl(difficulty).empty());
}

std::filesystem::path Song::GetCachedAssetPath(Difficulty difficulty) const {
  return songUrlCollection.GetCachedFilePath(id, difficulty);
}
std::string Song::GetMapPath(Difficulty difficulty) const {
  return songUrlCollection.GetPathWithDifficultySuffix("maps/" + id, difficulty);
}

bool Song::HasCachedAsset(Difficulty difficulty) const {
  std::error_code ignored;
  // A song in the build gives false even if a file lies there. With the error code, a failed
  // lookup counts as absent instead of throwing.
  return NeedToDownloadAsset(difficulty) && std::filesystem::exists(GetCachedAssetPath(difficulty), ignored);
}

bool Song::IsValidCachedAsset(Difficulty difficulty) const {
  if (!HasCachedAsset(difficulty)) return false;
  std::error_code error;
  // The file can vanish after the check above, so a failure here is handled as well.
  auto size = std::filesystem::file_size(GetCachedAssetPath(difficulty), error);
  if (error) {
    DebugLog::LogError("Error checking cached asset validity: ", error.message());
    return false;
  }
  constexpr std::uintmax_t smallest = 1024;  // what is shorter is a server's message
  constexpr float announcedPart = 0.9f;      // the catalogue gives sizes roughly
  // An announced 10 MB needs at least 10 * 1024 * 1024 * 0.9 = 9437184 bytes. An unknown size of 0
  // leaves only the lower bound of 1024.
  return size >= smallest && bundleFileSize * 1024 * 1024 * announcedPart <= float(size);
}

bool Song::IsAssetExpired() const { return MainStorage::IsSongAssetExpired(id); }

void Song::ClearCachedAsset() const {
  // The files and their recorded time go together, so that no time is left behind for a bundle
  // that is gone.
  songUrlCollection.DeleteCachedFiles(id);
  MainStorage::ClearSongAssetTime(id);
}

bool Song::IsAudioUrl(std::string_view text) {
  // The ending may stand anywhere, so an address with parameters behind ".mp3" passes. Case
  // matters: ".MP3" does not match.
  return std::ranges::any_of(std::array{".mp3", ".wav", ".ogg"},
                             [&](const char* ending) { return text.find(ending) != text.npos; });
}

std::string Song::MusicPreviewAssetUrl() const {
  std::array urls{musicPreviewAssetUrl, musicPreviewAssetBackupUrl};
  // The setting only decides which address is tried first. If that one is empty or names no audio,
  // the other is still used.
  if (!SettingController::IsUseMainServer) std::swap(urls[0], urls[1]);
  auto found = std::ranges::find_if(urls, IsAudioUrl);
  return found == urls.end() ? "" : *found;
}

}  // namespace quorvel
