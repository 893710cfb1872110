// Which keys play the lanes: told below them for the first seconds of a song, where there is no touch screen.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/component.h"

namespace quorvel {

class KeyHints : public Component {
  void Started() override;
  void Place() const;
  Routine Tell();

  std::vector<Ref<Object>> caps;  // of the lanes, each with a label "Text"

  FIELDS(KeyHints, Component, caps)
};

}  // namespace quorvel
