// A song being played. This class is what the ways to play differ in: every operation that one of them
// replaces is virtual here, and by default hands on to the part of play that it belongs to. What happens, and
// the state of it, stands in those parts:
//
//   flow      states, start, pause, the clocks           lanes     boards, and the screen around them
//   load      from the chosen song to a ready stage      notes     spawning, movement, scroll speed
//   taps      fingers, keys and pads                     hits      which note they meet, and what follows
//   seeking   to another time of the song                scoring   judgement, combo, accuracy
//   death     when health runs out, and coming back      health    damage and healing
//   sequences what is told before a song and after it    end       goodbye, and on to the result
//   leaving   on, once more, home                        result    what stays of it: record, coins, tickets
//   points    what it is worth in the rankings       singers   who sings it
//   answers   what a press looks like                looks     of notes, words and bars in this song
//   camera    how the stage is seen                  events    what the chart plans beside its notes
#pragma once
#include "catalogue/play.h"
#include "charts/song_play.h"
#include "core/modes.h"
#include "lanes/lane_answers.h"
#include "lanes/lane_input.h"
#include "lanes/lanes.h"
#include "lanes/note_field.h"
#include "play/chart_events.h"
#include "play/death.h"
#include "play/health.h"
#include "play/leaving.h"
#include "play/play_flow.h"
#include "play/scoring.h"
#include "play/seeking.h"
#include "play/sequences.h"
#include "play/song_end.h"
#include "play/song_load.h"
#include "play/song_looks.h"
#include "play/song_points.h"
#include "play/song_result.h"
#include "play/song_screen.h"
#include "play/song_singers.h"
#include "play/stage_camera.h"
#include "stage/music_controller.h"
#include "stage/song_clock_owner.h"
#include "ui/scenes/scene_controller.h"

namespace quorvel {

class BoxBase;
class Character;
class ComboTextEffect;
class HealthBar;
class LevelData;
class MapData;

class GameController : public SceneController, public SongPlay, public SongClockOwner {
 public:
  static inline Ref<GameController> THIS;  // none outside a song
  static inline bool notDie = false;       // for developers

  Play play;  // of this scene: a way to play that changes sides or difficulty on its way changes it here

  PlayFlow flow{*this};
  TappedLanes taps{*this};
  Hits hits{*this};
  LaneAnswers answers{*this};
  SongLooks looks{*this};
  Scoring scoring{*this};
  Health health{*this};
  SongLoad load{*this};
  Sequences sequences{*this};
  SongSingers singers{*this};
  Seeking seeking{*this};
  Death death{*this};
  SongEnd end{*this};
  SongResult result{*this};
  SongPoints points{*this};
  Leaving leaving{*this};
  Lanes lanes{*this};
  NoteField notes{*this};
  StageCamera camera{*this};
  ChartEvents events{*this};

  bool isPlaying() const { return flow.gameState == GameState::PLAYING; }
  bool isPreparing() const { return flow.gameState == GameState::PREPARING; }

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
  virtual void ShowGameOver();
  virtual void Revival(bool half);
  virtual void gameOver();

  // ==== the end of a song, and what follows ====
  virtual void EndSong();
  void SkipSong() { end.SkipSong(); }
  virtual void KeepWin();  // before anything is shown of it; not where a won song may still turn out lost
  virtual void OnEndAnimationsFinished();
  virtual void ShowWinResult();
  virtual void GoToResultScreen(GameResultType outcome);
  virtual void PrepareResultData(GameResultType outcome);
  virtual MatchRecorderPtr CreateGameResult(const std::string& songId, int week, const std::string& weekId,
                                            Difficulty difficulty);
  virtual void GrantCoinBonus(GameResultType outcome);
  virtual int CalculateCoinBonus(GameResultType outcome);
  virtual int GetDefaultSongCoins(Difficulty difficulty) const;
  void RecordFinishedGame();  // for achievements, where the song itself tells them
  virtual void PushFinishedGameActivity();
  virtual void PushGameActivity();  // it is lost

  // ==== ways out ====
  virtual SongPtr GetNextSong();
  virtual void NextLevel();
  void ReplayLevel();  // from the beginning
  void PreviousLevel();
  virtual void StartLoadNextLevel();
  void ReloadScene() override;
  virtual void GoToHome();
  virtual Routine LoadMenuSceneAfterAds();
  void OnBtnNextClick();  // a won week shows itself first
  void OnBtnClearWeekClick() { NextLevel(); }

  // ==== the screen ====
  virtual void FitCameraToScreen();
  virtual void OnSizeChange(float before, float now);
  virtual void SetupMapLayer();
  virtual float CalculateTapAreaPositionY(const Board& board) const;  // of its line
  virtual void UpdateTapAreaPosition(float seconds);

  // ==== notes ====
  virtual void PreCachedPrefab();
  virtual float GetNoteTimeOffset() const;
  virtual void resetSpeed();
  virtual void OnBoxTriggerPrefectLine(BoxBase& note);

