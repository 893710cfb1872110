// What a battle brings and costs. Whichever way it ends, that is booked once.
#pragma once
#include "online/client/application_server.h"

namespace quorvel {

class BattleBooks {
 public:
  BattleBooks(const Battle& battle, std::string songId) : battle_(battle), songId_(std::move(songId)) {}

  // ---- its end ----
  // None: the server did not answer, so there is nothing to tell of.
  using Told = std::function<void(std::optional<BattleEnd>)>;
  void Settle(BattleEnd end, const SongTrophy& song, Told then);
  void Leave();    // before its end
  void Forgive();  // the foe has gone: the player may, too

  // ---- the game is hidden, and seen again ----
  void GoAway();
  bool ComeBack(double secondsAway);  // false: it was too late

 private:
  void NoteLeaving() const;  // in the log
  void Excuse();             // whoever has gone away
  bool IsAtStake() const { return !battle_.IsTrainerMatch() && !battle_.IsInvitationMatch; }
  void Win(BattleEnd end, const SongTrophy& song, const Told& then) const;
  void Lose(BattleEnd end, const SongTrophy& song, const Told& then) const;
  SongTrophy LeftSong() const;

  Battle battle_;
  std::string songId_;
  bool isClosed_ = false;
  int owedWhileAway_ = 0;
};

}  // namespace quorvel
