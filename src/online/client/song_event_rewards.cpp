// What singing a song of an event earns, and how the server pays it.
#include <set>

#include "core/values/main_storage.h"
#include "online/client/application_server.h"
#include "online/client/cloud_resource.h"
#include "online/client/resource_catalog_cache.h"

namespace quorvel {

// Nothing is paid until Grant is called. The trophies that the server answers with are dropped
// here; the caller learns only that it worked.
SongEventReward CoinSongEventReward(int amount) {
  auto grant = [amount](const Then& onSuccess, const Then& onFailed) {
    CheatCoinRequest request;
    request.playerId = BattleGameConfiguration::PlayerId();
    request.coin = amount;
    ApplicationServerHost::Server().CheatCoin(
        request, [onSuccess](const PlayerTrophy&) { onSuccess(); }, onFailed);
  };
  return {.Label = std::to_string(amount), .Grant = grant, .isCoins = true};
}

static SongEventReward CharacterSongEventReward(const SongCharacter& character) {
  auto grant = [character](const Then& onSuccess, const Then& onFailed) {
    const AddCharacterResourceRequest request(
        GameResources::CreateCharacter(character.characterId, character.name, true),
        BattleGameConfiguration::PlayerId());
    auto take = [=](const AddGameResourceResponse& answer) {
      // An answer may arrive and still refuse. Then the character is not won on this device and
      // the prize counts as missed.
      if (!answer.success) return onFailed();
      ResourceCatalogCache::Instance().Win(character);
      onSuccess();
    };
    ApplicationServerHost::Server().AddGameResource(request, take, onFailed);
  };
  return {character.name, character.avatarUrl, CloudResource(character).GetLocalAvatarPath(), grant};
}

std::vector<SongEventReward> SongEvent::Rewards() const {
  std::vector<SongEventReward> rewards;
  if (coin > 0) rewards.push_back(CoinSongEventReward(coin));
  if (!rewardCharacter.IsDefault()) rewards.push_back(CharacterSongEventReward(rewardCharacter));
  return rewards;
}

// This lives in memory only, so a prize whose answer had not come when the game closed is owed
// again after a restart.
static std::set<std::string> asked;  // songs of which a prize is on its way

// One after the other. Each is marked in the frame that pays it.
std::vector<SongEventReward> SongEvent::OwedRewards() const {
  if (!Finished() || asked.contains(identifier)) return {};
  std::vector<SongEventReward> owed = Rewards();
  // The stored number says how many prizes were paid from the front, which ties it to the order of
  // Rewards(): coins, then character. With both on offer, 1 leaves the character. The clamp keeps
  // the erase inside the list if the number is larger.
  const auto paid = std::clamp(MainStorage::GetEventSongPrizes(identifier), 0, int(owed.size()));
  owed.erase(owed.begin(), owed.begin() + paid);
  for (auto& reward : owed)
    reward.Grant = [grant = reward.Grant, song = identifier](const Then& onSuccess, const Then& onFailed) {
      // Marked before asking, because grant may answer at once; a mark set afterwards would then
      // stay.
      asked.insert(song);
      auto take = [=] {
        asked.erase(song);
        // The number goes up before onSuccess, so that a caller who asks for OwedRewards() there
        // gets the next prize and not this one again.
        MainStorage::SetEventSongPrizes(song, MainStorage::GetEventSongPrizes(song) + 1);
        onSuccess();
      };
      auto miss = [=] {
        asked.erase(song);
        onFailed();
      };
      grant(take, miss);
    };
  return owed;
}

}  // namespace quorvel
