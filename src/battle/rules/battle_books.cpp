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

// The next visit to the lobby takes them, with all that is still owed for earlier battles. Answers under
// which name that is written down.
static std::string Owe(const std::string& reason, const std::string& song) {
  const int crowns = MainStorage::GetAbandonedGameCrownPenalty() + Penalty();
  const std::string name = Key(reason, "_", DateTime::UtcNow().SinceYear1().count());
  MainStorage::SaveAbandonedGame(name, crowns, song);
  return name;
}

static void OweLoss(const std::string& song) {
  const std::string game = Owe("lose", song);
  DebugLog::Log("Failed to send lose song request. Saved game information for next login: ", game,
                ", song: ", song, ", penalty: ", Penalty());
}

// A stand-in for a server knows of no trophies.
static void Take(const BattleResultResponse& answer) {
  if (answer.totalTrophy == 0 && answer.changedTrophy == 0 && answer.level == 0) return;
  Jov::Online::Player& player = *BattleGameConfiguration::Instance().Player;
  player.playerTrophy.totalTrophy = answer.totalTrophy;
  player.level = answer.level;
}

static void Count(const std::string& song, const char* outcome, float accuracy) {
  const int trophies = BattleGameConfiguration::Instance().Player->TotalTrophy();
  Analytics::SendDesignEvent("BattleGameController:" + song + ":" + outcome, accuracy);
  Analytics::SendDesignEvent(Key("BattleGameController:", trophies, ":", song, "_", outcome), accuracy);
}

// ==== the song is over ====

void BattleBooks::Settle(BattleEnd end, const SongTrophy& song, Told then) {
  if (std::exchange(isClosed_, true)) return;
  if (end.outcome == BattleOutcome::DRAW) ApplicationServerHost::Server().SaveSong(song);
  if (end.outcome == BattleOutcome::DRAW || !battle_.CountsForTrophies()) return then(end);
  end.outcome == BattleOutcome::WIN ? Win(end, song, then) : Lose(end, song, then);
}

void BattleBooks::Win(BattleEnd end, const SongTrophy& song, const Told& then) const {
  Log("Battle - SendWinSongRequest");
  auto earn = [=](const BattleResultResponse& answer) mutable {
    Count(song.songId, "Win", song.accuracy);
    Take(answer);
    end.coinBonus = GameConfig.Online.WIN_SONG_COIN;
    Wallet::Earn({Currency::coin, end.coinBonus}, "battle");
    end.coin = PlayerTrophy::Coin();
    end.trophies = answer.changedTrophy;
    then(end);
  };
  ApplicationServerHost::Server().WinSong(song, earn, [then] { then({}); });
}

void BattleBooks::Lose(BattleEnd end, const SongTrophy& song, const Told& then) const {
  auto pay = [=](const BattleResultResponse& answer) mutable {
    Count(song.songId, "Lose", song.accuracy);
    Take(answer);
    end.trophies = std::abs(answer.changedTrophy);
    then(end);
  };
  auto fail = [=, isAtStake = IsAtStake()] {
    isAtStake ? OweLoss(song.songId)
              : DebugLog::Log(
                    "Failed to send lose song request for invitation match - no crown penalty will "
                    "be applied.");
    then({});
  };
  ApplicationServerHost::Server().LoseSong(song, pay, fail);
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
  IApplicationServer& server = ApplicationServerHost::Server();
  if (!battle_.GameId.empty())
    server.MatchMaking.QuitGame(battle_.GameId, BattleGameConfiguration::PlayerId());
  if (!IsAtStake()) return;
  auto pay = [](const BattleResultResponse& answer) {
    Take(answer);
    const int crowns = std::abs(answer.changedTrophy);
    DebugLog::Log("Applied crown penalty of ", crowns, ". New trophy count: ", answer.totalTrophy);
    if (crowns != 0)
      ToastManager::Instance().showToast(
          Translated("You left a multiplayer game. {0} crowns have been deducted.", crowns));
  };
  server.LoseSong(LeftSong(), pay, [song = songId_] {
    Owe("left", song);
    DebugLog::Log("Failed to apply crown penalty immediately. Will apply on next login.");
  });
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
