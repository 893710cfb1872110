// Asks the older service for its banners. Those of weeks that this game does not have yet become pages behind
// the last week of the story; others have their places on screens (ui/popups/banner_ads.h).
#pragma once
#include "ads/banner_data.h"
#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace quorvel {

class WeekBanners : public Component {
  void Started() override;
  void Ask();
  Routine Load();

  FIELDS(WeekBanners, Component)
};

}  // namespace quorvel
