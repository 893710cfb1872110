#include "build.h"

#include <filesystem>

#include "atlas.h"
#include "contour.h"
#include "drawing.h"
#include "icons.h"
#include "rig_file.h"

namespace art {

void Build(const Order& order) {
  Sheet sheet = Draw(order.drawing, order.shared + "/defs.svg");
  std::string rigFile = std::filesystem::path(order.drawing).replace_extension(".rig.json").string();
  Rig rig;
  if (std::filesystem::exists(rigFile)) rig = ReadRig(rigFile, order.shared, sheet);

  // A list shows many faces, and would otherwise load as many whole figures.
  const Sheet icons = Icons(sheet, rig);
  if (!icons.parts.empty()) WriteAtlas(icons, {}, order.output + ".icon");
  AddContours(sheet);
  WriteAtlas(sheet, rig, order.output);
}

}  // namespace art
