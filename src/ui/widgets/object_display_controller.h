// Exchanges things for others for as long as it is active: what an open panel needs, for what it covers.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace quorvel {

class ObjectDisplayController : public Component {
 public:
  void Show() { Owner().SetActive(true); }
  void Hide() { Owner().SetActive(false); }

 private:
  void Enabled() override { Exchange(true); }
  void Disabled() override { Exchange(false); }
  void Exchange(bool isShown);

  std::vector<Ref<Object>> listObjectsEnable, listObjectsDisable;

  FIELDS(ObjectDisplayController, Component, listObjectsEnable, listObjectsDisable)
};

}  // namespace quorvel
