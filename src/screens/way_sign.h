// Says on a list of songs which way to play they are chosen for: the lists look nearly the same.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace quorvel {

class WaySign : public Component {
  void Enabled() override;

  Ref<Label> title;
  Ref<Image> picture;  // none: the screen has its own

  FIELDS(WaySign, Component, title, picture)
};

}  // namespace quorvel
