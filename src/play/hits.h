// Which note a press meets, and what becomes of both.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/quorvel.h"
#include "engine/widgets/collider.h"

namespace quorvel {

class BoxBase;
class GameController;
class LaneInput;

ENUM(GameOverReason, NONE, MISS_NOTE, WRONG_NOTE, OP_DAMAGE, HURT_NOTE)

// What took the player's health last, for the scene that follows when it was the end.
struct DeathCause {
  GameOverReason gameOverReason = GameOverReason::NONE;
  int wrongTouchedLane = 0;
  Ref<BoxBase> missNoteTarget, touchNoteTarget;
};

class Hits {
 public:
  using BoxRefs = std::vector<Ref<BoxBase>>;
  using Objects = std::vector<Ref<Object>>;
  using Colliders = std::vector<Ref<Collider>>;

  explicit Hits(GameController& game);
  ~Hits();

  std::unique_ptr<LaneInput> input;  // turns what hands do into presses; a way to play may have its own

  // ---- which note. A touch may come anywhere along the lane; its height only tells two players apart ----
  BoxRefs GetBoxTouched(Vec2 position, bool longOnly, bool forEnd) const;
  bool IsTouchInBoxArea(Vec2 position, const BoxBase& note, bool asLong, bool forEnd) const;
  bool IsTouchOnBox(Vec2 position, const BoxBase& note, bool asLong, bool forEnd) const;
  bool IsBoxPassTouchArea(const BoxBase& note) const;
  bool IsBoxTouchLine(const BoxBase& note) const;
  int GetLanePress(float x, bool upward) const;  // -1: there are no lanes

  // ---- what becomes of it ----
  void HandleTouchOnNote(BoxBase& note, Vec2 touchPoint);
  void HandleLongTouchedOnNote(BoxBase& note);
  void HandleTouch(Vec2 position, const Objects& taken, bool moved);
  void HandleTouchSuccessNote(BoxBase& note);
  void TruePressButton(bool isOpponent);
  void MissPressButton(int lane, bool reversed);
  void MissNote(int lane, int damage, const std::string& noteTag);
  void ProcessMiss(int lane, int damage, const std::string& noteTag);
  void AutoPlay();
  void StopAutoPlay() { SetAutoPlay(false); }

  std::string lastHitNoteTag;  // whoever sang that note answers for a wrong press
  DeathCause deathCause;
  Event<Ref<BoxBase>> onTouchBox;
  Event<Ref<BoxBase>> onMissOrWrongTapBox;  // with no note

  // ---- things on the screen that keep touches from the notes behind them ----
  Colliders touchDownBlockers, touchUpBlockers;
  static bool IsPointInColliders(const Colliders& colliders, Vec2 point);
  void ClearBlockers();

 private:
  bool HasMissedNoteInTouchArea() const;
  void SetVoices(float volume);
  void SetAutoPlay(bool on);

  GameController& game_;
};

}  // namespace quorvel
