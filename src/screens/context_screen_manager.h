// Asks players for their consent, where that is needed, before the first ad is loaded.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/object.h"
#include "screens/menu_services.h"

namespace quorvel {

class ContextScreenManager : public Component {
 public:
  static inline Ref<ContextScreenManager> ins;

  void Init();

 private:
  void Created() override { ins = this; }
  void OnConsentInfoUpdated(const std::optional<std::string>& error);
  void OnConsentFormDismissed(const std::optional<std::string>& error);
  void InitAds() { MenuServices::InitAds(); }

  FIELDS(ContextScreenManager, Component)
};

}  // namespace quorvel
