/*
 * Settles what a battle earns or costs, once for each battle. Settle, Leave and Forgive each close
 * the books through isClosed_, and whichever comes first wins. While the game is hidden, GoAway
 * writes a penalty into storage in advance, and ComeBack, Leave or Forgive takes it out again
 * through Excuse. Wins and losses go to the server through UnheardBattles.
 */
#include "battle/rules/battle_books.h"

#include "ads/analytics.h"
#include "core/debug_log.h"
#include "core/texts/text_translator.h"
#include "core/values/main_storage.h"
#include "economy/wallet.h"
#include "ui/popups/toast_manager.h"

namespace quorvel {

// ==== who pays what ====

static int Penalty() {
  // A setting of 0 or less falls back to 5, so leaving never comes free.
  const int crowns = GameConfig.Online.QUIT_GAME_CROWN_PENALTY;
  return crowns < 1 ? 5 : crowns;
}

// The next visit to the lobby takes them, with all that is still owed for earlier battles. Answers under
// which name that is written down.
static std::string Owe(const char* reason, const std::string& song) {
  // The new record carries the old debt along: with 5 owed and a penalty of 5 it says 10. The time
  // in the name tells one record from another.
  const int crowns = MainStorage::GetAbandonedGameCrownPenalty() + Penalty();
  const std::string name = Key(std::string(reason), "_", DateTime::UtcNow().SinceYear1().count());
  MainStorage::SaveAbandonedGame(name, crowns, song);
  return name;
}

// Earlier versions owed lost battles, too.
std::string BattleBooks::TellWhatWasOwed(int crowns) {
  const bool isLost = MainStorage::GetAbandonedGameId().starts_with("lose");
  return Translated(isLost ? "A battle that you lost has been counted. Trophies lost: {0}"
                           : "You left a multiplayer game. {0} crowns have been deducted.",
                    crowns);
}

static void Count(const SongTrophy& song, const char* outcome) {
  const int trophies = BattleGameConfiguration::Instance().Player->TotalTrophy();
  // Sent twice, once by song alone and once with the trophy total in the name.
  Analytics::SendDesignEvent("BattleGameController:" + song.songId + ":" + outcome, song.accuracy);
  Analytics::SendDesignEvent(Key("BattleGameController:", trophies, ":", song.songId, "_", outcome),
                             song.accuracy);
}

// ==== the song is over ====

// Coins come at once, trophies when the server says how many.
void BattleBooks::Settle(BattleEnd end, SongTrophy song, Told then) {
  // Once the books are closed, then is not called at all.
  if (std::exchange(isClosed_, true)) return;
  song.roomId = room_;
  if (end.outcome == BattleOutcome::DRAW) ApplicationServerHost::Server().SaveSong(song);
  // A draw, or a battle without trophies, is answered at once and brings neither coins nor a
  // result for the server.
  if (end.outcome == BattleOutcome::DRAW || !battle_.CountsForTrophies()) return then(end);
  const bool isWon = end.outcome == BattleOutcome::WIN;
  if (isWon) {
    Log("Battle - SendWinSongRequest");
    end.coinBonus = GameConfig.Online.WIN_SONG_COIN;
    Wallet::Earn({Currency::coin, end.coinBonus}, "battle");
    // Read after the earning, so that the bonus is in it.
    end.coin = PlayerTrophy::Coin();
  }
  Count(song, isWon ? "Win" : "Lose");
  // Captures copies, because the answer may come after Settle has returned. A change of -12 is
  // passed on as 12; the outcome tells which way it went.
  const auto tell = [=](const BattleResultResponse& answer) {
    BattleEnd counted = end;
    counted.trophies = std::abs(answer.changedTrophy);
    then(counted);
  };
  // If the result does not get through, the end is still told, marked as not counted.
  UnheardBattles::Tell(isWon, song, tell, [=] {
    BattleEnd uncounted = end;
    uncounted.isCounted = false;
    then(uncounted);
  });
}

// ==== the player goes before that ====

SongTrophy BattleBooks::LeftSong() const {
  // Accuracy is not set, since the song was not finished.
  SongTrophy song;
  song.songId = songId_;
  song.roomId = room_;
  song.playerId = BattleGameConfiguration::PlayerId();
  song.difficulty = battle_.GetFoeDifficulty();
  song.character = battle_.IsSwapCharacter;
  return song;
}

void BattleBooks::NoteLeaving() const {
  // Writes to the log and changes nothing; Leave does the charging.
  const std::string& game = battle_.GameId;
  if (battle_.IsInvitationMatch)
    DebugLog::Log("Player quit live invitation match: ", game, ". No crown penalty applied.");
  else if (!game.empty())
    DebugLog::Log("Player quit live game: ", game, ". Crown penalty applied.");
  else if (IsAtStake())
    DebugLog::Log("Player quit game against FakeFoe. Crown penalty applied.");
}

void BattleBooks::Leave() {
  if (std::exchange(isClosed_, true)) return;
  // Takes back a penalty noted while the game was hidden before Owe adds one for leaving.
  // Otherwise the same battle would be charged twice.
  Excuse();
  NoteLeaving();
  const bool isLive = !battle_.GameId.empty();
  // The server hears of it even if nothing is at stake, because another player is in the game.
  if (isLive)
    ApplicationServerHost::Server().MatchMaking.QuitGame(battle_.GameId, BattleGameConfiguration::PlayerId());
  if (!IsAtStake()) return;
  if (isLive) Owe("left", songId_);  // besides the loss: somebody was let down
  const auto pay = [](const BattleResultResponse& answer) {
    const int crowns = std::abs(answer.changedTrophy);
    DebugLog::Log("Applied crown penalty of ", crowns, ". New trophy count: ", answer.totalTrophy);
    if (crowns != 0) ToastTranslated("This battle counts as lost. Trophies lost: {0}", crowns);
  };
  UnheardBattles::Tell(false, LeftSong(), pay, [] {
    DebugLog::Log("Failed to apply crown penalty immediately. Will apply on next login.");
  });
}

void BattleBooks::Forgive() {
  // Closes the books and lifts the penalty for being away, without reporting a loss.
  if (!std::exchange(isClosed_, true)) Excuse();
}

// ==== hidden ====

// Whoever does not come back pays for it, also when the game ends meanwhile.
void BattleBooks::GoAway() {
  // Hiding again before the first penalty is settled adds no second one.
  if (isClosed_ || owedWhileAway_ > 0) return;
  if (battle_.IsInvitationMatch)
    DebugLog::Log("Player paused invitation match - no crown penalty will be applied.");
  if (!IsAtStake()) return;
  owedWhileAway_ = Penalty();
  const std::string game = Owe("away", songId_), kind = battle_.GameId.empty() ? "FakeFoe" : "live";
  DebugLog::Log("Player paused ", kind, " game: ", game, ", song: ", songId_, ". Crown penalty of ",
                owedWhileAway_, " will be applied if not resumed.");
}

void BattleBooks::Excuse() {
  // Settles this battle's amount and leaves older debts standing. The exchange sets it to 0, so a
  // second call does nothing.
  if (owedWhileAway_ > 0) MainStorage::SettleAbandonedGame(std::exchange(owedWhileAway_, 0));
}

bool BattleBooks::ComeBack(double secondsAway) {
  if (isClosed_) return true;
  // Coming back exactly at the limit is still in time. With a limit of 30 seconds, 30 goes on and
  // 31 closes the books.
  isClosed_ = secondsAway > GameConfig.Online.PAUSE_GAME_TIMEOUT_SECONDS;
  if (owedWhileAway_ > 0)
    DebugLog::Log(isClosed_ ? "Player didn't return in time. Crown penalty will be applied on next login."
                            : "Player returned in time. Clearing abandoned game information.");
  // After a late return the debt stays in storage, and the closed books keep Settle and Leave from
  // charging again. The result tells whether the battle may go on.
  if (!isClosed_) Excuse();
  return !isClosed_;
}

}  // namespace quorvel
