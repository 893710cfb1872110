#include "battle/rules/battle_books.h"

#include "ads/analytics.h"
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

// The next visit to the lobby takes them, with all that is still owed for earlier battles.
static void Owe(const std::string& reason, const std::string& song) {
  const int crowns = MainStorage::GetAbandonedGameCrownPenalty() + Penalty();
  MainStorage::SaveAbandonedGame(Key(reason, "_", DateTime::UtcNow().SinceYear1().count()), crowns, song);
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
    if (isAtStake) Owe("lose", song.songId);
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

void BattleBooks::Leave() {
  if (std::exchange(isClosed_, true)) return;
  Excuse();
  IApplicationServer& server = ApplicationServerHost::Server();
  if (!battle_.GameId.empty())
    server.MatchMaking.QuitGame(battle_.GameId, BattleGameConfiguration::PlayerId());
  if (!IsAtStake()) return;
  auto pay = [](const BattleResultResponse& answer) {
    Take(answer);
    if (answer.changedTrophy != 0)
      ToastManager::Instance().showToast(Translated(
          "You left a multiplayer game. {0} crowns have been deducted.", std::abs(answer.changedTrophy)));
  };
  server.LoseSong(LeftSong(), pay, [song = songId_] { Owe("left", song); });
}

void BattleBooks::Forgive() {
  if (!std::exchange(isClosed_, true)) Excuse();
}

// ==== hidden ====

// Whoever does not come back pays for it, also when the game ends meanwhile.
void BattleBooks::GoAway() {
  if (isClosed_ || owedWhileAway_ > 0 || !IsAtStake()) return;
  owedWhileAway_ = Penalty();
  Owe("away", songId_);
}

void BattleBooks::Excuse() {
  if (owedWhileAway_ > 0) MainStorage::SettleAbandonedGame(std::exchange(owedWhileAway_, 0));
}

bool BattleBooks::ComeBack(double secondsAway) {
  if (isClosed_) return true;
  isClosed_ = secondsAway > GameConfig.Online.PAUSE_GAME_TIMEOUT_SECONDS;
  if (!isClosed_) Excuse();
  return !isClosed_;
}

}  // namespace quorvel
