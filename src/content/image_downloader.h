// Pictures from the web. They are kept on the device, and a list shows them as it shows all others:
//
//   LatePicture::Show(*icon, "https://pictures.example/pip.png");
#pragma once
#include <filesystem>

#include "core/asks.h"
#include "core/quorvel.h"
#include "engine/widgets/image.h"

namespace quorvel {

class ImageDownloader {
 public:
  // "singer://sparky" is a face of that singer, whose pictures the player has.
  static constexpr std::string_view ofSinger = "singer://";
  static inline Asks<Answer<PicturePtr>(std::string address)> FaceOf{"ImageDownloader::FaceOf"};

  // For a picture of the web with a file of its own. With `cachedHours` above 0 that file counts as long as a
  // song catalogue does, and for longer while there is no connection. Other names are the game's pictures.
  static void LoadFromUrl(Image& image, std::string url, std::filesystem::path localPath, int cachedHours);

  // Of a view whose picture may still be on its way.
  static void SetBackgroundColor(Image& view, Color color) { view.color = color; }

  // None: it cannot be had. With `allowCache` a file that is there counts, however old it is.
  static Answer<PicturePtr> DownloadImageCor(std::string url, std::filesystem::path localPath,
                                             bool allowCache);

  static void LoadImgFromURL(std::string url, std::function<void(PicturePtr)> callback);  // if it can be had

  // ---- files of the player's data by their path in there: "/tilt.json". Those of the game itself are out of
  // reach. What cannot be read is empty, and the log says why ----
  static bool isFileExist(const std::string& path);
  static std::string loadText(const std::string& path);
  static bool writeText(const std::string& path, const std::string& text);
  static PicturePtr loadSprite(const std::string& path);
  static bool loadImage(Image& view, const std::string& path);  // false: it shows what it did
  // Fetches one, an "image" or "json". Whoever gives no callback keeps a file that is there already.
  static void download(std::string url, const std::string& imagePath, const std::string& type,
                       std::function<void(bool)> callback = {});

  static PicturePtr Find(const std::string& url);  // none: it has not been seen lately, and nobody is asked
};

}  // namespace quorvel
