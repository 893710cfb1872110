// A song whose notes come down lanes and are met at their line. Ways to play that have lanes derive from this
// class: it does what GameController leaves to them, and lets them replace what only lanes have.
#pragma once
#include "lanes/lane_parts.h"
#include "play/game_controller.h"

namespace quorvel {

class Board;
class BoxBase;
struct Press;

class LaneGameController : public GameController, public LaneParts {
 public:
  static inline Ref<LaneGameController> THIS;  // none where no lanes are

  // ==== the screen ====
  virtual float CalculateTapAreaPositionY(const Board& board) const;  // of its line
  virtual void UpdateTapAreaPosition(float seconds);
  virtual void SetTapAreaTransparent();

  // ==== notes ====
  virtual void OnBoxTriggerPrefectLine(BoxBase& note);
  void countBoxPass(BoxBase& note);  // it has left the screen

  // ==== presses ====
  virtual bool IsPressLine(const Press& press) const;  // it counts there
  virtual int GetLanePress(const Board& board, float x) const;
  virtual Vec2 ToPerfectLinePosition(const Press& press) const;  // from where its note is searched
  virtual bool CanSlideBetweenLanes() const { return true; }
  virtual void HandleTouchOnNote(BoxBase& note, const Press& press);

  // ==== what a press looks like ====
  virtual void PlayTouchAnim(const Board& board, int lane);
  virtual void PlayTouchAnimMiss(const Board& board, int lane);
  virtual void StartLoopTouchAnim(const Board& board, int lane);
  virtual void StopLoopTouchAnime(const Board& board, int lane);
  virtual void addTouchEffect(const BoxBase& note, bool remember);  // the splash of a perfect hit

  // ==== as every way to play has it ====
  void Created() override;
  void Frame() override;
  void LoadDifficultyConfig(Difficulty difficulty) override;
  void OnSizeChange(float before, float now) override;
  void PreCachedPrefab() override;
  void StepNotes() override;
  void HandleTouch() override;
  void EndHolds() override;
  void ReturnNotes() override;
  void RepositionNotes() override;
  void RewindNotes() override;
  void ShowField(bool shown) override;
  void SwellField(float size) override;
  bool AreTwoPlaying() const override;
  void OnSpeedChange() override;
  Ref<Object> GetTextScoreBonusEffect(const Hit& hit) override;
  void SingNote(const Hit& hit) override;
  void MissPressButton(const Hit& hit) override;
  void MissNote(const Hit& hit) override;
  Routine LoadNoteSkin() override;
  Routine LoadTouchEffectSkin() override;
  void ChangeTapArea(Object& look) override;

  // ==== what stands in the scene ====
  std::vector<Ref<Board>> boards;
  Ref<Object> boxSquarePrefab, boxSquareLongPrefab;  // templates of a short note and a long one
  Ref<Object> gDefaultTapArea, touchEffectPrefab;    // for stages without looks of their own

  FIELDS(LaneGameController, GameController, boards, boxSquarePrefab, boxSquareLongPrefab, gDefaultTapArea,
         touchEffectPrefab)
};

}  // namespace quorvel
