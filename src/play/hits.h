// The way of a hit: all that follows when a note is met or missed, whatever the way to play.
#pragma once
#include <string>
#include <vector>

#include "core/quorvel.h"
#include "engine/widgets/collider.h"

namespace quorvel {

class GameController;
struct Hit;

class Hits {
 public:
  using Colliders = std::vector<Ref<Collider>>;

  explicit Hits(GameController& game) : game_(game) {}

  // ---- what has become of a note. The judgement of a hit is known by then ----
  void Take(Hit hit);         // somebody has met it
  void Sing(const Hit& hit);  // it needs nobody's hands
  void End(Hit hit);          // a long one, to its end or not
  void Miss(Hit hit);
  void PressWrong(Hit hit);  // there was none

  // ---- the steps of it, as far as ways to play replace them ----
  void TruePressButton(bool isOpponent);
  void HandleTouchSuccessNote(const Hit& hit);
  void SingNote(const Hit& hit);
  void MissPressButton(const Hit& hit);
  void MissNote(const Hit& hit);
  void ProcessMiss(const Hit& hit);

  std::string lastHitNoteTag;  // whoever sang that note answers for a wrong press
  bool forgivesSlips = false;  // as "Ghost Tap" does

  // ---- things on the screen that keep touches from whatever lies behind them ----
  Colliders touchDownBlockers;  // until the last finger has lifted
  void PushObjectPreventTouchDown(const Ref<Collider>& collider);
  void RemoveObjectPreventTouchDown(const Ref<Collider>& collider) {
    std::erase(touchDownBlockers, collider);
  }
  static bool IsPointInColliders(const Colliders& colliders, Vec2 point);

  void AutoPlay();
  void StopAutoPlay() { SetAutoPlay(false); }

 private:
  void Feel(const Hit& hit);
  bool IsForgiven() const;
  void SetVoices(float volume);
  void SetAutoPlay(bool on);

  GameController& game_;
  int wrongPresses_ = 0;  // since the last hit
};

}  // namespace quorvel
