/*
 * Loads rewarded ads ahead of need, shows one when asked, and sees that one of the caller's three
 * answers follows. Init starts the service, Load fills a slot, IsReady checks it, Present moves
 * its ad to `onScreen_`, and OnGone frees the screen and loads the next. Before the service has
 * reported ready nothing is loaded, so every request fails at once. Answers about a shown ad wait
 * in World::Post, so reward and closing may arrive in either order within a frame.
 */
#include "ads/ads_manager.h"

#include "ads/ads_data.h"
#include "ads/analytics.h"
#include "core/debug_log.h"
#include "core/values/player_data.h"
#include "core/values/setting_controller.h"
#include "engine/objects/world.h"

namespace quorvel {

REGISTER(AdsManager)
REGISTER(MediatedAdsManager)

AdsManager& AdsManager::Instance() {
  static Ref<AdsManager> ins;
  if (ins) return *ins;
  Object& owner = Object::Make("AdsManager", &World::The().Kept());
  // The config is read only when the manager is made; a later change does not swap it.
  if (GameConfig.IS_FORCE_SHOW_MEDIATION_ADS >= 1)
    ins = owner.Add<MediatedAdsManager>();
  else
    ins = owner.Add<AdsManager>();
  return *ins;
}

void AdsManager::Created() {
  // The first read of the built-in file comes back without the remote ids. Spending it here lets
  // AppKey and UnitOf see them.
  AdsData::Get();  // remote ids count from the first ad on
  SettingController::volumeChanged.Add(this, [this] { UpdateVolume(); });
}

void MediatedAdsManager::Created() {
  AdsManager::Created();
  video_.nameWhenMissing = "rewardBasedVideoBrasswell";
}

std::string MediatedAdsManager::AppKey() const {
  const std::string& remote = GameConfig.MEDIATION_ADS_APP_ID;
  return remote.empty() ? AdsData::Get().MEDIATION_ADS_ID : remote;
}

void AdsManager::Init() {
  if (!service || isInitialised_) return;
  service->Start(AppKey(), [self = Ref<AdsManager>(this)] {
    if (!self) return;
    self->isInitialised_ = true;
    self->Load(self->video_);
    // With mediation this is the same slot as `video_`, and Load returns at once while the first
    // request is still under way.
    self->RequestRewardedInterstitial();
    self->UpdateVolume();
  });
}

void AdsManager::UpdateVolume() {
  // The two factors multiply: 0.5 and 0.5 give 0.25. Before the service is ready nothing is sent;
  // Init's callback catches up on it.
  if (isInitialised_) service->SetVolume(GameConfig.ADMOB_ADS_VOLUME * SettingController::CurrentVolume);
}

void AdsManager::AppPaused(bool paused) {
  for (auto slot : {&video_, &interstitial_})
    if (!paused && IsExpired(*slot)) Load(*slot);
  UpdateVolume();
}

void MediatedAdsManager::AppPaused(bool paused) {
  if (service) service->AppPaused(paused);
}

// ==== loading ====

static std::string UnitOf(AdKind kind) {
  const AdsData ids = AdsData::Get();
  return kind == AdKind::rewardedVideo ? ids.reward_video_id : ids.reward_full_id;
}

bool AdsManager::IsExpired(const Slot& slot) const {
  // `loadTime` is when the ad was asked for, not when it came, so one limit serves both the age of
  // an ad and the wait for an answer. With 30 minutes, one asked for at 10:00 is expired from
  // 10:30 on.
  return DateTime::UtcNow() - slot.loadTime >= std::chrono::minutes(GameConfig.ADMOB_ADS_EXPIRED_MINUTES);
}

bool AdsManager::IsReady(Slot& slot) {
  if (onScreen_) return false;
  auto isThere = [&] { return slot.ad && slot.ad->CanShow() && !IsExpired(slot); };
  // Asking has an effect: a missing or old ad is requested. The second look is needed because a
  // service may answer within Load.
  if (!isThere()) Load(slot);
  return isThere();
}

void AdsManager::Load(Slot& slot) {
  const bool isOnItsWay = slot.isLoading && !IsExpired(slot);
  if (!isInitialised_ || isOnItsWay) return;
  slot.ad = nullptr;
  // Both are set before the service is called, since it may answer at once and OnLoaded would then
  // clear `isLoading` too early.
  slot.isLoading = true;
  slot.loadTime = DateTime::UtcNow();
  service->Load(slot.kind, UnitOf(slot.kind), [self = Ref<AdsManager>(this), &slot](auto ad, Id error) {
    // The slot belongs to the manager, so its reference holds only as long as `self` does.
    if (self) self->OnLoaded(slot, std::move(ad), error);
  });
}

void AdsManager::OnLoaded(Slot& slot, std::shared_ptr<Ad> ad, Id error) {
  // Cleared on failure too, so that the next IsReady can ask again; nothing here retries by
  // itself.
  slot.isLoading = false;
  slot.ad = std::move(ad);
  if (slot.ad) return DebugLog::Log("Rewarded ad loaded: ", NameOf(slot.kind));
  Analytics::SendDesignEvent(Key("Ads:OnAdFailedToLoad:", std::string(slot.nameWhenMissing)));
  DebugLog::Log("Fail to load ", slot.nameWhenMissing, " ads ", error);
}

// ==== showing ====

static void Call(const AdsManager::Then& then) {
  if (then) then();
}

void AdsManager::ShowRewardedAd(Then onWatched, Then onFailed, Then onSkip, bool isHideLoading) {
  DebugLog::Log("ShowRewardedAd");
  for (Then* then : {&onWatched, &onFailed, &onSkip})
    *then = [self = Ref<AdsManager>(this), asked = std::move(*then)] {
      Call(asked);
      if (self) self->showBannerView(false);
    };
  // The other kind stands in when no video is ready, and by then IsReady has already requested a
  // new video.
  Slot* ready = IsReady(video_) ? &video_ : IsReady(Interstitial()) ? &Interstitial() : nullptr;
  if (!ready) {
    Analytics::SendDesignEvent("Ads:FailedShow:RewardedVideo");
    DebugLog::Log("No RewardedVideo available");
    return Call(onFailed);
  }
  auto uncover = [onWatched] {
    CoverScreen(false);
    Call(onWatched);
  };
  Present(*ready, {isHideLoading ? uncover : onWatched, std::move(onFailed), std::move(onSkip)});
  hideBannerView(true);
}

void AdsManager::ShowRewardedInterstitialAd(Then onWatched, Then onFailed, Then onSkip) {
  if (!IsReady(Interstitial())) {
    Analytics::SendDesignEvent("Ads:FailedShow:rewardedInterstitialAd");
    DebugLog::Log("No reward full video available");
    return Call(onFailed);
  }
  auto request = Present(Interstitial(), {std::move(onWatched), std::move(onFailed), std::move(onSkip)});
  // Paid at once. If the service tells of a reward as well, Answer finds the callbacks emptied and
  // nothing is paid twice.
  if (IsPaidWhenShown()) Reward(request);
}

std::shared_ptr<AdsManager::Request> AdsManager::Present(Slot& slot, Request follows) {
  auto request = std::make_shared<Request>(std::move(follows));
  // Taking the ad out of the slot keeps it from being shown twice. While `onScreen_` holds it,
  // IsReady refuses any other.
  onScreen_ = std::exchange(slot.ad, nullptr);
  CoverScreen(true);
  Analytics::Send({AnalyticsKind::ad, Key("Show:RewardedVideo:nivra:", UnitOf(slot.kind))});
  auto then = [self = Ref<AdsManager>(this), &slot, request](auto handle) {
    return [=, &slot] {
      if (self) ((*self).*handle)(slot, request);
    };
  };
  // The reward needs only the request and gets through even if the manager is gone, while the
  // other two need the manager.
  onScreen_->Show({.onRewarded = [request] { Reward(request); },
                   .onClosed = then(&AdsManager::OnClosed),
                   .onNotShown = then(&AdsManager::OnNotShown)});
  return request;
}

// What follows waits for the next frame: a reward that is told together with the end still counts.
void AdsManager::Reward(std::shared_ptr<Request> request) {
  request->isRewarded = true;
  World::Post([request] { request->Answer(&Request::onWatched); });
}

void AdsManager::OnNotShown(Slot& slot, std::shared_ptr<Request> request) {
  // Only the second kind counts as failed here; a video that does not show is answered like one
  // closed early. With mediation the sole slot is a video, so that always applies.
  if (slot.kind == AdKind::rewardedInterstitial) return OnGone(slot, request, &Request::onFailed);
  Analytics::SendDesignEvent("Ads:OnAdFailedToShow:rewardBasedVideo");
  OnGone(slot, request, &Request::onSkip);
}

void AdsManager::OnGone(Slot& slot, std::shared_ptr<Request> request, Then Request::*unlessRewarded) {
  // The screen is freed before the answer, so whoever is answered can ask for another ad. The ad
  // calls this itself, so the posted function holds it until the next frame, lest it be destroyed
  // during its own call.
  auto ad = std::exchange(onScreen_, nullptr);
  Load(slot);
  World::Post([request, unlessRewarded, ad] {  // which may be speaking right now
    // If a reward came before this runs, even after the closing, Reward gives the answer and the
    // cover is left to it.
    if (request->isRewarded) return;
    CoverScreen(false);
    request->Answer(unlessRewarded);
  });
}

void AdsManager::Request::Answer(Then Request::*then) {
  const Then answer = std::exchange(this->*then, {});
  // All three are emptied before the call, so a second answer does nothing, even one that comes
  // from within the first.
  onWatched = onFailed = onSkip = {};
  Call(answer);
}

// ==== what would show unasked ====

void AdsManager::ShowAdsAndLoading(bool, const std::function<void(bool)>& cb, const Then&) {
  if (cb) cb(false);
}

void AdsManager::ShowAdsAndLoading(bool isMain, const Then& goOn) {
  auto unlessShown = [goOn](bool isShown) {
    // `goOn` runs once: here when nothing was shown, which is what the call below reports at once.
    // It must not be empty, as it is called unchecked.
    if (!isShown) goOn();
  };
  ShowAdsAndLoading(isMain, unlessShown, goOn);
}

void AdsManager::hideBannerView(bool isForced) {
  // With a limit of 5 songs, a player who has sung 4 gets the log line without force, and one who
  // has sung 5 does not.
  const bool mayStay = GameConfig.IS_SHOW_BANNER_IN_GAME > 0 ||
                       PlayerData::GetNumberTimePlaySong() >= GameConfig.NUM_LEVEL_SHOW_BANNER_IN_GAME;
  if (isForced || !mayStay) DebugLog::Log("hideBannerView");
}

}  // namespace quorvel
