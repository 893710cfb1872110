// A song being played. This class is what the ways to play differ in: every operation that one of them
// replaces is virtual here, and by default hands on to the part of play that it belongs to. What happens, and
// the state of it, stands in those parts:
//
//   flow      states, start, pause, the clocks           notes     spawning, movement, scroll speed
//   load      from the chosen song to a ready stage      input     fingers, keys and pads become hits
//   seeking   to another time of the song                score     judgement, combo, accuracy
//   death     when health runs out, and coming back      health    damage and healing
//   sequences what is told before a song and after it    end       goodbye, and on to the result
//   leaving   on, once more, home                        result    what stays of it: record, coins, tickets
//   points    what it is worth in the rankings             singers   who sings it
#pragma once
#include "catalogue/play.h"
#include "charts/song_play.h"
#include "core/modes.h"
#include "play/death.h"
#include "play/health.h"
#include "play/hits.h"
#include "play/lanes.h"
#include "play/leaving.h"
#include "play/note_field.h"
#include "play/play_flow.h"
#include "play/scoring.h"
#include "play/seeking.h"
#include "play/sequences.h"
#include "play/song_end.h"
#include "play/song_load.h"
#include "play/song_points.h"
#include "play/song_result.h"
#include "play/song_screen.h"
#include "play/song_singers.h"
#include "stage/music_controller.h"
#include "stage/song_clock_owner.h"
#include "ui/scene_controller.h"

namespace quorvel {

class BoxBase;
class Character;
class ComboTextEffect;
class HealthBar;
class LevelData;
class MapData;
struct BoxBaseData;

class GameController : public SceneController, public SongPlay, public SongClockOwner {
 public:
  using BoxRef = Ref<BoxBase>;
  using BoxRefs = std::vector<BoxRef>;
  using Objects = std::vector<Ref<Object>>;

  static inline Ref<GameController> THIS;  // none outside a song
  static inline bool notDie = false;       // for developers

  Play play;  // of this scene: a way to play that changes sides or difficulty on its way changes it here

  PlayFlow flow{*this};
  Hits hits{*this};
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

  bool isPlaying() const { return flow.gameState == GameState::PLAYING; }
  bool isPreparing() const { return flow.gameState == GameState::PREPARING; }

  // ==== the life of the scene ====
  void Created() override;
  void Started() override;
  void Frame() override;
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

  // ==== lanes and the layout of the screen; `upward` names one of the two directions of notes ====
  virtual bool IsReverseLayout() const;  // there is an upper tap area, too
  virtual bool IsHasNoteDownToUp() const;
  virtual Ref<Object> GetPerfectArea(bool upward) const;
  virtual Vec3 GetPerfectAreaPosition(bool upward) const;
  virtual void SetPerfectArea();
  virtual Vec3 ToPerfectLinePosition(Vec3 position) const;
  virtual Objects GetDefaultBoxPos(bool upward,
                                   bool isOpponent) const;  // where the notes of each lane appear
  virtual Ref<Object> GetBoxsContainer(bool upward) const;
  virtual Vec3 GetBoxesContainerPosition(bool upward) const;
  virtual void FitCameraToScreen();
  virtual void OnSizeChange(float before, float now);
  virtual void SetupMapLayer();
  virtual void ResetTapAreaLayer();
  virtual float CalculateTapAreaPositionY() const;
  virtual void LoadTapAreaPositionConfig();
  virtual void UpdateTapAreaPosition(float seconds);

  // ==== notes ====
  virtual void PreCachedPrefab();
  virtual void GenerateNextNotes(bool mirror);
  virtual BoxRef GenerateBox(std::shared_ptr<BoxBaseData> note, float startTime, float length, float size,
                             bool isPlayer, int noteId, bool stacked, bool isShowNote, const std::string& tag,
                             int midi);
  virtual Ref<Object> GetBoxObject(float length, int noteId, const std::string& tag, bool isPlayer);
  virtual float GetNoteTimeOffset() const;
  virtual bool IsOpNoteSameWithPlayer() const;
  virtual void MoveBoxesContainer();
  virtual void RepositionBoxes();
  virtual void resetSpeed();
  virtual void ResetPlayState(bool destroy);
  virtual bool isTriggerPerfect(BoxBase& note);
  virtual void OnBoxTriggerPrefectLine(BoxBase& note);
  virtual bool isTriggerEnterTop(const BoxBase& note) const;
  virtual bool isTriggerEnterBottom1(const BoxBase& note) const;
  virtual bool isTriggerExitBottom1(const BoxBase& note) const;
  virtual bool IsBoxOverLine(const BoxBase& note, float margin) const;

  // ==== hits ====
  virtual void HandleTouch();  // all touches of this frame
  virtual void HandleTouch(Vec2 position, const Objects& takenObjects, bool moved);  // one that took no note
  virtual BoxRefs GetBoxTouched(Vec2 position, bool longOnly, bool forEnd);          // the best one first
  virtual bool IsTouchInBoxArea(Vec2 position, const BoxBase& note, bool asLong, bool forEnd) const;
  virtual bool IsTouchOnBox(Vec2 position, const BoxBase& note, bool asLong, bool forEnd) const;
  virtual bool IsBoxPassTouchArea(const BoxBase& note) const;
  virtual bool IsPressLine(Vec2 position) const;
  virtual int GetLanePress(float x, bool upward) const;
  virtual bool CanSlideBetweenLanes() const;
  virtual void HandleTouchOnNote(BoxBase& note, int touchIndex, Vec2 position, Vec2 touchPoint);
  virtual void HandleTouchSuccessNote(BoxBase& note);
  virtual void HandleMissNote(BoxBase&) {}
  virtual void OnTouchedBox(BoxBase& note);
  virtual void TruePressButton(bool isOpponent);
  virtual void MissPressButton(int lane, bool reversed);
  virtual void MissNote(int boxId, int lane, int combinedNotes, int damage, const std::string& noteTag);
  virtual void ProcessMiss(int lane, int damage, const std::string& noteTag);

