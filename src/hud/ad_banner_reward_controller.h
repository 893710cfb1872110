// In a paused song: a lucky star for whoever takes a break. It comes once in a song, where stars help at all.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace quorvel {

class AdBannerRewardController : public Component {
 public:
  void Offer();

 private:
  void Enabled() override;

  Ref<Object> button;  // hides when there is nothing to offer

  FIELDS(AdBannerRewardController, Component, button)
};

}  // namespace quorvel
