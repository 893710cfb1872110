// What the menus ask of services that come with other parts of the game. Each of them puts its answers here
// when the game starts; until then everything is there already, and nobody waits for a network.
#pragma once
#include <functional>
#include <optional>
#include <string>

#include "core/quorvel.h"
#include "engine/objects/routine.h"

namespace quorvel {

struct ServerTime {
  std::string utcTime;
  std::int64_t utcTimestamp = 0;
};

// The consent form of the advertising service. An answer without a text is a good one.
class ConsentService {
 public:
  struct Request {
    bool isUnderAge = false;
    bool testsInEurope = true;  // on the devices of testers
  };
  using Answer = std::function<void(const std::optional<std::string>& error)>;

  virtual ~ConsentService() = default;
  virtual void Update(const Request& request, Answer answer) = 0;
  virtual void ShowFormIfRequired(Answer dismissed) = 0;
  virtual bool CanRequestAds() const = 0;
};

struct MenuServices {
  using Then = std::function<void()>;

  // ---- start-up ----
  static inline std::function<void(std::function<void(const ServerTime&)> onSuccess, Then onFailed)>
      GetServerTime;  // none: there is no server
  static inline std::function<void(const std::string& utcTime)> SetServerTime = [](const std::string&) {};
  static inline Then UseLocalTime = [] {};
  static inline std::function<Routine(std::function<void(bool ok, std::string countryCode)>)> FindCountry =
      [](auto) { return Routine(); };
  static inline std::function<bool()> IsSongDataLoaded;  // none: the catalogue is not fetched
  static inline std::function<Routine()> LoadCharacters = [] { return Routine(); };
  static inline std::function<Routine()> LoadCosmetics = [] { return Routine(); };

  // ---- ads ----
  static inline ConsentService* consent = nullptr;
  static inline Then InitAds = [] {};

  // ---- screens that the menu leads to ----
  static inline Then OpenShop = [] {};
  static inline std::function<void(const std::string& table)> CheckPlayerInfo = [](const std::string&) {};
  static inline std::function<void(const std::string& table)> ShowRanking = [](const std::string&) {};
  static inline Then OpenCharacters = [] {};
  static inline Then ShowFarmingEvent = [] {}, ShowRankingEvent = [] {};  // the current one
};

}  // namespace quorvel
