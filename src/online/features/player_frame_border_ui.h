// The frame that a player has put round the own picture.
#pragma once
#include "core/quorvel.h"
#include "engine/widgets/image.h"

namespace quorvel {

class PlayerFrameBorderUI : public Component {
 public:
  void SetFrame(const std::string& frameId);  // the usual one for an id that is unknown
  void SetActive(bool on) { borderImage->Owner().SetActive(on); }

 private:
  Ref<Image> borderImage;

  FIELDS(PlayerFrameBorderUI, Component, borderImage)
};

}  // namespace quorvel
