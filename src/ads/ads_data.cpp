/*
 * Supplies the ids of the ad places: those of the built-in file, with each remote id that is not
 * empty laid over its counterpart.
 */
#include "ads/ads_data.h"

#include "core/data/data_asset.h"
#include "core/values/game_config.h"
#include "engine/assets/assets.h"
#include "engine/objects/json.h"

namespace quorvel {

static const DataKind ids("ads/AndroidAdsData", &AdsData::Class);

static std::optional<AdsData> Read() {
  const std::string file = "ads/AndroidAdsData.json";
  return Assets::Has(file) ? FromJson<AdsData>(Assets::Read(file)) : std::nullopt;
}

AdsData AdsData::Get() {
  static std::optional<AdsData> builtIn;
  // The call that first reads the file returns it without remote ids; later calls copy it and lay
  // them over. If it cannot be read, each call tries again and fills an empty record from the
  // remote ids.
  if (!builtIn && (builtIn = Read())) return *builtIn;
  AdsData data = builtIn.value_or(AdsData());
  for (auto& [id, remote] : {std::pair(&data.reward_video_id, &GameConfig.ADMOB_REWARD_ID),
                             {&data.reward_full_id, &GameConfig.ADMOB_REWARD_FULL_ID},
                             {&data.full_id, &GameConfig.ADMOB_FULL_ID},
                             {&data.banner_id, &GameConfig.ADMOB_BANNER_ID},
                             {&data.banner_no_refresh_id, &GameConfig.ADMOB_BANNER_NO_REFRESH_ID},
                             {&data.open_ads_id, &GameConfig.ADMOB_OPEN_ADS_ID}})
    if (!remote->empty()) *id = *remote;
  return data;
}

}  // namespace quorvel
