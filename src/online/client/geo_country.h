// Where the player's device is.
#pragma once
#include <functional>
#include <string>

#include "engine/objects/routine.h"

namespace quorvel {

struct GeoCountry {
  // Nobody is asked yet.
  static engine::Routine GetCurrentGeoCountry(
      std::function<void(bool ok, std::string countryCode)> callback) {
    callback(false, "");
    co_return;
  }
};

}  // namespace quorvel
