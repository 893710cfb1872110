// The older service also promotes weeks that this game does not have yet. They become pages behind the last
// week of the story.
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
