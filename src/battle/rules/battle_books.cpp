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
  const int crowns = GameConfig.Online.QUIT_GAME_CROWN_PENALTY;
  return crowns < 1 ? 5 : crowns;
}

static constexpr const char* byLosing = "lose";  // the other reasons to owe crowns are "left" and "away"

// The next visit to the lobby takes them, with all that is still owed for earlier battles. Answers under
// which name that is written down: whoever has left a battle, too, has that one named.
static std::string Owe(const std::string& reason, const std::string& song) {
  const std::string before = MainStorage::GetAbandonedGameId();
  const int crowns = MainStorage::GetAbandonedGameCrownPenalty() + Penalty();
  const std::string name = reason == byLosing && !before.empty()
                               ? before
                               : Key(reason, "_", DateTime::UtcNow().SinceYear1().count());
  MainStorage::SaveAbandonedGame(name, crowns, song);
  return name;
}

std::string BattleBooks::TellWhatWasOwed(int crowns) {
  const bool isLost = MainStorage::GetAbandonedGameId().starts_with(byLosing);
  return Translated(isLost ? "A battle that you lost has been counted. Trophies lost: {0}"
                           : "You left a multiplayer game. {0} crowns have been deducted.",
                    crowns);
}

// A stand-in for a server knows of no trophies.
static void Take(const BattleResultResponse& answer) {
  if (answer.totalTrophy == 0 && answer.changedTrophy == 0 && answer.level == 0) return;
  Jov::Online::Player& player = *BattleGameConfiguration::Instance().Player;
  player.playerTrophy.totalTrophy = answer.totalTrophy;
  player.level = answer.level;
}

static void Count(const SongTrophy& song, const char* outcome) {
  const int trophies = BattleGameConfiguration::Instance().Player->TotalTrophy();
  Analytics::SendDesignEvent("BattleGameController:" + song.songId + ":" + outcome, song.accuracy);
  Analytics::SendDesignEvent(Key("BattleGameController:", trophies, ":", song.songId, "_", outcome),
                             song.accuracy);
}

void BattleBooks::Ask(const Question& question, const SongTrophy& song,
                      const ThenTake<BattleResultResponse>& take, const Then& onFailed) {
  ++unanswered_;
  const auto close = [] {
    --unanswered_;
    closed();
  };
  question(
      song,
      [=](const BattleResultResponse& answer) {
        take(answer);
        close();
      },
      [=] {
        onFailed();
        close();
      });
}

// It is owed until the server has taken it, so that nobody escapes by ending the game.
void BattleBooks::BookLoss(const char* reason, const SongTrophy& song,
                           const ThenTake<BattleResultResponse>& then, const Then& onFailed) const {
  const int owed = IsAtStake() ? Penalty() : 0;
  if (owed > 0) Owe(reason, song.songId);
  const auto take = [=](const BattleResultResponse& answer) {
    if (owed > 0) MainStorage::SettleAbandonedGame(owed);
    then(answer);
  };
  Ask(ApplicationServerHost::Server().LoseSong, song, take, onFailed);
}

// ==== the song is over ====

void BattleBooks::Settle(BattleEnd end, const SongTrophy& song, Told then) {
  if (std::exchange(isClosed_, true)) return;
  if (end.outcome == BattleOutcome::DRAW) ApplicationServerHost::Server().SaveSong(song);
  if (end.outcome == BattleOutcome::DRAW || !battle_.CountsForTrophies()) return then(end);
  end.outcome == BattleOutcome::WIN ? Win(end, song, then) : Lose(end, song, then);
}

static void TellUncounted(BattleEnd end, const BattleBooks::Told& then) {
  end.isCounted = false;
  then(end);
}

void BattleBooks::Win(BattleEnd end, const SongTrophy& song, const Told& then) const {
  Log("Battle - SendWinSongRequest");
  const auto earn = [=](const BattleResultResponse& answer) {
    BattleEnd won = end;
    Count(song, "Win");
    Take(answer);
    won.coinBonus = GameConfig.Online.WIN_SONG_COIN;
    Wallet::Earn({Currency::coin, won.coinBonus}, "battle");
    won.coin = PlayerTrophy::Coin();
    won.trophies = answer.changedTrophy;
    then(won);
  };
  Ask(ApplicationServerHost::Server().WinSong, song, earn, [=] { TellUncounted(end, then); });
}

void BattleBooks::Lose(BattleEnd end, const SongTrophy& song, const Told& then) const {
  const auto pay = [=](const BattleResultResponse& answer) {
    BattleEnd lost = end;
    Count(song, "Lose");
    Take(answer);
    lost.trophies = std::abs(answer.changedTrophy);
    then(lost);
  };
  const auto fail = [=, isAtStake = IsAtStake()] {
    isAtStake
        ? DebugLog::Log("Failed to send lose song request. Saved game information for next login: ",
                        MainStorage::GetAbandonedGameId(), ", song: ", song.songId, ", penalty: ", Penalty())
        : DebugLog::Log(
              "Failed to send lose song request for invitation match - no crown penalty will "
              "be applied.");
    TellUncounted(end, then);
  };
  BookLoss(byLosing, song, pay, fail);
}

// ==== the player goes before that ====

SongTrophy BattleBooks::LeftSong() const {
  SongTrophy song;
  song.songId = songId_;
  song.playerId = BattleGameConfiguration::PlayerId();
  song.difficulty = battle_.GetFoeDifficulty();
  song.character = battle_.IsSwapCharacter;
  return song;
}

void BattleBooks::NoteLeaving() const {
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
  Excuse();
  NoteLeaving();
  const bool isLive = !battle_.GameId.empty();
  if (isLive)
    ApplicationServerHost::Server().MatchMaking.QuitGame(battle_.GameId, BattleGameConfiguration::PlayerId());
  if (!IsAtStake()) return;
  if (isLive) Owe("left", songId_);  // besides the loss: somebody was let down
  const auto pay = [](const BattleResultResponse& answer) {
    Take(answer);
    const int crowns = std::abs(answer.changedTrophy);
    DebugLog::Log("Applied crown penalty of ", crowns, ". New trophy count: ", answer.totalTrophy);
    if (crowns != 0) ToastTranslated("This battle counts as lost. Trophies lost: {0}", crowns);
  };
  BookLoss("left", LeftSong(), pay,
           [] { DebugLog::Log("Failed to apply crown penalty immediately. Will apply on next login."); });
}

void BattleBooks::Forgive() {
  if (!std::exchange(isClosed_, true)) Excuse();
}

// ==== hidden ====

// Whoever does not come back pays for it, also when the game ends meanwhile.
void BattleBooks::GoAway() {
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
  if (owedWhileAway_ > 0) MainStorage::SettleAbandonedGame(std::exchange(owedWhileAway_, 0));
}

bool BattleBooks::ComeBack(double secondsAway) {
  if (isClosed_) return true;
  isClosed_ = secondsAway > GameConfig.Online.PAUSE_GAME_TIMEOUT_SECONDS;
  if (owedWhileAway_ > 0)
    DebugLog::Log(isClosed_ ? "Player didn't return in time. Crown penalty will be applied on next login."
                            : "Player returned in time. Clearing abandoned game information.");
  if (!isClosed_) Excuse();
  return !isClosed_;
}

}  // namespace quorvel
