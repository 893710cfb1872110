// A battle: two sing one song at the same time, each with lanes of their own, and whoever sings better wins.
// Nobody dies. The foe is a bot, or somebody whose device tells how they sing.
//
//   LoadGameSceneWithSong({.play = BattleGameConfiguration::Instance().MakePlay(song, difficulty)});
#pragma once
#include "battle/fight/tap_score_center_controller.h"
#include "battle/rules/battle_books.h"
#include "battle/rules/battle_scoreboard.h"
#include "charts/stage_records.h"
#include "core/time/timeout_timer.h"
#include "lanes/lane_game_controller.h"

namespace quorvel {

ENUM(BattleState, Normal,
     Disconnected,     // the player was away for too long
     FoePauseGame,     // somebody waits for the foe
     FoeDisconnected)  // in vain

// What is shown around a battle.
class StandsBesideSingers {
 public:
  virtual ~StandsBesideSingers() = default;
  virtual void StandBesideSingers() = 0;  // also when the player's is the left one
  virtual void MakeRoomForFoe() = 0;      // whenever the window has another shape
};

class BattleGameController : public LaneGameController {
 public:
  // ---- before the song ----
  void Created() override;
  void Started() override;
  Routine LoadMapData(SongPtr song) override;
  Routine LoadMyPlayer(Ref<MapData> others) override { return LoadSinger(CharacterRole::Boyfriend, others); }
  Routine LoadOPPlayer(Ref<MapData> others) override { return LoadSinger(CharacterRole::Opponent, others); }
  void LoadDifficultyConfig(Difficulty difficulty) override;
  void FitCameraToScreen() override;
  void resetSpeed() override;
  void StartIntro() override;
  void StartAnimationEnd() override;
  void Destroyed() override;

  // ---- notes ----
  void OnBoxTriggerPrefectLine(BoxBase& note) override;
  Ref<Object> GetTextScoreBonusEffect(const Hit&) override { return nullptr; }  // each lane tells its own
  void HandleTouchSuccessNote(const Hit&) override {}                           // nobody's health
  void updateScore(const Hit& hit) override;
  void ProcessMiss(const Hit& hit) override;

  // ---- the end ----
  void PreGameOver() override {}  // nobody dies
  void DebugGameOver() override;
  void EndSong() override;
  void GotoBattleScene();        // back to the lobby
  void QuitLiveGame();           // before the end, whatever the scene does then
  void QuitBattleWithPenalty();  // and back to the lobby
  bool IsWaitingForFoe() const { return waitingForOpponentText && waitingForOpponentText->IsActive(); }

  const Battle& GetBattle() const { return *battle; }
  const FoeGamePlay* Foe() const { return foeGamePlay.get(); }
  BattleState State() const { return battleState; }
  float GetHealthRate() const { return scoreboard ? scoreboard->GetHealthRate() : 0.5f; }

 private:
  void AppPaused(bool paused) override;
  void AppHidden(bool hidden) override;

  // ---- who sings ----
  Routine LoadSinger(CharacterRole role, Ref<MapData> others);
  void CountNotes();
  void CheckStartGame();

  // ---- somebody elsewhere ----
  bool IsLive() const { return std::dynamic_pointer_cast<FoundFoe>(battle->Foe) != nullptr; }
  static IMatchMaking& matchMaking() { return ApplicationServerHost::Server().MatchMaking; }
  void SubscribeLiveGame();
  void SendPlayerScore();
  void OnUpdateScoreFromCloud(const UpdatingFoeScoreResponse& score);
  void OnFoePauseGame();
  void OnFoeResumeGame();
  void OnFoeQuitGame();
  void UpdateBattleState(BattleState state);
  bool CanBeInterrupted() const;  // the song has begun and is not over

  // ---- the player hides the game ----
  bool IsAway() const;
  void GoAway();
  void ComeBack();

  // ---- what happens to notes, and what comes of it all ----
  int IdOf(const BoxBaseData& note) const;
  void LetFoeSing(BoxBase& note);
  void OnPlayerScored();
  void RefreshHealthBar();
  void FinishBattle();
  Routine WaitForServer(BattleEnd end);
  void ShowEnd(const BattleEnd& end);
  SongTrophy BuildSongTrophy() const;

  std::shared_ptr<Battle> battle;
  std::unique_ptr<FoeGamePlay> foeGamePlay;
  std::unique_ptr<BattleScoreboard> scoreboard;
  std::unique_ptr<BattleBooks> books;

  std::shared_ptr<TimeoutTimer> endSongTimer, foePauseTimer;
  BattleState battleState = BattleState::Normal;
  bool isPlayerReady = false, isFoeReady = false, hasFoeQuit_ = false;
  std::optional<double> pausedAt;  // the player has hidden the game
  bool isEnding_ = false;          // the song is over, and booked once
  bool awaitsOutcome_ = false;     // from then on, until it is known who has won
  bool isSettled_ = false;         // the way on from there is known

  Ref<TapScoreCenterController> tapScoreCenterController;
  Ref<TimerController> timerController;
  Ref<Object> matchDisconnection, matchFoeDisconnection, matchFoePaused;
  Ref<Object> waitingForOpponentText;
  Ref<Object> playerEmojiController;  // what the player can say
  Event<std::string> onFoeEmoji;      // the name of a picture: for whatever shows emojis in the scene

  FIELDS(BattleGameController, LaneGameController, tapScoreCenterController, timerController,
         matchDisconnection, matchFoeDisconnection, matchFoePaused, waitingForOpponentText,
         playerEmojiController, onFoeEmoji)
};

}  // namespace quorvel
