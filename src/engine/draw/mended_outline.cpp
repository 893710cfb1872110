#include "mended_outline.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <algorithm>
#include <string_view>
#include <type_traits>
#include <vector>

namespace engine {

namespace {

// One closed line of an outline, and the room that it takes.
struct Contour {
  FT_Outline line;                                             // shares the points
  std::remove_pointer_t<decltype(FT_Outline::contours)> last;  // has a sign in older versions of the library
  FT_BBox box;
};

std::vector<Contour> ContoursOf(const FT_Outline& outline) {
  std::vector<Contour> contours(std::size_t(outline.n_contours));
  short begin = 0;
  for (std::size_t i = 0; i < contours.size(); ++i) {
    Contour& contour = contours[i];
    contour.last = decltype(contour.last)(outline.contours[i] - begin);
    contour.line = outline;
    contour.line.n_contours = 1;
    contour.line.n_points = short(contour.last + 1);
    contour.line.points += begin;
    contour.line.tags += begin;
    contour.line.contours = &contour.last;
    FT_Outline_Get_CBox(&contour.line, &contour.box);
    begin = short(outline.contours[i] + 1);
  }
  return contours;
}

bool IsWithin(const FT_BBox& inner, const FT_BBox& outer) {
  return inner.xMin >= outer.xMin && inner.yMin >= outer.yMin && inner.xMax <= outer.xMax &&
         inner.yMax <= outer.yMax;
}

// Its first point stays the first: no line may begin with the handle of a curve.
void TurnRound(FT_Outline& line) {
  std::reverse(line.points + 1, line.points + line.n_points);
  std::reverse(line.tags + 1, line.tags + line.n_points);
}

// The bar of a đ may go the way round that holes go, and would cut the stem that it touches. Only what lies
// within another line is a hole.
void FillWhatIsNoHole(std::vector<Contour>& contours, FT_Orientation filled) {
  for (Contour& contour : contours) {
    auto surrounds = [&](const Contour& other) {
      return &other != &contour && IsWithin(contour.box, other.box);
    };
    if (std::ranges::none_of(contours, surrounds) && FT_Outline_Get_Orientation(&contour.line) != filled)
      TurnRound(contour.line);
  }
}

bool IsAnyOf(std::u32string_view letters, FT_Face face, std::uint32_t glyph) {
  return std::ranges::any_of(letters,
                             [&](char32_t letter) { return FT_Get_Char_Index(face, letter) == glyph; });
}

// Where the dot has slipped to the top. Beside a tail there is room for it only on the right.
void PutDotBelow(std::vector<Contour>& contours) {
  if (std::ranges::any_of(contours, [](auto& contour) { return contour.box.yMax <= 0; })) return;
  auto height = [](const Contour& contour) { return contour.box.yMin; };
  Contour& dot = *std::ranges::max_element(contours, {}, height);
  const FT_BBox lowest = std::ranges::min_element(contours, {}, height)->box;
  const FT_Pos size = dot.box.yMax - dot.box.yMin;
  const bool hasTail = lowest.yMin < -size;
  FT_Outline_Translate(&dot.line, hasTail ? size : 0, -dot.box.yMax - size / 3);
}

}  // namespace

void MendOutline(FT_Face face, std::uint32_t glyph) {
  if (face->glyph->format != FT_GLYPH_FORMAT_OUTLINE) return;
  std::vector<Contour> contours = ContoursOf(face->glyph->outline);
  FillWhatIsNoHole(contours, FT_Outline_Get_Orientation(&face->glyph->outline));
  if (IsAnyOf(U"ậộỵ", face, glyph)) PutDotBelow(contours);
}

}  // namespace engine
