// What the menus have chosen: a list of songs, the difficulty, and everything else that the next play is made
// of. And the play that is sung meanwhile, which keeps what it was begun with.
#pragma once
#include <optional>

#include "catalogue/choice.h"
#include "catalogue/song_lists.h"
#include "engine/objects/object.h"

namespace quorvel {

class CloudSong;

// The chart of a song that players share. It knows of which song it is.
class CloudSongChart {
 public:
  virtual ~CloudSongChart() = default;
  virtual SongPtr GetSong() const = 0;
};

class PlayState : public Choice {
 public:
  SongLists songs{*this};

  void ChooseWeek(int week) { Choose(songs.At(List(), week)); }
  SongList ListOf(GameMode mode) const;  // at the same week: the story and free play share theirs
  int currentWeek() const { return songs.WeekOf(List()); }
  const SongPtrs& listSong() const { return songs.Of(List()); }

  // ---- the rest of the choice ----
  GameMode gameModeChallenge{};  // how the song of a Challenge is sung
  Difficulty gameDifficultMode = Difficulty::normal;
  std::string screenId, screenName;  // from where the song was chosen

  // ---- who sings, and how ----
  bool isSelectPlayer1 = true;
  int tapAreaControlMode = 1;
  bool isSelectTapArea1() const { return tapAreaControlMode == 1; }
  float timeStartLoadGame = 0;

  // ---- songs that players share ----
  Ref<CloudSongChart> cloudSongLevelData;
  std::shared_ptr<CloudSong> selectedCloudSong;

  // ---- between scenes ----
  bool needUpdateListSong = false;  // when the next menu comes

  Play MakePlay() const { return MakePlay(GetCurrentSong(), gameMode(), gameDifficultMode); }  // as is chosen
  Play MakePlay(SongPtr song, GameMode mode, Difficulty difficulty) const;  // and nothing else changed

  // ---- songs; none where there is no such ----
  SongPtr SongAt(int index) const;
  SongPtr GetCurrentSong() const;  // the one that was sung last, or the first of the list
  int currentSongId() const;       // its place in listSong
  SongPtr GetNextSong() const;     // behind it in its own list, whichever is open now
  SongPtr GetNextSongInCurrentWeek() const;
  std::optional<int> IndexOf(Id songId) const;  // in listSong

  // ---- what a mode is ----
  static bool IsStoryMode(GameMode mode);
  bool IsStoryMode() const { return IsStoryMode(gameMode()); }
  bool IsEventMode() const;
  bool IsRegularEvent() const { return IsEventMode() && eventService.IsCurrentRegularEvent(eventId()); }
  bool IsForPoints(const Play& play) const;  // of an event, which one chooses from a list
  bool IsPracticeMode() const;
  bool IsPCMode() const;
  bool IsDefaultEventID() const { return eventId().empty() || eventId() == "note-up"; }

  // ---- what it has ----
  static bool IsIgnnoreSubCharacterInMap(GameMode mode);
  bool HasGhostTappingItem() const;
  bool HasLuckyStarBoostItem() const;
  bool IsIgnoreHealthChangeFromTool() const;
  static bool CanShowRecommendAdjustLatencyAudioDialog(GameMode mode);
  static bool GameModeHasSongOption(GameMode mode);
  static bool CanCustomMusicSong(GameMode mode);
  static bool CanShowListSongRecommend(GameMode mode);
  bool CanUnlockSong() const;
  bool CanUpdateListSongInScene(const std::string& scene) const;

  // ---- where it is played ----
  std::string GetSceneGameName() const;  // of battles, which begin there, their lobby
  std::string GetSceneGameChallengeName() const;
  bool IsSongScene(const std::string& scene) const;  // where a song is sung, or has just been

  // ---- difficulties ----
  static std::string GetDifficultyText(Difficulty difficulty);  // ends the names of its charts and stages
  std::string gameDifficultyText() const { return GetDifficultyText(gameDifficultMode); }
  static Difficulty GetDifficultyByIndex(int index);
  static int GetCharacterByIndex(int index) { return index % 2 == 1; }
};

}  // namespace quorvel
