// What the game knows of its player: the energy for songs of events, the picture that others see, the songs
// that were sung most, and what of it is told to a server.
#pragma once
#include <filesystem>

#include "content/item_master.h"
#include "core/servers/application_client.h"
#include "core/singleton.h"
#include "core/values/player_data.h"
#include "engine/widgets/image.h"
#include "online/client/player_pp_system.h"

namespace quorvel {

struct EventPlayStatus {
  bool canPlay = true;
  int count = 0, required = 0;
  int secondsUntilEnough = 0;
};

class PlayerInfoController : public Singleton<PlayerInfoController> {
 public:
  // ---- energy: one item comes back every few minutes, whether the game runs or not ----
  static int GetTimeRefillEnergyItem() { return GameConfig.ENERGY_ITEM_REFILL_TIME; }  // seconds
  static int GetMaxNumEnergyItemBoostRatio() { return GameConfig.ENERGY_ITEM_MAX_NUM_RATIO; }
  static int GetMaxNum(const ItemMaster& item) { return item.maxNum * GetMaxNumEnergyItemBoostRatio(); }
  static void CheckAndRefillItem(const ItemMaster& item);
  static EventPlayStatus GetEventPlayStatus(const ItemMaster& item, int required);
  bool UseItem(const ItemMaster& item, int count);  // false: there are too few, and all of them stay

  // Counts the item up until there is no more to come, once a second, for whoever shows it.
  void StartItemRefillTimer(const ItemMaster& item);
  using OnItemUpdate = std::function<void(int count, int secondsToFull)>;
  void RegisterItemUpdateCallback(Id item, Ref<Component> host, OnItemUpdate callback);
  void UnregisterItemUpdateCallback(Id item, Ref<Component> host);

  // ---- the player's picture: a singer's head, or one of the player's own, which lies on a server ----
  static void GetAvatarIcon(const std::string& avatarId, Image& into);  // shows as soon as it is there
  static std::filesystem::path MakeCustomAvatarPath(const std::string& avatarId);  // empty for none of ours

  // ---- how often each song was sung ----
  static void CountTimePlaySong(const std::string& songId);
  static ListPlayerPPData GetNumTimePlaySongData();
  static void SetListTimePlaySongData(const ListPlayerPPData& counts);
  static std::optional<PlayerPPData> GetSongPlayMost() { return GetNumTimePlaySongData().GetBest(); }

  // ---- what others see ----
  static std::vector<PlayerInfoRowData> GetPlayerInfo();  // of this player, without asking a server
  static void CountSinger(PlayerInfoRowType role,
                          const std::string& id);  // whom the player has chosen, again
  static bool IsPlayerInfoCloudEnable() { return GameConfig.PLAYER_INFO_CLOUD_ENABLE > 0; }
  void CheckAndUpdatePlayerInfoCloud(const std::string& table);  // with the performance points of that table

 private:
  struct Counter {
    Event<int, int> changed;
    RoutineHandle refill;
  };
  Routine Refill(ItemMaster item);
  std::map<std::string, Counter> counters;  // by the item's id

  bool IsUpdatePlayerInfoToCloud = false;  // once in each run

  FIELDS(PlayerInfoController, Component)
};

}  // namespace quorvel
