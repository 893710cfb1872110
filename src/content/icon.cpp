#include "content/icon.h"

#include "content/image_downloader.h"
#include "core/data/data_check.h"
#include "engine/assets/assets.h"
#include "engine/draw/atlas.h"
#include "engine/objects/log.h"
#include "engine/widgets/late_picture.h"

namespace quorvel {

static const DataRule<Icon> pictures([](const Icon& icon) -> std::string {
  const engine::LogCapture told;  // the rule tells it
  const bool isThere = !icon || engine::LatePicture::IsAddress(icon.name) || !IsStandIn(icon.Picture());
  return isThere ? "" : "there is no picture " + icon.name;
});

PicturePtr Icon::Picture() const {
  if (engine::LatePicture::IsAddress(name)) return ImageDownloader::Find(name);
  return name.empty() ? nullptr : Assets::Load<engine::Picture>(name);
}

}  // namespace quorvel
