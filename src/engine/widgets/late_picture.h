// A picture that loads beside the game, and is seen in an Image as soon as it is there. With it a list of
// many faces opens at once.
#pragma once
#include <functional>
#include <string>

#include "engine/widgets/image.h"

namespace engine {

class LatePicture : public Component {
 public:
  std::string drawing;  // "ui/ways/FreePlay", for templates

  // In place of whatever that image shows or waits for. An empty name stands for none, an address
  // ("https://...") for a picture of the web. Names often come from a catalogue that may be newer than this
  // game: where there is no such picture, nothing shows.
  static void Show(Image& image, const std::string& name, std::function<void()> then = {});

  static bool IsAddress(std::string_view name) { return name.find("://") != name.npos; }

  // The same for one that comes in another way. Where it cannot be had, nothing shows.
  using Load = std::function<Answer<PicturePtr>(Ref<Image> waiting)>;
  static void Show(Image& image, Load load, std::function<void()> then = {});

  // Whoever can reach the web brings its pictures.
  static inline Answer<PicturePtr> (*fromWeb)(std::string address, Ref<Image> waiting) = nullptr;

 private:
  void Enabled() override;
  void Begin();
  Routine Fetch();

  Load load_;  // none: there is nothing to wait for
  std::function<void()> then_;

  FIELDS(LatePicture, Component, drawing)
};

}  // namespace engine
