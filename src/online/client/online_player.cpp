#include "online/client/online_player.h"

#include "catalogue/level_controller.h"
#include "core/debug_log.h"
#include "core/values/game_player.h"
#include "economy/wallet.h"

namespace quorvel {

int PlayerTrophy::Coin() { return Wallet::Has(Currency::coin); }

int PlayerTrophy::MaxWeek() const {
  if (!LevelController::ins) {
    DebugLog::Log("PlayerTrophy.MaxWeek: LevelController.ins is null, returning default maxWeek value");
    return std::max(1, maxWeek);
  }
  const Weeks& weeks = LevelController::ins->weeks;
  const int open = std::max({1, maxWeek, weeks.GetMaxWeekUnlocked(GameMode::StoryMode)});
  return std::min(open, weeks.GetMaxWeekLocal());
}

std::string BattleGameConfiguration::PlayerId() {
  return Player ? Player->playerId : GamePlayer::CachedDeviceId();
}

}  // namespace quorvel
