/*
 * Cuts, scales, saves and loads bitmaps. Cuts by anchor first become a point, which counts y from
 * the bottom, while the rows of a bitmap run from the top; MakeCustomTexture converts between the
 * two. Loading goes through ReadPicture, which returns a fault as text instead of throwing, so
 * that the same code serves at once and in the background.
 */
#include "content/image_utils.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "content/gallery_utils.h"
#include "core/debug_log.h"
#include "engine/media/pictures.h"
#include "engine/objects/background.h"
#include "engine/store/files.h"

namespace quorvel {

// ==== parts of a picture ====

Bitmap ImageUtils::CropAndScaleTexture(const Bitmap& picture, int width, int height) {
  // Cuts the largest middle part that has the wanted shape, then scales it. For 500 x 500 out of
  // 1920 x 1080 the cut is 1080 x 1080 at x 420, y 0.
  const float shape = float(width) / float(height);
  const bool isWider = float(picture.width) / float(picture.height) > shape;
  // At least one pixel: 100 x 2 cut to the shape of 10 x 100 would be 0.2 pixels wide.
  auto rounded = [](float length) { return std::max(int(std::nearbyint(length)), 1); };
  const int cutWidth = isWider ? rounded(float(picture.height) * shape) : picture.width;
  const int cutHeight = isWider ? picture.height : rounded(float(picture.width) / shape);
  const int x = (picture.width - cutWidth) / 2, y = (picture.height - cutHeight) / 2;
  return ScaleTexture(MakeCustomTexture(picture, x, y, cutWidth, cutHeight), width, height);
}

Bitmap ImageUtils::ScaleTexture(const Bitmap& picture, int width, int height) {
  return Scaled(picture, width, height);
}

Bitmap ImageUtils::MakeCustomTexture(const Bitmap& picture, int x, int y, int width, int height) {
  Bitmap part(std::max(width, 1), std::max(height, 1));
  // The part may stick out of the picture; only the overlap is copied. With x -10 and width 30,
  // columns 0 to 19 of the picture land in columns 10 to 29 of the part.
  const int left = std::max(x, 0), right = std::min(x + part.width, picture.width);
  // Turns y from the bottom into a row from the top: in a picture 100 high, y 10 and height 30
  // give rows 60 to 89.
  const int top = picture.height - y - part.height;
  // Without this, a part wholly to one side would give a negative length, which becomes a huge
  // size for memcpy.
  if (left >= right) return part;
  for (int row = 0; row < part.height; ++row)
    if (top + row >= 0 && top + row < picture.height)
      std::memcpy(part.At(left - x, row), picture.At(left, top + row), std::size_t(right - left) * 4);
  return part;
}

std::pair<int, int> ImageUtils::GetAnchorOrigin(const Bitmap& picture, ImageAnchor anchor, int width,
                                                int height) {
  using enum ImageAnchor;
  auto is = [&](auto... anchors) { return ((anchor == anchors) || ...); };
  const int right = picture.width - width, top = picture.height - height;
  // A part wider than the picture gives a negative origin, which MakeCustomTexture can take: 140
  // out of 100 starts at -20 in the middle. Both halves are rounded down on their own, so 3 out of
  // 4 starts at 1.
  const int x = is(LEFT, TOP_LEFT, BOTTOM_LEFT)      ? 0
                : is(RIGHT, TOP_RIGHT, BOTTOM_RIGHT) ? right
                                                     : picture.width / 2 - width / 2;
  const int y = is(BOTTOM, BOTTOM_LEFT, BOTTOM_RIGHT) ? 0
                : is(TOP, TOP_LEFT, TOP_RIGHT)        ? top
                                                      : picture.height / 2 - height / 2;
  return {x, y};
}

Bitmap ImageUtils::MakeCustomTexture(const Bitmap& picture, ImageAnchor anchor, int width, int height) {
  const auto [x, y] = GetAnchorOrigin(picture, anchor, width, height);
  return MakeCustomTexture(picture, x, y, width, height);
}

static PicturePtr SpriteOf(Bitmap picture) {
  return Picture::Of(std::make_shared<Texture>(std::move(picture)));
}

PicturePtr ImageUtils::MakeCustomSprite(const Bitmap& picture, int x, int y, int width, int height) {
  return SpriteOf(MakeCustomTexture(picture, x, y, width, height));
}
PicturePtr ImageUtils::MakeCustomSprite(const Bitmap& picture, ImageAnchor anchor, int width, int height) {
  return SpriteOf(MakeCustomTexture(picture, anchor, width, height));
}

// ==== files ====

bool ImageUtils::SaveTextureToInternalPath(const std::filesystem::path& path, const Bitmap& picture) {
  // Only exactly ".png" gives a PNG; ".PNG" or no extension at all gives a JPEG.
  return WriteFile(path, path.extension() == ".png" ? EncodePng(picture) : EncodeJpeg(picture));
}

static std::filesystem::path WithExtension(const std::filesystem::path& path, const std::string& extension) {
  // Added, not replaced, and given without its dot: "a.b" with "png" becomes "a.b.png".
  return path.string() + "." + extension;
}

bool ImageUtils::SaveTextureToInternalPath(const std::filesystem::path& path, const Bitmap& picture,
                                           const std::string& extension) {
  return SaveTextureToInternalPath(WithExtension(path, extension), picture);
}

std::optional<Bitmap> ImageUtils::LoadTextureFromInternalPath(const std::filesystem::path& path,
                                                              const std::string& extension) {
  return LoadTextureFromInternalPath(WithExtension(path, extension));
}

void ImageUtils::DeleteTextureFromInternalPath(const std::filesystem::path& path,
                                               const std::string& extension) {
  std::error_code ignored;
  std::filesystem::remove(WithExtension(path, extension), ignored);
}

namespace {
struct Read {
  std::optional<Bitmap> picture;
  std::string fault;
};
}  // namespace

// Catches everything that reading or decoding throws, and leaves the logging to the callers.
static Read ReadPicture(const std::filesystem::path& path) try {
  const auto file = ReadFile(path);
  if (!file) return {{}, "there is no such file"};
  return {DecodePicture(*file), ""};
} catch (const std::exception& error) {
  return {{}, error.what()};
}

std::optional<Bitmap> ImageUtils::LoadTextureFromInternalPath(const std::filesystem::path& path) {
  Read read = ReadPicture(path);
  if (!read.picture) DebugLog::LogError(path.string(), ": ", read.fault);
  return std::move(read.picture);
}

PicturePtr ImageUtils::LoadSpriteFromInternalPath(const std::filesystem::path& path) {
  auto picture = LoadTextureFromInternalPath(path);
  return picture ? SpriteOf(std::move(*picture)) : nullptr;
}

Answer<std::optional<Bitmap>> ImageUtils::LoadTextureFromPath(std::filesystem::path path) {
  Log("LoadTextureFromPath :: " + GalleryUtils::AddressOf(path));
  auto reading = InBackground([path] { return ReadPicture(path); });
  co_await Done(reading);
  // The fault is logged here, once the background work is done, and before the picture is moved
  // out of the result.
  if (!reading.Result().picture) Log("Load Error :: " + reading.Result().fault);
  co_return std::move(reading.Result().picture);
}

}  // namespace quorvel
