// Turns drawings into what the game loads.
//   artc <drawing.svg> <output> <shared folder> [<pose sheet.png>]   writes <output>.png and
//   <output>.atlas.json artc gallery <plan.json> <content folder> <picture.png>
// A rig beside the drawing (`<drawing>.rig.json`) gives it poses, clips and head icons.
#include <filesystem>
#include <iostream>

#include "atlas.h"
#include "drawing.h"
#include "gallery.h"

namespace {

void Build(const std::string& drawing, const std::string& output, const std::string& shared,
           const std::string& poseSheet) {
  art::Sheet sheet = art::Drawing(drawing, shared + "/defs.svg").Render();
  std::string rigPath = std::filesystem::path(drawing).replace_extension(".rig.json").string();
  art::Rig rig;
  if (std::filesystem::exists(rigPath)) rig = art::Rig(rigPath, shared, sheet.parts);

  art::AddIcons(sheet, rig);
  art::AddContours(sheet);
  std::filesystem::create_directories(std::filesystem::absolute(output).parent_path());
  art::WriteAtlas(sheet, rig, output);
  if (!poseSheet.empty()) art::WritePoseSheet(sheet, rig, poseSheet);
}

}  // namespace

int main(int count, char** words) try {
  std::vector<std::string> given(words + 1, words + count);
  if (given.size() == 4 && given[0] == "gallery") {
    art::WriteGallery(given[1], given[2], given[3]);
  } else if (given.size() == 3 || given.size() == 4) {
    Build(given[0], given[1], given[2], given.size() == 4 ? given[3] : "");
  } else {
    std::cerr << "artc <drawing.svg> <output> <shared folder> [<pose sheet.png>]\n"
                 "artc gallery <plan.json> <content folder> <picture.png>\n";
    return 2;
  }
} catch (const std::exception& error) {
  std::cerr << error.what() << "\n";
  return 1;
}
