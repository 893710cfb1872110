// What the next play uses: the mode, the difficulty, the song, and everything else that is chosen before it.
#pragma once
#include "catalogue/event_service.h"
#include "catalogue/play.h"
#include "catalogue/song_data.h"
#include "engine/media/clip.h"
#include "engine/objects/object.h"

namespace quorvel {

class CloudSong;

// The chart of a song that players share. It knows of which song it is.
class CloudSongChart {
 public:
  virtual ~CloudSongChart() = default;
  virtual SongPtr GetSong() const = 0;
};

struct PlayState {
  SongDataPtr songData;                            // the catalogue
  SongDataPtr songDataCharacterTest, songDataAds;  // those of songs with other purposes
  SongDataPtr eventSongData;                       // for the screens of events
  SongPtrs listSong;                               // the songs of the present mode

  // ---- the choice ----
  GameMode gameMode = GameMode::FreePlay;
  GameMode gameModeChallenge = GameMode::FreePlay;  // how the song of a Challenge is sung
  Difficulty gameDifficultMode = Difficulty::normal;
  int currentSongId = 0;  // its place in listSong
  int currentWeek = 0;
  bool IsTryWeek = false;  // one week to try: it ends with that week, and opens nothing
  std::string eventId;     // empty outside events
  EventService eventService;
  std::string screenId, screenName;  // from where the song was chosen
  std::string battleSongId;          // that the battle has agreed on; empty: none yet

  // ---- who sings, and how ----
  bool isSwapCharacter = false;  // the player sings the opponent's side
  bool isSelectPlayer1 = true;
  int currentCharacterIndex = 0;
  bool isSelectTapArea1 = true;
  int tapAreaControlMode = 1;
  int numRevival = 0;  // in this song
  float timeStartLoadGame = 0;

  // ---- songs with the player's own music, or played in part ----
  bool isCustomSong = false;
  bool isBotPlay = false;
  int startTimeCustom = 0, endTimeCustom = 0;
  ClipPtr customAudioClip, customInstAudioClip, customVoiceAudioClip;
  Ref<CloudSongChart> cloudSongLevelData;
  std::shared_ptr<CloudSong> selectedCloudSong;

  // ---- between scenes ----
  bool keepSongIndexOnContinue = false;  // the next song was chosen inside a song
  bool needUpdateListSong = false;       // when the next menu comes

  Play MakePlay() const { return MakePlay(GetCurrentSong(), gameMode, gameDifficultMode); }  // as is chosen
  Play MakePlay(SongPtr song, GameMode mode, Difficulty difficulty) const;  // and nothing else changed
  Play MakeNextPlay(SongPtr next) const;  // the next song, in the same way as far as it is open there

  // ---- songs; none where there is no such ----
  SongPtr SongAt(int index) const;
  SongPtr GetCurrentSong() const;
  SongPtr GetNextSong() const;
  SongPtr GetNextSongInCurrentWeek() const;
  int IndexOf(Id songId) const;  // in listSong; -1 if it is not there

  // ---- what a mode is ----
  static bool IsStoryMode(GameMode mode) { return Of(mode).isStory; }
  bool IsStoryMode() const { return IsStoryMode(gameMode); }
  bool IsEventMode() const { return gameMode == GameMode::EventMode; }
  bool IsRegularEvent() const { return IsEventMode() && eventService.IsCurrentRegularEvent(eventId); }
  bool IsPracticeMode() const { return Of(gameMode).isPractice; }
  bool IsPCMode() const { return Of(gameMode).isWide; }
  bool IsDefaultEventID() const { return eventId.empty() || eventId == "note-up"; }

  // ---- what it has ----
  static bool IsIgnnoreSubCharacterInMap(GameMode mode) { return !Of(mode).hasShadows; }
  bool HasGhostTappingItem() const { return Of(SungAs(gameMode)).hasGhostTap; }
  bool HasLuckyStarBoostItem() const;
  bool IsIgnoreHealthChangeFromTool() const { return !Of(SungAs(gameMode)).scriptsChangeHealth; }
  static bool CanShowRecommendAdjustLatencyAudioDialog(GameMode mode);
  static bool GameModeHasSongOption(GameMode mode);
  static bool CanCustomMusicSong(GameMode mode);
  bool CanShowListSongRecommend() const;
  bool CanUnlockSong() const;
  bool CanUpdateListSongInScene(const std::string& scene) const;

  // ---- where it is played ----
  std::string GetSceneGameName() const { return MakePlay().Scene(); }
  std::string GetSceneGameChallengeName() const { return Of(gameModeChallenge).challenge; }
  bool IsSongScene(const std::string& scene) const;  // where a song is sung, or has just been

  // ---- difficulties ----
  static std::string GetDifficultyText(Difficulty difficulty);  // ends the names of its charts and stages
  std::string gameDifficultyText() const { return GetDifficultyText(gameDifficultMode); }
  static Difficulty GetDifficultyByIndex(int index);
  static int GetCharacterByIndex(int index) { return index % 2 == 1; }

 private:
  GameMode SungAs(GameMode mode) const { return mode == GameMode::Challenge ? gameModeChallenge : mode; }
};

}  // namespace quorvel
