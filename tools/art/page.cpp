/*
 * Draws the items of a gallery plan onto one picture, one over the other in the order they are
 * hung. Hang sets up frame, place, turn and scale, then leaves the rest to the method for
 * lettering, parts or figures, which draws round the origin. Atlases are read when first asked for
 * and kept, so their names also tell what the page depends on.
 */
#include "page.h"

#include <cmath>
#include <numbers>
#include <stdexcept>

#include "atlas.h"
#include "figure.h"

namespace art {
namespace {

constexpr const char* titleFont = "Cherry Bomb";

// Skips the first character and reads the rest as hexadecimal: "#FFF6DA" gives 255, 246 and 218,
// each divided by 255.
void SetColour(Brush& brush, const std::string& hex) {
  unsigned long rgb = std::stoul(hex.substr(1), nullptr, 16);
  cairo_set_source_rgb(brush, double(rgb >> 16 & 255) / 255, double(rgb >> 8 & 255) / 255,
                       double(rgb & 255) / 255);
}

const Part& Find(const Sheet& sheet, const std::string& name) {
  if (const Part* part = sheet.Find(name)) return *part;
  throw std::runtime_error("there is no part \"" + name + "\"");
}

// One side of a stretched picture: where its three pieces begin and end, before and after.
struct Cuts {
  std::array<int, 4> from, to;

