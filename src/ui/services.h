// What the interface asks of services that come with other parts of the game. Each of them puts its answers
// here when the game starts; until then there is no banner, and all remote values are the usual.
#pragma once
#include <functional>
#include <string>

#include "catalogue/song.h"
#include "core/quorvel.h"
#include "engine/objects/event.h"

namespace quorvel {

struct Services {
  // Of the advertising strip at the lower edge, as a part of the screen's width.
  static inline std::function<float()> BannerHeight = [] { return 0.f; };

  // ---- screens that a result leads to; none: its button does not show ----
  static inline std::function<void()> OpenGacha;
  static inline std::function<void(const Song&)> ShowSongLeaderboard;
  static inline std::function<void(const std::string& table)> ShowPPRankingScreen;
  static inline std::function<void(const std::string& eventId)> ShowEventLeaderboard;

  // The settings, opened where the delay of the sound is measured. None: nobody is sent there.
  static inline std::function<void()> AdjustLatency;

  // ---- remote configuration ----
  static inline std::function<std::string(const std::string& key, const std::string& otherwise)>
      GetRemoteString = [](const std::string&, const std::string& otherwise) { return otherwise; };
  static inline Event<> remoteConfigLoaded;
};

}  // namespace quorvel
