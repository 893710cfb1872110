// What a battle brings and costs. Whichever way it ends, that is booked once.
#pragma once
#include "online/client/application_server.h"

namespace quorvel {

class BattleBooks {
 public:
  BattleBooks(const Battle& battle, std::string songId) : battle_(battle), songId_(std::move(songId)) {}

  // ---- its end ----
  using Told = ThenTake<BattleEnd>;
  void Settle(BattleEnd end, const SongTrophy& song, Told then);
  void Leave();    // before its end
  void Forgive();  // the foe has gone: the player may, too

  // ---- the game is hidden, and seen again ----
  void GoAway();
  bool ComeBack(double secondsAway);  // false: it was too late

  // ---- what the server makes of it, however late ----
  static bool AreOpen() { return unanswered_ > 0; }  // until then nobody knows how many trophies there are
  static inline Event<> closed;
  static std::string TellWhatWasOwed(int crowns);  // and has been paid now

 private:
  void NoteLeaving() const;  // in the log
  void Excuse();             // whoever has gone away
  bool IsAtStake() const { return !battle_.IsTrainerMatch() && !battle_.IsInvitationMatch; }
  void Win(BattleEnd end, const SongTrophy& song, const Told& then) const;
  void Lose(BattleEnd end, const SongTrophy& song, const Told& then) const;
  void BookLoss(const char* reason, const SongTrophy& song, const ThenTake<BattleResultResponse>& then,
                const Then& onFailed) const;
  using Question = ServerCall<BattleResultResponse(SongTrophy)>;
  static void Ask(const Question& question, const SongTrophy& song,
                  const ThenTake<BattleResultResponse>& take, const Then& onFailed);
  SongTrophy LeftSong() const;

  static inline int unanswered_ = 0;

  Battle battle_;
  std::string songId_;
  bool isClosed_ = false;
  int owedWhileAway_ = 0;
};

}  // namespace quorvel
