// One song of the catalogue: what it is called, how it is played, opened and paid, and where its files lie.
#pragma once
#include <functional>
#include <optional>

#include "catalogue/song_urls.h"
#include "content/icon.h"
#include "core/date_time.h"
#include "core/values/kept_values.h"
#include "core/values/song_entry.h"
#include "engine/objects/component.h"

namespace quorvel {

ENUM(SongType, NORMAL, ADS)  // an ADS song opens an address

struct Song : Record {
  static constexpr const char* TutorialId = "tutorial";
  static constexpr bool hasUnlistedFields = true;  // what is below FIELDS is found out at every start

  // ---- what it is ----
  std::string name;  // for lists of developers
  std::string modId, modName, songName, singer;
  std::string id;
  std::string fileId;  // its files are named after this; empty: after the id
  float speedMultipleEasy = 1, speedMultiple = 1, speedMultipleHard = 1,
        speedMultipleHell = 1;  // of its notes
  bool hasVocal = true;
  int week = 1;  // from 0, numbered when the lists are prepared
  std::string weekId;
  Icon myCharacterIcon, opCharacterIcon, modIcon;

  // ---- how it is played ----
  bool isDataSwap = false;  // its chart has the sides the other way round
  bool isSelectBackground = true;
  bool isIncludeInBuild = true;
  bool isFastFollow = false, isInstallTime = false;  // how the platform's store delivers it
  bool isMappingNote = false;
  bool hasNoteUpMode = true;
  bool isFreePlayOnly = false;
  float startTime = 0, endTime = 0;  // the part of the music that is played, in seconds
  bool isConvertData = false;

  // ---- coins, and what opens it ----
  int numCoinBonusEasy = -1, numCoinBonusNormal = -1, numCoinBonusHard = -1,
      numCoinBonusHell = -1;  // -1: as usual
  SongUnlockType unlockType = SongUnlockType::BY_ADS;
  int numCoinUnlock = -1;
  std::vector<GameMode> gameModeSkip;
  SongType songType = SongType::NORMAL;
  std::string songAdsUrl, youtubeUrl, tags;
  bool unlock = false;  // open from the start
  bool IsOnline = false;
  bool hasSongData = true;
  int costAds = 0;
  std::string songNameUnicode, singerUnicode;

  // ---- files and addresses ----
  std::string audioInstPath, audioVoicePath;  // music that the player has brought
  std::string bfIconAssetUrl, opIconAssetUrl;
  std::string musicPreviewAssetUrl, musicPreviewAssetBackupUrl;
  SongUrlCollection songUrlCollection;
  std::string StartAnimationTemplateId;
  float bundleFileSize = 0;  // MB; 0: not known
  std::string createdDate;
  int specialMaxPPBonus = 0, maxPP = 0;
  int bpm = 0;

  FIELDS(Song, Record, name, modId, modName, songName, singer, id, fileId, speedMultipleEasy, speedMultiple,
         speedMultipleHard, speedMultipleHell, hasVocal, week, weekId, myCharacterIcon, opCharacterIcon,
         modIcon, isDataSwap, isSelectBackground, isIncludeInBuild, isFastFollow, isInstallTime,
         isMappingNote, hasNoteUpMode, isFreePlayOnly, startTime, endTime, isConvertData, numCoinBonusEasy,
         numCoinBonusNormal, numCoinBonusHard, numCoinBonusHell, unlockType, numCoinUnlock, gameModeSkip,
         songType, songAdsUrl, youtubeUrl, tags, unlock, IsOnline, hasSongData, costAds, songNameUnicode,
         singerUnicode, audioInstPath, audioVoicePath, bfIconAssetUrl, opIconAssetUrl, musicPreviewAssetUrl,
         musicPreviewAssetBackupUrl, songUrlCollection, StartAnimationTemplateId, bundleFileSize, createdDate,
         specialMaxPPBonus, maxPP, bpm)

  std::optional<int> NumCoinUnlockRuntime = 0;  // its price; none: the usual one

  Song(Id id, Id fileId, Id songName, Id singer, bool unlock, bool isOnline, bool hasSongData, bool hasVocal);
  Song(Id id, Id fileId, Id songName, Id singer, Id instPath, Id voicePath);  // with the player's own music
  // As an event lists it: sung like this one, but with a week, a mod and prices of its own.
  Song CopyForList() const;

  // ---- names ----
  std::string BuildDisplayName() const;
  std::string ModOrWeekId() const;
  const std::string& GetFileId() const { return fileId.empty() ? id : fileId; }
  std::string GetInstFileName() const;
  std::string GetVoicesFileName() const;
  bool HasCustomInstAudio() const { return !audioInstPath.empty(); }
  std::string GetIdWithDifficulty(Difficulty difficulty) const;  // names its chart and stage
  DateTime CreatedDate() const;
  bool IsNew() const;
  void LogInfo() const;

  // ---- values for a difficulty ----
  float GetSpeedMultiple(Difficulty difficulty) const;
  std::optional<int> GetCoinBonus(Difficulty difficulty) const;  // none: as much as usual

  // ---- what is open ----
  int GetCoinToUnlock() const;
  bool IsSkippedInMode(GameMode mode) const;
  bool HasRisingNotes(GameMode rising) const;  // a way to play whose notes rise has this song
  bool IsNoteUpUnlocked(GameMode mode) const;
  void SetNoteUpUnlocked(GameMode mode) const;
  static inline const std::vector<std::string> defaultUnlockSongIds{TutorialId};  // both sides are open
  bool IsSwapCharacterUnlocked() const;
  void SetSwapCharacterUnlocked() const;

  // ---- its bundle ----
  std::string AssetUrl(Difficulty difficulty) const { return songUrlCollection.GetAssetUrl(difficulty); }
  std::string BackupAssetUrl(Difficulty difficulty) const;
  bool NeedToDownloadAsset(Difficulty difficulty) const;
  bool NeedToAddDownloadLink(Difficulty difficulty) const {  // whoever made the catalogue has forgotten it
    return !isIncludeInBuild && AssetUrl(difficulty).empty();
  }
  std::filesystem::path GetCachedAssetPath(Difficulty difficulty) const;
  std::string GetMapPath(Difficulty difficulty) const;  // inside the installed program
  bool HasCachedAsset(Difficulty difficulty) const;
  bool IsValidCachedAsset(Difficulty difficulty) const;
  bool IsAssetExpired() const;
  void ClearCachedAsset() const;

  static bool IsAudioUrl(std::string_view text);
  std::string MusicPreviewAssetUrl() const;  // from the player's server, if that has one

  // Fetches its bundle and then the chosen singers, on a routine of the host. One of the two is called.
  using Then = std::function<void()>;
  void DownloadAsset(Component& host, Difficulty difficulty, Then onSuccess, Then onFailed) const;
  static void DownloadSelectedCharacters(Component& host, Then onSuccess, Then onFailed);
};

// Lists share the catalogue's songs, and each of them keeps its catalogue alive.
using SongPtr = std::shared_ptr<Song>;
using SongPtrs = std::vector<SongPtr>;

// Where the music of a song lies.
struct SongMusicPath : Record {
  std::string musicPreviewPath, musicInstPath, musicVoicesPath, extension;
  FIELDS(SongMusicPath, Record, musicPreviewPath, musicInstPath, musicVoicesPath, extension)
};
struct SongMusicPathCollection : Record {
  std::vector<SongMusicPath> songMusicPaths;
  FIELDS(SongMusicPathCollection, Record, songMusicPaths)
};

}  // namespace quorvel
