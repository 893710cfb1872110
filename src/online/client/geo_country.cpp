/*
 * Asks the web for the player's country and for a sign that the network works, with routines that
 * wait frame by frame and then call back. The country decides whether a notice is shown. The
 * network check sends a probe whenever its interval has passed and counts the failures in a row;
 * enough of them mark the device as disconnected and end the checks until they are switched on
 * again.
 */
#include "online/client/geo_country.h"

#include <algorithm>

#include "core/id_list.h"
#include "core/values/game_config.h"
#include "engine/objects/clock.h"
#include "engine/objects/json_tree.h"
#include "engine/objects/log.h"
#include "engine/web/web.h"

namespace quorvel {

REGISTER(NoticeContactAdmin)
REGISTER(NetworkConnectionStatus)

static constexpr std::size_t shortAnswer = 1 << 20;

Routine GeoCountry::GetCurrentGeoCountry(std::function<void(bool ok, std::string countryCode)> callback) {
  // Without permission or an address no request is sent, and the callback comes at once.
  if (GameConfig.IS_CALL_API_REQUEST <= 0 || GameConfig.GEO_COUNTRY_URL.empty())
    co_return callback(false, "");
  auto answer = WebClient::The().Send({.url = GameConfig.GEO_COUNTRY_URL + "/json", .maxBytes = shortAnswer});
  while (answer->outcome == Outcome::running) co_await NextFrame();
  if (answer->outcome != Outcome::ok) {
    Log("The player's country stays unknown: " + answer->error);
    co_return callback(false, "");
  }
  const JsonValue found = ReadJsonTree(answer->body).root;
  callback(found["status"].Text() == "success", found["countryCode"].Text());
}

void NoticeContactAdmin::Started() {
  Run(GeoCountry::GetCurrentGeoCountry([this](bool ok, const std::string& country) {
    const auto countries = SplitIds(GameConfig.COUNTRY_NEED_CONTACT_ADMIN);
    // The notice is only ever switched on here. Without an answer, or in another country, it stays
    // as it was.
    if (ok && std::ranges::find(countries, country) != countries.end()) bg->SetActive(true);
  }));
}

void NetworkConnectionStatus::Frame() {
  if (!isChecking) return;
  currentTime += Time().step;
  if (currentTime <= checkNetworkTime) return;
  // Set back when the question is sent, not when it is answered, so a slow answer does not delay
  // the next probe.
  currentTime = 0;
  checkNetwork([this](bool ok) { Count(ok); });
}

void NetworkConnectionStatus::checkNetwork(std::function<void(bool ok)> callback) {
  Run(Probe(std::move(callback)));
}

Routine NetworkConnectionStatus::Probe(std::function<void(bool ok)> callback) {
  auto answer = WebClient::The().Send({.url = checkNetworkURL, .maxBytes = shortAnswer});
  while (answer->outcome == Outcome::running) co_await NextFrame();
  // Only ok counts as online; an HTTP error is a failure too.
  callback(answer->outcome == Outcome::ok);
}

void NetworkConnectionStatus::Count(bool ok) {
  // With a limit of 3, two failures leave isConnected true and the third makes it false. One
  // success in between starts the count again from 0.
  numberError = ok ? 0 : numberError + 1;
  isConnected = numberError < checkNetworkCount;
  if (isConnected) return;
  Log("CHECKED NETWORK ERROR :: PING URL " + WithoutSecrets(checkNetworkURL));
  isChecking = false;
}

}  // namespace quorvel
