// A picture that loads beside the game, and is seen in an Image as soon as it is there. With it a list of
// many faces opens at once.
#pragma once
#include <functional>
#include <string>

#include "engine/widgets/image.h"

namespace engine {

class LatePicture : public Component {
 public:
  // In place of whatever that image shows or waits for. An empty name stands for none.
  static void Show(Image& image, const std::string& name, std::function<void()> then = {});

 private:
  void Enabled() override;
  void Begin();
  void Finish();
  Routine Load();

  std::string name_;
  std::function<void()> then_;

  FIELDS(LatePicture, Component)
};

}  // namespace engine
