// How the lanes answer what is pressed: their targets move, and a perfect hit splashes.
#pragma once
#include <string>

#include "core/object_pool.h"

namespace quorvel {

class Board;
class BoxBase;
class LaneGameController;
class TouchEffect;

class LaneAnswers {
 public:
  explicit LaneAnswers(LaneGameController& game) : game_(game) {}

  void PlayTouchAnim(const Board& board, int lane);
  void PlayTouchAnimMiss(const Board& board, int lane);
  void StartLoopTouchAnim(const Board& board, int lane);
  void StopLoopTouchAnime(const Board& board, int lane);

  // ---- splashes. One that is remembered shows what becomes of the hold that it began ----
  void addTouchEffect(const BoxBase& note, bool remember);
  void StartLoopTouchEffect(const Board& board, int lane);
  void StopLoopTouchEffect(const Board& board, int lane);
  void ForgetSplashes() { touchEffectPoolHash.Clear(); }  // another stage may call its own by the same name
  // For a song, so that no hit of such a note has to wait for them.
  void Prepare(const BoxBase& note, const std::string& tag, bool isLong);

 private:
  Ref<TouchEffect> LookFor(const BoxBase& note) const;
  ObjectPool& GetTouchEffectPool(const TouchEffect& look);
  void Forget(const TouchEffect& splash);

  LaneGameController& game_;
  ObjectPools touchEffectPoolHash;
};

}  // namespace quorvel
