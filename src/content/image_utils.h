// Pictures that the player brings along: cut, scaled, written and read again. Places in them count from the
// lower left corner.
//
//   const Bitmap face = ImageUtils::CropAndScaleTexture(photograph, 256, 256);
//   ImageUtils::SaveTextureToInternalPath(DataFolder() / "avatar.jpg", face);
#pragma once
#include <filesystem>
#include <optional>

#include "core/quorvel.h"
#include "engine/draw/picture.h"
#include "engine/objects/routine.h"

namespace quorvel {

ENUM(ImageAnchor, TOP, BOTTOM, LEFT, RIGHT, TOP_LEFT, TOP_RIGHT, BOTTOM_LEFT, BOTTOM_RIGHT, CENTER)

struct ImageUtils {
  // The middle of the picture that has this shape, as large as wanted.
  static Bitmap CropAndScaleTexture(const Bitmap& picture, int width, int height);
  static Bitmap ScaleTexture(const Bitmap& picture, int width, int height);  // all of it, whatever its shape

  // A part of it. Whatever lies outside is transparent.
  static Bitmap MakeCustomTexture(const Bitmap& picture, int x, int y, int width, int height);
  static Bitmap MakeCustomTexture(const Bitmap& picture, ImageAnchor anchor, int width, int height);
  static std::pair<int, int> GetAnchorOrigin(const Bitmap& picture, ImageAnchor anchor, int width,
                                             int height);
  static PicturePtr MakeCustomSprite(const Bitmap& picture, int x, int y, int width, int height);
  static PicturePtr MakeCustomSprite(const Bitmap& picture, ImageAnchor anchor, int width, int height);

  // A PNG file when the path ends so, else a JPEG file.
  static bool SaveTextureToInternalPath(const std::filesystem::path& path, const Bitmap& picture);
  // None, with a line in the log: there is no picture in this file.
  static std::optional<Bitmap> LoadTextureFromInternalPath(const std::filesystem::path& path);
  static PicturePtr LoadSpriteFromInternalPath(const std::filesystem::path& path);
  // The same with an ending of their own: ("avatar", picture, "png")
  static bool SaveTextureToInternalPath(const std::filesystem::path& path, const Bitmap& picture,
                                        const std::string& extension);
  static std::optional<Bitmap> LoadTextureFromInternalPath(const std::filesystem::path& path,
                                                           const std::string& extension);
  static void DeleteTextureFromInternalPath(const std::filesystem::path& path, const std::string& extension);
  // The same beside the game, for files that may be large.
  static Answer<std::optional<Bitmap>> LoadTextureFromPath(std::filesystem::path path);
};

}  // namespace quorvel
