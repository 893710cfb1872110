// Promotion banners of our own, as the server hands them out and as they come with the songs.
#pragma once
#include <memory>

#include "core/servers/server_records.h"

namespace quorvel {

// The screens of the menu, as banners number them.
ENUM(ModeSelectSubScreen, StoryMode, FreePlay, FreePlayLandscape, FreePlayShotting, TwoVimmer, CharacterTest,
     StoryModeNoteUp, Challenge, PracticeFreePlay, character, TilesHopFreePlay, EventRegular, EventFarming,
     EventPPRanking)

class CloudAdsBanner {
 public:
  CloudAdsBanner() = default;  // of something that is no banner on any server
  explicit CloudAdsBanner(const RawCloudAdsBanner& banner);
  virtual ~CloudAdsBanner() = default;
  virtual bool Applies() const { return true; }  // to this game
  virtual void OnClick() const;                  // what the player's tap leaves behind

  std::string GameIdFromUrl() const;   // of the game in a store, "com.example.game"; empty: no such address
  virtual bool IsMatchedGame() const;  // what it shows is in this very game

  std::string id, adsId;  // the second one is its kind
  std::string content, description;
  std::string gameUrl, backgroundUrl, iconUrl;
  std::string screenType, screenId;  // where it leads in this game: to a screen of the menu, for this week …
};
using CloudAdsBanners = std::vector<std::shared_ptr<const CloudAdsBanner>>;

std::shared_ptr<const CloudAdsBanner> ToBanner(const RawCloudAdsBanner& banner);  // none: of an unknown kind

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
