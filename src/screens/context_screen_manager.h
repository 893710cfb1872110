// Asks players for their consent, where that is needed, before the first ad is loaded.
#pragma once
#include <optional>

#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace quorvel {

class ContextScreenManager : public Component {
 public:
  static inline Ref<ContextScreenManager> ins;

  void Init();

 private:
  void Created() override { ins = this; }
  void OnConsentInfoUpdated(const std::optional<std::string>& error);
  void OnConsentFormDismissed(const std::optional<std::string>& error);

  FIELDS(ContextScreenManager, Component)
};

}  // namespace quorvel
