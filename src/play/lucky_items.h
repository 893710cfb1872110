// Items that fly by during a song and help whoever catches them. The interface around the song shows them.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/reflect.h"
#include "engine/objects/shapes.h"

namespace quorvel {

ENUM(LuckyItemType, LuckyStar, LuckyStarItemBoost)

class Board;

class LuckyItems {
 public:
  static inline Ref<LuckyItems> ins;  // none in most ways to play
  static inline bool exist = false;   // says whoever shows them; otherwise nobody is offered one

  virtual ~LuckyItems() = default;
  virtual void GenerateLuckyItem(LuckyItemType kind) = 0;           // when it is time for one
  virtual bool HandleTouch(Vec2 position, const Board& board) = 0;  // whether one was caught
  virtual float GetScoreBoost() const = 0;
  virtual bool IsNotLoseHpWhenTouchWrong() const = 0;
  virtual bool IsNotLoseHpWhenMissNote() const = 0;
};

}  // namespace quorvel
