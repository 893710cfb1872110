// Help for a song that was lost and is sung again: a boost from the player's stock, or one for an ad.
#pragma once
#include <functional>
#include <vector>

#include "economy/active_boosts.h"

namespace quorvel {

class BoostOffer {
 public:
  // Any one that the player could have and that makes the song easier. However it is answered, the song
  // follows; at once if there is none.
  static void Show(std::function<void()> goOn);

 private:
  static std::vector<BoostType> Possible();
  static void ShowBoostItemAutoUse(BoostType boost, std::function<void()> goOn);
  static void Use(BoostType boost, const std::function<void()>& goOn);
};

}  // namespace quorvel
