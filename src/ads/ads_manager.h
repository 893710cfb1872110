// The ads that a player asks for: to come back to life, to open a song, to earn more coins. Nobody is shown
// one unasked.
#pragma once
#include "ads/ad_service.h"
#include "core/asks.h"
#include "core/date_time.h"
#include "core/values/game_config.h"
#include "engine/objects/object.h"

namespace quorvel {

class AdsManager : public Component {
 public:
  static AdsManager& Instance();
  static inline AdService* service = nullptr;  // none: there are no ads

  void Init();  // the player has consented, where that is needed: from now on ads are loaded

  // One of the three follows, once: it was watched to its end; there is none, which is said at once; the
  // player closed it early, or it broke off. The overlay that covers the screen meanwhile goes with it. After
  // a watched one it stays without `isHideLoading`, and whoever asked ends it.
  using Then = std::function<void()>;
  void ShowRewardedAd(Then onWatched, Then onFailed, Then onSkip, bool isHideLoading);
  void ShowRewardedInterstitialAd(Then onWatched, Then onFailed, Then onSkip);
  bool IsRewardedInterstitialAdReady() { return IsReady(Interstitial()); }  // one at a time
  void RequestRewardedInterstitial() { Load(Interstitial()); }  // a fresh one, before anybody asks for it

  static inline Asks<void(bool on)> CoverScreen{"AdsManager::CoverScreen"};

  // ---- what would show unasked: nothing does. Whoever offers a place for it hears so at once ----
  void ShowAdsAndLoading(bool isMain, const std::function<void(bool isShown)>& cb, const Then& cbClose);
  void ShowAdsAndLoading(bool isMain, const Then& goOn);  // which follows in any case
  void showBannerView(bool) {}
  void hideBannerView(bool isForced);
  int GetBannerHeight() const { return 0; }
  int GetBannerWidth() const { return 0; }
  bool IsBannerDisplayed() const { return false; }
  bool IsBannerNoRefreshInGameEnable() const { return GameConfig.USE_BANNER_ADS_NO_REFRESH_IN_GAME > 0; }

 protected:
  // What follows one ad. Whichever comes first is the only one.
  struct Request {
    Then onWatched, onFailed, onSkip;
    bool isRewarded = false;

    void Answer(Then Request::*then);
  };

  // The ad of one kind that is loaded, or will be.
  struct Slot {
    AdKind kind;
    const char* nameWhenMissing;  // in events
    std::shared_ptr<Ad> ad{};
    DateTime loadTime = DateTime::UtcNow();
    bool isLoading = false;
  };

  void Created() override;
  void AppPaused(bool paused) override;
  virtual void UpdateVolume();
  virtual std::string AppKey() const { return ""; }
  virtual Slot& Interstitial() { return interstitial_; }
  virtual bool IsExpired(const Slot& slot) const;
  virtual bool IsPaidWhenShown() const { return false; }

  Slot video_{AdKind::rewardedVideo, "rewardBasedVideo"};

 private:
  bool IsReady(Slot& slot);  // asks for one where there is none
  void Load(Slot& slot);
  void OnLoaded(Slot& slot, std::shared_ptr<Ad> ad, Id error);
  std::shared_ptr<Request> Present(Slot& slot, Request request);
  void OnClosed(Slot& slot, std::shared_ptr<Request> request) { OnGone(slot, request, &Request::onSkip); }
  void OnNotShown(Slot& slot, std::shared_ptr<Request> request);
  void OnGone(Slot& slot, std::shared_ptr<Request> request, Then Request::*unlessRewarded);
  static void Reward(std::shared_ptr<Request> request);

  Slot interstitial_{AdKind::rewardedInterstitial, "rewardedInterstitialAd"};
  std::shared_ptr<Ad> onScreen_;
  bool isInitialised_ = false;

  FIELDS(AdsManager, Component)
};

// Ads of a service that chooses between networks. It has one kind only, keeps it fresh by itself, and pays
// for what takes the place of the other kind as soon as it shows.
class MediatedAdsManager : public AdsManager {
  void Created() override;
  void AppPaused(bool paused) override;
  void UpdateVolume() override {}
  std::string AppKey() const override;
  Slot& Interstitial() override { return video_; }
  bool IsExpired(const Slot&) const override { return false; }
  bool IsPaidWhenShown() const override { return true; }

  FIELDS(MediatedAdsManager, AdsManager)
};

}  // namespace quorvel
