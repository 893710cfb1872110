#include "drawing.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <iterator>
#include <set>
#include <sstream>

#include "engine/objects/near_word.h"
#include "renderer.h"
#include "svg.h"

namespace art {
namespace {

struct Source {
  Element element;
  Part part;
};

Part Describe(const Element& element, const Element& root) {
  constexpr double nearest = 2;
  Part part;
  part.name = element.Text("id");
  if (part.name.empty()) element.Fail("a part needs an id");
  part.parent = element.Text("data-part");
  part.slot = element.Text("data-slot");
  part.glow = element.Has("data-glow");
  if (auto n = element.Numbers("data-pivot", 2); !n.empty()) part.pivot = {n[0], n[1]};
  if (auto n = element.Numbers("data-depth", 1); !n.empty()) {
    part.depth = n[0];
    if (n[0] < 0 || n[0] > nearest) element.Fail("data-depth goes from 0, the sky, over 1, the stage, to 2");
  }
  if (auto n = element.Numbers("data-border", 4); !n.empty()) part.border = {n[0], n[1], n[2], n[3]};
  if (auto n = element.Numbers("data-swing", 2); !n.empty()) part.swing = {n[0], n[1]};

  bool isOutline = part.slot.empty() && !part.glow && part.parent != "none";
  part.ink = element.Number("data-ink", isOutline ? root.Number("data-ink", 0) : 0);
  if (element.Text("data-mirror") != "no") {
    const Element& sides = element.Has("data-mirror") ? element : root;
    if (auto n = sides.Numbers("data-mirror", 2); !n.empty()) part.mirror = {n[0], n[1]};
  }
  return part;
}

// Parts hang on each other by name. One inside another would be drawn twice.
void CheckIsFlat(const Element& content, const Element& part) {
  for (const Element& inner : content.All())
    if (inner.Has("data-part"))
      inner.Fail("the part \"" + inner.Text("id") + "\" lies inside the part \"" + part.Text("id") +
                 "\": put it beside, with that as its data-part");
}

std::vector<Source> FindParts(const Svg& svg) {
  std::vector<Source> sources;
  for (const Element& element : svg.Root().All()) {
    if (!element.Has("data-part")) continue;
    sources.push_back({element, Describe(element, svg.Root())});
    for (const Element& child : element.Children()) CheckIsFlat(child, element);
  }
  return sources;
}

// What was drawn beyond a mirror would shine through the reflection. Picture and reflection overlap by a
// pixel, so that no seam shows; of light that would be one.
void CutAtMirrors(Part& part, double scale) {
  if (!part.mirror) return;
  const int overlap = part.glow ? 0 : 1;
  int left = std::max(part.offsetX, int(std::lround((*part.mirror)[0] * scale)) - overlap);
  int right =
      std::min(part.offsetX + part.picture.Width(), int(std::lround((*part.mirror)[1] * scale)) + overlap);
  if (left >= right) return;
  part.picture = part.picture.Cut({left - part.offsetX, 0, right - left, part.picture.Height()});
  part.offsetX = left;
}

bool IsOutside(const std::string& parent) { return parent == "root" || parent == "none"; }

void CheckParents(const std::vector<Source>& sources) {
  for (const Source& source : sources) {
    std::set<std::string> passed;
    for (const Source* at = &source; !IsOutside(at->part.parent);) {
      auto parent = std::find_if(sources.begin(), sources.end(),
                                 [&](const Source& other) { return other.part.name == at->part.parent; });
      if (parent == sources.end())
        at->element.Fail("the part \"" + at->part.name + "\" hangs on \"" + at->part.parent +
                         "\", which does not exist");
      if (!passed.insert(at->part.name).second)
        at->element.Fail("the part \"" + at->part.name + "\" hangs on itself");
      at = &*parent;
    }
  }
}

void CheckSlots(const std::vector<Source>& sources) {
  for (const Source& source : sources) {
    const std::string& slot = source.part.slot;
    const auto isIn = [&](const Source& other) { return other.part.slot == slot; };
    if (slot.empty() || std::ranges::count_if(sources, isIn) > 1) continue;
    std::vector<std::string_view> others;
    for (const Source& other : sources)
      if (!isIn(other)) others.push_back(other.part.slot);
    source.element.Fail("nothing takes turns in the slot \"" + slot + "\"" +
                        engine::DidYouMean(slot, others));
  }
}

// Some would take minutes to draw, and no graphics chip could hold them.
void CheckSize(const Element& element, const std::string& what, double width, double height) {
  constexpr double longest = 8192, largest = 4096. * 4096;
  if (width <= longest && height <= longest && width * height <= largest) return;
  element.Fail(what + " is " + std::to_string(std::lround(width)) + " x " +
               std::to_string(std::lround(height)) + " pixels large: about 4096 x 4096 are the most");
}

Part WholePage(const Sheet& sheet, const std::string& name, Surface picture) {
  Part part;
  part.name = name;
  part.parent = "root";
  part.pivot = {sheet.width / 2, sheet.height / 2};
  part.picture = std::move(picture);
  return part;
}

}  // namespace

Sheet Draw(const std::string& drawing, const std::string& defs) {
  Svg svg(drawing, defs);
  Element root = svg.Root();
  Sheet sheet;
  sheet.width = root.Number("width", 0);
  sheet.height = root.Number("height", 0);
  sheet.scale = root.Number("data-scale", 1);
  if (sheet.width <= 0 || sheet.height <= 0 || sheet.scale <= 0)
    root.Fail("the drawing needs a width and a height");
  CheckSize(root, "the drawing", sheet.width * sheet.scale, sheet.height * sheet.scale);
  if (const auto view = root.Numbers("viewBox", 4); !view.empty()) {
    constexpr double unseen = 0.01;
    if (std::abs(view[2] * sheet.height / (view[3] * sheet.width) - 1) > unseen)
      root.Fail("the viewBox has another shape than width and height");
  }
  auto foot = root.Numbers("data-foot", 2);
  sheet.foot = foot.empty() ? Point{sheet.width / 2, sheet.height} : Point{foot[0], foot[1]};

  std::istringstream icons(root.Text("data-icons"));
  sheet.icons = {std::istream_iterator<std::string>(icons), {}};

  std::vector<Source> sources = FindParts(svg);
  CheckParents(sources);
  CheckSlots(sources);
  Box page{0, 0, int(std::lround(sheet.width * sheet.scale)), int(std::lround(sheet.height * sheet.scale))};
  Renderer renderer(svg, page, sheet.scale);
  if (sources.empty())
    sheet.parts.push_back(WholePage(sheet, std::filesystem::path(drawing).stem().string(), renderer.Page()));
  for (const Source& source : sources) {
    const Box extent = renderer.Extent(source.part.name);
    CheckSize(source.element, "the part \"" + source.part.name + "\"", extent.width, extent.height);
  }
  for (Source& source : sources) {
    Box place;
    source.part.picture = renderer.Layer(source.part.name, place);
    if (place.width == 0) source.element.Fail("the part \"" + source.part.name + "\" shows nothing");
    source.part.offsetX = place.x;
    source.part.offsetY = place.y;
    CutAtMirrors(source.part, sheet.scale);
    sheet.parts.push_back(std::move(source.part));
  }
  for (const std::string& icon : sheet.icons)
    if (!sheet.Find(icon)) root.Fail("there is no part \"" + icon + "\" for an icon");
  return sheet;
}

}  // namespace art
