// Looks through pictures that the player picks on this device, one at a time.
#pragma once
#include <filesystem>

#include "core/quorvel.h"
#include "engine/widgets/image.h"

namespace quorvel {

class GalleryController : public Component {
 public:
  void PickImages() { Run(Pick()); }
  void Next();  // after the last one, the first again

  Ref<Object> galleryContainer;  // all that belongs to it
  Ref<Image> imgBase;            // shows the upper left square of it

  FIELDS(GalleryController, Component, galleryContainer, imgBase)

 private:
  Routine Pick();
  Routine Show(std::filesystem::path path);

  std::vector<std::filesystem::path> imagePaths;
  std::size_t currentIndex = 0;  // that comes next
};

}  // namespace quorvel
