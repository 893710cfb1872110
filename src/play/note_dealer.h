// Hands out the notes of the chart as their time comes, each on the side whose it is in this play.
#pragma once
#include <cmath>

#include "charts/note.h"

namespace quorvel {

class GameController;

class NoteDealer {
 public:
  explicit NoteDealer(GameController& game) : game_(game) {}

  NotePtr Next(float until);  // the first that is due by then and was not handed out yet; none: there is none
  bool IsPlayers(const BoxBaseData& note) const;   // in this play, whether it was handed out or not
  int CountPlayers(float until = INFINITY) const;  // in the part of the song that is played

 private:
  bool IsSwapped() const;
  bool IsForPlay(BoxBaseData& note) const;
  GameController& game_;
};

}  // namespace quorvel
