#include "gallery.h"

#include <algorithm>
#include <array>
#include <fstream>
#include <optional>

#include "atlas.h"
#include "draft.h"
#include "engine/objects/json.h"
#include "engine/objects/json_place.h"
#include "figure.h"
#include "json_source.h"
#include "page.h"
#include "rig_file.h"
#include "source_error.h"

namespace art {
namespace {

// A page of equal cells, filled from left to right.
class Grid {
 public:
  static constexpr int columns = 8, cellWidth = 256;

  Grid(const Sheet& sheet, int rows)
      : figure_(sheet),
        scale_(cellWidth / (sheet.width + 2 * side)),
        cellHeight_(int((sheet.height + above) * scale_)),
        page_(cellWidth * columns, cellHeight_ * rows),
        brush_(page_) {
    cairo_set_source_rgb(brush_, .42, .36, .68);
    cairo_paint(brush_);
  }

  void Add(const std::string& label, const Pose& pose) {
    cairo_save(brush_);
    cairo_translate(brush_, used_ % columns * cellWidth, used_ / columns * cellHeight_);
    cairo_rectangle(brush_, 0, 0, cellWidth, cellHeight_);
    cairo_clip(brush_);
    cairo_set_source_rgb(brush_, 1, 1, 1);
    cairo_set_font_size(brush_, 13);
    cairo_move_to(brush_, 6, 15);
    cairo_show_text(brush_, label.c_str());
    cairo_scale(brush_, scale_, scale_);
    cairo_translate(brush_, side, above - 20);
    figure_.Draw(brush_, pose);
    cairo_restore(brush_);
    ++used_;
  }
  void BeginRow() { used_ = (used_ + columns - 1) / columns * columns; }

  const Surface& Page() const { return page_; }

 private:
  static constexpr int side = 90, above = 100;  // room for arms and jumps, in drawing units
  Figure figure_;
  double scale_;
  int cellHeight_;
  Surface page_;
  Brush brush_;
  int used_ = 0;
};

void Publish(const Surface& page, const std::string& picture) {
  Draft draft(picture);
  page.WritePng(draft.Path());
  draft.Publish();
}

bool IsSum(const std::string& pose) { return pose.find_first_of("+*") != std::string::npos; }

// The clips of lanes 1 to 3 are made like those of lane 0.
bool IsRepeated(const Clip& clip) { return std::string("123").find(clip.name.back()) != std::string::npos; }

struct Plan : engine::Record {
  std::vector<int> size;
  std::vector<PageItem> items;
  FIELDS(Plan, Record, size, items)
};

Plan ReadPlan(const JsonSource& source) {
  Plan plan;
  std::optional<SourceError> first;
  const engine::WrittenJson written{.tell = [&](int line, const std::string& fault) {
    if (!first) first.emplace(source.file, line, fault);
  }};
  written.Read(Plan::Class(), &plan, source.text);
  if (first) throw *first;
  const bool isSize = plan.size.size() == 2 &&
                      std::ranges::all_of(plan.size, [](int side) { return side > 0 && side <= 8192; });
  if (!isSize) source.Fail({"size"}, "a plan has a size of 2 numbers up to 8192");
  return plan;
}

void Hang(const PageItem& item, std::size_t index, Page& page, const JsonSource& plan) {
  try {
    page.Hang(item);
  } catch (const std::exception& fault) {
    const std::array way{engine::JsonStep{"items"}, engine::JsonStep{{}, index}};
    throw SourceError(plan.file, engine::LineOf(plan.text, way), fault.what());
  }
}

void WriteUsed(const Page& page, const std::string& content, const std::string& picture,
               const std::string& used) {
  Draft draft(used);
  std::ofstream out(draft.Path());
  out << picture << ":";
  for (const std::string& atlas : page.Atlases()) out << " " << ListPath(content + "/" + atlas);
  out << "\n";
  out.close();
  if (!out) throw std::runtime_error("cannot write " + used);
  draft.Publish();
}

}  // namespace

void WritePoseSheet(const std::string& atlas, const std::string& picture) {
  const Sheet sheet = ReadAtlas(atlas);
  const Rig rig = ReadRig(ListPath(atlas), "", sheet);
  std::vector<std::string> poses;
  for (const auto& [name, pose] : rig.poses)
    if (!IsSum(name)) poses.push_back(name);
  std::vector<Clip> clips;
  std::remove_copy_if(rig.clips.begin(), rig.clips.end(), std::back_inserter(clips), IsRepeated);

  int poseRows = int(poses.size() + Grid::columns - 1) / Grid::columns;
  Grid grid(sheet, poseRows + int(clips.size()));
  for (const std::string& name : poses) grid.Add(name, rig.poses.at(name));
  for (const Clip& clip : clips) {
    grid.BeginRow();
    for (int frame = 0; frame < Grid::columns; ++frame) {
      double time = clip.length * frame / (Grid::columns - 1);
      grid.Add(clip.name + " " + std::to_string(time).substr(0, 4), rig.At(clip, time));
    }
  }
  Publish(grid.Page(), picture);
}

void WriteGallery(const std::string& plan, const std::string& content, const std::string& picture,
                  const std::string& used) {
  const JsonSource source(plan);
  const Plan wanted = ReadPlan(source);
  Page page(wanted.size[0], wanted.size[1], content);
  for (std::size_t i = 0; i < wanted.items.size(); ++i) Hang(wanted.items[i], i, page, source);
  Publish(page.Picture(), picture);
  WriteUsed(page, content, picture, used);
}

}  // namespace art
