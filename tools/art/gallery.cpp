#include "gallery.h"

#include <algorithm>
#include <filesystem>
#include <fstream>

#include "atlas.h"
#include "figure.h"
#include "page.h"
#include "source_error.h"

namespace art {
namespace {

// A page of equal cells, filled from left to right.
class Grid {
 public:
  Grid(const Sheet& sheet, int columns, int rows, double scale)
      : sheet(sheet),
        scale(scale),
        columns(columns),
        width(int((sheet.width + 2 * side) * scale)),
        height(int((sheet.height + above) * scale)),
        page(width * columns, height * rows),
        brush(page) {
    cairo_set_source_rgb(brush, .42, .36, .68);
    cairo_paint(brush);
  }

  void Add(const std::string& label, const Pose& pose) {
    cairo_save(brush);
    cairo_translate(brush, used % columns * width, used / columns * height);
    cairo_rectangle(brush, 0, 0, width, height);
    cairo_clip(brush);
    cairo_set_source_rgb(brush, 1, 1, 1);
    cairo_set_font_size(brush, 13);
    cairo_move_to(brush, 6, 15);
    cairo_show_text(brush, label.c_str());
    cairo_scale(brush, scale, scale);
    cairo_translate(brush, side, above - 20);
    Figure(sheet).Draw(brush, pose);
    cairo_restore(brush);
    ++used;
  }

  const Surface& Page() const { return page; }

 private:
  static constexpr int side = 90, above = 100;
  const Sheet& sheet;
  double scale;
  int columns, width, height;
  Surface page;
  Brush brush;
  int used = 0;
};

void Publish(const Surface& page, const std::string& picture) {
  std::filesystem::create_directories(std::filesystem::path(picture).parent_path());
  page.WritePng(picture + ".draft");
  std::filesystem::rename(picture + ".draft", picture);
}

// The clips of lanes 1 to 3 are made like those of lane 0.
bool IsRepeated(const std::string& clip) { return std::string("123").find(clip.back()) != std::string::npos; }

bool IsSum(const std::string& pose) { return pose.find_first_of("+*") != std::string::npos; }

}  // namespace

void WritePoseSheet(const Sheet& sheet, const Rig& rig, const std::string& picture) {
  constexpr int columns = 8;
  auto rowsFor = [](std::size_t cells) { return int(cells + columns - 1) / columns; };
  std::vector<std::string> named;
  for (const auto& [name, pose] : rig.Poses())
    if (!IsSum(name)) named.push_back(name);

  std::vector<std::pair<std::string, Clip>> clips;
  std::copy_if(rig.Clips().begin(), rig.Clips().end(), std::back_inserter(clips),
               [](const auto& clip) { return !IsRepeated(clip.first); });

  double scale = 200 / sheet.width;
  Grid grid(sheet, columns, rowsFor(named.size()) + int(clips.size()), scale);
  for (const std::string& name : named) grid.Add(name, rig.Poses().at(name));
  for (std::size_t i = named.size(); i % columns; ++i) grid.Add("", Pose{{}, {}});
  for (const auto& [name, clip] : clips)
    for (int frame = 0; frame < columns; ++frame) {
      double time = clip.length * frame / (columns - 1);
      grid.Add(name + " " + std::to_string(time).substr(0, 4), rig.At(clip, time));
    }
  Publish(grid.Page(), picture);
}

void WriteGallery(const std::string& planPath, const std::string& content, const std::string& picture) {
  std::ifstream file(planPath);
  if (!file) throw SourceError(planPath, 0, "cannot be read");
  try {
    Json plan = Json::parse(file);
    Page page(plan.at("size").at(0), plan["size"].at(1), content);
    for (const Json& item : plan.at("items")) page.Hang(item);
    Publish(page.Picture(), picture);
  } catch (const std::exception& error) {
    throw SourceError(planPath, 0, error.what());
  }
}

}  // namespace art
