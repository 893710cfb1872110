#include "content/icon.h"

#include "content/image_downloader.h"
#include "engine/assets/assets.h"

namespace quorvel {

PicturePtr Icon::Picture() const {
  if (name.find("://") != name.npos) return ImageDownloader::Find(name);
  return name.empty() ? nullptr : Assets::Load<engine::Picture>(name);
}

}  // namespace quorvel
