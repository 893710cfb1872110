/*
 * Lets the player choose pictures through a file dialog and turns a chosen path into a file
 * address.
 */
#include "content/gallery_utils.h"

#include "engine/objects/log.h"
#include "engine/web/web.h"

namespace quorvel {

static Answer<FileDialog::Files> Select(FileDialog dialog) {
  // The permission is only logged; the dialog opens either way.
  Log(std::string("Permission result: ") + (GalleryUtils::IsPermitted() ? "Granted" : "Denied"));
  return dialog.Ask();
}

Answer<std::filesystem::path> GalleryUtils::SelectImage() {
  const FileDialog::Files files = co_await Select({"Select a PNG image", "image/png"});
  // An empty path means that nothing was chosen.
  co_return files.empty() ? std::filesystem::path() : files.front();
}

Answer<FileDialog::Files> GalleryUtils::SelectImages() {
  return Select({"Select some PNG image", "image/png", true});
}

std::string GalleryUtils::AddressOf(const std::filesystem::path& file) {
  std::string address = "file://";
  for (auto& step : std::filesystem::absolute(file).relative_path())
    address += "/" + EscapeUrl(step.string());
  return address;
}

}  // namespace quorvel
