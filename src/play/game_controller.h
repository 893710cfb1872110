// A song being played. This class is what the ways to play differ in: every operation that one of them
// replaces is virtual here, and by default hands on to the part of play that does the work (usual_play.cpp).
// What happens, and the state of it, stands in those parts (song_parts.h).
//
// Nothing here knows what notes look like or how they are met: lanes stand above (lanes/).
#pragma once
#include "catalogue/play.h"
#include "charts/song_play.h"
#include "core/difficulty.h"
#include "engine/draw/camera.h"
#include "engine/draw/material.h"
#include "play/song_parts.h"
#include "stage/song_clock_owner.h"
#include "ui/scenes/scene_controller.h"

namespace quorvel {

class Character;
class ComboTextEffect;
class HealthBar;
class MapData;
class MusicController;
class SongScreen;
struct Hit;
enum class GameResultType;

class GameController : public SceneController, public SongPlay, public SongClockOwner, public SongParts {
 public:
  static inline Ref<GameController> THIS;  // none outside a song
  static inline bool notDie = false;       // for developers

  Play play;  // of this scene: a way to play that changes sides or difficulty on its way changes it here

  bool isPlaying() const;
  bool isPreparing() const;

  // ==== the life of the scene ====
  void Created() override;
  void Started() override;
  void Frame() override;
  void LateFrame() override;
  void Destroyed() override;

  // ==== flow ====
  virtual void BeginPlay();
  virtual void PauseGame();
  virtual void ResumeGame();

  // ==== load ====
  virtual void BeginAnew();  // another song in this scene: of the one before, only the player's health stays
  virtual void initGame(SongPtr song, const std::string& text, int number);
  virtual void LoadDifficultyConfig(Difficulty difficulty);
  virtual Routine LoadMapData(SongPtr song);
  virtual Routine LoadMap(SongPtr song);
  virtual void AddTick(MapData& map);
  virtual void OnMapLoaded(MapData&) {}
  virtual void OnGameReady() {}

  // ==== animations before and after play ====
  virtual void StartIntro();
  virtual Routine PlayStartAnimations();
  virtual void StartAnimationEnd();
  virtual void SkipAnimation();

  // ==== seeking ====
  void SkipTime(float seconds) override;
  virtual void DebugGameOver();
  virtual void DebugNextGame(int index);

  // ==== death ====
  virtual void PreGameOver();
  void OnLoseAnimationsFinished();
  virtual void ShowGameOver();
  virtual void Revival(bool half);
  void gameOver();

  // ==== the end of a song, and what follows ====
  virtual void EndSong();
  void SkipSong();
  virtual void KeepWin();  // before anything is shown of it; not where a won song may still turn out lost
  void OnEndAnimationsFinished();
  virtual void ShowWinResult();
  virtual void GoToResultScreen(GameResultType outcome);
  virtual void PrepareResultData(GameResultType outcome);
  virtual void GrantCoinBonus(GameResultType outcome);
  virtual int CalculateCoinBonus(GameResultType outcome);
  virtual int GetDefaultSongCoins(Difficulty difficulty) const;
  void RecordFinishedGame();  // for achievements, where the song itself tells them
  virtual void PushFinishedGameActivity();
  virtual void PushGameActivity();  // it is lost

  // ==== ways out ====
  SongPtr GetNextSong();
  void NextLevel();
  void ReplayLevel();    // from the beginning
  void replay();         // the same without loading the scene
  void loadOldGame() {}  // nothing of a song is kept for later
  void PreviousLevel();
  void StartLoadNextLevel();
  void ReloadScene() override;
  void GoToHome();
  Routine LoadMenuSceneAfterAds();
  void OnBtnNextClick();  // a won week shows itself first
  void OnBtnClearWeekClick() { NextLevel(); }

  // ==== the screen ====
  virtual void FitCameraToScreen();
  virtual void OnSizeChange(float before, float now);
  virtual void SetupMapLayer();

  // ==== notes. What the player meets, and how, is up to each way to play: the clock needs none of it ====
  virtual void PreCachedPrefab();    // all that a song will show, so that no hit has to wait for it
  virtual void StepNotes() {}        // in each frame of play: they come, move and are met
  virtual void HandleTouch() {}      // the hands of this frame, also while a lesson holds the song
  virtual void EndHolds() {}         // play stops, and what hands still hold is over
  virtual void ReturnNotes() {}      // those on their way go: the song goes on somewhere else
  virtual void RepositionNotes() {}  // the song stands somewhere else
  virtual void RewindNotes() {}      // the last seconds come once more
  virtual void ShowField(bool) {}    // all that is played on; before and after play only the stage is seen
  virtual void SwellField(float) {}  // it jumps along with the interface; 1: its usual size
  virtual bool AreTwoPlaying() const { return false; }  // at one device
  virtual float GetNoteTimeOffset() const;
  virtual void resetSpeed();
  virtual void OnSpeedChange() {}

