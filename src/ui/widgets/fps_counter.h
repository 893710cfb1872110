// The version and the frame rate in a corner of the screen. Developers also see the memory.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace engine {
class Label;
}

namespace quorvel {

class FpsCounter : public Component {
 public:
  static inline Ref<FpsCounter> ins;

  void ShowFPS(bool shown);

 private:
  void Created() override { ins = this; }
  void Started() override;
  void Frame() override;
  std::string Text() const;

  Ref<Label> _fpsText;
  float _hudRefreshRate = 1;  // seconds

  bool isShown = true;
  double nextUpdateTime = 0;

  FIELDS(FpsCounter, Component, _fpsText, _hudRefreshRate)
};

}  // namespace quorvel
