#include "atlas.h"

#include <cmath>
#include <fstream>

#include "draft.h"
#include "json_source.h"
#include "packing.h"
#include "rig_file.h"

namespace art {
namespace {

Json Written(const Part& part, const Box& place) {
  Json json{{"name", part.name},
            {"rect", {place.x, place.y, place.width, place.height}},
            {"offset", {part.offsetX, part.offsetY}}};
  if (!part.parent.empty()) {
    json["parent"] = part.parent;
    json["pivot"] = {part.pivot.x, part.pivot.y};
  }
  if (!part.slot.empty()) json["slot"] = part.slot;
  if (part.depth) json["depth"] = *part.depth;
  if (part.border) json["border"] = *part.border;
  if (part.swing) json["swing"] = *part.swing;
  if (part.glow) json["glow"] = true;
  return json;
}

Part ReadPart(const Json& json, const Surface& atlas) {
  Part part;
  part.name = json.at("name").get<std::string>();
  part.parent = json.value("parent", "");
  part.slot = json.value("slot", "");
  part.glow = json.value("glow", false);
  if (json.contains("pivot")) part.pivot = {json["pivot"].at(0), json["pivot"].at(1)};
  if (json.contains("border")) part.border = json["border"].get<std::array<double, 4>>();
  part.offsetX = json.at("offset").at(0);
  part.offsetY = json.at("offset").at(1);
  const Json& rect = json.at("rect");
  part.picture = atlas.Cut({rect.at(0), rect.at(1), rect.at(2), rect.at(3)});
  return part;
}

bool IsWholePage(const Sheet& sheet) {
  return sheet.parts.size() == 1 &&
         sheet.parts[0].picture.Width() == std::lround(sheet.width * sheet.scale) &&
         sheet.parts[0].picture.Height() == std::lround(sheet.height * sheet.scale);
}

// A lone picture fills its atlas, so that the PNG can also be used as it is.
Layout Arrange(const Sheet& sheet) {
  std::vector<Box> sizes;
  for (const Part& part : sheet.parts) sizes.push_back({0, 0, part.picture.Width(), part.picture.Height()});
  return IsWholePage(sheet) ? Layout{sizes[0].width, sizes[0].height, sizes} : Pack(sizes);
}

void WriteText(const std::string& path, const Json& json) {
  std::ofstream file(path);
  file << json << '\n';
  file.close();
  if (!file) throw std::runtime_error("cannot write " + path);
}

}  // namespace

void WriteAtlas(const Sheet& sheet, const Rig& rig, const std::string& output) {
  Layout layout = Arrange(sheet);
  Surface atlas(layout.width, layout.height);
  Brush brush(atlas);
  Json list{{"texture", std::filesystem::path(output).filename().string() + ".png"},
            {"scale", sheet.scale},
            {"size", {sheet.width, sheet.height}},
            {"foot", {sheet.foot.x, sheet.foot.y}},
            {"parts", Json::array()}};
  for (std::size_t i = 0; i < sheet.parts.size(); ++i) {
    brush.Put(sheet.parts[i].picture, layout.places[i].x, layout.places[i].y);
    list["parts"].push_back(Written(sheet.parts[i], layout.places[i]));
  }
  list.update(Written(rig));

  Draft picture(output + ".png"), text(ListPath(output));
  atlas.WritePng(picture.Path());
  WriteText(text.Path(), list);
  picture.Publish();
  text.Publish();
}

Sheet ReadAtlas(const std::string& output) {
  Json list = JsonSource(ListPath(output)).json;
  Surface atlas = Surface::ReadPng(output + ".png");
  Sheet sheet;
  sheet.width = list.at("size").at(0);
  sheet.height = list.at("size").at(1);
  sheet.scale = list.at("scale");
  sheet.foot = {list.at("foot").at(0), list.at("foot").at(1)};
  for (const Json& part : list.at("parts")) sheet.parts.push_back(ReadPart(part, atlas));
  return sheet;
}

}  // namespace art
