/*
 * Suggests a name for an asset that was not found, by comparing it with the files in the same
 * folder, without folder and endings.
 */
#include "near_asset.h"

#include "engine/assets/assets.h"
#include "engine/objects/near_word.h"

namespace engine {

// "stages/quay" of "stages/quay.atlas.json"
static std::string WithoutEnding(const std::string& file) {
  const auto name = file.rfind('/');
  // Looks for the dot only after the last slash, so one in a folder's name cuts nothing off.
  return file.substr(0, file.find('.', name == file.npos ? 0 : name));
}

std::string NearAsset(const std::string& path) {
  const std::string folder = path.substr(0, path.rfind('/') + 1), wanted = WithoutEnding(path);
  std::vector<std::string> files = Assets::List(path.substr(0, path.rfind('/')));
  for (auto& file : files) file = WithoutEnding(file);
  std::erase(files, wanted);  // another kind of file
  std::vector<std::string_view> known(files.begin(), files.end());
  for (auto& file : known) file.remove_prefix(folder.size());
  const std::string near = DidYouMean(std::string_view(wanted).substr(folder.size()), known),
                    lead = "; did you mean ";
  // The suggestion brings its own lead, which is cut off so that the folder fits in between.
  return near.empty() ? "" : lead + folder + near.substr(lead.size());
}

}  // namespace engine
