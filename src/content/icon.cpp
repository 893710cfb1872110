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
  if (isThere) return "";
  const std::string reason = told.lines.empty() ? "" : told.lines.back();  // "…; did you mean icon.portrait?"
  // Without a hint, find gives npos; the minimum makes that an empty tail, where substr would
  // throw.
  return "there is no picture " + icon.name +
         reason.substr(std::min(reason.find("; did you"), reason.size()));
});

PicturePtr Icon::Picture() const {
  if (engine::LatePicture::IsAddress(name)) return ImageDownloader::Find(name);
  return name.empty() ? nullptr : Assets::Load<engine::Picture>(name);
}

}  // namespace quorvel