  // ==== judgement and score ====
  virtual Judgement GetTouchState(const BoxBase& note) const;
  virtual Judgement PlayBoxTouchedEffectText(BoxBase& note);
  virtual Ref<Object> GetTextScoreBonusEffect(Ref<Object> text);
  int GetScoreTouchedBonus(Judgement judgement) const { return scoring.card.GetScoreTouchedBonus(judgement); }
  void AddScore(int amount, int lane, int combinedNotes, int boxId, Judgement judgement) {
    scoring.AddScore(amount, lane, combinedNotes, boxId, judgement);
  }
  virtual void updateScore(int total, int lane, int combinedNotes, int boxId, Judgement judgement);
  virtual void updateScore(int total);

  // ==== health ====
  virtual bool IsUnDying() const;
  void DecreaseHP(float damage, int minimumHealth) { health.DecreaseHP(damage, minimumHealth); }

  // ==== what a press looks like; `both` also on the upper tap area ====
  virtual void PlayTouchAnim(int lane, bool both);
  virtual void PlayTouchAnimMiss(int lane, bool both);
  virtual void StartLoopTouchAnim(int lane, bool both);
  virtual void StopLoopTouchAnime(int lane, bool both);
  virtual void StartLoopTouchEffect(int, bool) {}
  virtual void StopLoopTouchEffect(int, bool) {}
  virtual bool IsTouchEffectReversed(const BoxBase& note) const;
  virtual Objects GetListTouchEffect() const;

  // ==== who sings ====
  virtual Routine LoadMyPlayer(Ref<MapData> others);
  virtual Routine LoadGirlfriendCharacter(Ref<MapData> others);
  virtual Routine LoadOPPlayer(Ref<MapData> others);
  virtual void SwapCharactersForSong(SongPtr song);

  // ==== the looks that the player has chosen ====
  virtual Routine LoadNoteSkin() { return {}; }
  virtual Routine LoadHealthBarSkin(Ref<MapData> map);
  virtual void ReplaceHealthBar(Object& look);
  virtual void ApplyCustomTimeBar() {}
  virtual void ChangeTapArea(Object&) {}
  virtual void SetTapAreaTransparent() {}

  // ==== the camera, and what the chart plans ====
  virtual void FocusCharacter(Ref<Character>) {}  // none: the middle of the stage
  virtual void FocusObject(Ref<Object>) {}
  virtual Routine CameraZoomRoutine() { return {}; }

  // ==== for the song clock ====
  void startGame(int mode) override { flow.startGame(mode); }
  void OnDownloadSongFail() override { load.OnDownloadSongFail(); }
  Ref<MapData> CurrentMap() const override { return mapData; }

  // ==== for the chart's events ====
  bool IsPlaying() const override { return isPlaying(); }
  float GetCurrentTimePlay() const override;
  int CurrentStep() const override;
  int CurrentBeat() const override;
  void HandleEvent(const JOV::NoteEventItem& item) override;
  void LoadScene(const std::string& name) override;

  // ==== what stands in the scene ====
  Ref<MusicController> musicController;
  Ref<MapData> mapData;  // the stage; the load puts it there
  Ref<HealthBar> healthBar;
  Ref<SongScreen> gameUI;
  Ref<Object> background;             // holds the stage
  Ref<Camera> mainCamera, mapCamera;  // of the play field, and of the stage behind it
  Ref<Object> tTapArea, tTapArea2;    // the lower one is the perfect line
  Ref<Object> topTransform, bottom1Transform;
  Objects defaulBoxPos;       // where the notes of each lane appear
  Ref<Object> boxsContainer;  // holds all notes and moves them
  // The same for the notes of an upper player, which leave the screen at its other end.
  Objects defaulBoxPos2;
  Ref<Object> boxsContainer2, bottom2Transform;
  Ref<Object> boxSquarePrefab, boxSquareLongPrefab;  // templates of a short note and a long one
  Ref<Object> defaultTextScoreBonusEffect;           // for stages without a look of their own
  Ref<ComboTextEffect> comboTextEffectEachTurn;
  Ref<Object> playerCombo200EffectPrefab;    // burns around a player who has not missed for long
  MaterialPtr playerCombo200EffectMaterial;  // of the echoes that they leave
  Ref<Object> timeBar;
  Ref<Object> skillContainer;

  std::string songID;
  bool isNoteDownToUp = false;   // notes rise
  bool isTwoVimmerMode = false;  // two players on one screen
  Event<> onGameStart;           // each time that play begins
  Event<int> onResult;           // the song is over: a GameResultType

  FIELDS(GameController, SceneController, musicController, gameUI, healthBar, defaultTextScoreBonusEffect,
         comboTextEffectEachTurn, playerCombo200EffectPrefab, playerCombo200EffectMaterial, background,
         mainCamera, mapCamera, tTapArea, tTapArea2, topTransform, bottom1Transform, defaulBoxPos,
         boxsContainer, defaulBoxPos2, boxsContainer2, bottom2Transform, boxSquarePrefab, boxSquareLongPrefab,
         timeBar, skillContainer, isNoteDownToUp, isTwoVimmerMode, onGameStart, onResult)
};

}  // namespace quorvel
