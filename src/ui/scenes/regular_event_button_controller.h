// The menu's way into the event of the season.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace engine {
class Label;
}

namespace quorvel {

class RegularEventButtonController : public Component {
 public:
  void UpdateInfo();
  void OnClick();

 private:
  void Started() override;

  Ref<Label> eventNameText, eventDescriptionText;

  FIELDS(RegularEventButtonController, Component, eventNameText, eventDescriptionText)
};

}  // namespace quorvel
