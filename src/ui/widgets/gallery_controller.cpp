/*
 * Two coroutines do the slow work: Pick waits for the player's choice and Show for a picture to
 * load, while Next decides which path is due.
 */
#include "ui/widgets/gallery_controller.h"

#include <fmt/format.h>

#include <algorithm>

#include "content/gallery_utils.h"
#include "content/image_utils.h"
#include "engine/objects/log.h"

namespace quorvel {

REGISTER(GalleryController, PickImages, Next)

Routine GalleryController::Pick() {
  const auto picked = co_await GalleryUtils::SelectImages();
  // Picking nothing keeps the former list and the place in it.
  if (picked.empty()) co_return;
  imagePaths = picked;
  currentIndex = 0;
  Next();
}

void GalleryController::Next() {
  if (imagePaths.empty()) return;
  Run(Show(imagePaths[currentIndex]));
  currentIndex = (currentIndex + 1) % imagePaths.size();
}

// path is a copy, since the list may be replaced while the picture loads.
Routine GalleryController::Show(std::filesystem::path path) {
  const auto picture = co_await ImageUtils::LoadTextureFromPath(path);
  if (!picture) {
    Log("Couldn't load texture from " + path.string());
    co_return;
  }
  const int width = picture->width, height = picture->height, size = std::min(width, height);
  Log(fmt::format("width :: {} - height :: {} -  size :: {}", width, height, size));
  // The shorter side sets the square: 800 x 600 gives 600 x 600.
  imgBase->picture = ImageUtils::MakeCustomSprite(*picture, ImageAnchor::TOP_LEFT, size, size);
  Log("Load Image success :: " + path.string());
}

}  // namespace quorvel
