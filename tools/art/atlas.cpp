#include "atlas.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>

#include "contour.h"
#include "figure.h"
#include "packing.h"
#include "source_error.h"

namespace art {
namespace {

namespace fs = std::filesystem;

// A file that appears under its name only when it is complete.
class Draft {
 public:
  explicit Draft(std::string path) : path(std::move(path)) {}
  ~Draft() {
    std::error_code ignored;
    fs::remove(Path(), ignored);
  }
  std::string Path() const { return path + ".draft"; }
  void Publish() const { fs::rename(Path(), path); }

 private:
  std::string path;
};

Json Describe(const Part& part, const Box& place) {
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

bool IsWhole(const Sheet& sheet) {
  return sheet.parts.size() == 1 &&
         sheet.parts[0].picture.Width() == std::lround(sheet.width * sheet.scale) &&
         sheet.parts[0].picture.Height() == std::lround(sheet.height * sheet.scale);
}

// A lone picture is its own atlas, so that it can also be used as a plain PNG.
Layout Arrange(const Sheet& sheet) {
  std::vector<Box> sizes;
  for (const Part& part : sheet.parts) sizes.push_back({0, 0, part.picture.Width(), part.picture.Height()});
  return IsWhole(sheet) ? Layout{sizes[0].width, sizes[0].height, sizes} : Pack(sizes);
}

}  // namespace

void AddContours(Sheet& sheet) {
  std::vector<Part> contours;
  for (const Part& part : sheet.parts) {
    if (part.ink <= 0) continue;
    double radius = part.ink * sheet.scale;
    Part contour;
    contour.name = part.name + inkEnding;
    contour.picture = Contour(part.picture, radius);
    contour.offsetX = part.offsetX - ContourMargin(radius);
    contour.offsetY = part.offsetY - ContourMargin(radius);
    contours.push_back(std::move(contour));
  }
  sheet.parts.insert(sheet.parts.begin(), std::make_move_iterator(contours.begin()),
                     std::make_move_iterator(contours.end()));
}

void AddIcons(Sheet& sheet, const Rig& rig) {
  const IconPlan& plan = rig.Icons();
  if (plan.poses.empty()) return;

  Figure figure(sheet);
  std::set<std::string> shown = figure.Below(plan.of);
  for (const std::string& part : plan.with) shown.merge(figure.Below(part));
  for (const std::string& part : plan.without)
    for (const std::string& name : figure.Below(part)) shown.erase(name);

  // Drawn once at full size to see how much room the largest of them takes.
  constexpr int around = 200;
  std::vector<std::pair<std::string, Surface>> drafts;
  int left = INT32_MAX, top = INT32_MAX, right = 0, bottom = 0;
  for (const auto& [name, pose] : plan.poses) {
    Surface draft(int(sheet.width) + 2 * around, int(sheet.height) + 2 * around);
    Brush brush(draft);
    cairo_translate(brush, around, around);
    figure.Draw(brush, rig.Poses().at(pose), &shown);
    Box ink = draft.InkedBox();
    left = std::min(left, ink.x);
    top = std::min(top, ink.y);
    right = std::max(right, ink.x + ink.width);
    bottom = std::max(bottom, ink.y + ink.height);
    drafts.emplace_back(name, std::move(draft));
  }

  constexpr double rim = 6;
  double room = plan.size - 2 * (rim + 1);
  double scale = room / std::max(right - left, bottom - top);
  for (const auto& [name, draft] : drafts) {
    Surface head(plan.size, plan.size);
    Brush shrink(head);
    cairo_translate(shrink, plan.size / 2., plan.size / 2.);
    cairo_scale(shrink, scale, scale);
    shrink.Put(draft, -(left + right) / 2., -(top + bottom) / 2.);

    Part icon;
    icon.name = "icon." + name;
    icon.parent = "none";
    icon.pivot = {plan.size / sheet.scale / 2, plan.size / sheet.scale / 2};
    icon.picture = Surface(plan.size, plan.size);
    Brush brush(icon.picture);
    brush.Put(Contour(head, rim), -ContourMargin(rim), -ContourMargin(rim));
    brush.Put(head, 0, 0);
    sheet.parts.push_back(std::move(icon));
  }
}

void WriteAtlas(const Sheet& sheet, const Rig& rig, const std::string& output) {
  Layout layout = Arrange(sheet);
  Surface atlas(layout.width, layout.height);
  Brush brush(atlas);
  Json list{{"texture", fs::path(output).filename().string() + ".png"},
            {"scale", sheet.scale},
            {"size", {sheet.width, sheet.height}},
            {"foot", {sheet.foot.x, sheet.foot.y}},
            {"parts", Json::array()}};
  for (std::size_t i = 0; i < sheet.parts.size(); ++i) {
    brush.Put(sheet.parts[i].picture, layout.places[i].x, layout.places[i].y);
    list["parts"].push_back(Describe(sheet.parts[i], layout.places[i]));
  }
  list.update(rig.ForEngine());

  fs::create_directories(fs::absolute(output).parent_path());
  Draft picture(output + ".png"), text(ListPath(output));
  atlas.WritePng(picture.Path());
  std::ofstream file(text.Path());
  file << list << '\n';
  file.close();
  if (!file) throw std::runtime_error("cannot write " + text.Path());
  picture.Publish();
  text.Publish();
}

Sheet ReadAtlas(const std::string& output) {
  std::ifstream file(ListPath(output));
  if (!file) throw SourceError(ListPath(output), 0, "cannot be read");
  Json list = Json::parse(file);
  Surface atlas = Surface::ReadPng(output + ".png");

  Sheet sheet;
  sheet.width = list["size"][0];
  sheet.height = list["size"][1];
  sheet.scale = list["scale"];
  sheet.foot = {list["foot"][0], list["foot"][1]};
  for (const Json& json : list["parts"]) {
    Part part;
    part.name = json["name"];
    part.parent = json.value("parent", "");
    part.slot = json.value("slot", "");
    part.glow = json.value("glow", false);
    if (json.contains("pivot")) part.pivot = {json["pivot"][0], json["pivot"][1]};
    if (json.contains("border")) part.border = json["border"].get<std::array<double, 4>>();
    part.offsetX = json["offset"][0];
    part.offsetY = json["offset"][1];
    part.picture = atlas.Cut({json["rect"][0], json["rect"][1], json["rect"][2], json["rect"][3]});
    sheet.parts.push_back(std::move(part));
  }
  return sheet;
}

}  // namespace art
