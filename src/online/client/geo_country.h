// Where the player's device is, and whether it is online.
#pragma once
#include <functional>
#include <string>

#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace quorvel {

struct GeoCountry {
  // "DE". Not ok, and no country: nobody is asked, or nobody knows it.
  static Routine GetCurrentGeoCountry(std::function<void(bool ok, std::string countryCode)> callback);
};

// Shows something to players in the countries of GameConfig.COUNTRY_NEED_CONTACT_ADMIN alone.
class NoticeContactAdmin : public Component {
  void Started() override;

  Ref<Object> bg;

  FIELDS(NoticeContactAdmin, Component, bg)
};

// Asks an address again and again. After several failures in a row the network counts as down, and it stops.
class NetworkConnectionStatus : public Component {
 public:
  bool isConnected = true;

  void checkNetwork(std::function<void(bool ok)> callback);  // once, whatever else it does
  void SetActive(bool active) { isChecking = active; }

 private:
  void Enabled() override { isChecking |= activeOnEnable; }
  void Frame() override;
  Routine Probe(std::function<void(bool ok)> callback);
  void Count(bool ok);

  std::string checkNetworkURL;
  float checkNetworkTime = 30;  // seconds between two questions
  int checkNetworkCount = 3;    // failures in a row
  bool activeOnEnable = false;

  bool isChecking = false;
  float currentTime = 0;
  int numberError = 0;

  FIELDS(NetworkConnectionStatus, Component, checkNetworkURL, checkNetworkTime, checkNetworkCount,
         activeOnEnable)
};

}  // namespace quorvel