  // ==== presses ====
  virtual void HandleTouch();                          // all of this frame
  virtual bool IsPressLine(const Press& press) const;  // it counts there
  virtual int GetLanePress(const Board& board, float x) const;
  virtual Vec2 ToPerfectLinePosition(const Press& press) const;  // from where its note is searched
  virtual bool CanSlideBetweenLanes() const { return true; }
  virtual void HandleTouchOnNote(BoxBase& note, const Press& press);

  // ==== the way of a hit. When all is done, `onHit` tells of it ====
  virtual void TruePressButton(bool isOpponent);
  virtual void PlayBoxTouchedEffectText(Hit& hit);              // judges, counts and shows it
  virtual Ref<Object> GetTextScoreBonusEffect(const Hit& hit);  // the word that tells how it was
  virtual void updateScore(const Hit& hit);
  virtual void HandleTouchSuccessNote(const Hit& hit);  // health
  virtual void MissPressButton(const Hit& hit);
  virtual void MissNote(const Hit& hit);
  virtual void ProcessMiss(const Hit& hit);  // of either kind
  virtual bool IsUnDying() const;

  // ==== what a press looks like ====
  virtual void PlayTouchAnim(const Board& board, int lane);
  virtual void PlayTouchAnimMiss(const Board& board, int lane);
  virtual void StartLoopTouchAnim(const Board& board, int lane);
  virtual void StopLoopTouchAnime(const Board& board, int lane);
  virtual void addTouchEffect(const BoxBase& note, bool remember);  // the splash of a perfect hit

  // ==== who sings ====
  virtual Routine LoadMyPlayer(Ref<MapData> others);
  virtual Routine LoadGirlfriendCharacter(Ref<MapData> others);
  virtual Routine LoadOPPlayer(Ref<MapData> others);
  virtual void SwapCharactersForSong(SongPtr song);

  // ==== the looks that the player has chosen ====
  virtual Routine LoadCountDownSkin(Ref<MapData> map);
  virtual Routine LoadNoteSkin();
  virtual Routine LoadTouchEffectSkin();
  virtual Routine LoadHealthBarSkin(Ref<MapData> map);
  virtual Routine LoadComboTextSkin(Ref<MapData> map);
  virtual Routine LoadComboTurnTextSkin();
  virtual void ReplaceHealthBar(Object& look);
  virtual void ApplyCustomTimeBar();
  virtual void ChangeTapArea(Object& look);
  virtual void SetTapAreaTransparent();

  // ==== the camera, and what the chart plans ====
  virtual void FocusCharacter(Ref<Character> singer);  // none: the middle of the stage
  virtual void FocusObject(Ref<Object> object);
  virtual Routine CameraZoomRoutine();

  // ==== for the song clock ====
  void startGame(int mode) override { flow.startGame(mode); }
  void OnDownloadSongFail() override { load.OnDownloadSongFail(); }
  Ref<MapData> CurrentMap() const override { return mapData; }

  // ==== for the chart's events ====
  bool IsPlaying() const override { return isPlaying(); }
  float GetCurrentTimePlay() const override;
  int CurrentStep() const override;
  int CurrentBeat() const override;
  void HandleEvent(const JOV::NoteEventItem& item) override { events.HandleEvent(item); }

  // ==== what stands in the scene ====
  Ref<MusicController> musicController;
  Ref<MapData> mapData;  // the stage; the load puts it there
  Ref<HealthBar> healthBar;
  Ref<SongScreen> gameUI;
  Ref<Object> background;             // holds the stage
  Ref<Camera> mainCamera, mapCamera;  // of the play field, and of the stage behind it
  Vec2 screenShape{9, 16};            // for which the scene was laid out
  std::vector<Ref<Board>> boards;
  Ref<Object> boxSquarePrefab, boxSquareLongPrefab;  // templates of a short note and a long one
  Ref<Object> gDefaultTapArea, touchEffectPrefab;    // for stages without looks of their own
  Ref<Object> defaultTextScoreBonusEffect;           // for stages without a look of their own
  Ref<ComboTextEffect> comboTextEffectEachTurn;
  Ref<Object> playerCombo200EffectPrefab;    // burns around a player who has not missed for long
  MaterialPtr playerCombo200EffectMaterial;  // of the echoes that they leave
  Ref<Object> timeBar;

  std::string songID;
  Event<const Hit&> onHit;  // every hit, miss and wrong press, whatever the way to play
  Event<> onGameStart;      // each time that play begins
  Event<int> onResult;      // the song is over: a GameResultType

  FIELDS(GameController, SceneController, musicController, gameUI, healthBar, defaultTextScoreBonusEffect,
         comboTextEffectEachTurn, playerCombo200EffectPrefab, playerCombo200EffectMaterial, background,
         mainCamera, mapCamera, screenShape, boards, boxSquarePrefab, boxSquareLongPrefab, gDefaultTapArea,
         touchEffectPrefab, timeBar, onGameStart, onResult)
};

}  // namespace quorvel
