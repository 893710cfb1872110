// Promotion banners of our own, as the server hands them out.
#pragma once
#include <memory>

#include "core/servers/server_records.h"

namespace quorvel {

class CloudAdsBanner {
 public:
  explicit CloudAdsBanner(const RawCloudAdsBanner& banner);
  virtual ~CloudAdsBanner() = default;
  virtual bool Applies() const { return true; }  // to this game
  virtual void OnClick() const;                  // what the player's tap leaves behind

  std::string GameIdFromUrl() const;   // of the game in a store, "com.example.game"; empty: no such address
  virtual bool IsMatchedGame() const;  // what it shows is in this very game

  std::string id, adsId;  // the second one is its kind
  std::string content, gameUrl, backgroundUrl, iconUrl;
  std::string screenId;  // a week or a mod of this game
};
using CloudAdsBanners = std::vector<std::shared_ptr<const CloudAdsBanner>>;

// Those of a kind that apply. What the player has tapped before comes last.
CloudAdsBanners BannersOfKind(const CloudAdsBannerCollection& all, const std::string& kind);

// Asks players to go on with a newer version of the game.
class ForceUpdateBanner : public CloudAdsBanner {
 public:
  explicit ForceUpdateBanner(const RawCloudAdsBanner& banner);
  bool Applies() const override { return NeedsForceUpdate(); }
  bool IsMatchedGame() const override { return false; }  // but in the next version of it
  void OnClick() const override;

  bool NeedsForceUpdate() const;  // it is meant for this game, and for another version of it

  std::string gameVersion;
  std::string packageId;     // of the game that it is about
  std::string backupDataId;  // under which the player's progress waits for the new version
};

}  // namespace quorvel
