// The older service of promotion banners, from before there were functions of our own (server_clients.h).
#pragma once
#include <functional>

#include "ads/banner_data.h"
#include "core/singleton.h"

namespace quorvel {

ENUM(RestStage, LIVE, PREVIEW)

class GSRestAPI : public SingletonComponent<GSRestAPI> {
 public:
  RestStage stage = RestStage::LIVE;

  // Whatever the server says is a success. `backupObject` is the file that a plain server has in its place.
  void GetRequest(const std::string& json, std::function<void(const std::string&)> successCallback,
                  std::function<void()> failCallback, const std::string& backupObject);

  FIELDS(GSRestAPI, Component, stage)
};

struct GSHelper {
  // The banners of one place. None: there are none, or they cannot be had.
  static void RQGetAdsData(const std::string& gameId, const std::string& adsId,
                           std::function<void(const std::optional<BannerDataList>&)> callback);
  static std::optional<BannerDataList> ReadBanners(const std::string& text);
};

}  // namespace quorvel
