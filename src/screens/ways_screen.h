// All ways to play, each with its picture and what it is about. Those that the story still has to open say
// how.
#pragma once
#include "engine/draw/label.h"
#include "engine/widgets/image.h"
#include "screens/ways_to_play.h"
#include "ui/scenes/screens.h"

namespace quorvel {

class WayCard : public Component {
 public:
  void Show(const WayToPlay& way);
  void Open();

 private:
  void TellWhatOpensIt() const;

  Ref<Label> title, about;
  Ref<Image> picture;
  Ref<Object> lock;
  const WayToPlay* way_ = nullptr;

  FIELDS(WayCard, Component, title, about, picture, lock)
};

class WaysScreen : public Page {
  void Enabled() override;

  Ref<WayCard> first;  // the story, in front of all others
  Ref<Object> list, cardTemplate;

  FIELDS(WaysScreen, Page, first, list, cardTemplate)
};

}  // namespace quorvel