  // ==== the way of a hit. When all is done, `onHit` tells of it ====
  virtual void TruePressButton(bool isOpponent);
  virtual void PlayBoxTouchedEffectText(const Hit& hit);        // counts and shows how it was
  virtual Ref<Object> GetTextScoreBonusEffect(const Hit& hit);  // the word that tells it
  virtual int CalculateScore(const Hit& hit) const;
  virtual void updateScore(const Hit& hit);
  virtual void HandleTouchSuccessNote(const Hit& hit);  // health
  virtual void SingNote(const Hit& hit);
  virtual void MissPressButton(const Hit& hit);
  virtual void MissNote(const Hit& hit);
  virtual void ProcessMiss(const Hit& hit);  // of either kind
  virtual bool IsUnDying() const;

  // ==== health, as its bar needs it ====
  void OnUpdateHealthBar();
  float LimitDamage(float planned) const;

  // ==== who sings ====
  virtual Routine LoadMyPlayer(Ref<MapData> others);
  virtual Routine LoadGirlfriendCharacter(Ref<MapData> others);
  virtual Routine LoadOPPlayer(Ref<MapData> others);
  virtual void SwapCharactersForSong(SongPtr song);

  // ==== the looks that the player has chosen ====
  Routine LoadCountDownSkin(Ref<MapData> map);
  virtual Routine LoadNoteSkin() { co_return; }
  virtual Routine LoadTouchEffectSkin() { co_return; }
  virtual Routine LoadHealthBarSkin(Ref<MapData> map);
  Routine LoadComboTextSkin(Ref<MapData> map);
  Routine LoadComboTurnTextSkin();
  void ReplaceHealthBar(Object& look);
  virtual void ApplyCustomTimeBar();
  virtual void ChangeTapArea(Object&) {}  // a stage brings other targets

  // ==== the camera, and what the chart plans ====
  virtual void FocusCharacter(Ref<Character> singer);  // none: the middle of the stage
  virtual void FocusObject(Ref<Object> object);
  virtual Routine CameraZoomRoutine();

  // ==== for the song clock ====
  void startGame(int mode) override;
  void OnDownloadSongFail() override;
  Ref<MapData> CurrentMap() const override { return mapData; }

  // ==== for the chart's events ====
  bool IsPlaying() const override { return isPlaying(); }
  float GetCurrentTimePlay() const override;
  int CurrentStep() const override;
  int CurrentBeat() const override;
  void HandleEvent(const JOV::NoteEventItem& item) override;
  float GetAccuracy() const;

  // ==== what stands in the scene ====
  Ref<MusicController> musicController;
  Ref<MapData> mapData;  // the stage; the load puts it there
  Ref<HealthBar> healthBar;
  Ref<SongScreen> gameUI;
  Ref<Object> background;                   // holds the stage
  Ref<Camera> mainCamera, mapCamera;        // of the play field, and of the stage behind it
  Vec2 screenShape{9, 16};                  // for which the scene was laid out
  Ref<Object> defaultTextScoreBonusEffect;  // for stages without a look of their own
  Ref<ComboTextEffect> comboTextEffectEachTurn;
  Ref<Object> playerCombo200EffectPrefab;    // burns around a player who has not missed for long
  MaterialPtr playerCombo200EffectMaterial;  // of the echoes that they leave
  Ref<Object> timeBar;

  std::string songID;
  bool isCustomSong = false;  // part of a song, or another's music: it earns no points
  Event<const Hit&> onHit;    // every hit, miss and wrong press, whatever the way to play
  Event<> onGameStart;        // each time that play begins
  Event<int> onResult;        // the song is over: a GameResultType

  FIELDS(GameController, SceneController, musicController, gameUI, healthBar, defaultTextScoreBonusEffect,
         comboTextEffectEachTurn, playerCombo200EffectPrefab, playerCombo200EffectMaterial, background,
         mainCamera, mapCamera, screenShape, timeBar, onGameStart, onResult)
};

}  // namespace quorvel
