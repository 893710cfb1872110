// Which note a press meets, and the way of a hit.
#pragma once
#include <string>
#include <vector>

#include "engine/widgets/collider.h"
#include "play/hit.h"

namespace quorvel {

class GameController;

ENUM(GameOverReason, NONE, MISS_NOTE, WRONG_NOTE, OP_DAMAGE, HURT_NOTE)

// What took the player's health last, for the scene that follows when it was the end.
struct DeathCause {
  GameOverReason gameOverReason = GameOverReason::NONE;
  Hit hit{};
};

class Hits {
 public:
  using BoxRefs = std::vector<Ref<BoxBase>>;
  using Colliders = std::vector<Ref<Collider>>;

  explicit Hits(GameController& game) : game_(game) {}

  // ---- which note. A touch may come anywhere along the lane ----
  BoxRefs GetBoxTouched(const Press& press, bool longOnly) const;  // the best one first
  bool IsBoxPassTouchArea(const BoxBase& note) const;
  bool IsBoxTouchLine(const BoxBase& note) const;

  // ---- the way of a hit ----
  void Take(BoxBase& note, float songTime);  // by hands, or by whoever sings by himself
  void End(BoxBase& note);                   // a long one, to its end or not
  void Miss(BoxBase& note);
  void HandleTouch(const Press& press, bool hasTaken, bool moved);  // also one that took no note

  // ---- its steps, as far as ways to play replace them ----
  void TruePressButton(bool isOpponent);
  void HandleTouchSuccessNote(const Hit& hit);
  void MissPressButton(const Hit& hit);
  void MissNote(const Hit& hit);
  void ProcessMiss(const Hit& hit);

  std::string lastHitNoteTag;  // whoever sang that note answers for a wrong press
  DeathCause deathCause;

  // ---- things on the screen that keep touches from the notes behind them ----
  Colliders touchDownBlockers;  // until the last finger has lifted
  void PushObjectPreventTouchDown(const Ref<Collider>& collider);
  static bool IsPointInColliders(const Colliders& colliders, Vec2 point);

  void AutoPlay();
  void StopAutoPlay() { SetAutoPlay(false); }

 private:
  static bool IsTouchInBoxArea(Vec2 position, const BoxBase& note);
  bool IsTouchOnBox(Vec2 position, const BoxBase& note) const;
  bool HasMissedNoteInTouchArea(const Board& board) const;
  void SetVoices(float volume);
  void SetAutoPlay(bool on);

  GameController& game_;
};

}  // namespace quorvel
