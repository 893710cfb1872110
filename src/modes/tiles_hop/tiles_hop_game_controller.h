// A song as a road: a ball hops along it, from platform to platform, one for each of the player's notes. The
// other side sings by itself, on a stage at the end of the road.
#pragma once
#include "lanes/note_colors.h"
#include "modes/tiles_hop/game_theme.h"
#include "modes/tiles_hop/player.h"
#include "modes/tiles_hop/tiles_hop_game_ui.h"
#include "play/game_controller.h"

namespace quorvel::TilesHop {

class TilesHopGameController : public GameController {
 public:
  void Started() override;

  // ---- load ----
  void BeginAnew() override;
  void OnMapLoaded(MapData& map) override;
  Routine LoadNoteSkin() override;
  void LoadDifficultyConfig(Difficulty difficulty) override;
  void OnGameReady() override;
  void StartIntro() override;  // the song begins at once, and ends as soon
  Routine CameraZoomRoutine() override { co_return; }

  // ---- flow ----
  void BeginPlay() override;
  void PauseGame() override;
  void PreGameOver() override;
  void Revival(bool half) override;
  void EndSong() override;
  int CalculateCoinBonus(GameResultType outcome) override;
  int GetDefaultSongCoins(Difficulty difficulty) const override;

  // ---- notes ----
  void StepNotes() override;
  void ReturnNotes() override;
  void RepositionNotes() override;
  void RewindNotes() override { GoBackToPlatform(); }
  void SingNote(const Hit& hit) override;
  void PlayBoxTouchedEffectText(const Hit& hit) override;
  Ref<Object> GetTextScoreBonusEffect(const Hit& hit) override;
  int CalculateScore(const Hit& hit) const override;
  virtual void OnBoxTriggerPrefectLine(NoteData& note);

  // ---- the view: it stays where it is, and the stage turns to whoever sings ----
  void FitCameraToScreen() override;
  void OnSizeChange(float before, float now) override;
  void FocusCharacter(Ref<Character> singer) override;
  void FocusObject(Ref<Object>) override {}

  Ref<Player> player;  // the ball
  Ref<LevelGenerator> levelGenerator;
  Ref<Camera> roadCamera;

 private:
  float HeardTime() const;  // the second of the chart that is heard now
  void ChangeSpeed();
  void LayRoad();
  void GoBackToPlatform();
  void PayStrayKey();
  void SingTheirNote(float heard);
  void Leap(int lane);
  void ShowStars(int count);
  void Arrive();
  void Land(Platform& platform);

  NoteQueue notes_;
  RoadPlan plan_{notes_};
  NoteDyes dyes_;
  bool doColorsGoRound_ = false;
  float usualView_ = 0;  // how much of the road is seen for each unit of the play camera's size

  Ref<GameTheme> gameTheme;
  Ref<TilesHopGameUI> stars;  // of the way through the song; none where the stage has a time bar of its own
  int starCount_ = 0;
  Ref<Object> ringTemplate, leapTemplate, usualNote;
  ObjectPool roundRingPool_, leapPool_;

  FIELDS(TilesHopGameController, GameController, player, levelGenerator, gameTheme, stars, roadCamera,
         ringTemplate, leapTemplate, usualNote)
};

// For scenes around the road that need nothing but a way to the next one.
class TilesHopSceneController : public SceneController {
  FIELDS(TilesHopSceneController, SceneController)
};

}  // namespace quorvel::TilesHop
