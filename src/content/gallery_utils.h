// Pictures that the player picks on this device:
//
//   const std::filesystem::path picked = co_await GalleryUtils::SelectImage();  // empty: none
#pragma once
#include <filesystem>
#include <string>

#include "core/quorvel.h"
#include "engine/driver/file_dialog.h"

namespace quorvel {

struct GalleryUtils {
  static bool IsPermitted() { return FileDialog::IsAvailable(); }  // otherwise nothing can be picked
  static Answer<std::filesystem::path> SelectImage();
  static Answer<FileDialog::Files> SelectImages();

  // For the log, and for addresses: "file:///home/ann/my%20cat.png"
  static std::string AddressOf(const std::filesystem::path& file);
};

}  // namespace quorvel
