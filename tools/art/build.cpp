#include "build.h"

#include <filesystem>

#include "atlas.h"
#include "drawing.h"
#include "gallery.h"

namespace art {

void Build(const Order& order) {
  Sheet sheet = Drawing(order.drawing, order.shared + "/defs.svg").Render();
  std::string rigPath = std::filesystem::path(order.drawing).replace_extension(".rig.json").string();
  Rig rig;
  if (std::filesystem::exists(rigPath)) rig = Rig(rigPath, order.shared, sheet.parts);

  AddIcons(sheet, rig);
  AddContours(sheet);
  WriteAtlas(sheet, rig, order.output);
  if (!order.poseSheet.empty()) WritePoseSheet(sheet, rig, order.poseSheet);
}

}  // namespace art
