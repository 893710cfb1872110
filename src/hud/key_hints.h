// Which keys play the lanes, where there is no touch screen. New players are told at the beginning of a song,
// and two at one keyboard always. Lessons point at the key that is wanted.
#pragma once
#include "hud/first_hint.h"

namespace quorvel {

class KeyHints : public FirstHint {
 public:
  void Ask(int lane);  // its key pulses
  void EndAsking();

 private:
  void Started() override;
  void Place() override;
  bool IsForOpponent() const override;
  Vec2 BesideScore(const Object& cap, Vec2 place) const;

  std::vector<Ref<Object>> caps;  // of the lanes, each with a label "Text"
  int board = 0;                  // among those that are played: the second one has the second player's keys
  Ref<Object> score;              // which they must not cover, however high it gets

  float distance = 0.95f;  // from the targets, on the side where no notes come from

  FIELDS(KeyHints, FirstHint, caps, board, score, distance)
};

}  // namespace quorvel