  // With rims of 20 and 30, a length of 100 and 200 wanted, `from` is 0, 20, 70, 100 and `to` is
  // 0, 20, 170, 200: only the middle grows.
  Cuts(int before, int after, int length, int wanted)
      : from{0, before, length - after, length}, to{0, before, wanted - after, wanted} {}
};

// Corners keep their size, edges grow in one direction, the middle fills the rest. `width` and `height` are
// in drawing units, like the rims.
Surface Stretched(const Part& part, double scale, double width, double height) {
  auto pixels = [&](double units) { return int(std::lround(units * scale)); };
  // Without a border all rims are 0, and the middle piece is the whole picture.
  auto [left, top, right, bottom] = part.border.value_or(std::array<double, 4>{});
  Surface result(pixels(width), pixels(height));
  Cuts x(pixels(left), pixels(right), part.picture.Width(), result.Width());
  Cuts y(pixels(top), pixels(bottom), part.picture.Height(), result.Height());
  Brush brush(result);
  for (std::size_t row = 0; row < 3; ++row)
    for (std::size_t column = 0; column < 3; ++column) {
      Box from{x.from[column], y.from[row], x.from[column + 1] - x.from[column],
               y.from[row + 1] - y.from[row]};
      int toWidth = x.to[column + 1] - x.to[column], toHeight = y.to[row + 1] - y.to[row];
      // A rim of 0 gives empty pieces; they have nothing to show and would lead to a division by
      // zero.
      if (from.width <= 0 || from.height <= 0 || toWidth <= 0 || toHeight <= 0) continue;

      // Cut out as a picture of its own, so that smoothing at its edges repeats its own pixels and
      // takes none from the neighbouring piece.
      Surface piece = part.picture.Cut(from);
      cairo_save(brush);
      cairo_translate(brush, x.to[column], y.to[row]);
      cairo_rectangle(brush, 0, 0, toWidth, toHeight);
      cairo_scale(brush, double(toWidth) / from.width, double(toHeight) / from.height);
      cairo_set_source_surface(brush, piece.Get(), 0, 0);
      cairo_pattern_set_extend(cairo_get_source(brush), CAIRO_EXTEND_PAD);
      cairo_fill(brush);
      cairo_restore(brush);
    }
  return result;
}

void Need(const std::vector<double>& numbers, std::size_t count, const char* what) {
  if (numbers.size() != count)
    throw std::runtime_error('"' + std::string(what) + "\" takes " + std::to_string(count) + " numbers");
}

}  // namespace

// The brush draws on the picture, so `picture_` must stay declared before `brush_`.
Page::Page(int width, int height, std::string content)
    : content_(std::move(content)), picture_(width, height), brush_(picture_) {}

const Page::Atlas& Page::Open(const std::string& name) {
  auto known = atlases_.find(name);
  if (known != atlases_.end()) return known->second;
  std::string path = content_ + "/" + name;
  Atlas& atlas = atlases_[name];
  atlas.sheet = ReadAtlas(path);
  atlas.rig = ReadRig(ListPath(path), "", atlas.sheet);
  return atlas;
}

std::vector<std::string> Page::Atlases() const {
  std::vector<std::string> names;
  for (const auto& [name, atlas] : atlases_) names.push_back(name);
  return names;
}

// Text goes before a part, and a part before a figure, if an item has more than one. The restore
// at the end also undoes the clip, operator and colours that the methods below set.
void Page::Hang(const PageItem& item) {
  Need(item.at, 2, "at");
  cairo_save(brush_);
  if (const auto& frame = item.frame; !frame.empty()) {
    Need(frame, 4, "frame");
    // Set before the item is moved and turned, so the frame is in the page's own coordinates.
    cairo_rectangle(brush_, frame[0], frame[1], frame[2], frame[3]);
    cairo_clip(brush_);
  }
  cairo_translate(brush_, item.at[0], item.at[1]);
  cairo_rotate(brush_, item.turn * std::numbers::pi / 180);
  cairo_scale(brush_, item.scale, item.scale);
  if (!item.text.empty())
    Write(item);
  else if (!item.part.empty())
    HangPart(Open(item.atlas), item);
  else
    HangFigure(Open(item.atlas), item.pose);
  cairo_restore(brush_);
}

void Page::HangFigure(const Atlas& atlas, const std::string& pose) {
  cairo_translate(brush_, -atlas.sheet.foot.x, -atlas.sheet.foot.y);
  Figure(atlas.sheet).Draw(brush_, atlas.rig.Sum(pose));
}

void Page::HangPart(const Atlas& atlas, const PageItem& item) {
  const Part& part = Find(atlas.sheet, item.part);
  double scale = atlas.sheet.scale;
  std::vector<double> size = item.size;
  // Without a size, the part's own in drawing units: 480 pixels at a scale of 2 are 240.
  if (size.empty()) size = {part.picture.Width() / scale, part.picture.Height() / scale};
  Need(size, 2, "size");
  Surface stretched = Stretched(part, scale, size[0], size[1]);
  // The stretched picture has the atlas's pixels; this brings it back to drawing units.
  cairo_scale(brush_, 1 / scale, 1 / scale);
  cairo_set_operator(brush_, part.glow ? CAIRO_OPERATOR_ADD : CAIRO_OPERATOR_OVER);
  cairo_set_source_surface(brush_, stretched.Get(), -stretched.Width() / 2., -stretched.Height() / 2.);
  cairo_paint_with_alpha(brush_, item.opacity);
}

void Page::Write(const PageItem& item) {
  const bool isTitle = item.font.empty();
  cairo_select_font_face(brush_, isTitle ? titleFont : item.font.c_str(), CAIRO_FONT_SLANT_NORMAL,
                         isTitle ? CAIRO_FONT_WEIGHT_NORMAL : CAIRO_FONT_WEIGHT_BOLD);
  cairo_set_font_size(brush_, item.px);
  cairo_text_extents_t extents;
  cairo_text_extents(brush_, item.text.c_str(), &extents);
  // The share of the text's width that lies before "at": a middled text 120 wide starts 60 to the
  // left.
  double before = item.align == "left" ? 0 : item.align == "right" ? 1 : .5;
  cairo_move_to(brush_, -extents.x_advance * before, 0);
  cairo_text_path(brush_, item.text.c_str());

  // The line lies half inside the letters, and the filling then covers that half: of a width of 6,
  // 3 remain to be seen. The path is preserved for the filling.
  if (item.edge.width > 0) {
    SetColour(brush_, item.edge.colour);
    cairo_set_line_width(brush_, item.edge.width);
    cairo_set_line_join(brush_, CAIRO_LINE_JOIN_ROUND);
    cairo_stroke_preserve(brush_);
  }
  SetColour(brush_, item.colour);
  cairo_fill(brush_);
}

}  // namespace art
