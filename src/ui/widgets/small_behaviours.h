// Small things that screens add to their objects.
#pragma once
#include "core/quorvel.h"
#include "engine/motion/particles.h"

namespace quorvel {

// Shows its object until the player has clicked it once: "New!", a first hint.
class OneTimeClick : public Component {
 public:
  void Click();
  void ResetClick();

 private:
  void Created() override;
  void Started() override;

  std::string key;  // under which it is remembered; empty: the object's name

  FIELDS(OneTimeClick, Component, key)
};

// Stays away once one of its parents has been hidden.
class HideOnDisable : public Component {
  void Disabled() override { Owner().SetActive(false); }

  FIELDS(HideOnDisable, Component)
};

// Customer support answers through our servers: as long as nobody asks them, there is no button.
class CustomerSupportButton : public Component {
  void Created() override;

  FIELDS(CustomerSupportButton, Component)
};

// Light flies up wherever a finger comes down.
class TouchSparks : public Component {
  void Frame() override;

  Ref<Particles> sparks;  // a burst

  FIELDS(TouchSparks, Component, sparks)
};

}  // namespace quorvel
