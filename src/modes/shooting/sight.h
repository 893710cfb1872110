// What a gun hits: the notes in its sight, all of them at once.
#pragma once
#include "charts/note.h"
#include "engine/objects/shapes.h"

namespace quorvel {

// Where a note is. Its length goes upwards.
struct NoteInSight {
  Vec2 at;
  float length = 0;
};

// How far around a note, and how long before its line, is forgiven at this speed.
float SightTolerance(float factor, float speed);

bool IsSightOnNote(Vec2 sight, const NoteInSight& note, float tolerance);
bool IsSightNearNote(Vec2 sight, const NoteInSight& note, float tolerance);

// A sight hits where it stops, not what it sweeps over: a hand that swings to and fro without looking would
// meet every note.
class SightRest {
 public:
  void Follow(float x, float seconds);  // in each frame
  void Begin() { since_ = 1; }          // at once, as a key takes it to its lane
  bool IsThere() const;

 private:
  float at_ = 0, since_ = 0;
};

// Lanes have a finger each, and a gun has one sight. Whatever comes together moves next to each other, or
// next to what is still held, so that a sight between two lanes has it all.
void BringTogether(const Notes& notes, bool isPlayersSide);

}  // namespace quorvel
