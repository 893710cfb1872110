// Says that the network is missing, and lets the player try again.
#pragma once
#include <functional>

#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace quorvel {

class NetworkErrorController : public Component {
 public:
  void Show(std::function<void()> retry);
  void Retry();

  Ref<Object> errorPopup;

 private:
  std::function<void()> retryAction;

  FIELDS(NetworkErrorController, Component, errorPopup)
};

}  // namespace quorvel
