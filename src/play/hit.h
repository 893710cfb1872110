// What becomes of a note, or of a press that meant none. It runs one way (play/hits.h): judged, counted, felt
// in health, sung and shown, told. A long note gives two hits: it is judged when it is taken, and paid by its
// length when it ends.
#pragma once
#include "catalogue/judgement.h"
#include "charts/note.h"

namespace quorvel {

struct Hit {
  enum Kind { taken, ended, missed, wrongPress } kind = taken;
  NotePtr note;  // none for a wrong press
  int lane = 0;
  bool isOpponent = false;  // whose it is
  float songTime = 0;
  float late = 0;  // seconds; below 0: too early
  Judgement judgement{};
  bool isLong = false;
  int pieces = 1, held = 0;  // of a long note: how many it consists of, and how many of them were sung
  int score = 0;             // that it brings
  int damage = 0;            // that it does, unless something protects the player
};

}  // namespace quorvel
