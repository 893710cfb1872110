/*
 * Runs the consent steps in order and then starts the ads: the consent info is updated, the form
 * is shown if required, and its dismissal leads to AdsManager's Init. An error in either step is
 * logged and goes on to Init as well. Both callbacks arrive later, so they test that the component
 * still exists.
 */
#include "screens/context_screen_manager.h"

#include "ads/ads_manager.h"
#include "ads/consent_service.h"
#include "core/debug_log.h"
#include "core/values/game_config.h"

namespace quorvel {

REGISTER(ContextScreenManager)

void ContextScreenManager::Init() {
  // With the switch at 0 or below, or without a consent service, the ads start at once.
  if (GameConfig.IS_GDPR_ENABLE <= 0 || !ConsentService::ins) return AdsManager::Instance().Init();
  DebugLog::Log("OnConsentInfoUpdated start");
  Ref<ContextScreenManager> self = this;
  ConsentService::ins->Update({}, [self](auto& error) {
    if (self) self->OnConsentInfoUpdated(error);
  });
}

void ContextScreenManager::OnConsentInfoUpdated(const std::optional<std::string>& error) {
  if (error) {
    LogError("OnConsentInfoUpdated" + *error);
    return AdsManager::Instance().Init();
  }
  Ref<ContextScreenManager> self = this;
  ConsentService::ins->ShowFormIfRequired([self](auto& problem) {
    if (self) self->OnConsentFormDismissed(problem);
  });
}

void ContextScreenManager::OnConsentFormDismissed(const std::optional<std::string>& error) {
  if (error)
    LogError("OnConsentInfoUpdated" + *error);
  else
    Log(std::string("OnConsentInfoUpdated Form Loaded canRequestAds : ") +
        (ConsentService::ins->CanRequestAds() ? "True" : "False"));
  AdsManager::Instance().Init();
}

}  // namespace quorvel
