// Pictures from the web. They are kept on the device, and a list shows them as it shows all others:
//
//   LatePicture::Show(*icon, "https://pictures.example/pip.png");
#pragma once
#include <filesystem>

#include "core/quorvel.h"
#include "engine/widgets/image.h"

namespace quorvel {

class ImageDownloader {
 public:
  // For a picture with a file of its own. With `cachedHours` above 0 that file counts as long as a song
  // catalogue does, and for longer while there is no connection.
  static void LoadFromUrl(Image& image, std::string url, std::filesystem::path localPath, int cachedHours);

  // None: it cannot be had. With `allowCache` a file that is there counts, however old it is.
  static Answer<PicturePtr> DownloadImageCor(std::string url, std::filesystem::path localPath,
                                             bool allowCache);

  static PicturePtr Find(const std::string& url);  // none: it has not been seen lately, and nobody is asked
};

}  // namespace quorvel
