// Which songs there are, which one is sung and which may follow: every screen that starts a song asks this
// service. It lives from the first scene that carries it to the end of the program.
//
//   LevelController::ins->StartGame(GameMode::StoryMode, "", false);
//   LevelController::ins->weeks.IsWeekUnlocked(GameMode::StoryMode, 2)
#pragma once
#include <optional>

#include "catalogue/outcome.h"
#include "catalogue/scores.h"
#include "core/asks.h"

namespace quorvel {

class LevelController : public Component, public PlayState {
 public:
  static inline Ref<LevelController> ins;

  Weeks weeks{*this};
  Scores scores{*this};

  // ---- a play begins. It is the present one, whatever the menus choose from then on ----
  void StartGame(const Play& play);
  void ContinueGame(const Play& play);                                 // keeps the scores
  void StartGame(GameMode mode, std::string levelId, bool isTryWeek);  // as the menus stand
  void ContinueGame(GameMode mode, std::string levelId, bool isTryWeek);
  SongPtr ReplaySong(const Play& play);  // once more: what it gave is taken back

  // ---- a run of songs. Where one of these gives no song, the player goes back to the menus ----
  SongPtr NextSong() { return NextSong(GetNextSong()); }
  SongPtr NextSong(const SongPtr& next);  // that the player was promised: lists may change meanwhile
  SongPtr PreviousSong();
  void EndSong() {}  // a song has come to its end; what it earned is booked by `scores`
  // In the story, whoever wins a song may sing the next one, and its last one wins the week. All of that is
  // the player's before anything is shown of it; whoever asks pays the coins. The weeks of an event are won
  // in the same way.
  std::optional<WonWeek> WinSong();
  // The part of it that is also for those who skip the song. Tells which week it has opened.
  std::optional<int> OpenWhatFollows();

  bool IsInSong() const { return isInSong_; }  // from its start to the next menu
  static bool IsAnySung() { return ins && ins->IsInSong(); }

  // ---- another song in the middle of one ----
  void NextLevel();
  void ChangeLevel(int index);
  void ChangeLevelId(Id songId);
  void ChangeWeek(int week);

  // ---- modes and events ----
  void SetGameMode(GameMode mode);
  void EnterEventMode();
  void EnterEventMode(Id event);
  void QuitEventMode();

  // ---- catalogues ----
  void PrepareListSong(SongDataPtr catalogue);  // a newer one has come
  void UpdateSongDataAds(SongDataPtr catalogue);
  void ClearAllCachedSongAssets();

  // ---- the stage of the present week's first song, before it is sung: it then begins sooner ----
  Answer<Ref<Object>> LoadMapData();  // once somebody rests on the week. That of the week before goes at once
  void LetGoOfMapData();

  void BeginAnew();  // for somebody of whom nothing is known yet

  // ---- what only higher floors can do ----
  static inline Asks<void()> ReloadPlayScene{"LevelController::ReloadPlayScene"};    // the song has changed
  static inline Asks<void()> ForgetModeScreen{"LevelController::ForgetModeScreen"};  // the menu begins anew

 protected:
  void Created() override;

 private:
  void TakeOver(LevelController& other);
  void LoadCatalogues();
  void ApplyDefaultDifficulty();
  void OnRemoteConfigLoaded();

  void Begin(const Play& play);
  void Present(const Play& play);
  SongPtr FindSong(Id levelId) const;

  int WeekSung() const;
  WonWeek ClearWeek();
  std::optional<int> CompleteWeek();  // and tells which week it has opened
  SongPtr Sing(const SongPtr& song);
  SongPtr NextStorySong(const SongPtr& next);
  void Reload(const SongPtr& song);

  Ref<Object> mapPreload;
  std::string mapPreloadId;  // of its song
  bool isInSong_ = false;

  FIELDS(LevelController, Component, songData, songDataAds, eventSongData)
};

}  // namespace quorvel
