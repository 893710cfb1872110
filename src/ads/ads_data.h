// The ids under which an advertising service knows our places for ads. The game brings some along, and remote
// ones take their place.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/reflect.h"

namespace quorvel {

struct AdsData : Record {
  std::string reward_video_id, reward_full_id;                        // of ads that players ask for
  std::string full_id, banner_id, banner_no_refresh_id, open_ads_id;  // of those that never show
  std::string MEDIATION_ADS_ID;                                       // our key at a service that chooses
  std::string reward_place, full_place, banner_place;                 // as that one names them

  static AdsData Get();  // the first time, as the game brings it along

  FIELDS(AdsData, Record, reward_video_id, reward_full_id, full_id, banner_id, banner_no_refresh_id,
         open_ads_id, MEDIATION_ADS_ID, reward_place, full_place, banner_place)
};

}  // namespace quorvel
