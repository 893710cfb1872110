// What a battle brings and costs. Whichever way it ends, that is booked once.
#pragma once
#include "battle/rules/unheard_battles.h"

namespace quorvel {

class BattleBooks {
 public:
  BattleBooks(const Battle& battle, std::string songId)
      : battle_(battle),
        songId_(std::move(songId)),
        room_(battle.GameId.empty() ? NewUniqueId() : battle.GameId) {}

  // ---- its end ----
  using Told = ThenTake<BattleEnd>;
  void Settle(BattleEnd end, SongTrophy song, Told then);
  void Leave();    // before its end
  void Forgive();  // the foe has gone: the player may, too

  // ---- the game is hidden, and seen again ----
  void GoAway();
  bool ComeBack(double secondsAway);  // false: it was too late

  static std::string TellWhatWasOwed(int crowns);  // and has been paid now

 private:
  void NoteLeaving() const;  // in the log
  void Excuse();             // whoever has gone away
  bool IsAtStake() const { return !battle_.IsTrainerMatch() && !battle_.IsInvitationMatch; }
  SongTrophy LeftSong() const;

  Battle battle_;
  const std::string songId_, room_;
  bool isClosed_ = false;
  int owedWhileAway_ = 0;
};

}  // namespace quorvel
