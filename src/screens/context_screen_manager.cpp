#include "screens/context_screen_manager.h"

#include "core/debug_log.h"
#include "core/game_config.h"

namespace quorvel {

REGISTER(ContextScreenManager)

void ContextScreenManager::Init() {
  if (GameConfig.IS_GDPR_ENABLE <= 0 || !MenuServices::consent) return InitAds();
  DebugLog::Log("OnConsentInfoUpdated start");
  Ref<ContextScreenManager> self = this;
  MenuServices::consent->Update({}, [self](auto& error) {
    if (self) self->OnConsentInfoUpdated(error);
  });
}

void ContextScreenManager::OnConsentInfoUpdated(const std::optional<std::string>& error) {
  if (error) {
    LogError("OnConsentInfoUpdated" + *error);
    return InitAds();
  }
  Ref<ContextScreenManager> self = this;
  MenuServices::consent->ShowFormIfRequired([self](auto& problem) {
    if (self) self->OnConsentFormDismissed(problem);
  });
}

void ContextScreenManager::OnConsentFormDismissed(const std::optional<std::string>& error) {
  if (error)
    LogError("OnConsentInfoUpdated" + *error);
  else
    Log(std::string("OnConsentInfoUpdated Form Loaded canRequestAds : ") +
        (MenuServices::consent->CanRequestAds() ? "True" : "False"));
  InitAds();
}

}  // namespace quorvel
