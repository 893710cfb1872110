#include "online/client/battle_game_configuration.h"

#include "catalogue/level_controller.h"
#include "core/debug_log.h"
#include "core/modes.h"
#include "engine/objects/json.h"
#include "online/client/application_server_records.h"

namespace quorvel {

REGISTER(BattleGameConfiguration)

Difficulty Battle::GetFoeDifficulty() const {
  if (auto bot = std::dynamic_pointer_cast<FakeFoe>(Foe)) return bot->difficulty;
  if (auto found = std::dynamic_pointer_cast<FoundFoe>(Foe)) return found->difficulty;
  return Difficulty::normal;
}

void BattleGameConfiguration::Created() {
  Singleton::Created();
  Player = std::make_shared<OfflinePlayer>();
  Player->Initialize();
  DebugLog::Log("BattleGameConfiguration: Initialized OfflinePlayer");
}

void BattleGameConfiguration::FillUnlockWeekCollection() {
  GetWeekDetailResponse known;
  FromDamagedJson(known.Class(), &known, GameConfig.Online.WEEK_CONFIGURATION,
                  [](const std::string& fault) { LogError("the weeks of battles: " + fault); });
  UnlockWeeks.unlockWeeks = std::move(known.weeks);
  Log("FillUnlockWeekCollection: " + ToJson(UnlockWeeks));
}

Play BattleGameConfiguration::MakePlay(SongPtr song, Difficulty difficulty) const {
  return {.song = std::move(song),
          .mode = GameMode::Online,
          .difficulty = difficulty,
          .isSwapCharacter = IsSwapCharacter,
          .errand = std::make_shared<Battle>(*this)};
}

void BattleGameConfiguration::ResetMatch() {
  Foe = nullptr;
  GameId.clear();
  IsInvitationMatch = false;
}

bool Jov::Online::Player::IsUnlockedWeek(int week) const {
  const auto isOpen = [week](GameMode mode) {
    return LevelController::ins && LevelController::ins->weeks.IsWeekUnlocked(mode, week);
  };
  if (isOpen(GameMode::StoryMode) || isOpen(GameMode::Online)) return true;
  const auto& prices = BattleGameConfiguration::Instance().UnlockWeeks.unlockWeeks;
  const auto price = std::ranges::find(prices, week, &UnlockWeek::number);
  return price != prices.end() && TotalTrophy() >= price->trophy;
}

}  // namespace quorvel
